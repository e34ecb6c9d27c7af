using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;
using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Shortens, checks and formats texts, and creates random ones. See StringUtils.Lists.cs for lists stored as text.</summary>
public static partial class StringUtils
{
    private const string Letters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ";

    // Leaves out l and I, which look alike.
    private const string PasswordLetters = "abcdefghijkmnopqrstuvwxyzABCDEFGHJKLMNOPQRSTUVWXYZ1234567890";

    private static readonly (int Value, string Digits)[] _roman =
    [
        (1000, "M"),
        (900, "CM"), (500, "D"), (400, "CD"), (100, "C"),
        (90, "XC"), (50, "L"), (40, "XL"), (10, "X"),
        (9, "IX"), (5, "V"), (4, "IV"), (1, "I"),
    ];

    public static string FirstCharToUpper(string str) => string.IsNullOrEmpty(str) ? str : char.ToUpperInvariant(str[0]) + str[1..];
    public static string FirstNchars(string str, int n) => str == null || str.Length <= n ? str! : str[..n];
    public static string First100Chars(string str) => FirstNchars(str, 100);
    public static string GetLast(string source, int tailLength) => source.Length > tailLength ? source[^tailLength..] : source;

    public static bool IsNotEmpty(string? s) => !string.IsNullOrEmpty(s);
    public static bool IsEmpty(string? s) => string.IsNullOrEmpty(s);
    public static bool AreEqual(string s1, string s2) => string.Equals(s1, s2, StringComparison.Ordinal);
    public static int GetMaxLengthWordInString(string a) => a.Split(' ').Max(static word => word.Length);

    /// <summary>Removes all characters with a code above 255.</summary>
    public static string RemoveBadChar(string s) => string.Concat(s.Where(static letter => letter <= 255));
    public static string TrimBackslashes(string s) => string.IsNullOrEmpty(s) ? s : s.Replace("\\", "");

    /// <summary>Replaces all matches of a regular expression, ignoring case.</summary>
    public static string iReplace(string str, string strToken, string strReplaceWith)
    {
        const RegexOptions anyCase = RegexOptions.IgnoreCase | RegexOptions.CultureInvariant;
        if (string.IsNullOrEmpty(str)) return str;
        try { return Regex.Replace(str, strToken, strReplaceWith, anyCase, TimeSpan.FromSeconds(1)); }
        catch (Exception error) when (error is ArgumentException or RegexMatchTimeoutException)
        {
            FWDebug.LogError($"{error.Message} str: {str} tok: {strToken} rep: {strReplaceWith}");
            return str;
        }
    }

    public static string ReplacePlaceHolder(string s, string placeHolder, string value) =>
        s.Replace(placeHolder, value, StringComparison.Ordinal);

    /// <summary>Replaces the placeholders in the description of a reward with values.</summary>
    public static string ReplacePlaceHolders(string s, int tier, int coins, int vasks)
    {
        s = ReplacePlaceHolder(s, "[tier]", ToRoman(tier));
        s = ReplacePlaceHolder(s, "[coins]", coins.ToString(CultureInfo.InvariantCulture));
        return ReplacePlaceHolder(s, "[vasks]", vasks.ToString(CultureInfo.InvariantCulture));
    }

    public static string ToRoman(int number)
    {
        if (number is < 0 or > 3999) throw new ArgumentOutOfRangeException(nameof(number), "insert value betwheen 1 and 3999");
        var roman = new StringBuilder();
        foreach (var (value, digits) in _roman)
            for (; number >= value; number -= value) roman.Append(digits);
        return roman.ToString();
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
        RandomNumberGenerator.GetString(PasswordLetters, Math.Clamp(length, TextRules.ShortestPassword, TextRules.LongestPassword));

    /// <summary>Formats an amount of coins or gold for the screen.</summary>
    public static string ToMoney(int price) => $"{NumberFormatter.FormatGrouped(Math.Max(price, 0))}.-";

    /// <summary>Formats an upgrade's value for the screen: with one decimal below 100, otherwise without decimals.</summary>
    public static string ToUpgrade(float upgrade) =>
        NumberFormatter.FormatFixed(upgrade, upgrade < 100 ? 1 : 0, CultureInfo.CurrentCulture);

    public static byte[] ToBytes(string s) => Encoding.UTF8.GetBytes(s);
    public static string FromBytes(byte[] b) => Encoding.UTF8.GetString(b);

    /// <summary>Encrypts the ID of a third-party account before it leaves the device.</summary>
    public static string StringXorCrypt(string plainString) =>
        CryptUtils.EncodeToBase64(CryptUtils.XorCrypt(plainString, UserAccount.IdCryptKey));

    public static string RemoveClanTagFromNick(string nick) => RegexUtils.IsClanNick(nick) ? nick[..nick.LastIndexOf('[')] : nick;
}
