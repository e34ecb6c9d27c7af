namespace Fenwaith.Game;

internal sealed class PlatoonCalls(Platoon platoon, PlatoonActions actions, CallVerifier verifier, CallLimiter limiter)
{
    public Dictionary<LobbyCall, CallHandler> CreateHandlers() => new()
    {
        [LobbyCalls.PlatoonInvitation] = (caller, _) =>
            verifier.Verify(caller, NoteCodes.PlatoonInvitation, note => actions.Invitations.Receive(caller, note)),
        [LobbyCalls.PlatoonAccepted] = (caller, _) => actions.Invitations.OnAccepted(caller),
        [LobbyCalls.PlatoonDeclined] = (caller, _) => platoon.OnEndedBy(caller, UiText.PlayerDeclined),
        [LobbyCalls.PlatoonLeft] = (caller, _) => platoon.OnPlayerLeft(caller),
        [LobbyCalls.PlatoonInvitationExpired] = (caller, _) => platoon.OnEndedBy(caller, UiText.PlatoonRequestIgnored),
        [LobbyCalls.AlreadyInPlatoon] = (caller, _) => platoon.OnEndedBy(caller, UiText.PlayerInOtherPlatoon),
        [LobbyCalls.AlreadyInvitedToPlatoon] = (caller, _) => platoon.OnEndedBy(caller, UiText.PlayerAlreadyInvited),
        [LobbyCalls.PlatoonVersionMismatch] = (caller, _) => platoon.OnEndedBy(caller, UiText.VersionOrEraMismatch),
        [LobbyCalls.ReadyStateChanged] = (_, fields) =>
            platoon.SetTeammateReady(isReady: fields.GetField(2) == StaticIdentifiers.I_AM_READY),
        [LobbyCalls.PlatoonMessageSent] = (caller, _) => platoon.Chat.Fetch(caller),
        [LobbyCalls.PlatoonCheck] = (caller, _) =>
            limiter.RunNowOrLater(LimitedRequest.PlatoonCheck, () => actions.Reunion.ReplyToCheck(caller), caller),
        [LobbyCalls.PlatoonCheckReply] = (caller, fields) =>
            actions.Reunion.HandleCheckReply(caller, teammateOfSender: fields.GetField(2)),
        [LobbyCalls.PlatoonBattleMessage] = static (_, fields) => ChatManager.Instance?.HandlePlatoonMessage(text: fields.GetField(1)),
    };
}
