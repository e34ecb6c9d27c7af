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
    public static void Map(ScriptMap scripts, Database database)
    {
        scripts.Handle(Scripts.PurchaseTank, call => Profiles.Change(database, call, profile =>
        {
            var vehicle = call.GetInteger("tank");
            profile[VehicleKeys.IsOwned(vehicle)] = "1";
            profile.SetFields(call, ("coin", Keys.Coins), ("pw", VehicleKeys.Cannon(vehicle)), ("sw", VehicleKeys.Launcher(vehicle)));
        }));
        scripts.Handle(Scripts.PurchaseWeapon, call => Profiles.Change(database, call, profile =>
        {
            profile[WeaponKeys.IsOwned(call.GetInteger("weapon"))] = "1";
            profile.SetFields(call, ("coin", Keys.Coins));
        }));
        // Only write this to the event log, because the game's next upload contains the booster.
        scripts.Handle(Scripts.PurchaseBooster, call => Events.Record(database, call));
        scripts.Handle(Scripts.PurchaseProduct, call => call.Write(database, async (transaction, sender) =>
            await RecordOrder(transaction, sender, call) ? Answers.Yes : Answers.No));

        scripts.Handle(Scripts.TankUpgrades, call =>
            Profiles.SaveFields(database, call, [("coin", Keys.Coins), .. UpgradesOf(call.GetInteger("tid"))]));
        scripts.Handle(Scripts.WeaponUpgrade, call =>
        {
            var weapon = call.GetInteger("wid");
            return Profiles.SaveFields(database, call,
                ("coin", Keys.Coins),
                ("level", WeaponKeys.Level(weapon, 0)),
                ("maxpurchases", WeaponKeys.Parts(weapon, 7)),
                ("upgtime", WeaponKeys.EndTime(weapon, 0)));
        });
    }

    private static (string Field, string Key)[] UpgradesOf(int vehicle) =>
    [
        ("fp", VehicleKeys.Level(vehicle, 0)),
        ("pr", VehicleKeys.Level(vehicle, 1)),
        ("mo", VehicleKeys.Level(vehicle, 2)),
        ("vr", VehicleKeys.Level(vehicle, 3)),
        ("cs", VehicleKeys.Level(vehicle, 4)),
        ("pweapon", VehicleKeys.Cannon(vehicle)),
        ("sweapon", VehicleKeys.Launcher(vehicle)),
        ("protime", VehicleKeys.EndTime(vehicle, 14)),
        ("engtime", VehicleKeys.EndTime(vehicle, 18)),
        ("rantime", VehicleKeys.EndTime(vehicle, 22)),
        ("propur", VehicleKeys.Parts(vehicle, 25)),
        ("engpur", VehicleKeys.Parts(vehicle, 26)),
        ("ranpur", VehicleKeys.Parts(vehicle, 27)),
    ];

    /// <returns>Whether the order belongs to the sender. The game may send an order again if the server's reply was lost.</returns>
    private static async Task<bool> RecordOrder(Transaction transaction, Account sender, ScriptCall call)
    {
        var order = new
        {
            market = call.GetInteger("marketId"),
            id = call.GetSanitized("orderId"),
            buyer = sender.Id,
            product = call.GetSanitized("productId"),
            Times.Now,
        };
        await transaction.Execute("""
            INSERT INTO store_order (market, id, account_id, product, time)
            VALUES (@market, @id, @buyer, @product, @Now) ON CONFLICT DO NOTHING
            """, order);
        return await transaction.QueryFirst<long?>(
            "SELECT account_id FROM store_order WHERE market = @market AND id = @id", order) == sender.Id;
    }
}
