namespace Fenwaith.Game;

/// <summary>Handles what other players do in private chats: they request, accept and end them, and write messages.</summary>
internal sealed class IncomingPrivateChats(PrivateChats chats, Messenger messenger, CallLimiter limiter, ChatNotices notices)
{
    /// <summary>Id of the newest message from each player. Kept after a chat, so that the next one starts empty.</summary>
    private readonly Dictionary<string, int> _lastMessageIds = [];

    public void OnRequested(string caller)
    {
        if (!PrivateChats.IsAvailable) return;
        var chat = chats.Find(caller);
        if (chat is not { IsActive: true })
        {
            chats.AddRequest(caller, isOwnRequest: false).HasNewMessage = true;
            notices.ShowNews(UiText.ChatInvitation.Format(caller));
            return;
        }

        var isRepeated = chat.IsAwaitingAnswer; // the player hasn't answered the caller's earlier request yet
        if (!isRepeated) chats.Accept(chat); // both have asked for a chat, or the other player's game has restarted
    }

    public void OnAccepted(string caller)
    {
        var chat = chats.Find(caller);
        if (chat == null || chat.IsOpen) return;
        chat.Accept();
        notices.ShowNews(UiText.PlayerAcceptedChat.Format(caller));
    }

    public void OnEnded(string caller, Phrase reason)
    {
        if (chats.Find(caller) is not { IsActive: true } chat) return;
        chat.End();
        notices.Show(reason.Format(caller));
    }

    public void FetchMessages(string sender)
    {
        var hasChat = chats.Find(sender) is { IsActive: true };
        var request = hasChat ? LimitedRequest.PrivateChat : LimitedRequest.NewPrivateChat;
        limiter.RunNowOrLater(request, RequestMessages, sender);

        void RequestMessages() =>
            messenger.Server?.Chat.FetchPrivate(GetLastMessageId(sender), sender, messages => Receive(sender, messages));
    }

    private void Receive(string sender, IReadOnlyList<ServerChatMessage> messages)
    {
        if (messages.Count == 0) return; // the messages were already received with an earlier reply, or never sent
        if (chats.Find(sender) == null) OnRequested(sender); // the request itself was lost
        if (chats.Find(sender) is not { } chat) return; // the server doesn't allow private chats
        chat.OnMessageReceived();
        foreach (var message in messages)
        {
            if (message.Id <= GetLastMessageId(sender)) continue; // two replies from the server may contain the same message
            _lastMessageIds[sender] = message.Id;
            chat.AddMessage(new(sender, message.Text));
        }
        chat.HasNewMessage = true;
        notices.AddUnread();
    }

    public void Clear() => _lastMessageIds.Clear();

    /// <summary>Id of the newest message from a player, under any of their nicknames. 0 if there is none.</summary>
    private int GetLastMessageId(string nick)
    {
        var currentNick = Nicknames.GetCurrentNick(nick);
        var idsFromPlayer = _lastMessageIds.Where(entry => Nicknames.GetCurrentNick(entry.Key) == currentNick);
        return idsFromPlayer.Select(static entry => entry.Value).DefaultIfEmpty().Max();
    }
}
