namespace Fenwaith.Game;

/// <summary>Converts the end times of upgrades to the text that the profile stores.</summary>
public static class UpgradeTime
{
    /// <summary>An end time is in this year while no upgrade is running.</summary>
    public const int NoUpgradeYear = 9999;

    public const string NoUpgradeText = "9999-12-31 23:59:59";

    /// <summary>End times before this year (in UTC) are invalid: they were never set, or couldn't be read.</summary>
    private const int MinValidYear = 1969;

    /// <summary>
    /// Format of the stored times. They are in UTC, so that a change of time zone doesn't shift them. Older profiles contain local times,
    /// without the Z.
    /// </summary>
    private const string Format = "yyyy-MM-dd HH:mm:ss'Z'";

    /// <summary>Converts a time to UTC. An invalid time means that no upgrade is running.</summary>
    public static DateTime Normalize(DateTime endTime) =>
        endTime.Year is < MinValidYear or NoUpgradeYear ? DateTime.MaxValue : endTime.ToUniversalTime();

    public static string ToText(DateTime endTime) =>
        endTime.Year == NoUpgradeYear ? NoUpgradeText : endTime.ToUniversalTime().ToString(Format, CultureInfo.InvariantCulture);

    /// <exception cref="FormatException">The text is damaged.</exception>
    public static DateTime Parse(string text)
    {
        const DateTimeStyles style = DateTimeStyles.NoCurrentDateDefault | DateTimeStyles.AdjustToUniversal;
        return text == NoUpgradeText ? DateTime.MaxValue : DateTime.Parse(text, CultureInfo.InvariantCulture, style);
    }
}
