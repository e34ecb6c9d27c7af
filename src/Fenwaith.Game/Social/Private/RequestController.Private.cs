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
        if ((ChatBanController.Refusal ?? UserRelations.FindInviteProblem(nick)) is { } why)
        {
            Refuse(why, PrivateTab);
            return;
        }
        PrivateUserCollection.Open(nick, isSender: true);
        BackEndManager.Instance?.SendNotification(
            nick, NoteCodes.PrivateInvitation, NoteText.WantsToTalk.With(ChatManager.OwnName));
        ChatManager.CallSigned(LobbyCalls.SendPrivateRequest, nick);
        PasteSystemMessage((ChatManager.UserIsOnline(nick) ? Words.WaitingForChat : Words.IsAway).With(nick), PrivateTab);
    }

    /// <summary>Marks a private chat as read. If the other player has asked for the chat, this also accepts it.</summary>
    public static void MarkPrivateRead(UserMessages talk)
    {
        talk.NewMessage = false;
        if (talk is not { Accepted: false, ISender: false, Left: false }) return;
        AcceptPrivateRequest(talk);
        PasteSystemMessage(Words.ChatOpened.With(talk.UserName), PrivateTab); // the player may have accepted just by opening the tab
    }

    private static void AcceptPrivateRequest(UserMessages talk)
    {
        (talk.Accepted, talk.Left) = (true, false);
        MarkRequestAnswered(talk.UserName);
        ChatManager.CallSigned(LobbyCalls.IamActualInPrivateChat, talk.UserName);
    }

    /// <summary>Ends a private chat, or declines it if it hasn't begun yet, and notifies the other player.</summary>
    public static void EndPrivateChat(UserMessages talk)
    {
        var isRefusal = !talk.Accepted && !talk.ISender;
        if (isRefusal) MarkRequestAnswered(talk.UserName);
        ChatManager.CallSigned(isRefusal ? LobbyCalls.SendPrivateDenied : LobbyCalls.IDisconnectFromPrivateChat, talk.UserName);
        PrivateUserCollection.RemoveUserMessage(talk.UserName);
    }

    /// <summary>Marks a player's request for a private chat as answered in the inbox.</summary>
    private static void MarkRequestAnswered(string from) => NotificationController.SetAsAnswered(NoteCodes.PrivateInvitation, from);

    /// <returns>Whether the message was sent.</returns>
    public static bool SendPrivateMessage(UserMessages talk, string text)
    {
        text = text.Trim().ToLowerInvariant();
        if (!CanBeSent(text, PrivateTab)) return false;
        var line = ChatMessage.CreateOwn(text);
        talk.AddMessage(line);
        if (ChatManager.UserIsOnline(talk.UserName)) BackEndManager.Instance?.SendPrivateMessage(line, talk.UserName);
        else BackEndManager.Instance?.SendNotification(talk.UserName, NoteCodes.Private, text, () =>
        {
            line.IsUnconfirmed = false;
            PasteSystemMessage(Words.WillReadLater, PrivateTab);
        });
        return true;
    }

    // ---- actions of the other player ----

    private static void RecievePrivateRequest(string from)
    {
        var talk = PrivateUserCollection.Find(from);
        if (ChatPanelController.IsTabDisabled(PrivateTab)) return;
        if (talk is { Left: false, Accepted: false, ISender: false }) return; // already waiting for this player's answer
        if (talk is { Left: false }) AcceptPrivateRequest(talk); // both have asked for a chat, or the other game has restarted
        else
        {
            PrivateUserCollection.Open(from, isSender: false).NewMessage = true;
            Report(Words.ChatInvitation.With(from), PrivateTab);
        }
    }

    private static void UserAcceptedPrivateRequest(string from)
    {
        if (PrivateUserCollection.Find(from) is not { } talk || talk is { Accepted: true, Left: false }) return;
        (talk.Accepted, talk.Left) = (true, false);
        Report(Words.ChatAccepted.With(from), PrivateTab);
    }

    private static void OnPrivateChatEnded(string from, Phrase why)
    {
        if (PrivateUserCollection.Find(from) is not { Left: false } talk) return;
        talk.Left = true;
        PasteSystemMessage(why.With(from), PrivateTab);
    }

    internal static void FetchPrivateMessages(string from)
    {
        if (PrivateUserCollection.Find(from) is { Left: false }) CallLimiter.Run("talk", ClanInterval, Fetch, from);
        else CallLimiter.Run("line", StrangerInterval, Fetch, from);

        void Fetch()
        {
            var last = PrivateUserCollection.GetLastMessageId(from);
            BackEndManager.Instance?.RecievePrivateMessage(last, from, lines => HandlePrivateMessages(from, lines));
        }
    }

    private static void HandlePrivateMessages(string from, IReadOnlyList<ChatLine> lines)
    {
        if (lines.Count == 0) return; // already received with an earlier reply, or never sent
        if (PrivateUserCollection.Find(from) == null) RecievePrivateRequest(from);
        if (PrivateUserCollection.Find(from) is not { } talk) return;
        talk.Accepted |= talk.ISender; // by writing, the other player has accepted the chat, even if this game missed their answer
        foreach (var line in lines.Where(line => PrivateUserCollection.MarkReceived(from, line.Id)))
            talk.AddMessage(new(from, line.Text));
        talk.NewMessage = true;
        NotificationController.AddUnread(PrivateTab);
    }
}
