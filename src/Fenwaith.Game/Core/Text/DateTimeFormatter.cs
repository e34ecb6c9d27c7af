namespace Fenwaith.Game;

public static class DateTimeFormatter
{
    /// <summary>Formats a countdown as minutes and seconds with two digits each.</summary>
    public static string ConvertTimeToMMSS(float timeInSeconds)
    {
        var totalSeconds = (int)timeInSeconds;
        return string.Create(CultureInfo.InvariantCulture, $"{totalSeconds / 60:00}:{totalSeconds % 60:00}");
    }

    /// <summary>Formats a countdown that may take days, as in "1d 2 : 05 : 07" or "04 : 09". Seconds are rounded up.</summary>
    public static string FormatCountdown(TimeSpan remainingTime)
    {
        remainingTime = TimeSpan.FromSeconds(Math.Ceiling(remainingTime.TotalSeconds));
        string daysText = remainingTime.Days > 0 ? UiText.CountdownDays.Format(remainingTime.Days) : "";
        var hoursText = remainingTime.TotalHours >= 1 ? $"{remainingTime.Hours} : " : "";
        return string.Create(CultureInfo.InvariantCulture, $"{daysText}{hoursText}{remainingTime.Minutes:00} : {remainingTime.Seconds:00}");
    }
}
