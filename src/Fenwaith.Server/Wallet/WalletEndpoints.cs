using Fenwaith.Net;
using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Server;

/// <summary>
/// Stores players' balances in their profiles. The reasons for a change are only written to the event log, because the game sends the new
/// balance separately.
/// </summary>
internal static class WalletEndpoints
{
    public static void RegisterHandlers(EndpointRouter endpoints, Database database)
    {
        endpoints.Handle(Endpoints.SaveCoins, request => ProfileChanges.SaveFields(database, request, ("coins", Keys.Coins)));
        endpoints.Handle(Endpoints.SaveGold, request => ProfileChanges.SaveFields(database, request, ("gold", Keys.Golds)));
        endpoints.Handle(
            Endpoints.PurchaseCoins, request => ProfileChanges.SaveFields(database, request, ("coin", Keys.Coins), ("gold", Keys.Golds)));
        endpoints.Handle(
            Endpoints.SavePlatinumBattles, request => ProfileChanges.SaveFields(database, request, ("battles", Keys.PlatinumBattles)));
        endpoints.Handle(Endpoints.ChangeAccountPrice, request => EventLog.RecordRequest(database, request));
        endpoints.Handle(Endpoints.ConsumeGolds, request => EventLog.RecordRequest(database, request));
        endpoints.Handle(Endpoints.AddGoldsAndCoins, request => EventLog.RecordRequest(database, request));
        endpoints.Handle(Endpoints.ClickAds, request => EventLog.RecordRequest(database, request));
        endpoints.Handle(Endpoints.PostShoppingEvent, request => EventLog.RecordRequest(database, request));
    }
}
