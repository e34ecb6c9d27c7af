namespace Fenwaith.Game;

public static class DateTimeFormatter
{
    /// <summary>A countdown: minutes and seconds, two digits each.</summary>
    public static string ConvertTimeToMMSS(float timeInSeconds)
    {
        var seconds = (int)timeInSeconds;
        return string.Create(CultureInfo.InvariantCulture, $"{seconds / 60:00}:{seconds % 60:00}");
    }
}
