using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Counts offensive language and spam, and bans repeat offenders from the chat for three days.</summary>
public static class ChatBanController
{
    private const string OffenceCountKey = "avwc", StrikeCountKey = "spamCount";
    private const int VulgarWordCount = 10;

    public static bool CanUseChat => Preferences.GetInteger(ProfileKeys.CanUseChatKey, 1) == 1;

    /// <summary>The text in which the profile stores a ban by this game. Empty if there is none.</summary>
    private static string BanRecord
    {
        get => UserSettings.Instance.ChatUsedBeforeTrolling;
        set => UserSettings.Instance.ChatUsedBeforeTrolling = value;
    }

    /// <summary>
    /// Returns the reason why the player can't write in chats, or null if they can. Lifts a ban that has expired while the chat was open.
    /// </summary>
    public static Phrase? CheckBan()
    {
        if (CanUseChat) return null;
        if (TimedChatBan.Parse(BanRecord) is not { } ban) return UiText.ChatBannedNow;
        if (!ban.IsOver) return UiText.ChatBannedUntil.Format(ban.End.ToString("dd.MM HH:mm", CultureInfo.InvariantCulture));
        UnbanMe();
        return null;
    }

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
        if (BanRecord == "") Preferences.Set(ProfileKeys.CanUseChatKey, 1);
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
        BanRecord = new TimedChatBan(Clock.Local).Format();
        Preferences.Set(ProfileKeys.CanUseChatKey, 0);
        Log.Info($"1. BAN TIME: {BanRecord}");
    }

    /// <summary>
    /// Lifts a ban that has expired. Called when the player opens the chat panel, and when they write a message after the ban.
    /// </summary>
    public static void UnbanMe()
    {
        if (BanRecord == "")
        {
            if (!CanUseChat) BackEndManager.Instance?.Developers.FetchGameProperties(); // the server may have lifted the ban
            return;
        }
        if (TimedChatBan.Parse(BanRecord) is { IsOver: false } ban) // a ban whose date can't be read is ignored
        {
            // If the system clock was set back, the ban starts again, so that it doesn't last longer than usual.
            if (ban.Start > Clock.Local) ReallyBanMe();
            return;
        }
        Preferences.Set(ProfileKeys.CanUseChatKey, 1);
        Preferences.Set(StrikeCountKey, "0");
        BanRecord = "";
    }

    private static int ReadCount(string key) => ConvertUtils.StringToInt(Preferences.GetText(key));
    private static string FormatNumber(int number) => number.ToString(CultureInfo.InvariantCulture);
}
