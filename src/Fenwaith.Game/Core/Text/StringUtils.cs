using System.Text;

namespace Fenwaith.Game;

/// <summary>Shortens strings, and converts lists to strings and back, with commas or line feeds between the items.</summary>
public static partial class StringUtils
{
    public static string FirstCharToUpper(string text) => string.IsNullOrEmpty(text) ? text : char.ToUpperInvariant(text[0]) + text[1..];
    public static string FirstNchars(string text, int length) => text.Length <= length ? text : text[..length];
    public static string First100Chars(string text) => FirstNchars(text, 100);
    public static string TrimBackslashes(string text) => text.Replace("\\", "");
    public static string RemoveClanTagFromNick(string nick) => RegexUtils.IsClanNick(nick) ? nick[..nick.LastIndexOf('[')] : nick;

    public static string[] ToArrayByNewLine(string? text) => Records.Split(text, Separator.Line);
    public static string JoinByNewLine(IEnumerable<string> items) => Records.Join(Separator.Line, items);

    public static string[] ToArrayByComma(string? text, StringSplitOptions options = StringSplitOptions.None) =>
        text?.Split(Separator.Item, options) ?? [];

    public static List<string> ToListByComma(string? text, StringSplitOptions options = StringSplitOptions.None) =>
        [.. ToArrayByComma(text, options)];

    public static string JoinByComma(IEnumerable<string> items) => Records.Join(Separator.Item, items);

    public static string JoinByComma(int[] numbers) =>
        JoinByComma(numbers.Select(static number => number.ToString(CultureInfo.InvariantCulture)));

    public static int[] ToIntArrayByComma(string? text) => Array.ConvertAll(ToArrayByComma(text), ConvertUtils.StringToInt);

    /// <summary>Reads a fixed number of integers. Missing or invalid ones are 0, surplus ones are ignored.</summary>
    public static int[] ToIntArrayByComma(string? text, int count)
    {
        var numbers = new int[count];
        var items = ToArrayByComma(text);
        for (var i = 0; i < Math.Min(count, items.Length); i++) numbers[i] = ConvertUtils.StringToInt(items[i]);
        return numbers;
    }

    /// <summary>Hides the ID of a third-party account before it leaves the device.</summary>
    public static string StringXorCrypt(string id) => CryptUtils.EncodeToBase64(CryptUtils.XorCrypt(id, Deployment.AccountIdKey));
}

public static class CryptUtils
{
    /// <summary>Encrypts a string by XOR with a repeating key. A second call with the same key decrypts it.</summary>
    public static string XorCrypt(string text, string key) =>
        string.Create(text.Length, (text, key), static (result, input) =>
        {
            for (var i = 0; i < result.Length; i++) result[i] = (char)(input.text[i] ^ input.key[i % input.key.Length]);
        });

    public static string EncodeToBase64(string plainText) => Convert.ToBase64String(Encoding.UTF8.GetBytes(plainText));
    public static string DecodeFromBase64(string base64Text) => Encoding.UTF8.GetString(Convert.FromBase64String(base64Text));
}
