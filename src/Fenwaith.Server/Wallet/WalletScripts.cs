using Fenwaith.Net;
using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Server;

/// <summary>
/// Stores balances in the profile. The reasons for a change are only recorded, because the new balance is sent separately.
/// </summary>
internal static class WalletScripts
{
    public static void Map(ScriptMap scripts, Database database)
    {
        scripts.Answer(Scripts.SaveCoins, call => Profiles.Take(database, call, ("coins", Keys.Coins)));
        scripts.Answer(Scripts.SaveGold, call => Profiles.Take(database, call, ("gold", Keys.Golds)));
        scripts.Answer(Scripts.PurchaseCoins, call => Profiles.Take(database, call, ("coin", Keys.Coins), ("gold", Keys.Golds)));
        scripts.Answer(Scripts.SavePlatinumBattles, call => Profiles.Take(database, call, ("battles", Keys.PlatinumBattles)));
        scripts.Answer(Scripts.ChangeAccountPrice, call => Events.Record(database, call));
        scripts.Answer(Scripts.ConsumeGolds, call => Events.Record(database, call));
        scripts.Answer(Scripts.AddGoldsAndCoins, call => Events.Record(database, call));
        scripts.Answer(Scripts.ClickAds, call => Events.Record(database, call));
        scripts.Answer(Scripts.PostShoppingEvent, call => Events.Record(database, call));
    }
}
