namespace Fenwaith.Game;

public static class DateTimeFormatter
{
    /// <summary>A countdown: minutes and seconds, two digits each.</summary>
    public static string ConvertTimeToMMSS(float timeInSeconds)
    {
        var seconds = (int)timeInSeconds;
        return string.Create(CultureInfo.InvariantCulture, $"{seconds / 60:00}:{seconds % 60:00}");
    }

    /// <summary>A countdown that may take days: 1d 2 : 05 : 07, or 04 : 09. What is begun of a second counts.</summary>
    public static string Countdown(TimeSpan left)
    {
        left = TimeSpan.FromSeconds(Math.Ceiling(left.TotalSeconds));
        string days = left.Days > 0 ? Words.DaysAhead.With(left.Days) : "";
        var hours = left.TotalHours >= 1 ? $"{left.Hours} : " : "";
        return string.Create(CultureInfo.InvariantCulture, $"{days}{hours}{left.Minutes:00} : {left.Seconds:00}");
    }
}
