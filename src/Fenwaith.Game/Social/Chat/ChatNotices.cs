namespace Fenwaith.Game;

/// <summary>
/// System messages in the chats, such as who has joined the clan or why something wasn't possible. They only exist on this computer.
/// </summary>
public static class ChatNotices
{
    private const int MaxNoticesPerTab = 20;

    private static readonly List<(ActualChatPanel Tab, ChatMessage Message)> _notices = [];

    static ChatNotices() => UserAccount.RegisterPlayerDataReset(_notices.Clear);

    /// <summary>Returns the system messages of a chat, oldest first.</summary>
    internal static IEnumerable<ChatMessage> GetMessages(ActualChatPanel tab) =>
        _notices.Where(notice => notice.Tab == tab).Select(static notice => notice.Message);

    /// <summary>Shows the player a system message in a chat.</summary>
    /// <param name="tab">The chat tab; by default the one that is open.</param>
    internal static void Show(Phrase message, ActualChatPanel? tab = null, NoticeTone tone = NoticeTone.Neutral)
    {
        var chosenTab = tab ?? ChatPanelController.Instatce?.ActualChatType ?? ActualChatPanel.Public;
        Add(ChatMessage.CreateNotice(message, tone), chosenTab);
    }

    /// <summary>
    /// Tells the player about something that has happened. The message counts as unread unless the player is looking at that chat.
    /// </summary>
    internal static void Report(Phrase message, ActualChatPanel tab, NoticeTone tone = NoticeTone.Neutral)
    {
        Show(message, tab, tone);
        NotificationController.AddUnread(tab);
    }

    /// <summary>Tells the player why something couldn't be done, and plays an error sound.</summary>
    /// <inheritdoc cref="Show"/>
    public static void ShowRefusal(Phrase reason, ActualChatPanel? tab = null, NoticeTone tone = NoticeTone.Neutral)
    {
        Show(reason, tab, tone);
        MenuManager.Instance?.PlayAudioNegative();
    }

    /// <summary>Wraps an action that shows the player why something isn't possible, so that it also plays an error sound.</summary>
    internal static Action<Phrase> WithRefusalSound(Action<Phrase> showReason) => reason =>
    {
        MenuManager.Instance?.PlayAudioNegative();
        showReason(reason);
    };

    /// <summary>
    /// Adds a message to a chat on this computer only. Usually it is a system message, but a former teammate's last messages are added too.
    /// </summary>
    /// <param name="isLate">Whether to insert the message before the latest system message, because it was written earlier.</param>
    internal static void Add(ChatMessage message, ActualChatPanel tab, bool isLate = false)
    {
        if (GetMessages(tab).Count() >= MaxNoticesPerTab) _notices.RemoveAt(_notices.FindIndex(notice => notice.Tab == tab));
        var lastIndex = isLate ? _notices.FindLastIndex(notice => notice.Tab == tab) : -1;
        _notices.Insert(lastIndex < 0 ? _notices.Count : lastIndex, (tab, message));
    }

    /// <summary>Removes a system message that no longer applies.</summary>
    internal static void Remove(Phrase message) => _notices.RemoveAll(notice => notice.Message.Content == message);

    /// <summary>Removes the system messages and the unread count of a chat whose platoon or clan no longer exists.</summary>
    internal static void Clear(ActualChatPanel tab)
    {
        _notices.RemoveAll(notice => notice.Tab == tab);
        NotificationController.SetAsEmpty(tab);
    }
}
