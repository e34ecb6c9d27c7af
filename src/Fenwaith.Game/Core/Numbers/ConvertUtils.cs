using System.Runtime.CompilerServices;

namespace Fenwaith.Game;

/// <summary>Converts text to numbers. Invalid text is logged and counts as 0, like missing text.</summary>
public static partial class ConvertUtils
{
    public static int StringToInt(string? text) => Parse<int>(text, NumberStyles.Integer);

    public static float StringToFloat(string? text) => (float)Parse<double>(text, NumberStyles.Float | NumberStyles.AllowThousands);

    public static bool IntToBool(int value) => value != 0;
    public static int BoolToInt(bool value) => value ? 1 : 0;

    private static TNumber Parse<TNumber>(string? text, NumberStyles style, [CallerMemberName] string caller = "")
        where TNumber : struct, INumber<TNumber>
    {
        if (string.IsNullOrEmpty(text)) return TNumber.Zero;
        try { return TNumber.Parse(text, style, CultureInfo.InvariantCulture); }
        catch (Exception error) when (error is FormatException or OverflowException)
        {
            Log.Error($"{error.Message} {caller} s: {text}");
            return TNumber.Zero;
        }
    }
}
