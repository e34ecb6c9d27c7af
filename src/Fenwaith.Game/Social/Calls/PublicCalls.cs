namespace Fenwaith.Game;

/// <summary>Handles lobby calls to everybody in the main menu.</summary>
internal sealed class PublicCalls(
    PublicChat chat, PlayerActivity activity, Platoon platoon, OffensiveWords offensiveWords, CallVerifier verifier)
{
    /// <summary>Players whom the server has confirmed as moderators.</summary>
    private readonly HashSet<string> _moderators = [];

    public Dictionary<LobbyCall, CallHandler> CreateHandlers() => new()
    {
        [LobbyCalls.PublicMessageSent] = (_, _) => chat.MayHaveNewMessages = true,
        [LobbyCalls.WordForbidden] = (caller, fields) => AddForbiddenWord(caller, word: fields[0]),
        [LobbyCalls.GameClosed] = (caller, _) =>
        {
            activity.OnGameClosed(caller);
            platoon.OnPlayerLeft(caller);
        },
    };

    public void Clear() => _moderators.Clear();

    /// <summary>
    /// Forbids a word at a moderator's request. Only moderators can leave notifications with the code for messages from the server, so one
    /// of these has to confirm the first request of each moderator.
    /// </summary>
    private void AddForbiddenWord(string caller, string word)
    {
        if (_moderators.Contains(caller)) offensiveWords.Add(word);
        else verifier.Verify(caller, NoteCodes.FromServerToPlayer, _ =>
        {
            _moderators.Add(caller);
            offensiveWords.Add(word);
        });
    }
}

/// <summary>Handles lobby calls about platoons.</summary>
internal sealed class PlatoonCalls(Platoon platoon, PlatoonActions actions, CallVerifier verifier, CallLimiter limiter)
{
    public Dictionary<LobbyCall, CallHandler> CreateHandlers() => new()
    {
        [LobbyCalls.PlatoonInvitation] = (caller, _) =>
            verifier.Verify(caller, NoteCodes.PlatoonInvitation, note => actions.Invitations.Receive(caller, note)),
        [LobbyCalls.PlatoonAccepted] = (caller, _) => actions.Invitations.OnAccepted(caller),
        [LobbyCalls.PlatoonDeclined] = (caller, _) => platoon.EndWith(caller, UiText.PlayerDeclined),
        [LobbyCalls.PlatoonLeft] = (caller, _) => platoon.OnPlayerLeft(caller),
        [LobbyCalls.PlatoonInvitationExpired] = (caller, _) => platoon.EndWith(caller, UiText.PlatoonRequestIgnored),
        [LobbyCalls.AlreadyInPlatoon] = (caller, _) => platoon.EndWith(caller, UiText.PlayerInOtherPlatoon),
        [LobbyCalls.AlreadyInvitedToPlatoon] = (caller, _) => platoon.EndWith(caller, UiText.PlayerAlreadyInvited),
        [LobbyCalls.PlatoonVersionMismatch] = (caller, _) => platoon.EndWith(caller, UiText.VersionOrEraMismatch),
        [LobbyCalls.ReadyStateChanged] = (_, fields) =>
            platoon.SetTeammateReady(isReady: fields.GetField(2) == StaticIdentifiers.I_AM_READY),
        [LobbyCalls.PlatoonMessageSent] = (caller, _) => platoon.Chat.Fetch(caller),
        [LobbyCalls.PlatoonCheck] = (caller, _) =>
            limiter.Run(LimitedRequest.PlatoonCheck, () => actions.Reunion.ReplyToCheck(caller), caller),
        [LobbyCalls.PlatoonCheckReply] = (caller, fields) =>
            actions.Reunion.HandleCheckReply(caller, teammateOfSender: fields.GetField(2)),
        [LobbyCalls.PlatoonBattleMessage] = static (_, fields) => ChatManager.Instance?.HandlePlatoonMessage(text: fields.GetField(1)),
    };
}

/// <summary>Handles lobby calls about private chats.</summary>
internal sealed class PrivateChatCalls(PrivateChats chats, CallVerifier verifier)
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
