namespace Fenwaith.Game;

/// <summary>The chat of everyone in the main menu.</summary>
public sealed class PublicChat(Messenger messenger, Contacts contacts, ChatBan ban, ChatNotices notices)
{
    private const double FetchIntervalSeconds = 0.5;
    private const int MaxEmptyFetches = 5, RefusedWordRepeats = 3;

    private readonly SpamFilter _spamFilter = new(ban);
    private readonly GroupChat _chat = new(messenger, contacts, notices, message => messenger.Server?.Chat.SendPublic(message));
    private int _emptyFetchCount;
    private double _nextFetchTime;

    /// <summary>Whether the server allows this chat.</summary>
    public static bool IsAvailable => Preferences.GetInteger("publicchatbut", 1) != 0;

    /// <summary>
    /// Whether the server may have new messages. To reduce its load, they are only fetched while the player is looking at the chat.
    /// </summary>
    public bool MayHaveNewMessages { get; set; }

    public IEnumerable<ChatMessage> Messages => _chat.Messages;

    public bool IsLoaded => _chat.IsLoaded;

    public void Clear()
    {
        _chat.Clear();
        _emptyFetchCount = 0;
        _nextFetchTime = 0;
        MayHaveNewMessages = false;
        _spamFilter.Clear();
    }

    /// <summary>Loads new messages. Called in each frame while the player is looking at the chat.</summary>
    public void Update()
    {
        if (MayHaveNewMessages && Clock.Now >= _nextFetchTime) Fetch();
    }

    public void Fetch()
    {
        MayHaveNewMessages = false;
        _nextFetchTime = Clock.Now + FetchIntervalSeconds;
        messenger.Server?.Chat.FetchPublic(_chat.LastMessageId, Receive);
    }

    internal void Receive(IReadOnlyList<ServerChatMessage> messages)
    {
        // Any client can claim that there are new messages. Each time the server has none, the delay before the next request is doubled.
        if (messages.Count > 0) _emptyFetchCount = 0;
        else
        {
            _emptyFetchCount = Math.Min(_emptyFetchCount + 1, MaxEmptyFetches);
            var delayFactor = 1 << _emptyFetchCount;
            _nextFetchTime = Clock.Now + FetchIntervalSeconds * delayFactor;
        }
        _chat.Receive(messages);
    }

    public void Add(ChatMessage message) => _chat.Add(message);

    /// <summary>Sends a message, converted to lower case. If it isn't allowed, the player is told why.</summary>
    /// <returns>Whether the text can be removed from the text field. If false, the player should correct it.</returns>
    public bool Send(string text)
    {
        text = text.Trim().ToLowerInvariant();
        if (!OutgoingText.CheckCanBeSent(text, notices)) return false;
        var isSpam = !_spamFilter.TryAcceptMessage(text);
        if (FindProblem(text, isSpam) is { } problem)
        {
            Log.Info($"{problem.LogLabel}: {text}");
            notices.ShowRefusal(problem.Reason);
            return isSpam; // the player can correct a message unless it is a repeated one
        }
        return _chat.TrySend(text);
    }

    private Problem? FindProblem(string text, bool isSpam)
    {
        if (ban.Reason is { } banReason) return new("BANNED", banReason);
        if (isSpam) return new("SPAM", UiText.LastRepetitionWarning);
        if (!ban.TryAcceptLanguage(text)) return new("VULGAR", UiText.BadLanguageWarning);
        return HasRepeatedWord(text) ? new("DUPLICATE", UiText.RepetitionWarning) : null;
    }

    /// <summary>Whether a text contains the same word three times in a row.</summary>
    internal static bool HasRepeatedWord(string text)
    {
        var repeatCount = 0;
        var previousWord = "";
        foreach (var word in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            repeatCount = string.Equals(word, previousWord, StringComparison.OrdinalIgnoreCase) ? repeatCount + 1 : 1;
            if (repeatCount >= RefusedWordRepeats) return true;
            previousWord = word;
        }
        return false;
    }

    private sealed record Problem(string LogLabel, Phrase Reason);
}
