namespace Fenwaith.Game;

/// <summary>The chat of everyone in the main menu. Messages have to follow rules, for example against spam.</summary>
public sealed class PublicChat(Messenger messenger, Contacts contacts, ChatBan ban, ChatNotices notices)
{
    private const double FetchIntervalSeconds = 0.5;

    /// <summary>After this many empty replies in a row, the interval between requests no longer grows.</summary>
    private const int MaxEmptyReplies = 5;

    /// <summary>A message that contains the same word this many times in a row isn't sent.</summary>
    private const int MaxEqualWords = 3;

    private readonly SpamFilter _spamFilter = new(ban);
    private readonly GroupChat _chat = new(messenger, contacts, notices, message => messenger.Server?.Chat.SendPublic(message));
    private int _emptyReplyCount;
    private double _nextFetchTime;

    /// <summary>Whether the server allows this chat.</summary>
    public static bool IsAvailable => Preferences.GetInteger("publicchatbut", 1) != 0;

    /// <summary>Whether the server may have new messages. They are only fetched while the player is looking at the chat.</summary>
    public bool MayHaveNewMessages { get; set; }

    public IEnumerable<ChatMessage> Messages => _chat.Messages;

    public bool IsLoaded => _chat.IsLoaded;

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
        if (messages.Count > 0) _emptyReplyCount = 0;
        else DelayNextFetch();
        _chat.Receive(messages);
    }

    /// <summary>Doubles the interval after each empty reply, because any client can claim that there are new messages.</summary>
    private void DelayNextFetch()
    {
        _emptyReplyCount = Math.Min(_emptyReplyCount + 1, MaxEmptyReplies);
        var delayFactor = 1 << _emptyReplyCount;
        _nextFetchTime = Clock.Now + FetchIntervalSeconds * delayFactor;
    }

    public void Add(ChatMessage message) => _chat.Add(message);

    /// <summary>Sends a message, converted to lower case. If it isn't allowed, the player is told why.</summary>
    /// <returns>Whether the text can be removed from the text field. If false, the player should correct it.</returns>
    public bool Send(string text)
    {
        text = text.Trim().ToLowerInvariant();
        if (!OutgoingText.TryAccept(text, notices)) return false;
        if (CheckRules(text) is not { } violation) return _chat.TrySend(text);
        Log.Info($"{violation.LogLabel}: {text}");
        notices.ShowRefusal(violation.Reason);
        return !violation.CanBeCorrected;
    }

    /// <summary>Returns the rule that a message breaks, or null. Also counts spam and offensive language towards a ban.</summary>
    private Violation? CheckRules(string text)
    {
        var isSpam = !_spamFilter.TryAcceptMessage(text); // counts each message, even if the player is banned
        if (ban.Reason is { } banReason) return new("BANNED", banReason, CanBeCorrected: !isSpam);
        if (isSpam) return new("SPAM", UiText.LastRepetitionWarning, CanBeCorrected: false);
        if (!ban.TryAcceptLanguage(text)) return new("VULGAR", UiText.BadLanguageWarning);
        return HasRepeatedWord(text) ? new("DUPLICATE", UiText.RepetitionWarning) : null;
    }

    internal static bool HasRepeatedWord(string text)
    {
        var equalWordCount = 0;
        var previousWord = "";
        foreach (var word in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            equalWordCount = string.Equals(word, previousWord, StringComparison.OrdinalIgnoreCase) ? equalWordCount + 1 : 1;
            if (equalWordCount >= MaxEqualWords) return true;
            previousWord = word;
        }
        return false;
    }

    public void Clear()
    {
        _chat.Clear();
        _emptyReplyCount = 0;
        _nextFetchTime = 0;
        MayHaveNewMessages = false;
        _spamFilter.Clear();
    }

    private sealed record Violation(string LogLabel, Phrase Reason, bool CanBeCorrected = true);
}
