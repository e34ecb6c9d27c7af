using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Prices and rewards that differ from those built into the game: rows of the table "setting" with the scopes below. When a row is removed,
/// the built-in one holds again: for a tier from a player's next sign-in or battle on, for the others when he next starts the game.
/// </summary>
internal static class PriceScripts
{
    public static void Map(ScriptMap scripts, Database database)
    {
        Answer(Scripts.GetMedalPrice, "medal", Separator.Pair); // "AceGunner": its gold
        Answer(Scripts.GetAchievementPrice, "achievement", Separator.Number); // its number: its gold, "x" and its coins
        Answer(Scripts.GetTierPrice, "tier", Separator.Pair); // its number: the coins for a vehicle

        void Answer(Script script, string scope, string between) =>
            scripts.Answer(script, async call => call.Cipher.Encipher(await List(database, scope, between)));
    }

    private static async Task<string> List(Database database, string scope, string between)
    {
        var prices = await Settings.Of(database, scope);
        var count = prices.Count.ToString(CultureInfo.InvariantCulture);
        return Records.List([count, .. prices.Select(price => price.Name + between + price.Value)], Separator.Field);
    }
}
