namespace Fenwaith.Game;

/// <summary>The public chat of everyone in the menu.</summary>
public static class PublicMessages
{
    private const double SecondsBetweenFetches = 0.5;
    private const int MostInVain = 5;

    private static GroupTalk _talk = new();
    private static int _inVain;
    private static double _nextFetch;

    static PublicMessages() => UserAccount.WhenPlayerLeaves(static () =>
    {
        _talk = new();
        _inVain = 0;
        _nextFetch = 0;
        HasNews = false;
    });

    /// <summary>
    /// Whether there are messages to fetch. With thousands of players in the menu, only those who look at the chat fetch them.
    /// </summary>
    internal static bool HasNews { get; set; }

    public static IEnumerable<ChatMessage> Messages => _talk.Messages;

    /// <summary>Whether the earlier messages have been loaded.</summary>
    internal static bool IsRead => _talk.HasAnswered;

    /// <summary>Called while the player looks at the chat.</summary>
    internal static void Frame()
    {
        if (HasNews && Clock.Now >= _nextFetch) GetMessagesFromBackend();
    }

    public static void GetMessagesFromBackend()
    {
        HasNews = false;
        _nextFetch = Clock.Now + SecondsBetweenFetches;
        BackEndManager.Instance?.RecievePublicMessage(_talk.Last);
    }

    internal static void PasteMessagesFromBackend(IReadOnlyList<ChatLine> lines)
    {
        // Anyone can claim that there are new messages. Each time there are none, the next fetch waits twice as long.
        _inVain = lines.Count > 0 ? 0 : Math.Min(_inVain + 1, MostInVain);
        if (_inVain > 0) _nextFetch = Clock.Now + SecondsBetweenFetches * (1 << _inVain);
        _talk.Take(lines);
    }

    public static void AddMessage(ChatMessage message) => _talk.Add(message);
}
