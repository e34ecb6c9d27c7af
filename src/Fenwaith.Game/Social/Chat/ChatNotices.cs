namespace Fenwaith.Game;

/// <summary>
/// System messages in one of the chats, such as who has joined the clan or why something wasn't possible, and the number of unread messages
/// there. Both only exist on this computer.
/// </summary>
public sealed class ChatNotices
{
    private const int MaxMessages = 20;

    private static readonly ImmutableArray<ChatNotices> _all =
        [.. Enum.GetValues<ActualChatPanel>().Select(static tab => new ChatNotices(tab))];

    private readonly ActualChatPanel _tab;
    private readonly List<ChatMessage> _messages = [];

    static ChatNotices() => PlayerData.RegisterReset(static () =>
    {
        foreach (var notices in _all) notices.Clear();
    });

    private ChatNotices(ActualChatPanel tab) => _tab = tab;

    /// <summary>The system messages of the chat, oldest first.</summary>
    public IReadOnlyList<ChatMessage> Messages => _messages;

    /// <summary>Number of messages that have arrived since the player last looked at the chat.</summary>
    public int UnreadCount { get; private set; }

    public static ChatNotices In(ActualChatPanel tab) => _all[(int)tab];

    /// <summary>Returns the system messages of the chat that is open or was opened last.</summary>
    public static ChatNotices InOpenTab() => In(ChatPanelController.Instatce?.ActualChatType ?? ActualChatPanel.Public);

    /// <summary>Removes a system message that no longer applies from all chats.</summary>
    public static void RemoveEverywhere(Phrase message)
    {
        foreach (var notices in _all) notices.Remove(message);
    }

    public void Show(Phrase message, NoticeTone tone = NoticeTone.Neutral) => Add(ChatMessage.CreateNotice(message, tone));

    /// <summary>
    /// Tells the player about something that has happened. The message counts as unread unless the player is looking at the chat.
    /// </summary>
    public void Report(Phrase message, NoticeTone tone = NoticeTone.Neutral)
    {
        Show(message, tone);
        AddUnread();
    }

    /// <summary>Tells the player why something couldn't be done, and plays an error sound.</summary>
    public void ShowRefusal(Phrase reason, NoticeTone tone = NoticeTone.Neutral)
    {
        Show(reason, tone);
        MenuSounds.PlayError();
    }

    /// <summary>
    /// Adds a message to the chat on this computer only. Usually it is a system message, but a former teammate's last messages are added
    /// too.
    /// </summary>
    public void Add(ChatMessage message)
    {
        RemoveSurplus();
        _messages.Add(message);
    }

    /// <summary>Adds a message that was written before the latest system message.</summary>
    public void AddLate(ChatMessage message)
    {
        RemoveSurplus();
        _messages.Insert(Math.Max(0, _messages.Count - 1), message);
    }

    private void RemoveSurplus()
    {
        if (_messages.Count >= MaxMessages) _messages.RemoveAt(0);
    }

    public void Remove(Phrase message) => _messages.RemoveAll(notice => notice.Content == message);

    /// <summary>Counts a new message as unread, unless the player is looking at the chat.</summary>
    public void AddUnread()
    {
        if (!ChatPanelController.IsTabVisible(_tab)) UnreadCount++;
    }

    public void MarkAsRead() => UnreadCount = 0;

    /// <summary>Removes all system messages, because the platoon or clan of this chat no longer exists.</summary>
    public void Clear()
    {
        _messages.Clear();
        MarkAsRead();
    }
}
