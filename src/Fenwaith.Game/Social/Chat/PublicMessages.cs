namespace Fenwaith.Game;

/// <summary>The public chat for everyone in the main menu.</summary>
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
    /// Whether there are new messages on the server. They are only loaded while the player is looking at the chat, because thousands of
    /// players may be in the menu.
    /// </summary>
    internal static bool HasNewMessages { get; set; }

    public static IEnumerable<ChatMessage> Messages => _chat.Messages;

    /// <summary>Whether the chat's earlier messages have been loaded.</summary>
    internal static bool IsLoaded => _chat.IsLoaded;

    /// <summary>Loads new messages. Called in each frame while the player is looking at the chat.</summary>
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
        // Any client can announce new messages. Each time there are none, the delay before the next request is doubled.
        _emptyFetches = lines.Count > 0 ? 0 : Math.Min(_emptyFetches + 1, MaxEmptyFetches);
        if (_emptyFetches > 0) _nextFetch = Clock.Now + SecondsBetweenFetches * (1 << _emptyFetches);
        _chat.AddMessages(lines);
    }

    public static void AddMessage(ChatMessage message) => _chat.Add(message);
}
