using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Whether the player is banned from the chats. Counts offensive language and spam, and bans repeat offenders for three days. The server can
/// also ban players.
/// </summary>
public sealed class ChatBan(Messenger messenger)
{
    private const string OffenceCountKey = "avwc", StrikeCountKey = "spamCount";
    private const int MaxOffences = 10;

    public bool CanUseChat => Preferences.GetInteger(ProfileKeys.CanUseChatKey, 1) == 1;

    /// <summary>Why the player can't write in chats, or null if they can.</summary>
    public Phrase? Reason
    {
        get
        {
            if (CanUseChat) return null;
            if (TimedChatBan.Parse(BanRecord) is not { } ban) return UiText.ChatBannedNow;
            return ban.IsOver ? null : UiText.ChatBannedUntil.Format(ban.End.ToString("dd.MM HH:mm", CultureInfo.InvariantCulture));
        }
    }

    /// <summary>The text in which the profile stores a ban by this game. Empty if there is none.</summary>
    private static string BanRecord
    {
        get => UserSettings.Instance.ChatUsedBeforeTrolling;
        set => UserSettings.Instance.ChatUsedBeforeTrolling = value;
    }

    // ---- offences ----

    /// <param name="text">The offensive text. It is only written to the log.</param>
    public void AddOffence(string text)
    {
        var offenceCount = ReadCount(OffenceCountKey) + 1;
        Preferences.Set(OffenceCountKey, FormatNumber(offenceCount));
        Log.Info($"Vulgar words:  '{offenceCount}'");
        if (offenceCount >= MaxOffences) Begin();
    }

    /// <summary>Counts a case of spam. The player is banned when the maximum is reached.</summary>
    public void AddStrike(int maxStrikes)
    {
        var strikeCount = ReadCount(StrikeCountKey) + 1;
        if (strikeCount < maxStrikes) Preferences.Set(StrikeCountKey, FormatNumber(strikeCount));
        else Begin();
    }

    private static int ReadCount(string key) => ConvertUtils.StringToInt(Preferences.GetText(key));
    private static string FormatNumber(int number) => number.ToString(CultureInfo.InvariantCulture);

    // ---- bans by this game ----

    private static void Begin()
    {
        BanRecord = new TimedChatBan(Clock.Local).Format();
        Preferences.Set(ProfileKeys.CanUseChatKey, 0);
        Log.Info($"1. BAN TIME: {BanRecord}");
    }

    /// <summary>The last record that <see cref="Update"/> has read, so that it isn't parsed in each frame.</summary>
    private (string Record, TimedChatBan? Ban) _readBan = ("", null);

    /// <summary>Lifts a ban that has expired while the player was in the menu. Called in each frame.</summary>
    public void Update()
    {
        if (CanUseChat) return;
        if (_readBan.Record != BanRecord) _readBan = (BanRecord, TimedChatBan.Parse(BanRecord));
        if (_readBan.Ban is { IsOver: true }) Lift();
    }

    /// <summary>Checks whether the ban still applies. Called when the player opens the chat panel.</summary>
    public void Refresh()
    {
        if (BanRecord == "")
        {
            // The server may have lifted the ban.
            if (!CanUseChat) messenger.Server?.Developers.FetchGameProperties(ServerUpdates.ApplyGameProperties);
            return;
        }
        if (TimedChatBan.Parse(BanRecord) is not { IsOver: false } ban) Lift(); // also lifts a ban whose date can't be read
        else if (ban.Start > Clock.Local) Begin(); // the system clock was set back, and the ban would otherwise last longer than usual
    }

    private static void Lift()
    {
        Preferences.Set(ProfileKeys.CanUseChatKey, 1);
        Preferences.Set(StrikeCountKey, "0");
        BanRecord = "";
    }

    // ---- bans by the server ----

    /// <summary>Stores a ban that the server has reported, either at sign-in or by rejecting a message.</summary>
    internal void ApplyServerBan()
    {
        Preferences.Set(ProfileKeys.CanUseChatKey, 0);
        ChatNotices.InOpenTab().ShowRefusal(UiText.ChatBannedNow);
    }

    /// <summary>
    /// Lifts a ban that came from the server. Called before the server sends the player's current state, which contains the ban if it still
    /// applies.
    /// </summary>
    internal void ClearServerBan()
    {
        if (BanRecord == "") Preferences.Set(ProfileKeys.CanUseChatKey, 1);
    }
}
