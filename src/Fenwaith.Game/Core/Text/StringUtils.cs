using System.Text;
using System.Text.RegularExpressions;

namespace Fenwaith.Game;

/// <summary>Shortens, cleans up and formats strings. See StringUtils.Lists.cs for lists stored as text.</summary>
public static partial class StringUtils
{
    public static string FirstCharToUpper(string text) => string.IsNullOrEmpty(text) ? text : char.ToUpperInvariant(text[0]) + text[1..];
    public static string FirstNchars(string text, int length) => text == null || text.Length <= length ? text! : text[..length];
    public static string First100Chars(string text) => FirstNchars(text, 100);
    public static string GetLast(string text, int tailLength) => text.Length > tailLength ? text[^tailLength..] : text;

    public static bool IsNotEmpty(string? text) => !string.IsNullOrEmpty(text);
    public static bool IsEmpty(string? text) => string.IsNullOrEmpty(text);
    public static bool AreEqual(string a, string b) => string.Equals(a, b, StringComparison.Ordinal);
    public static int GetMaxLengthWordInString(string text) => text.Split(' ').Max(static word => word.Length);

    /// <summary>Removes all characters with a code above 255.</summary>
    public static string RemoveBadChar(string text) => string.Concat(text.Where(static character => character <= 255));
    public static string TrimBackslashes(string text) => string.IsNullOrEmpty(text) ? text : text.Replace("\\", "");
    public static string RemoveClanTagFromNick(string nick) => RegexUtils.IsClanNick(nick) ? nick[..nick.LastIndexOf('[')] : nick;

    /// <summary>Replaces all matches of a regular expression, ignoring case.</summary>
    public static string iReplace(string text, string strToken, string strReplaceWith)
    {
        const RegexOptions options = RegexOptions.IgnoreCase | RegexOptions.CultureInvariant;
        if (string.IsNullOrEmpty(text)) return text;
        try { return Regex.Replace(text, strToken, strReplaceWith, options, TimeSpan.FromSeconds(1)); }
        catch (Exception error) when (error is ArgumentException or RegexMatchTimeoutException)
        {
            Log.Error($"{error.Message} str: {text} tok: {strToken} rep: {strReplaceWith}");
            return text;
        }
    }

    public static string ReplacePlaceHolder(string text, string placeHolder, string value) =>
        text.Replace(placeHolder, value, StringComparison.Ordinal);

    /// <summary>Replaces the placeholders in the description of a reward with values.</summary>
    public static string ReplacePlaceHolders(string text, int tier, int coins, int vasks) => text
        .Replace("[tier]", RomanNumerals.Format(tier))
        .Replace("[coins]", coins.ToString(CultureInfo.InvariantCulture))
        .Replace("[vasks]", vasks.ToString(CultureInfo.InvariantCulture));

    public static string ToRoman(int number) => RomanNumerals.Format(number);
    public static string RandomString(int length) => RandomText.CreateName(length);
    public static string RandomPassword(int length) => RandomText.CreatePassword(length);
    public static string ToMoney(int price) => NumberFormatter.FormatPrice(price);

    /// <summary>Formats an upgrade's value for the screen: with one decimal below 100, otherwise without decimals.</summary>
    public static string ToUpgrade(float value) =>
        NumberFormatter.FormatFixed(value, value < 100 ? 1 : 0, CultureInfo.CurrentCulture);

    public static byte[] ToBytes(string text) => Encoding.UTF8.GetBytes(text);
    public static string FromBytes(byte[] bytes) => Encoding.UTF8.GetString(bytes);

    /// <summary>Encrypts the ID of a third-party account before it leaves the device.</summary>
    public static string StringXorCrypt(string plainString) =>
        CryptUtils.EncodeToBase64(CryptUtils.XorCrypt(plainString, UserAccount.IdCryptKey));
}
