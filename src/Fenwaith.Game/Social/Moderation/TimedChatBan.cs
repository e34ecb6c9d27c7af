using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>A ban from the chat that this game has imposed itself. Unlike a ban from the server, it ends after three days.</summary>
internal readonly record struct TimedChatBan(DateTime Start)
{
    private const int BlockToTimeInHours = 72;

    public DateTime End => Start.AddHours(BlockToTimeInHours);
    public bool IsOver => End <= Clock.Local;

    /// <returns>The ban, or null if the record contains no valid date.</returns>
    public static TimedChatBan? Parse(string record)
    {
        var fields = new FieldReader(record, StaticIdentifiers.BAN_TIME_SEPARATOR);
        var (year, month, day) = (fields.ReadInt(1, 9000), fields.ReadInt(1, 12), fields.ReadInt(1, 31));
        var (hour, minute) = (fields.ReadInt(0, 23), fields.ReadInt(0, 59));
        if (fields.HasFailed || day > DateTime.DaysInMonth(year, month)) return null;
        return new(new(year, month, day, hour, minute, 0, DateTimeKind.Local));
    }

    /// <summary>Returns the text that is stored in the profile.</summary>
    public string Format() =>
        string.Join(StaticIdentifiers.BAN_TIME_SEPARATOR, Start.Year, Start.Month, Start.Day, Start.Hour, Start.Minute);
}
