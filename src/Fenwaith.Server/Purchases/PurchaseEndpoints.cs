using System.Threading.Tasks;
using Fenwaith.Net;
using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Server;

/// <summary>
/// Stores purchases and upgrades. Each request contains the player's balance after the purchase, so a repeated request doesn't charge the
/// player twice.
/// </summary>
internal static class PurchaseEndpoints
{
    public static void RegisterHandlers(EndpointRouter endpoints, Database database)
    {
        endpoints.Handle(Endpoints.PurchaseTank, request => Profiles.ChangeProfile(database, request, profile =>
        {
            var vehicleId = request.GetInteger("tank");
            profile[VehicleKeys.GetOwnedKey(vehicleId)] = "1";
            profile.SetFields(
                request, ("coin", Keys.Coins), ("pw", VehicleKeys.GetCannonKey(vehicleId)), ("sw", VehicleKeys.GetLauncherKey(vehicleId)));
        }));
        endpoints.Handle(Endpoints.PurchaseWeapon, request => Profiles.ChangeProfile(database, request, profile =>
        {
            profile[WeaponKeys.GetOwnedKey(request.GetInteger("weapon"))] = "1";
            profile.SetFields(request, ("coin", Keys.Coins));
        }));
        // The game's next profile upload contains the booster, so this request is only logged.
        endpoints.Handle(Endpoints.PurchaseBooster, request => EventLog.RecordRequest(database, request));
        endpoints.Handle(Endpoints.PurchaseProduct, request => request.Write(database, async (transaction, sender) =>
            await RecordOrder(transaction, sender, request) ? Replies.Yes : Replies.No));

        endpoints.Handle(Endpoints.TankUpgrades, request =>
            Profiles.SaveFields(database, request, [("coin", Keys.Coins), .. GetUpgradeFields(request.GetInteger("tid"))]));
        endpoints.Handle(Endpoints.WeaponUpgrade, request =>
        {
            var weaponId = request.GetInteger("wid");
            return Profiles.SaveFields(database, request,
                ("coin", Keys.Coins),
                ("level", WeaponKeys.GetLevelKey(weaponId, 0)),
                ("maxpurchases", WeaponKeys.GetPartsKey(weaponId, 7)),
                ("upgtime", WeaponKeys.GetEndTimeKey(weaponId, 0)));
        });
    }

    private static (string Field, string Key)[] GetUpgradeFields(int vehicleId) =>
    [
        ("fp", VehicleKeys.GetLevelKey(vehicleId, 0)),
        ("pr", VehicleKeys.GetLevelKey(vehicleId, 1)),
        ("mo", VehicleKeys.GetLevelKey(vehicleId, 2)),
        ("vr", VehicleKeys.GetLevelKey(vehicleId, 3)),
        ("cs", VehicleKeys.GetLevelKey(vehicleId, 4)),
        ("pweapon", VehicleKeys.GetCannonKey(vehicleId)),
        ("sweapon", VehicleKeys.GetLauncherKey(vehicleId)),
        ("protime", VehicleKeys.GetEndTimeKey(vehicleId, 14)),
        ("engtime", VehicleKeys.GetEndTimeKey(vehicleId, 18)),
        ("rantime", VehicleKeys.GetEndTimeKey(vehicleId, 22)),
        ("propur", VehicleKeys.GetPartsKey(vehicleId, 25)),
        ("engpur", VehicleKeys.GetPartsKey(vehicleId, 26)),
        ("ranpur", VehicleKeys.GetPartsKey(vehicleId, 27)),
    ];

    /// <returns>Whether the order belongs to the sender. The game may send an order again if the server's reply was lost.</returns>
    private static async Task<bool> RecordOrder(Transaction transaction, Account sender, EndpointRequest request)
    {
        var order = new
        {
            market = request.GetInteger("marketId"),
            id = request.GetSanitizedValue("orderId"),
            buyer = sender.Id,
            product = request.GetSanitizedValue("productId"),
            Timestamps.Now,
        };
        await transaction.Execute("""
            INSERT INTO store_order (market, id, account_id, product, time)
            VALUES (@market, @id, @buyer, @product, @Now) ON CONFLICT DO NOTHING
            """, order);
        return await transaction.QueryFirst<long?>(
            "SELECT account_id FROM store_order WHERE market = @market AND id = @id", order) == sender.Id;
    }
}
