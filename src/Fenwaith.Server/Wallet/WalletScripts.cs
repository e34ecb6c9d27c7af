using Fenwaith.Net;
using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Server;

/// <summary>
/// Stores players' balances in their profiles. The reasons for a change are only written to the event log, because the game sends the new
/// balance separately.
/// </summary>
internal static class WalletScripts
{
    public static void RegisterHandlers(ScriptRouter scripts, Database database)
    {
        scripts.Handle(Scripts.SaveCoins, call => Profiles.SaveFields(database, call, ("coins", Keys.Coins)));
        scripts.Handle(Scripts.SaveGold, call => Profiles.SaveFields(database, call, ("gold", Keys.Golds)));
        scripts.Handle(Scripts.PurchaseCoins, call => Profiles.SaveFields(database, call, ("coin", Keys.Coins), ("gold", Keys.Golds)));
        scripts.Handle(Scripts.SavePlatinumBattles, call => Profiles.SaveFields(database, call, ("battles", Keys.PlatinumBattles)));
        scripts.Handle(Scripts.ChangeAccountPrice, call => EventLog.RecordRequest(database, call));
        scripts.Handle(Scripts.ConsumeGolds, call => EventLog.RecordRequest(database, call));
        scripts.Handle(Scripts.AddGoldsAndCoins, call => EventLog.RecordRequest(database, call));
        scripts.Handle(Scripts.ClickAds, call => EventLog.RecordRequest(database, call));
        scripts.Handle(Scripts.PostShoppingEvent, call => EventLog.RecordRequest(database, call));
    }
}
