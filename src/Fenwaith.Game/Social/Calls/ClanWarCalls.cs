namespace Fenwaith.Game;

/// <summary>Handles lobby calls about clan wars.</summary>
internal sealed class ClanWarCalls(
    PlayerClan clan, WarTeam team, WarTeamSelection selection, PlayerInbox inbox, CallLimiter limiter, ChatNotices notices)
{
    public Dictionary<LobbyCall, CallHandler> CreateHandlers() => new()
    {
        [LobbyCalls.WarsChanged] = (_, _) => limiter.Run(LimitedRequest.Wars, () =>
        {
            if (!clan.IsJoined) return;
            team.LoadAll();
            inbox.Load();
            notices.AddUnread();
        }),
        [LobbyCalls.FighterAdded] = (_, _) => limiter.Run(LimitedRequest.WarTeam, team.Load),
        [LobbyCalls.FighterRemoved] = (_, _) => limiter.Run(LimitedRequest.WarTeam, team.Load),
        [LobbyCalls.EraRequested] = (_, _) => selection.SendEra(),
        [LobbyCalls.EraReply] = (caller, fields) => selection.HandleEraReply(caller, fields.GetField(1)),
        [LobbyCalls.WarMessageSent] = (_, _) => limiter.Run(LimitedRequest.WarChat, team.FetchMessages),
    };
}
