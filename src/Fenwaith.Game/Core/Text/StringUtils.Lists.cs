using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Lists stored as one text, with commas or line feeds between the items. These characters are removed from the items themselves.
/// </summary>
public static partial class StringUtils
{
    public static string[] ToArrayByNewLine(string? s) => Records.Split(s, Separator.Line);
    public static List<string> ToListByNewLine(string? s) => [.. ToArrayByNewLine(s)];

    public static string[] ToArrayByComma(string? s, StringSplitOptions opts = StringSplitOptions.None) =>
        s?.Split(Separator.Item, opts) ?? [];

    public static List<string> ToListByComma(string? s, StringSplitOptions opts = StringSplitOptions.None) =>
        [.. ToArrayByComma(s, opts)];

    public static string JoinByNewLine(IEnumerable<string> arr) => Records.Join(Separator.Line, arr);
    public static string JoinByComma(IEnumerable<string> arr) => Records.Join(Separator.Item, arr);

    public static string JoinByComma(int[] ints) =>
        Records.Join(Separator.Item, ints.Select(static number => number.ToString(CultureInfo.InvariantCulture)));

    public static int[] ToIntArrayByComma(string? s) => Array.ConvertAll(ToArrayByComma(s), ConvertUtils.StringToInt);

    /// <summary>Returns exactly this many numbers. Missing or invalid ones are 0, and surplus ones are dropped.</summary>
    public static int[] ToIntArrayByComma(string? s, int outputLen)
    {
        var numbers = new int[outputLen];
        var pieces = ToArrayByComma(s);
        for (var i = 0; i < Math.Min(outputLen, pieces.Length); i++) numbers[i] = ConvertUtils.StringToInt(pieces[i]);
        return numbers;
    }

    public static string? GetFirstLine(string? s) => s == null ? null : ToArrayByNewLine(s)[0];
}
