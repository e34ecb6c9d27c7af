using System.Runtime.InteropServices;

namespace Fenwaith.Game;

/// <summary>Converts text to numbers and dates, and back. Invalid text is logged and replaced with a default value.</summary>
public static class ConvertUtils
{
    private const decimal TicksPerHour = TimeSpan.TicksPerHour, TicksPerDay = TimeSpan.TicksPerDay;
    private const string DateFormat = "dd.MM.yyyy", TimeFormat = "HH:mm";
    private const string MissingDateText = "30.11.-0001"; // how the server writes a missing date

    private static readonly DateTime _defaultDate = new(2000, 1, 1);

    public static int StringToInt(string? text)
    {
        if (string.IsNullOrEmpty(text)) return 0;
        try { return int.Parse(text, NumberStyles.Integer, CultureInfo.InvariantCulture); }
        catch (Exception error) when (error is FormatException or OverflowException)
        {
            Log.Error($"{error.Message} StringToInt s: {text}");
            return 0;
        }
    }

    public static float StringToFloat(string? text)
    {
        if (string.IsNullOrEmpty(text)) return 0;
        try { return (float)double.Parse(text, NumberStyles.Float | NumberStyles.AllowThousands, CultureInfo.InvariantCulture); }
        catch (Exception error) when (error is FormatException or OverflowException)
        {
            Log.Error($"{error.Message} StringToFloat s: {text}");
            return 0;
        }
    }

    /// <summary>Packs a number with two decimals into 16 bits. Further decimals are cut off, and the number is limited to ±327.</summary>
    public static short FloatToInt16Dec2(float value) => (short)Math.Clamp(value * 100, short.MinValue, short.MaxValue);

    public static float In16Dec2ToFloat(short packedValue) => packedValue / 100f;

    public static bool IntToBool(int value) => value != 0;
    public static int BoolToInt(bool value) => value ? 1 : 0;
    public static int EnumToInt(Enum enumValue) => Convert.ToInt32(enumValue, CultureInfo.InvariantCulture);

    public static string ToStringDate(DateTime date) => date.ToString(DateFormat, CultureInfo.InvariantCulture);
    public static string ToStringTime(DateTime date) => date.ToString(TimeFormat, CultureInfo.InvariantCulture);

    public static DateTime StrDateAndTimeToDateTime(string date, string time)
    {
        if (date == MissingDateText) return _defaultDate;
        try { return DateTime.ParseExact($"{date}-{time}", $"{DateFormat}-{TimeFormat}", CultureInfo.InvariantCulture); }
        catch (FormatException error)
        {
            Log.Info($"{error.Message} StrDateAndTime date: {date} time: {time}");
            return _defaultDate;
        }
    }

    public static List<string> ToList(string[] items) => [.. items];

    /// <summary>Converts a remaining time to hours, rounded up.</summary>
    /// <param name="time">Remaining time in units of 100 nanoseconds.</param>
    public static int TimeToHours(decimal time)
    {
        var hours = time / TicksPerHour;
        var roundedHours = decimal.Ceiling(hours);
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"HOURS :{hours}  {roundedHours}"));
        return (int)roundedHours;
    }

    /// <summary>Converts a remaining time, in units of 100 nanoseconds, to days, rounded up.</summary>
    public static int TimeToDays(decimal time) => (int)decimal.Ceiling(time / TicksPerDay);

    /// <summary>Converts a string to UTF-16 bytes, low byte first.</summary>
    public static byte[] StringToBytes(string text) => MemoryMarshal.AsBytes(text.AsSpan()).ToArray();

    public static string Bytes2String(byte[] bytes) => new(MemoryMarshal.Cast<byte, char>(bytes));

    public static string EncodeUrlParam(string text) => Uri.EscapeDataString(text);
}
