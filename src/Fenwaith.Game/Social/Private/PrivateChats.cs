namespace Fenwaith.Game;

/// <summary>The private chats since the game was started, each with one other player.</summary>
/// <remarks>One player requests a chat. The other accepts by looking at it or writing, or declines by closing it.</remarks>
public sealed class PrivateChats(Messenger messenger, Contacts contacts, PlayerInbox inbox, ChatBan ban, ChatNotices notices)
{
    private const int MaxChats = 50;

    private readonly List<PrivateChat> _chats = [];

    /// <summary>Whether the server allows private chats.</summary>
    public static bool IsAvailable => Preferences.GetInteger("privatechatbut", 1) != 0;

    public IReadOnlyList<PrivateChat> All => _chats;

    public PrivateChat? Find(string nick) => _chats.Find(chat => chat.UserName == Nicknames.GetCurrentNick(nick));

    /// <summary>Asks a player for a private chat, unless there is one already.</summary>
    public void Request(string nick)
    {
        if (Find(nick) is { IsActive: true }) return;
        var problem = ban.Reason ?? contacts.FindInviteProblem(nick);
        if (problem != null)
        {
            notices.ShowRefusal(problem);
            return;
        }

        AddRequest(nick, isOwnRequest: true);
        var invitationText = NoteText.PrivateChatInvitation.FormatText(messenger.OwnNick);
        messenger.Server?.Inbox.SendNotification(nick, NoteCodes.PrivateInvitation, invitationText);
        messenger.CallWithOwnNick(LobbyCalls.PrivateChatRequested, nick);
        var notice = messenger.IsOnline(nick) ? UiText.WaitingForChat : UiText.PlayerIsAway;
        notices.Show(notice.Format(nick));
    }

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

    public bool Send(PrivateChat chat, string text)
    {
        if (OutgoingText.TryCreateMessage(text, messenger.OwnNick, notices) is not { } message) return false;
        chat.AddMessage(message);
        if (messenger.IsOnline(chat.UserName)) messenger.Server?.Chat.SendPrivate(message, chat.UserName);
        else SendToInbox(chat.UserName, message);
        return true;
    }

    private void SendToInbox(string nick, ChatMessage message) =>
        messenger.Server?.Inbox.SendNotification(nick, NoteCodes.Private, message.Content, () =>
        {
            message.OnConfirmed();
            notices.Show(UiText.SentAsNotification);
        });

    /// <summary>Ends a private chat, or declines it if it hasn't begun yet, and notifies the other player.</summary>
    public void End(PrivateChat chat)
    {
        var isDeclined = !chat.HasBegun && !chat.IsOwnRequest;
        if (isDeclined) MarkRequestAnswered(chat);
        messenger.CallWithOwnNick(isDeclined ? LobbyCalls.PrivateChatDeclined : LobbyCalls.PrivateChatLeft, chat.UserName);
        Remove(chat.UserName);
    }

    public void Remove(string nick) => _chats.RemoveAll(chat => chat.UserName == nick);

    public void Clear() => _chats.Clear();
}
