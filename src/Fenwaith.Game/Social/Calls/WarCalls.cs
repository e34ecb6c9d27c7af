namespace Fenwaith.Game;

internal sealed class WarCalls(PlayerClan clan, ClanWars wars, PlayerInbox inbox, CallLimiter limiter, ChatNotices notices)
{
    public Dictionary<LobbyCall, CallHandler> CreateHandlers() => new()
    {
        [LobbyCalls.WarsChanged] = (_, _) => limiter.RunNowOrLater(LimitedRequest.Wars, OnWarsChanged),
        [LobbyCalls.FighterAdded] = (_, _) => limiter.RunNowOrLater(LimitedRequest.WarTeam, wars.Team.Load),
        [LobbyCalls.FighterRemoved] = (_, _) => limiter.RunNowOrLater(LimitedRequest.WarTeam, wars.Team.Load),
        [LobbyCalls.EraRequested] = (_, _) => wars.TeamSelection.SendEra(),
        [LobbyCalls.EraReply] = (caller, fields) => wars.TeamSelection.HandleEraReply(caller, era: fields.GetField(1)),
        [LobbyCalls.WarMessageSent] = (_, _) => limiter.RunNowOrLater(LimitedRequest.WarChat, wars.Team.FetchMessages),
    };

    private void OnWarsChanged()
    {
        if (!clan.IsJoined) return;
        wars.Team.LoadAll();
        inbox.Load();
        notices.AddUnread();
    }
}
