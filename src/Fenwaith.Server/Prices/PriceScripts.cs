using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Sends the prices and rewards that the operator has changed in the table "setting". After a row is removed, the game uses its own value
/// again: for the prices of vehicles from the player's next sign-in or battle, for rewards from the next start of the game.
/// </summary>
internal static class PriceScripts
{
    public static void Map(ScriptMap scripts, Database database)
    {
        // The name of a row is a medal such as "AceGunner", and its value is the gold for that medal.
        Answer(Scripts.GetMedalPrice, "medal", Separator.Pair);
        // The name of a row is the number of an achievement, and its value is the gold and coins for it, with "x" between them.
        Answer(Scripts.GetAchievementPrice, "achievement", Separator.Number);
        // The name of a row is the number of a tier, and its value is the price of a vehicle in coins.
        Answer(Scripts.GetTierPrice, "tier", Separator.Pair);

        void Answer(Script script, string scope, string between) =>
            scripts.Handle(script, async call => call.Cipher.Encrypt(await List(database, scope, between)));
    }

    private static async Task<string> List(Database database, string scope, string between)
    {
        var prices = await Settings.Load(database, scope);
        var count = prices.Count.ToString(CultureInfo.InvariantCulture);
        return Records.JoinRecords([count, .. prices.Select(price => price.Name + between + price.Value)], Separator.Field);
    }
}
