using System.Threading.Tasks;
using Fenwaith.Net;
using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Server;

/// <summary>
/// Stores purchases and upgrades. Each request contains the player's balance after the purchase, so a repeated request doesn't charge the
/// player twice.
/// </summary>
internal static class PurchaseScripts
{
    public static void RegisterHandlers(ScriptRouter scripts, Database database)
    {
        scripts.Handle(Scripts.PurchaseTank, call => Profiles.ChangeProfile(database, call, profile =>
        {
            var vehicleId = call.GetInteger("tank");
            profile[VehicleKeys.IsOwned(vehicleId)] = "1";
            profile.SetFields(call, ("coin", Keys.Coins), ("pw", VehicleKeys.Cannon(vehicleId)), ("sw", VehicleKeys.Launcher(vehicleId)));
        }));
        scripts.Handle(Scripts.PurchaseWeapon, call => Profiles.ChangeProfile(database, call, profile =>
        {
            profile[WeaponKeys.IsOwned(call.GetInteger("weapon"))] = "1";
            profile.SetFields(call, ("coin", Keys.Coins));
        }));
        // Only write this to the event log, because the game's next upload contains the booster.
        scripts.Handle(Scripts.PurchaseBooster, call => EventLog.RecordRequest(database, call));
        scripts.Handle(Scripts.PurchaseProduct, call => call.Write(database, async (transaction, sender) =>
            await RecordOrder(transaction, sender, call) ? Replies.Yes : Replies.No));

        scripts.Handle(Scripts.TankUpgrades, call =>
            Profiles.SaveFields(database, call, [("coin", Keys.Coins), .. GetUpgradeFields(call.GetInteger("tid"))]));
        scripts.Handle(Scripts.WeaponUpgrade, call =>
        {
            var weaponId = call.GetInteger("wid");
            return Profiles.SaveFields(database, call,
                ("coin", Keys.Coins),
                ("level", WeaponKeys.Level(weaponId, 0)),
                ("maxpurchases", WeaponKeys.Parts(weaponId, 7)),
                ("upgtime", WeaponKeys.EndTime(weaponId, 0)));
        });
    }

    private static (string Field, string Key)[] GetUpgradeFields(int vehicleId) =>
    [
        ("fp", VehicleKeys.Level(vehicleId, 0)),
        ("pr", VehicleKeys.Level(vehicleId, 1)),
        ("mo", VehicleKeys.Level(vehicleId, 2)),
        ("vr", VehicleKeys.Level(vehicleId, 3)),
        ("cs", VehicleKeys.Level(vehicleId, 4)),
        ("pweapon", VehicleKeys.Cannon(vehicleId)),
        ("sweapon", VehicleKeys.Launcher(vehicleId)),
        ("protime", VehicleKeys.EndTime(vehicleId, 14)),
        ("engtime", VehicleKeys.EndTime(vehicleId, 18)),
        ("rantime", VehicleKeys.EndTime(vehicleId, 22)),
        ("propur", VehicleKeys.Parts(vehicleId, 25)),
        ("engpur", VehicleKeys.Parts(vehicleId, 26)),
        ("ranpur", VehicleKeys.Parts(vehicleId, 27)),
    ];

    /// <returns>Whether the order belongs to the sender. The game may send an order again if the server's reply was lost.</returns>
    private static async Task<bool> RecordOrder(Transaction transaction, Account sender, ScriptCall call)
    {
        var order = new
        {
            market = call.GetInteger("marketId"),
            id = call.GetSanitizedValue("orderId"),
            buyer = sender.Id,
            product = call.GetSanitizedValue("productId"),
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
