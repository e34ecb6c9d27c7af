using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Server;

/// <summary>
/// Stores players' purchases and upgrades in their profiles. Requests contain the balance after the purchase, so it
/// does no harm if the game repeats one.
/// </summary>
internal static class PurchaseEndpoints
{
    // The numbers in a profile's keys for vehicles: levels, end times of upgrades in progress, and bought stages
    // ("parts"). The game uses the same ones.
    private const int FirePowerLevel = 0, ShieldLevel = 1, EngineLevel = 2, SensorLevel = 3, CrewLevel = 4;
    private const int ShieldTimer = 14, EngineTimer = 18, SensorTimer = 22;
    private const int ShieldParts = 25, EngineParts = 26, SensorParts = 27;

    // The same for weapons, which have only one upgrade. Levels and end times have different keys, so both can use 0.
    private const int WeaponLevel = 0, WeaponTimer = 0, WeaponParts = 7;

    public static void RegisterHandlers(EndpointRouter endpoints)
    {
        endpoints.HandleProfileChange(Endpoints.PurchaseTank, AddVehicle);
        endpoints.HandleProfileChange(Endpoints.PurchaseWeapon, AddWeapon);
        endpoints.HandleProfileChange(Endpoints.SaveVehicleUpgrades, UpgradeVehicle);
        endpoints.HandleProfileChange(Endpoints.SaveWeaponUpgrade, UpgradeWeapon);
        endpoints.HandleWrite(Endpoints.PurchaseProduct, RecordOrder);
        endpoints.LogRequests(Endpoints.PurchaseBooster); // the game's next profile upload contains the booster
    }

    private static void AddVehicle(Profile profile, EndpointRequest request)
    {
        var vehicleId = request.GetInteger("tank");
        profile[VehicleKeys.GetOwnedKey(vehicleId)] = "1";
        profile.SetFields(request,
            ("coin", Keys.Coins),
            ("pw", VehicleKeys.GetCannonKey(vehicleId)),
            ("sw", VehicleKeys.GetLauncherKey(vehicleId)));
    }

    private static void AddWeapon(Profile profile, EndpointRequest request)
    {
        profile[WeaponKeys.GetOwnedKey(request.GetInteger("weapon"))] = "1";
        profile.SetFields(request, ("coin", Keys.Coins));
    }

    private static void UpgradeVehicle(Profile profile, EndpointRequest request)
    {
        var vehicleId = request.GetInteger("tid");
        profile.SetFields(request,
            ("coin", Keys.Coins),
            ("fp", VehicleKeys.GetLevelKey(vehicleId, FirePowerLevel)),
            ("pr", VehicleKeys.GetLevelKey(vehicleId, ShieldLevel)),
            ("mo", VehicleKeys.GetLevelKey(vehicleId, EngineLevel)),
            ("vr", VehicleKeys.GetLevelKey(vehicleId, SensorLevel)),
            ("cs", VehicleKeys.GetLevelKey(vehicleId, CrewLevel)),
            ("pweapon", VehicleKeys.GetCannonKey(vehicleId)),
            ("sweapon", VehicleKeys.GetLauncherKey(vehicleId)),
            ("protime", VehicleKeys.GetEndTimeKey(vehicleId, ShieldTimer)),
            ("engtime", VehicleKeys.GetEndTimeKey(vehicleId, EngineTimer)),
            ("rantime", VehicleKeys.GetEndTimeKey(vehicleId, SensorTimer)),
            ("propur", VehicleKeys.GetPartsKey(vehicleId, ShieldParts)),
            ("engpur", VehicleKeys.GetPartsKey(vehicleId, EngineParts)),
            ("ranpur", VehicleKeys.GetPartsKey(vehicleId, SensorParts)));
    }

    private static void UpgradeWeapon(Profile profile, EndpointRequest request)
    {
        var weaponId = request.GetInteger("wid");
        profile.SetFields(request,
            ("coin", Keys.Coins),
            ("level", WeaponKeys.GetLevelKey(weaponId, WeaponLevel)),
            ("maxpurchases", WeaponKeys.GetPartsKey(weaponId, WeaponParts)),
            ("upgtime", WeaponKeys.GetEndTimeKey(weaponId, WeaponTimer)));
    }

    /// <summary>Records an order, and confirms that it is the sender's. The game may send it several times.</summary>
    private static async Task<EndpointReply> RecordOrder(
        Transaction transaction, Account sender, EndpointRequest request)
    {
        var order = new
        {
            market = request.GetInteger("marketId"),
            id = request.GetSanitizedValue("orderId"),
            buyer = sender.Id,
            product = request.GetSanitizedValue("productId"),
            time = Timestamps.Now,
        };
        await transaction.Execute("""
            INSERT INTO store_order (market, id, account_id, product, time)
            VALUES (@market, @id, @buyer, @product, @time) ON CONFLICT DO NOTHING
            """, order);
        var buyerId = await transaction.QueryFirst<long?>(
            "SELECT account_id FROM store_order WHERE market = @market AND id = @id", order);
        return buyerId == sender.Id ? Replies.Yes : Replies.No;
    }
}
