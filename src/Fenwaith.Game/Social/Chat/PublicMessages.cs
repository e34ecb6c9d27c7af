namespace Fenwaith.Game;

/// <summary>The public chat for everyone in the main menu.</summary>
public static class PublicMessages
{
    private const double FetchIntervalSeconds = 0.5;
    private const int MaxEmptyFetches = 5;

    private static GroupChat _chat = new();
    private static int _emptyFetchCount;
    private static double _nextFetchTime;

    static PublicMessages() => UserAccount.RegisterPlayerDataReset(static () =>
    {
        _chat = new();
        _emptyFetchCount = 0;
        _nextFetchTime = 0;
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
    internal static void Update()
    {
        if (HasNewMessages && Clock.Now >= _nextFetchTime) GetMessagesFromBackend();
    }

    public static void GetMessagesFromBackend()
    {
        HasNewMessages = false;
        _nextFetchTime = Clock.Now + FetchIntervalSeconds;
        BackEndManager.Instance?.RecievePublicMessage(_chat.LastMessageId);
    }

    internal static void PasteMessagesFromBackend(IReadOnlyList<ServerChatMessage> messages)
    {
        // Any client can claim that there are new messages. Each time the server has none, the delay before the next request is doubled.
        _emptyFetchCount = messages.Count > 0 ? 0 : Math.Min(_emptyFetchCount + 1, MaxEmptyFetches);
        if (_emptyFetchCount > 0) _nextFetchTime = Clock.Now + FetchIntervalSeconds * (1 << _emptyFetchCount);
        _chat.AddMessages(messages);
    }

    public static void AddMessage(ChatMessage message) => _chat.Add(message);
}
