using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Handles remote calls about private chats.</summary>
internal sealed class PrivateChatCalls(PrivateChats chats, CallVerifier verifier)
{
    public Dictionary<LobbyCall, CallHandler> CreateHandlers() => new()
    {
        [LobbyCalls.SendPrivateRequest] = (caller, _) =>
            verifier.Verify(caller, NoteCodes.PrivateInvitation, _ => chats.OnRequested(caller)),
        [LobbyCalls.SendPrivateDenied] = (caller, _) => chats.OnEnded(caller, UiText.PlayerDeclined),
        [LobbyCalls.IamActualInPrivateChat] = (caller, _) => chats.OnAccepted(caller),
        [LobbyCalls.IDisconnectFromPrivateChat] = (caller, _) => chats.OnEnded(caller, UiText.PlayerLeftChat),
        [LobbyCalls.SendPrivateMessage] = (caller, _) => chats.FetchMessages(caller),
    };
}
