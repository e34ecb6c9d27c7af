namespace Fenwaith.Game;

/// <summary>Converts the end times of upgrades to the text that the profile stores. Null means that no upgrade is running.</summary>
public static class UpgradeTime
{
    public const int NoUpgradeYear = 9999;
    public const string NoUpgradeText = "9999-12-31 23:59:59";

    /// <summary>End times before this year (in UTC) are invalid: they were never set, or couldn't be read.</summary>
    private const int MinValidYear = 1969;

    /// <summary>Format of the stored times, in UTC, so that time zones don't matter. Older profiles have local times without Z.</summary>
    private const string Format = "yyyy-MM-dd HH:mm:ss'Z'";

    /// <summary>Converts a time to UTC, and an invalid time to null.</summary>
    public static DateTime? Normalize(DateTime? endTime) =>
        endTime is null or { Year: < MinValidYear or NoUpgradeYear } ? null : endTime.Value.ToUniversalTime();

    public static string ToText(DateTime? endTime)
    {
        if (endTime is null or { Year: NoUpgradeYear }) return NoUpgradeText;
        return endTime.Value.ToUniversalTime().ToString(Format, CultureInfo.InvariantCulture);
    }

    /// <summary>Reads a stored time. If the text is damaged, no upgrade is running.</summary>
    /// <param name="logSuffix">Ends the log message about a damaged text.</param>
    public static DateTime? Parse(string text, string logSuffix = "")
    {
        const DateTimeStyles style = DateTimeStyles.NoCurrentDateDefault | DateTimeStyles.AdjustToUniversal;
        if (text == NoUpgradeText) return null;
        try { return DateTime.Parse(text, CultureInfo.InvariantCulture, style); }
        catch (FormatException error)
        {
            Log.Error($"{error.Message} StringToDate : {text}{logSuffix}");
            return null;
        }
    }
}
