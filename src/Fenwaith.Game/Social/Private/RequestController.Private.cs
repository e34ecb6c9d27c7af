using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Handles private chats between two players: requests, answers and messages.</summary>
public static partial class RequestController
{
    private const ActualChatPanel PrivateTab = ActualChatPanel.Private;

    /// <summary>Asks a player for a private chat, unless there is one already.</summary>
    public static void SendPrivateRequest(string nick)
    {
        if (PrivateUserCollection.Find(nick) is { Left: false }) return;
        if ((ChatBanController.BanReason ?? UserRelations.FindInviteProblem(nick)) is { } reason)
        {
            ChatNotices.ShowRefusal(reason, PrivateTab);
            return;
        }
        PrivateUserCollection.Open(nick, isSender: true);
        BackEndManager.Instance?.Players.SendNotification(
            nick, NoteCodes.PrivateInvitation, NoteText.PrivateChatInvitation.FormatText(ChatManager.OwnName));
        ChatManager.CallWithOwnNick(LobbyCalls.SendPrivateRequest, nick);
        ChatNotices.Show((ChatManager.UserIsOnline(nick) ? UiText.WaitingForChat : UiText.PlayerIsAway).Format(nick), PrivateTab);
    }

    /// <summary>Marks a private chat as read. If the other player has asked for the chat, this also accepts it.</summary>
    public static void MarkPrivateChatRead(UserMessages chat)
    {
        chat.NewMessage = false;
        if (!chat.IsAwaitingAnswer) return;
        AcceptPrivateRequest(chat);
        ChatNotices.Show(UiText.ChatOpened.Format(chat.UserName), PrivateTab); // the player may have accepted just by opening the tab
    }

    private static void AcceptPrivateRequest(UserMessages chat)
    {
        chat.Accept();
        MarkRequestAnswered(chat.UserName);
        ChatManager.CallWithOwnNick(LobbyCalls.IamActualInPrivateChat, chat.UserName);
    }

    /// <summary>Ends a private chat, or declines it if it hasn't begun yet, and notifies the other player.</summary>
    public static void EndPrivateChat(UserMessages chat)
    {
        var isRefusal = !chat.Accepted && !chat.ISender;
        if (isRefusal) MarkRequestAnswered(chat.UserName);
        ChatManager.CallWithOwnNick(isRefusal ? LobbyCalls.SendPrivateDenied : LobbyCalls.IDisconnectFromPrivateChat, chat.UserName);
        PrivateUserCollection.RemoveUserMessage(chat.UserName);
    }

    /// <summary>Marks a player's request for a private chat as answered in the inbox.</summary>
    private static void MarkRequestAnswered(string caller) => NotificationController.MarkAsAnswered(NoteCodes.PrivateInvitation, caller);

    /// <returns>Whether the message was sent.</returns>
    public static bool SendPrivateMessage(UserMessages chat, string text)
    {
        text = text.Trim().ToLowerInvariant();
        if (!OutgoingText.CheckCanBeSent(text, PrivateTab)) return false;
        var message = ChatMessage.CreateOwnMessage(text);
        chat.AddMessage(message);
        if (ChatManager.UserIsOnline(chat.UserName)) BackEndManager.Instance?.Chat.SendPrivate(message, chat.UserName);
        else BackEndManager.Instance?.Players.SendNotification(chat.UserName, NoteCodes.Private, text, () =>
        {
            message.IsUnconfirmed = false;
            ChatNotices.Show(UiText.SentAsNotification, PrivateTab);
        });
        return true;
    }

    // ---- actions of the other player ----

    private static void RecievePrivateRequest(string caller)
    {
        if (ChatTabs.IsDisabled(PrivateTab)) return;
        var chat = PrivateUserCollection.Find(caller);
        if (chat is { IsAwaitingAnswer: true }) return; // the player hasn't answered an earlier request yet
        if (chat is { Left: false }) AcceptPrivateRequest(chat); // both have asked for a chat, or the other player restarted
        else
        {
            PrivateUserCollection.Open(caller, isSender: false).NewMessage = true;
            ChatNotices.Report(UiText.ChatInvitation.Format(caller), PrivateTab);
        }
    }

    private static void UserAcceptedPrivateRequest(string caller)
    {
        if (PrivateUserCollection.Find(caller) is not { IsOpen: false } chat) return;
        chat.Accept();
        ChatNotices.Report(UiText.PlayerAcceptedChat.Format(caller), PrivateTab);
    }

    private static void OnPrivateChatEnded(string caller, Phrase reason)
    {
        if (PrivateUserCollection.Find(caller) is not { Left: false } chat) return;
        chat.End();
        ChatNotices.Show(reason.Format(caller), PrivateTab);
    }

    internal static void FetchPrivateMessages(string caller)
    {
        if (PrivateUserCollection.Find(caller) is { Left: false }) Limiter.Run(LimitedRequest.PrivateChat, RequestMessages, caller);
        else Limiter.Run(LimitedRequest.NewPrivateChat, RequestMessages, caller);

        void RequestMessages()
        {
            var lastMessageId = PrivateUserCollection.GetLastMessageId(caller);
            BackEndManager.Instance?.Chat.FetchPrivate(lastMessageId, caller, messages => HandlePrivateMessages(caller, messages));
        }
    }

    private static void HandlePrivateMessages(string caller, IReadOnlyList<ServerChatMessage> messages)
    {
        if (messages.Count == 0) return; // the messages were already received with an earlier reply, or never sent
        if (PrivateUserCollection.Find(caller) == null) RecievePrivateRequest(caller);
        if (PrivateUserCollection.Find(caller) is not { } chat) return;
        chat.ConfirmByMessage();
        foreach (var message in messages.Where(message => PrivateUserCollection.MarkReceived(caller, message.Id)))
            chat.AddMessage(new(caller, message.Text));
        chat.NewMessage = true;
        NotificationController.AddUnread(PrivateTab);
    }
}
