using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Counts foul language and spam, and closes the chat for days to those who don't stop.</summary>
public static class ChatBanController
{
    private const string Offences = "avwc", Strikes = "spamCount";
    private const int VulgarWordCount = 10, BlockToTimeInHours = 72;

    public static bool CanUseChat => Preferences.Whole(ProfileKeys.CanUseChat, 1) == 1;

    /// <summary>What to tell whoever can't write; nothing when he can.</summary>
    public static Phrase? Refusal
    {
        get
        {
            if (CanUseChat) return null;
            if (BeganAt(UserSettings.Instance.ChatUsedBeforeTrolling) is not { } began) return Words.ChatIsClosedNow;
            var ends = began.AddHours(BlockToTimeInHours);
            if (ends > Clock.Local) return Words.ChatIsClosed.With(ends.ToString("dd.MM HH:mm", CultureInfo.InvariantCulture));
            UnbanMe(); // he has waited for it in the open chat
            return null;
        }
    }

    /// <summary>A ban without a date is the server's.</summary>
    private static bool HasDate => UserSettings.Instance.ChatUsedBeforeTrolling is { Length: > 0 };

    /// <summary>The server has refused a line, or says at the login that it would.</summary>
    internal static void TakeServersBan()
    {
        Preferences.Set(ProfileKeys.CanUseChat, 0);
        RequestController.Refuse(Words.ChatIsClosedNow);
    }

    /// <summary>The server is about to say what holds now: it names only those who are banned.</summary>
    internal static void ForgetServersBan()
    {
        if (!HasDate) Preferences.Set(ProfileKeys.CanUseChat, 1);
    }

    /// <param name="reason">The foul text, which only the log keeps.</param>
    public static void BanMe(string reason)
    {
        var offences = Count(Offences) + 1;
        Preferences.Set(Offences, Text(offences));
        FWDebug.Log("Vulgar words: ", offences);
        if (offences >= VulgarWordCount) ReallyBanMe();
    }

    /// <summary>Somebody has repeated himself too often.</summary>
    internal static void Strike(int most)
    {
        var strikes = Count(Strikes) + 1;
        if (strikes < most) Preferences.Set(Strikes, Text(strikes));
        else ReallyBanMe();
    }

    private static void ReallyBanMe()
    {
        var now = Clock.Local;
        var record = string.Join(StaticIdentifiers.BAN_TIME_SEPARATOR, now.Year, now.Month, now.Day, now.Hour, now.Minute);
        UserSettings.Instance.ChatUsedBeforeTrolling = record;
        Preferences.Set(ProfileKeys.CanUseChat, 0);
        FWDebug.Log($"1. BAN TIME: {record}");
    }

    /// <summary>Whenever the player opens his messages, and when he writes after the end.</summary>
    public static void UnbanMe()
    {
        if (!CanUseChat && !HasDate) BackEndManager.Instance?.GetGameProperties(); // perhaps the server has ended it
        if (UserSettings.Instance.ChatUsedBeforeTrolling is not { Length: > 0 } record) return;
        // What can't be read is no ban.
        if (BeganAt(record) is { } began && began.AddHours(BlockToTimeInHours) > Clock.Local)
        {
            if (began > Clock.Local) ReallyBanMe(); // somebody's calendar was set back: from here on it lasts as long as a new one
            return;
        }
        Preferences.Set(ProfileKeys.CanUseChat, 1);
        Preferences.Set(Strikes, "0");
        UserSettings.Instance.ChatUsedBeforeTrolling = "";
    }

    private static DateTime? BeganAt(string record)
    {
        var fields = new FieldReader(record, StaticIdentifiers.BAN_TIME_SEPARATOR);
        var (year, month, day) = (fields.Whole(1, 9000), fields.Whole(1, 12), fields.Whole(1, 31));
        var (hour, minute) = (fields.Whole(0, 23), fields.Whole(0, 59));
        if (fields.HasFailed || day > DateTime.DaysInMonth(year, month)) return null;
        return new(year, month, day, hour, minute, 0, DateTimeKind.Local);
    }

    private static int Count(string key) => ConvertUtils.StringToInt(Preferences.Text(key));
    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
}
