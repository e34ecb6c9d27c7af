using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Prices and rewards that replace those built into the game: rows of the table "setting" with the scopes below. After a row is removed,
/// the built-in value applies again: for tiers from a player's next sign-in or battle, for the others from the next start of the game.
/// </summary>
internal static class PriceScripts
{
    public static void Map(ScriptMap scripts, Database database)
    {
        Answer(Scripts.GetMedalPrice, "medal", Separator.Pair); // a name such as "AceGunner", and the gold for that medal
        Answer(Scripts.GetAchievementPrice, "achievement", Separator.Number); // the achievement's number, and its gold and coins with "x" between them
        Answer(Scripts.GetTierPrice, "tier", Separator.Pair); // the tier's number, and the price of a vehicle in coins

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
