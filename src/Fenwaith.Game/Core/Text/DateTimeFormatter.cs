namespace Fenwaith.Game;

public static class DateTimeFormatter
{
    /// <summary>A countdown: minutes and seconds, two digits each.</summary>
    public static string ConvertTimeToMMSS(float timeInSeconds)
    {
        var seconds = (int)timeInSeconds;
        return string.Create(CultureInfo.InvariantCulture, $"{seconds / 60:00}:{seconds % 60:00}");
    }

    /// <summary>A countdown that may take hours: 12:05:30, 5:30, 0:30. What is begun of a second counts.</summary>
    public static string Countdown(TimeSpan left)
    {
        var seconds = (int)Math.Ceiling(left.TotalSeconds);
        return seconds >= 3600
            ? string.Create(CultureInfo.InvariantCulture, $"{seconds / 3600}:{seconds / 60 % 60:00}:{seconds % 60:00}")
            : string.Create(CultureInfo.InvariantCulture, $"{seconds / 60}:{seconds % 60:00}");
    }
}
