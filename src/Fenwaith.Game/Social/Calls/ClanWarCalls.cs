namespace Fenwaith.Game;

/// <summary>Handles remote calls about clan wars.</summary>
internal sealed class ClanWarCalls(PlayerClan clan, WarTeam team, WarTeamSelection selection, PlayerInbox inbox, CallLimiter limiter)
{
    public Dictionary<LobbyCall, CallHandler> CreateHandlers() => new()
    {
        [LobbyCalls.SendCheckYourWar] = (_, _) => limiter.Run(LimitedRequest.Wars, () =>
        {
            if (!clan.IsJoined) return;
            team.LoadAll();
            inbox.Load();
            ChatNotices.In(ActualChatPanel.BrigadeBattle).AddUnread();
        }),
        [LobbyCalls.SendInvidationToBrigadeBattle] = (_, _) => limiter.Run(LimitedRequest.WarTeam, team.Load),
        [LobbyCalls.DeleteuserFromBrigadeBattle] = (_, _) => limiter.Run(LimitedRequest.WarTeam, team.Load),
        [LobbyCalls.SendCheckErasInBrigadeWars] = (_, _) => selection.SendEra(),
        [LobbyCalls.SendAnswerErasInBrigadeWars] = (caller, fields) => selection.HandleEraReply(caller, fields.GetField(1)),
        [LobbyCalls.SendBrigadebattleMessage] = (_, _) => limiter.Run(LimitedRequest.WarChat, team.FetchMessages),
    };
}
