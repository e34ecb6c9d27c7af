using System.Runtime.InteropServices;

namespace Fenwaith.Game;

// Short names for simple conversions
public static partial class ConvertUtils
{
    public static bool IntToBool(int value) => value != 0;
    public static int BoolToInt(bool value) => value ? 1 : 0;
    public static int EnumToInt(Enum enumValue) => Convert.ToInt32(enumValue, CultureInfo.InvariantCulture);

    /// <summary>Packs a number with two decimals into 16 bits. Further decimals are cut off, and the number is limited to ±327.</summary>
    public static short FloatToInt16Dec2(float value) => (short)Math.Clamp(value * 100, short.MinValue, short.MaxValue);
    public static float In16Dec2ToFloat(short packedValue) => packedValue / 100f;

    public static string ToStringDate(DateTime date) => StoredDate.ToDateText(date);
    public static string ToStringTime(DateTime date) => StoredDate.ToTimeText(date);
    public static DateTime StrDateAndTimeToDateTime(string date, string time) => StoredDate.Parse(date, time);
    public static int TimeToHours(decimal time) => DateTimeFormatter.RoundUpToHours(time);
    public static int TimeToDays(decimal time) => DateTimeFormatter.RoundUpToDays(time);

    /// <summary>Converts a string to UTF-16 bytes, low byte first.</summary>
    public static byte[] StringToBytes(string text) => MemoryMarshal.AsBytes(text.AsSpan()).ToArray();
    public static string Bytes2String(byte[] bytes) => new(MemoryMarshal.Cast<byte, char>(bytes));
    public static List<string> ToList(string[] items) => [.. items];
    public static string EncodeUrlParam(string text) => Uri.EscapeDataString(text);
}
