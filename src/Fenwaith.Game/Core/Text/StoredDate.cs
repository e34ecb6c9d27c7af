namespace Fenwaith.Game;

/// <summary>Dates in the statistics of vehicles and weapons. The date and the time are separate texts.</summary>
public static class StoredDate
{
    private const string DateFormat = "dd.MM.yyyy", TimeFormat = "HH:mm";
    private const string MissingDateText = "30.11.-0001"; // how the server writes a missing date

    private static readonly DateTime _defaultDate = new(2000, 1, 1);

    public static string ToDateText(DateTime date) => date.ToString(DateFormat, CultureInfo.InvariantCulture);
    public static string ToTimeText(DateTime date) => date.ToString(TimeFormat, CultureInfo.InvariantCulture);

    /// <returns>The first day of 2000 if the date is missing or damaged.</returns>
    public static DateTime Parse(string date, string time)
    {
        if (date == MissingDateText) return _defaultDate;
        try { return DateTime.ParseExact($"{date}-{time}", $"{DateFormat}-{TimeFormat}", CultureInfo.InvariantCulture); }
        catch (FormatException error)
        {
            Log.Info($"{error.Message} StrDateAndTime date: {date} time: {time}");
            return _defaultDate;
        }
    }
}
