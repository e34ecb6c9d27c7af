namespace Fenwaith.Game;

/// <summary>The private chats since the game was started. One player asks, and the other accepts by opening or answering.</summary>
public sealed class PrivateChats(
    Messenger messenger, Contacts contacts, PlayerInbox inbox, ChatBan ban, CallLimiter limiter, ChatNotices notices)
{
    private const int MaxChats = 50;

    private readonly List<PrivateChat> _chats = [];

    /// <summary>Id of the newest message from each player. Kept when a chat is closed, so that the next one starts empty.</summary>
    private readonly Dictionary<string, int> _lastMessageIds = [];

    /// <summary>Whether the server allows private chats.</summary>
    public static bool IsAvailable => Preferences.GetInteger("privatechatbut", 1) != 0;

    public IReadOnlyList<PrivateChat> All => _chats;

    public void Clear()
    {
        _chats.Clear();
        _lastMessageIds.Clear();
    }

    public PrivateChat? Find(string nick) => _chats.Find(chat => chat.UserName == Nicknames.GetCurrentNick(nick));

    /// <summary>Adds a chat that one of the two players has requested. It replaces an earlier one with the same player.</summary>
    public PrivateChat AddRequest(string nick, bool isOwnRequest)
    {
        var chat = new PrivateChat(nick, isOwnRequest);
        _chats.RemoveAll(existingChat => existingChat.UserName == chat.UserName);
        _chats.Insert(0, chat);
        if (_chats.Count > MaxChats) RemoveOldest();
        return chat;
    }

    /// <summary>Removes the oldest request that was never accepted, or else the oldest chat.</summary>
    private void RemoveOldest() => _chats.Remove(_chats.FindLast(static chat => !chat.HasBegun) ?? _chats[^1]);

    public void Remove(string nick) => _chats.RemoveAll(chat => chat.UserName == nick);

    /// <summary>Asks a player for a private chat, unless there is one already.</summary>
    public void Request(string nick)
    {
        if (Find(nick) is { IsActive: true }) return;
        if ((ban.Reason ?? contacts.FindInviteProblem(nick)) is { } reason)
        {
            notices.ShowRefusal(reason);
            return;
        }
        AddRequest(nick, isOwnRequest: true);
        var invitationText = NoteText.PrivateChatInvitation.FormatText(messenger.OwnNick);
        messenger.Server?.Inbox.SendNotification(nick, NoteCodes.PrivateInvitation, invitationText);
        messenger.CallWithOwnNick(LobbyCalls.PrivateChatRequested, nick);
        notices.Show((messenger.IsOnline(nick) ? UiText.WaitingForChat : UiText.PlayerIsAway).Format(nick));
    }

    /// <summary>Called while the player is looking at a chat. If the other player has asked for it, this also accepts it.</summary>
    public void OnViewed(PrivateChat chat)
    {
        chat.HasNewMessage = false;
        if (!chat.IsAwaitingAnswer) return;
        Accept(chat);
        notices.Show(UiText.ChatOpened.Format(chat.UserName)); // the player may have accepted just by opening the tab
    }

    public void Accept(PrivateChat chat)
    {
        chat.Accept();
        MarkRequestAnswered(chat);
        messenger.CallWithOwnNick(LobbyCalls.PrivateChatAccepted, chat.UserName);
    }

    private void MarkRequestAnswered(PrivateChat chat) => inbox.MarkAsAnswered(NoteCodes.PrivateInvitation, chat.UserName);

    /// <summary>Ends a private chat, or declines it if it hasn't begun yet, and notifies the other player.</summary>
    public void End(PrivateChat chat)
    {
        var isRefused = !chat.HasBegun && !chat.IsOwnRequest;
        if (isRefused) MarkRequestAnswered(chat);
        messenger.CallWithOwnNick(isRefused ? LobbyCalls.PrivateChatDeclined : LobbyCalls.PrivateChatLeft, chat.UserName);
        Remove(chat.UserName);
    }

    public bool Send(PrivateChat chat, string text)
    {
        if (OutgoingText.TryCreateMessage(text, messenger.OwnNick, notices) is not { } message) return false;
        chat.AddMessage(message);
        if (messenger.IsOnline(chat.UserName)) messenger.Server?.Chat.SendPrivate(message, chat.UserName);
        else messenger.Server?.Inbox.SendNotification(chat.UserName, NoteCodes.Private, message.Content, () =>
        {
            message.OnConfirmed();
            notices.Show(UiText.SentAsNotification);
        });
        return true;
    }

    // What other players do. Each of these methods is called when their game or the server has reported it.

    internal void OnRequested(string caller)
    {
        if (!IsAvailable) return;
        if (Find(caller) is not { IsActive: true } chat)
        {
            AddRequest(caller, isOwnRequest: false).HasNewMessage = true;
            notices.ShowNews(UiText.ChatInvitation.Format(caller));
            return;
        }
        var isRepeated = chat.IsAwaitingAnswer; // the player hasn't answered the caller's earlier request yet
        if (!isRepeated) Accept(chat); // both have asked for a chat, or the other player's game has restarted
    }

    internal void OnAccepted(string caller)
    {
        var chat = Find(caller);
        if (chat == null || chat.IsOpen) return;
        chat.Accept();
        notices.ShowNews(UiText.PlayerAcceptedChat.Format(caller));
    }

    internal void OnEnded(string caller, Phrase reason)
    {
        if (Find(caller) is not { IsActive: true } chat) return;
        chat.End();
        notices.Show(reason.Format(caller));
    }

    internal void FetchMessages(string sender)
    {
        var hasChat = Find(sender) is { IsActive: true };
        limiter.RunNowOrLater(hasChat ? LimitedRequest.PrivateChat : LimitedRequest.NewPrivateChat, RequestMessages, sender);

        void RequestMessages() =>
            messenger.Server?.Chat.FetchPrivate(GetLastMessageId(sender), sender, messages => Receive(sender, messages));
    }

    private void Receive(string sender, IReadOnlyList<ServerChatMessage> messages)
    {
        if (messages.Count == 0) return; // the messages were already received with an earlier reply, or never sent
        if (Find(sender) == null) OnRequested(sender); // the request itself was lost
        if (Find(sender) is not { } chat) return; // the server doesn't allow private chats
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

    /// <summary>Returns the id of the newest message from a player, under any of their nicknames. Returns 0 if there is none.</summary>
    private int GetLastMessageId(string nick)
    {
        var currentNick = Nicknames.GetCurrentNick(nick);
        var idsFromPlayer = _lastMessageIds.Where(entry => Nicknames.GetCurrentNick(entry.Key) == currentNick);
        return idsFromPlayer.Select(static entry => entry.Value).DefaultIfEmpty().Max();
    }
}
