using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Converts lists to a single text and back. Commas or line feeds separate the items, and are removed from the items themselves.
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

    /// <summary>
    /// Reads a fixed number of integers from comma-separated text. Missing or invalid ones are 0, surplus ones are ignored.
    /// </summary>
    public static int[] ToIntArrayByComma(string? s, int outputLen)
    {
        var numbers = new int[outputLen];
        var pieces = ToArrayByComma(s);
        for (var i = 0; i < Math.Min(outputLen, pieces.Length); i++) numbers[i] = ConvertUtils.StringToInt(pieces[i]);
        return numbers;
    }

    public static string? GetFirstLine(string? s) => s == null ? null : ToArrayByNewLine(s)[0];
}
