namespace Fenwaith.Game;

/// <summary>What everybody in the menu says to everybody.</summary>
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

    /// <summary>Somebody has said something that is not here yet. With thousands in the menu, only those who look fetch it.</summary>
    internal static bool HasNews { get; set; }

    public static IEnumerable<ChatMessage> Messages => _talk.Messages;

    /// <summary>What was said before is known here.</summary>
    internal static bool IsRead => _talk.HasAnswered;

    /// <summary>While the player looks.</summary>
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
        // Anybody can say that there is something new: the more often it isn't so, the later the next look.
        _inVain = lines.Count > 0 ? 0 : Math.Min(_inVain + 1, MostInVain);
        if (_inVain > 0) _nextFetch = Clock.Now + SecondsBetweenFetches * (1 << _inVain);
        _talk.Take(lines);
    }

    public static void AddMessage(ChatMessage message) => _talk.Add(message);
}
