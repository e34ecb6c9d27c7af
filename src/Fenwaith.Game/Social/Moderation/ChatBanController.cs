using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Counts offensive language and spam, and bans repeat offenders from the chat for three days.</summary>
public static class ChatBanController
{
    private const string OffenceCountKey = "avwc", StrikeCountKey = "spamCount";
    private const int VulgarWordCount = 10, BlockToTimeInHours = 72;

    public static bool CanUseChat => Preferences.GetInteger(ProfileKeys.CanUseChatKey, 1) == 1;

    /// <summary>
    /// Returns the reason why the player can't write in chats, or null if they can. Lifts a ban that has expired while the chat was open.
    /// </summary>
    public static Phrase? CheckBan()
    {
        if (CanUseChat) return null;
        if (ParseBanStart(UserSettings.Instance.ChatUsedBeforeTrolling) is not { } banStart) return UiText.ChatBannedNow;
        var banEnd = banStart.AddHours(BlockToTimeInHours);
        if (banEnd > Clock.Local) return UiText.ChatBannedUntil.Format(banEnd.ToString("dd.MM HH:mm", CultureInfo.InvariantCulture));
        UnbanMe();
        return null;
    }

    /// <summary>Whether the ban has a start date. Bans from the server have none.</summary>
    private static bool HasBanDate => UserSettings.Instance.ChatUsedBeforeTrolling is { Length: > 0 };

    /// <summary>Stores a ban that the server has reported, either at sign-in or by rejecting a message.</summary>
    internal static void ApplyServerBan()
    {
        Preferences.Set(ProfileKeys.CanUseChatKey, 0);
        ChatNotices.InOpenTab().ShowRefusal(UiText.ChatBannedNow);
    }

    /// <summary>
    /// Lifts a ban that came from the server. Called before the server sends the player's current state, which contains the ban if it still
    /// applies.
    /// </summary>
    internal static void ClearServerBan()
    {
        if (!HasBanDate) Preferences.Set(ProfileKeys.CanUseChatKey, 1);
    }

    /// <param name="reason">The offensive text. It is only written to the log.</param>
    public static void BanMe(string reason)
    {
        var offenceCount = ReadCount(OffenceCountKey) + 1;
        Preferences.Set(OffenceCountKey, FormatNumber(offenceCount));
        Log.Info($"Vulgar words:  '{offenceCount}'");
        if (offenceCount >= VulgarWordCount) ReallyBanMe();
    }

    /// <summary>Counts a case of spam. The player is banned when the maximum is reached.</summary>
    internal static void AddStrike(int maxStrikes)
    {
        var strikeCount = ReadCount(StrikeCountKey) + 1;
        if (strikeCount < maxStrikes) Preferences.Set(StrikeCountKey, FormatNumber(strikeCount));
        else ReallyBanMe();
    }

    private static void ReallyBanMe()
    {
        var now = Clock.Local;
        var record = string.Join(StaticIdentifiers.BAN_TIME_SEPARATOR, now.Year, now.Month, now.Day, now.Hour, now.Minute);
        UserSettings.Instance.ChatUsedBeforeTrolling = record;
        Preferences.Set(ProfileKeys.CanUseChatKey, 0);
        Log.Info($"1. BAN TIME: {record}");
    }

    /// <summary>
    /// Lifts a ban that has expired. Called when the player opens the chat panel, and when they write a message after the ban.
    /// </summary>
    public static void UnbanMe()
    {
        if (!CanUseChat && !HasBanDate) BackEndManager.Instance?.Developers.FetchGameProperties(); // the server may have lifted the ban
        if (UserSettings.Instance.ChatUsedBeforeTrolling is not { Length: > 0 } record) return;
        // A ban whose date can't be read is ignored.
        if (ParseBanStart(record) is { } banStart && banStart.AddHours(BlockToTimeInHours) > Clock.Local)
        {
            // If the system clock was set back, the ban starts again, so that it doesn't last longer than usual.
            if (banStart > Clock.Local) ReallyBanMe();
            return;
        }
        Preferences.Set(ProfileKeys.CanUseChatKey, 1);
        Preferences.Set(StrikeCountKey, "0");
        UserSettings.Instance.ChatUsedBeforeTrolling = "";
    }

    private static DateTime? ParseBanStart(string record)
    {
        var fields = new FieldReader(record, StaticIdentifiers.BAN_TIME_SEPARATOR);
        var (year, month, day) = (fields.ReadInt(1, 9000), fields.ReadInt(1, 12), fields.ReadInt(1, 31));
        var (hour, minute) = (fields.ReadInt(0, 23), fields.ReadInt(0, 59));
        if (fields.HasFailed || day > DateTime.DaysInMonth(year, month)) return null;
        return new(year, month, day, hour, minute, 0, DateTimeKind.Local);
    }

    private static int ReadCount(string key) => ConvertUtils.StringToInt(Preferences.GetText(key));
    private static string FormatNumber(int number) => number.ToString(CultureInfo.InvariantCulture);
}
