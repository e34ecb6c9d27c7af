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
        BackEndManager.Instance?.Chat.FetchPublic(_chat.LastMessageId);
    }

    internal static void PasteMessagesFromBackend(IReadOnlyList<ServerChatMessage> messages)
    {
        // Any client can claim that there are new messages. Each time the server has none, the delay before the next request is doubled.
        _emptyFetchCount = messages.Count > 0 ? 0 : Math.Min(_emptyFetchCount + 1, MaxEmptyFetches);
        if (_emptyFetchCount > 0) _nextFetchTime = Clock.Now + FetchIntervalSeconds * (1 << _emptyFetchCount);
        _chat.AddMessages(messages);
    }

    public static void AddMessage(ChatMessage message) => _chat.Add(message);

    /// <summary>Sends a message to the public chat if it passes all filters. If not, the player is told why.</summary>
    /// <returns>False if the player should correct the text. True if it was sent, or rejected because it repeats earlier
    /// messages.</returns>
    public static bool Send(string text)
    {
        text = text.Trim().ToLowerInvariant();
        if (!OutgoingText.CheckCanBeSent(text, ActualChatPanel.Public)) return false;
        var isSpam = !SpamFilter.IsAllowed(text); // called for every message, because the filter also counts rejected ones
        var problem = FindReasonToReject(text, isSpam);
        if (problem != null)
        {
            ChatNotices.ShowRefusal(problem, ActualChatPanel.Public);
            return isSpam;
        }
        var message = ChatMessage.CreateOwnMessage(text);
        AddMessage(message);
        BackEndManager.Instance?.Chat.SendPublic(message);
        return true;
    }

    private static Phrase? FindReasonToReject(string text, bool isSpam)
    {
        if (ChatBanController.BanReason is { } banReason) return LogRefusal("BANNED", banReason);
        if (isSpam) return LogRefusal("SPAM", UiText.LastRepetitionWarning);
        if (!VulgarWordList.GetCheckedSentence(text)) return LogRefusal("VULGAR", UiText.BadLanguageWarning);
        return WordDuplicateFilter.CheckDuplicate(text) ? null : LogRefusal("DUPLICATE", UiText.RepetitionWarning);

        Phrase LogRefusal(string logLabel, Phrase message)
        {
            Log.Info($"{logLabel}: {text}");
            return message;
        }
    }
}
