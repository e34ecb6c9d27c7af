using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Whether the player is banned from the chats: by the server, or for three days by this game, because of offensive language or spam. The
/// profile stores the time of a ban by this game. A ban without a time comes from the server.
/// </summary>
public sealed class ChatBan(Messenger messenger, UserSettings profile, NoticeBoard notices)
{
    private const string OffenceCountKey = "avwc", SpamCountKey = "spamCount";
    private const int MaxOffences = 10, MaxSpamCases = 2;

    /// <summary>The last record that was parsed, so that this isn't repeated in each frame.</summary>
    private (string Record, TimedChatBan? Ban) _parsedBan = ("", null);

    public bool CanUseChat => Preferences.GetInteger(ProfileKeys.CanUseChatKey, 1) == 1;

    /// <summary>Why the player can't write in chats, or null if they can.</summary>
    public Phrase? Reason
    {
        get
        {
            if (CanUseChat) return null;
            if (OwnBan is not { } ban) return UiText.ChatBannedNow;
            return ban.IsOver ? null : UiText.ChatBannedUntil.Format(ban.End.ToString("dd.MM HH:mm", CultureInfo.InvariantCulture));
        }
    }

    /// <summary>The text in which the profile stores a ban by this game. Empty if there is none.</summary>
    private string BanRecord { get => profile.ChatUsedBeforeTrolling; set => profile.ChatUsedBeforeTrolling = value; }

    /// <summary>The ban by this game. Null if there is none, or if its record can't be read.</summary>
    private TimedChatBan? OwnBan
    {
        get
        {
            if (_parsedBan.Record != BanRecord) _parsedBan = (BanRecord, TimedChatBan.Parse(BanRecord));
            return _parsedBan.Ban;
        }
    }

    /// <summary>Whether a text is free of offensive language. If it isn't, this counts as an offence.</summary>
    public bool CheckLanguage(string text)
    {
        if (!VulgarWordList.IsOffensive(text)) return true;
        CountOffence();
        return false;
    }

    /// <summary>Counts a case of offensive language. Too many of them lead to a ban.</summary>
    public void CountOffence()
    {
        var offenceCount = ReadCount(OffenceCountKey) + 1;
        StoreCount(OffenceCountKey, offenceCount);
        Log.Info($"Vulgar words:  '{offenceCount}'");
        if (offenceCount >= MaxOffences) BeginBan();
    }

    /// <summary>Counts a case of spam. Too many of them lead to a ban.</summary>
    public void CountSpam()
    {
        var spamCount = ReadCount(SpamCountKey) + 1;
        if (spamCount < MaxSpamCases) StoreCount(SpamCountKey, spamCount);
        else BeginBan();
    }

    // The counts are stored as text.
    private static int ReadCount(string key) => ConvertUtils.StringToInt(Preferences.GetText(key));
    private static void StoreCount(string key, int count) => Preferences.Set(key, count.ToString(CultureInfo.InvariantCulture));

    private void BeginBan()
    {
        BanRecord = new TimedChatBan(Clock.Local).Format();
        Preferences.Set(ProfileKeys.CanUseChatKey, 0);
        Log.Info($"1. BAN TIME: {BanRecord}");
    }

    private void LiftBan()
    {
        Preferences.Set(ProfileKeys.CanUseChatKey, 1);
        StoreCount(SpamCountKey, 0);
        BanRecord = "";
    }

    /// <summary>Lifts a ban that has expired while the player was in the menu. Called in each frame.</summary>
    public void Update()
    {
        if (!CanUseChat && OwnBan is { IsOver: true }) LiftBan();
    }

    /// <summary>Checks whether the ban still applies. Called when the player opens the chat panel.</summary>
    public void Refresh()
    {
        if (BanRecord != "") RefreshOwnBan();
        else if (!CanUseChat) messenger.Server?.Developers.FetchGameProperties(ServerUpdates.ApplyGameProperties); // may lift the ban
    }

    private void RefreshOwnBan()
    {
        if (OwnBan is not { IsOver: false } ban) LiftBan(); // also lifts a ban whose time can't be read
        else if (ban.Start > Clock.Local) BeginBan(); // the system clock was set back, and the ban would otherwise last longer than usual
    }

    /// <summary>Stores a ban that the server has reported, either at sign-in or by rejecting a message.</summary>
    internal void ApplyServerBan()
    {
        Preferences.Set(ProfileKeys.CanUseChatKey, 0);
        notices.InOpenTab.ShowRefusal(UiText.ChatBannedNow);
    }

    /// <summary>Lifts a ban by the server. Called before the server sends the player's state, which contains any current ban.</summary>
    internal void ClearServerBan()
    {
        if (BanRecord == "") Preferences.Set(ProfileKeys.CanUseChatKey, 1);
    }
}

/// <summary>A ban from the chat that this game has imposed itself. Unlike a ban from the server, it ends after three days.</summary>
internal readonly record struct TimedChatBan(DateTime Start)
{
    private const int BlockToTimeInHours = 72;

    public DateTime End => Start.AddHours(BlockToTimeInHours);
    public bool IsOver => End <= Clock.Local;

    /// <returns>The ban, or null if the record contains no valid date.</returns>
    public static TimedChatBan? Parse(string record)
    {
        var fields = new FieldReader(record, StaticIdentifiers.BAN_TIME_SEPARATOR);
        var (year, month, day) = (fields.ReadInt(1, 9000), fields.ReadInt(1, 12), fields.ReadInt(1, 31));
        var (hour, minute) = (fields.ReadInt(0, 23), fields.ReadInt(0, 59));
        if (fields.HasFailed || day > DateTime.DaysInMonth(year, month)) return null;
        return new(new(year, month, day, hour, minute, 0, DateTimeKind.Local));
    }

    /// <summary>Returns the text that is stored in the profile.</summary>
    public string Format() =>
        string.Join(StaticIdentifiers.BAN_TIME_SEPARATOR, Start.Year, Start.Month, Start.Day, Start.Hour, Start.Minute);
}
