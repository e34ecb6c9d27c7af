using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Converts lists to a single string and back. Commas or line feeds separate the items, and are removed from the items themselves.
/// </summary>
public static partial class StringUtils
{
    public static string[] ToArrayByNewLine(string? text) => Records.Split(text, Separator.Line);
    public static List<string> ToListByNewLine(string? text) => [.. ToArrayByNewLine(text)];

    public static string[] ToArrayByComma(string? text, StringSplitOptions options = StringSplitOptions.None) =>
        text?.Split(Separator.Item, options) ?? [];

    public static List<string> ToListByComma(string? text, StringSplitOptions options = StringSplitOptions.None) =>
        [.. ToArrayByComma(text, options)];

    public static string JoinByNewLine(IEnumerable<string> items) => Records.Join(Separator.Line, items);
    public static string JoinByComma(IEnumerable<string> items) => Records.Join(Separator.Item, items);

    public static string JoinByComma(int[] numbers) =>
        Records.Join(Separator.Item, numbers.Select(static number => number.ToString(CultureInfo.InvariantCulture)));

    public static int[] ToIntArrayByComma(string? text) => Array.ConvertAll(ToArrayByComma(text), ConvertUtils.StringToInt);

    /// <summary>
    /// Reads a fixed number of integers from comma-separated text. Missing or invalid ones are 0, surplus ones are ignored.
    /// </summary>
    public static int[] ToIntArrayByComma(string? text, int outputLen)
    {
        var numbers = new int[outputLen];
        var items = ToArrayByComma(text);
        for (var i = 0; i < Math.Min(outputLen, items.Length); i++) numbers[i] = ConvertUtils.StringToInt(items[i]);
        return numbers;
    }

    public static string? GetFirstLine(string? text) => text == null ? null : ToArrayByNewLine(text)[0];
}
