namespace Fenwaith.Game;

internal sealed class PrivateChatCalls(IncomingPrivateChats chats, CallVerifier verifier)
{
    public Dictionary<LobbyCall, CallHandler> CreateHandlers() => new()
    {
        [LobbyCalls.PrivateChatRequested] = (caller, _) =>
            verifier.Verify(caller, NoteCodes.PrivateInvitation, _ => chats.OnRequested(caller)),
        [LobbyCalls.PrivateChatDeclined] = (caller, _) => chats.OnEnded(caller, UiText.PlayerDeclined),
        [LobbyCalls.PrivateChatAccepted] = (caller, _) => chats.OnAccepted(caller),
        [LobbyCalls.PrivateChatLeft] = (caller, _) => chats.OnEnded(caller, UiText.PlayerLeftChat),
        [LobbyCalls.PrivateMessageSent] = (caller, _) => chats.FetchMessages(caller),
    };
}
