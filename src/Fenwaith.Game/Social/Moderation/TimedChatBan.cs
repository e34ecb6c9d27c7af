namespace Fenwaith.Game;

/// <summary>A ban from the chats with which this game has reacted to the player's messages. It ends after three days.</summary>
internal readonly record struct TimedChatBan(DateTime Start)
{
    private const int DurationDays = 3;
    private const int MaxYear = 9000; // leaves room for calculations with later dates

    public DateTime End => Start.AddDays(DurationDays);
    public bool IsOver => End <= Clock.Local;

    /// <returns>The ban, or null if the record contains no valid date.</returns>
    public static TimedChatBan? Parse(string record)
    {
        var fields = new FieldReader(record, StaticIdentifiers.BAN_TIME_SEPARATOR);
        var (year, month, day) = (fields.ReadInt(1, MaxYear), fields.ReadInt(1, 12), fields.ReadInt(1, 31));
        var (hour, minute) = (fields.ReadInt(0, 23), fields.ReadInt(0, 59));
        if (fields.HasFailed || day > DateTime.DaysInMonth(year, month)) return null;
        return new(new(year, month, day, hour, minute, 0, DateTimeKind.Local));
    }

    public string Format() =>
        string.Join(StaticIdentifiers.BAN_TIME_SEPARATOR, Start.Year, Start.Month, Start.Day, Start.Hour, Start.Minute);
}
