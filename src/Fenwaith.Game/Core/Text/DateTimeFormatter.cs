namespace Fenwaith.Game;

public static class DateTimeFormatter
{
    /// <summary>Formats a countdown as minutes and seconds with two digits each.</summary>
    public static string ConvertTimeToMMSS(float timeInSeconds)
    {
        var seconds = (int)timeInSeconds;
        return string.Create(CultureInfo.InvariantCulture, $"{seconds / 60:00}:{seconds % 60:00}");
    }

    /// <summary>Formats a countdown that may take days, as in "1d 2 : 05 : 07" or "04 : 09". Seconds are rounded up.</summary>
    public static string FormatCountdown(TimeSpan left)
    {
        left = TimeSpan.FromSeconds(Math.Ceiling(left.TotalSeconds));
        string days = left.Days > 0 ? Words.DaysAhead.With(left.Days) : "";
        var hours = left.TotalHours >= 1 ? $"{left.Hours} : " : "";
        return string.Create(CultureInfo.InvariantCulture, $"{days}{hours}{left.Minutes:00} : {left.Seconds:00}");
    }
}
