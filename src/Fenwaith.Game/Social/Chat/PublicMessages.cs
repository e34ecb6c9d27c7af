namespace Fenwaith.Game;

/// <summary>The public chat of everyone in the menu.</summary>
public static class PublicMessages
{
    private const double SecondsBetweenFetches = 0.5;
    private const int MaxEmptyFetches = 5;

    private static GroupChat _chat = new();
    private static int _emptyFetches;
    private static double _nextFetch;

    static PublicMessages() => UserAccount.RegisterReset(static () =>
    {
        _chat = new();
        _emptyFetches = 0;
        _nextFetch = 0;
        HasNewMessages = false;
    });

    /// <summary>
    /// Whether there are messages to fetch. With thousands of players in the menu, only those who look at the chat fetch them.
    /// </summary>
    internal static bool HasNewMessages { get; set; }

    public static IEnumerable<ChatMessage> Messages => _chat.Messages;

    /// <summary>Whether the earlier messages have been loaded.</summary>
    internal static bool IsLoaded => _chat.IsLoaded;

    /// <summary>Called while the player looks at the chat.</summary>
    internal static void Frame()
    {
        if (HasNewMessages && Clock.Now >= _nextFetch) GetMessagesFromBackend();
    }

    public static void GetMessagesFromBackend()
    {
        HasNewMessages = false;
        _nextFetch = Clock.Now + SecondsBetweenFetches;
        BackEndManager.Instance?.RecievePublicMessage(_chat.LastId);
    }

    internal static void PasteMessagesFromBackend(IReadOnlyList<ChatLine> lines)
    {
        // Anyone can claim that there are new messages. Each time there are none, the interval until the next fetch is doubled.
        _emptyFetches = lines.Count > 0 ? 0 : Math.Min(_emptyFetches + 1, MaxEmptyFetches);
        if (_emptyFetches > 0) _nextFetch = Clock.Now + SecondsBetweenFetches * (1 << _emptyFetches);
        _chat.AddMessages(lines);
    }

    public static void AddMessage(ChatMessage message) => _chat.Add(message);
}
