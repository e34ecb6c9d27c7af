using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Handles remote calls about platoons.</summary>
internal sealed class PlatoonCalls(
    Platoon platoon, PlatoonInvitations invitations, PlatoonReunion reunion, CallVerifier verifier, CallLimiter limiter)
{
    public Dictionary<LobbyCall, CallHandler> CreateHandlers() => new()
    {
        [LobbyCalls.SendPlatoonInvite] = (caller, _) =>
            verifier.Verify(caller, NoteCodes.PlatoonInvitation, note => invitations.Receive(caller, note)),
        [LobbyCalls.IamActualInPlatoonChat] = (caller, _) => invitations.OnAccepted(caller),
        [LobbyCalls.SendPlatoonDenied] = (caller, _) => platoon.OnPlayerLeft(caller, UiText.PlayerDeclined),
        [LobbyCalls.IDisconnectFromPlatoonChat] = (caller, _) => platoon.OnPlayerLeft(caller),
        [LobbyCalls.NotAcceptPlatoon] = (caller, _) => platoon.OnPlayerLeft(caller, UiText.PlatoonRequestIgnored),
        [LobbyCalls.IBusyForPlatoonRequest] = (caller, _) => platoon.OnPlayerLeft(caller, UiText.PlayerInOtherPlatoon),
        [LobbyCalls.IHavePlatoonRequest] = (caller, _) => platoon.OnPlayerLeft(caller, UiText.PlayerAlreadyInvited),
        [LobbyCalls.SetNonCorrectVersion] = (caller, _) => platoon.OnPlayerLeft(caller, UiText.VersionOrEraMismatch),
        [LobbyCalls.SendReadyInfo] = (_, fields) => platoon.SetTeammateReady(fields.GetField(2) == StaticIdentifiers.I_AM_READY),
        [LobbyCalls.SendPlatoonMessage] = (caller, _) => platoon.FetchMessages(caller),
        [LobbyCalls.CheckPlatoon] = (caller, _) =>
            limiter.Run(LimitedRequest.PlatoonCheck, () => reunion.ReplyToCheck(caller), caller),
        [LobbyCalls.MyCheckPlatoon] = (caller, fields) => reunion.HandleCheckReply(caller, fields.GetField(2)),
        [LobbyCalls.SendChatMessageForPlatoon] = static (_, fields) => ChatManager.Instance?.DecodeMessage(fields.GetField(1)),
    };
}
