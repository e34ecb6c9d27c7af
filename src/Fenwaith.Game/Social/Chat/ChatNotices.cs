namespace Fenwaith.Game;

/// <summary>Whether a system message is good, bad or neutral for the player. This determines its colour in the chat.</summary>
public enum NoticeTone { Neutral, Good, Bad }

/// <summary>The system messages in one of the chats, which only exist on this computer. Also counts the chat's unread messages.</summary>
public sealed class ChatNotices(Func<bool> isChatVisible)
{
    private const int MaxMessages = 20;

    private readonly List<ChatMessage> _messages = [];

    public bool IsChatVisible => isChatVisible();
    public IReadOnlyList<ChatMessage> Messages => _messages;

    /// <summary>Number of messages that have arrived since the player last looked at the chat.</summary>
    public int UnreadCount { get; private set; }

    /// <summary>Shows the result of what the player has just done. It doesn't count as unread.</summary>
    public void Show(Phrase message, NoticeTone tone = NoticeTone.Neutral) => Add(ChatMessage.CreateNotice(message, tone));

    /// <summary>Shows why something that the player wanted to do isn't possible, and plays an error sound.</summary>
    public void ShowRefusal(Phrase reason, NoticeTone tone = NoticeTone.Neutral)
    {
        Show(reason, tone);
        MenuSounds.PlayError();
    }

    /// <summary>Shows what has happened without the player. It counts as unread unless they are looking at the chat.</summary>
    public void ShowNews(Phrase message, NoticeTone tone = NoticeTone.Neutral)
    {
        Show(message, tone);
        AddUnread();
    }

    /// <summary>Keeps one of a former teammate's last messages, because the platoon's own chat is deleted.</summary>
    public void KeepMessage(ChatMessage message) => Add(message);

    /// <summary>Keeps a former teammate's late message. It belongs before the system message which says that they have left.</summary>
    public void KeepLateMessage(ChatMessage message)
    {
        MakeRoom();
        var indexOfLastMessage = Math.Max(0, _messages.Count - 1);
        _messages.Insert(indexOfLastMessage, message);
    }

    private void Add(ChatMessage message)
    {
        MakeRoom();
        _messages.Add(message);
    }

    private void MakeRoom()
    {
        if (_messages.Count >= MaxMessages) _messages.RemoveAt(0);
    }

    public void Remove(Phrase message) => _messages.RemoveAll(notice => notice.Content == message);

    /// <summary>Counts a new message as unread, unless the player is looking at the chat.</summary>
    public void AddUnread()
    {
        if (!IsChatVisible) UnreadCount++;
    }

    public void MarkAsRead() => UnreadCount = 0;

    /// <summary>Removes all system messages, because the platoon or clan no longer exists, or another player signs in.</summary>
    public void Clear()
    {
        _messages.Clear();
        MarkAsRead();
    }
}

/// <summary>The system messages of all chats. The open chat shows those that aren't about a particular one.</summary>
/// <param name="findPanel">Returns the chat panel of the current scene, or null if it has none.</param>
public sealed class NoticeBoard(Func<ChatPanel?> findPanel)
{
    private readonly ImmutableArray<ChatNotices> _chats =
        [.. Enum.GetValues<ChatTab>().Select(tab => new ChatNotices(() => findPanel()?.IsTabVisible(tab) == true))];

    /// <summary>The system messages of the chat that is open or was opened last.</summary>
    public ChatNotices InOpenTab => In(findPanel()?.CurrentTab ?? ChatTab.Public);

    public ChatNotices In(ChatTab tab) => _chats[(int)tab];

    public void Remove(Phrase message)
    {
        foreach (var notices in _chats) notices.Remove(message);
    }

    public void Clear()
    {
        foreach (var notices in _chats) notices.Clear();
    }
}
