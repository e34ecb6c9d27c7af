using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Lists as one text: items joined by commas or line feeds, which are taken out of the items themselves.</summary>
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

    /// <summary>Exactly so many numbers: what is missing or unreadable is 0, what is too much is left out.</summary>
    public static int[] ToIntArrayByComma(string? s, int outputLen)
    {
        var numbers = new int[outputLen];
        var pieces = ToArrayByComma(s);
        for (var i = 0; i < Math.Min(outputLen, pieces.Length); i++) numbers[i] = ConvertUtils.StringToInt(pieces[i]);
        return numbers;
    }

    public static string? GetFirstLine(string? s) => s == null ? null : ToArrayByNewLine(s)[0];
}
