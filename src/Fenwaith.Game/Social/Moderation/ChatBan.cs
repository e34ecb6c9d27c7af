namespace Fenwaith.Game;

/// <summary>
/// Whether the player is banned from the chats. There are two kinds of bans: those of the server, which only the server lifts, and timed
/// ones, with which this game reacts to offensive language and spam. A timed ban has a record in the profile.
/// </summary>
public sealed class ChatBan(Messenger messenger, UserSettings profile, NoticeBoard notices)
{
    private const int MaxOffences = 10, MaxSpamCases = 2;

    private readonly StoredCount _offenceCount = new("avwc"), _spamCount = new("spamCount");

    /// <summary>The last record that was parsed, so that this isn't repeated in each frame.</summary>
    private (string Record, TimedChatBan? Ban) _parsedBan = ("", null);

    internal OffensiveWords OffensiveWords { get; } = new();

    /// <summary>False during a ban of either kind. If it is a timed one, the profile also has a record of it.</summary>
    public bool CanUseChat
    {
        get => Preferences.GetInteger(ProfileKeys.CanUseChatKey, 1) == 1;
        private set => Preferences.Set(ProfileKeys.CanUseChatKey, value ? 1 : 0);
    }

    /// <summary>Why the player can't write in chats, or null if they can.</summary>
    public Phrase? Reason
    {
        get
        {
            if (CanUseChat) return null;
            if (TimedBan is not { } ban) return UiText.ChatBannedNow;
            return ban.IsOver ? null : UiText.ChatBannedUntil.Format(ban.End.ToString("dd.MM HH:mm", CultureInfo.InvariantCulture));
        }
    }

    /// <summary>The text in which the profile stores a timed ban. Empty if there is none.</summary>
    private string TimedBanRecord { get => profile.ChatUsedBeforeTrolling; set => profile.ChatUsedBeforeTrolling = value; }

    /// <summary>The timed ban. Null if there is none, or if its record can't be read.</summary>
    private TimedChatBan? TimedBan
    {
        get
        {
            if (_parsedBan.Record != TimedBanRecord) _parsedBan = (TimedBanRecord, TimedChatBan.Parse(TimedBanRecord));
            return _parsedBan.Ban;
        }
    }

    /// <summary>Whether the player may choose this nickname. An offensive one counts as an offence.</summary>
    internal bool TryAcceptNick(string nick) => RegexUtils.IsValidCapitalNick(nick) && TryAcceptLanguage(nick);

    /// <summary>Whether a text is free of offensive language. If it isn't, this counts as an offence.</summary>
    public bool TryAcceptLanguage(string text)
    {
        if (!OffensiveWords.AreIn(text)) return true;
        CountOffence();
        return false;
    }

    /// <summary>Counts a case of offensive language. Too many of them lead to a ban.</summary>
    public void CountOffence()
    {
        _offenceCount.Value++;
        Log.Info($"Vulgar words:  '{_offenceCount.Value}'");
        if (_offenceCount.Value >= MaxOffences) BeginTimedBan();
    }

    /// <summary>Counts a case of spam. Too many of them lead to a ban.</summary>
    public void CountSpam()
    {
        var newCount = _spamCount.Value + 1;
        if (newCount >= MaxSpamCases) BeginTimedBan();
        else _spamCount.Value = newCount;
    }

    private void BeginTimedBan()
    {
        TimedBanRecord = new TimedChatBan(Clock.Local).Format();
        CanUseChat = false;
        Log.Info($"1. BAN TIME: {TimedBanRecord}");
    }

    private void LiftTimedBan()
    {
        CanUseChat = true;
        _spamCount.Value = 0;
        TimedBanRecord = "";
    }

    /// <summary>Lifts a timed ban that has expired while the player was in the menu. Called in each frame.</summary>
    public void Update()
    {
        if (!CanUseChat && TimedBan is { IsOver: true }) LiftTimedBan();
    }

    /// <summary>Checks whether the ban still applies. Called when the player opens the chat panel.</summary>
    public void Refresh()
    {
        if (TimedBanRecord != "") RefreshTimedBan();
        else if (!CanUseChat) messenger.Server?.Developers.FetchGameProperties(ServerUpdates.ApplyGameProperties); // may lift the ban
    }

    private void RefreshTimedBan()
    {
        if (TimedBan is not { } ban || ban.IsOver) LiftTimedBan(); // also lifts a ban whose record can't be read
        else if (ban.Start > Clock.Local) BeginTimedBan(); // the system clock was set back, and the ban would otherwise last too long
    }

    /// <summary>Stores a ban that the server has reported, either at sign-in or by rejecting a message.</summary>
    internal void ApplyServerBan()
    {
        CanUseChat = false;
        notices.InOpenTab.ShowRefusal(UiText.ChatBannedNow);
    }

    /// <summary>Lifts a ban by the server. Called before the server sends the player's state, which contains any current ban.</summary>
    internal void ClearServerBan()
    {
        if (TimedBanRecord == "") CanUseChat = true;
    }

    /// <summary>A number that is stored on this computer, as text.</summary>
    private sealed class StoredCount(string key)
    {
        public int Value
        {
            get => ConvertUtils.StringToInt(Preferences.GetText(key));
            set => Preferences.Set(key, value.ToString(CultureInfo.InvariantCulture));
        }
    }
}

/// <summary>A ban from the chat with which this game has reacted to the player's messages. It ends after three days.</summary>
internal readonly record struct TimedChatBan(DateTime Start)
{
    private const int DurationDays = 3;

    public DateTime End => Start.AddDays(DurationDays);
    public bool IsOver => End <= Clock.Local;

    /// <returns>The ban, or null if the record contains no valid date.</returns>
    public static TimedChatBan? Parse(string record)
    {
        const int maxYear = 9000; // leaves room for calculations with later dates
        var fields = new FieldReader(record, StaticIdentifiers.BAN_TIME_SEPARATOR);
        var (year, month, day) = (fields.ReadInt(1, maxYear), fields.ReadInt(1, 12), fields.ReadInt(1, 31));
        var (hour, minute) = (fields.ReadInt(0, 23), fields.ReadInt(0, 59));
        if (fields.HasFailed || day > DateTime.DaysInMonth(year, month)) return null;
        return new(new(year, month, day, hour, minute, 0, DateTimeKind.Local));
    }

    public string Format() =>
        string.Join(StaticIdentifiers.BAN_TIME_SEPARATOR, Start.Year, Start.Month, Start.Day, Start.Hour, Start.Minute);
}
