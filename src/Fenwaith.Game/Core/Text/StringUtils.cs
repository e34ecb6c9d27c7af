using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;
using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Shortens, validates and formats strings, and generates random ones. See StringUtils.Lists.cs for lists stored as text.
/// </summary>
public static partial class StringUtils
{
    private const string Letters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ";

    // Leaves out l and I, which look alike.
    private const string PasswordLetters = "abcdefghijkmnopqrstuvwxyzABCDEFGHJKLMNOPQRSTUVWXYZ1234567890";

    private static readonly (int Value, string Digits)[] _romanNumerals =
    [
        (1000, "M"),
        (900, "CM"), (500, "D"), (400, "CD"), (100, "C"),
        (90, "XC"), (50, "L"), (40, "XL"), (10, "X"),
        (9, "IX"), (5, "V"), (4, "IV"), (1, "I"),
    ];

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

    /// <summary>Replaces all matches of a regular expression, ignoring case.</summary>
    public static string iReplace(string text, string strToken, string strReplaceWith)
    {
        const RegexOptions options = RegexOptions.IgnoreCase | RegexOptions.CultureInvariant;
        if (string.IsNullOrEmpty(text)) return text;
        try { return Regex.Replace(text, strToken, strReplaceWith, options, TimeSpan.FromSeconds(1)); }
        catch (Exception error) when (error is ArgumentException or RegexMatchTimeoutException)
        {
            FWDebug.LogError($"{error.Message} str: {text} tok: {strToken} rep: {strReplaceWith}");
            return text;
        }
    }

    public static string ReplacePlaceHolder(string text, string placeHolder, string value) =>
        text.Replace(placeHolder, value, StringComparison.Ordinal);

    /// <summary>Replaces the placeholders in the description of a reward with values.</summary>
    public static string ReplacePlaceHolders(string text, int tier, int coins, int vasks)
    {
        text = ReplacePlaceHolder(text, "[tier]", ToRoman(tier));
        text = ReplacePlaceHolder(text, "[coins]", coins.ToString(CultureInfo.InvariantCulture));
        return ReplacePlaceHolder(text, "[vasks]", vasks.ToString(CultureInfo.InvariantCulture));
    }

    public static string ToRoman(int number)
    {
        if (number is < 0 or > 3999) throw new ArgumentOutOfRangeException(nameof(number), "insert value betwheen 1 and 3999");
        var text = new StringBuilder();
        foreach (var (value, digits) in _romanNumerals)
            for (; number >= value; number -= value) text.Append(digits);
        return text.ToString();
    }

    public static string RandomString(int length)
    {
        var text = new StringBuilder();
        for (var i = 0; i < length; i++) text.Append(Letters[Dice.NextInteger(0, Letters.Length)]);
        return text.ToString();
    }

    /// <summary>
    /// Creates a password that can't be guessed from the time or from other random values. The length is clamped to 5 to 20 characters.
    /// </summary>
    public static string RandomPassword(int length) =>
        RandomNumberGenerator.GetString(PasswordLetters, Math.Clamp(length, TextRules.MinPasswordLength, TextRules.MaxPasswordLength));

    /// <summary>Formats an amount of coins or gold for the screen.</summary>
    public static string ToMoney(int price) => $"{NumberFormatter.FormatGrouped(Math.Max(price, 0))}.-";

    /// <summary>Formats an upgrade's value for the screen: with one decimal below 100, otherwise without decimals.</summary>
    public static string ToUpgrade(float value) =>
        NumberFormatter.FormatFixed(value, value < 100 ? 1 : 0, CultureInfo.CurrentCulture);

    public static byte[] ToBytes(string text) => Encoding.UTF8.GetBytes(text);
    public static string FromBytes(byte[] bytes) => Encoding.UTF8.GetString(bytes);

    /// <summary>Encrypts the ID of a third-party account before it leaves the device.</summary>
    public static string StringXorCrypt(string plainString) =>
        CryptUtils.EncodeToBase64(CryptUtils.XorCrypt(plainString, UserAccount.IdCryptKey));

    public static string RemoveClanTagFromNick(string nick) => RegexUtils.IsClanNick(nick) ? nick[..nick.LastIndexOf('[')] : nick;
}
