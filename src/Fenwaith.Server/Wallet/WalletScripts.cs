using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>Balances, and what changed them.</summary>
internal static class WalletScripts
{
    public static void Map(ScriptMap scripts, Database database)
    {
        scripts.Answer(Scripts.SaveCoins, async call =>
        {
            var coins = call.Whole("coins");
            await Profiles.Change(database, call.Sender, profile => profile.Set(ProfileKeys.Coins, coins));
            return "";
        });
    }
}
