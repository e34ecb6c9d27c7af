using System.Text;
using System.Text.RegularExpressions;

namespace Fenwaith.Net;

/// <summary>Which names and texts of players are acceptable. Games ask before they send, the server asks again.</summary>
/// <remarks>
/// None accepts a line feed, and names and addresses no odd blank or sign of layout either: such a text would pass for two, or for
/// somebody else's.
/// </remarks>
public static partial class TextRules
{
    public const int LongestNick = 12, LongestClanTag = 3, LongestClanName = 20;
    public const int ShortestPassword = 5, LongestPassword = 20, LongestMail = 254;

    /// <summary>A nick with a clan's tag in brackets.</summary>
    public const int LongestClanNick = LongestNick + LongestClanTag + 2;

    private const RegexOptions Plain = RegexOptions.CultureInvariant;

    /// <summary>A name that a player may choose: 3 to 12 Latin letters and digits.</summary>
    public static bool IsNewNick(string? text) => IsMatch(NewNick(), text);

    /// <summary>A name as older accounts may have it: up to 12 letters of any alphabet, digits and underscores.</summary>
    public static bool IsNick(string? text) => IsMatch(Nick(), text);

    /// <summary>Whether a nick carries a clan's tag, as in "Hunter[ABC]".</summary>
    public static bool IsClanNick(string? text) => IsMatch(ClanNick(), text);
    public static bool IsClanTag(string? text) => IsMatch(ClanTag(), text);
    public static bool IsClanName(string? text) => IsMatch(ClanName(), text);
    public static bool IsPassword(string? text) => IsMatch(Password(), text);

    public static bool IsMail(string? text) =>
        text?.Length <= LongestMail && !text.EnumerateRunes().Any(ShowsNothing) && IsMatch(Mail(), text);

    public static bool IsChatLine(string? text) => IsMatch(ChatLine(), text) && !text!.Any(char.IsControl);

    /// <summary>A plain blank does: one sees that something is there.</summary>
    private static bool ShowsNothing(Rune letter) => letter.Value != ' ' && Rune.GetUnicodeCategory(letter)
        is UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.PrivateUse or UnicodeCategory.OtherNotAssigned
        or UnicodeCategory.SpaceSeparator or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator;

    private static bool IsMatch(Regex pattern, string? text) => !string.IsNullOrEmpty(text) && pattern.IsMatch(text);

    [GeneratedRegex(@"^[a-zA-Z0-9]{3,12}\z", Plain)]
    private static partial Regex NewNick();

    [GeneratedRegex(@"^\w{1,12}\z", Plain)]
    private static partial Regex Nick();

    [GeneratedRegex(@"^\w*\[\w{1,3}\]\z", Plain)]
    private static partial Regex ClanNick();

    [GeneratedRegex(@"^[a-zA-Z0-9]{1,3}\z", Plain)]
    private static partial Regex ClanTag();

    [GeneratedRegex(@"^[a-zA-Z0-9 ]{1,20}\z", Plain)]
    private static partial Regex ClanName();

    [GeneratedRegex(@"^\w{5,20}\z", Plain)]
    private static partial Regex Password();

    [GeneratedRegex(@"^[a-zA-Z0-9а-яёА-ЯЁ\s-!#\$%&'\*\+/=\?\^`\{\}\|~@.,]+\z", Plain)]
    private static partial Regex ChatLine();

    /// <summary>A name in quotes ends with the next quote. Behind that further addresses could follow, and a letter would go to all.</summary>
    private const string MailUser =
        @"(?("")(""([^""\\]|\\.)+""@)|(([0-9a-z]((\.(?!\.))|[-!#\$%&'\*\+/=\?\^`\{\}\|~\w])*)(?<=[0-9a-z])@))";

    /// <summary>Each part fits in one way only, or a text of many parts would take for ever.</summary>
    private const string MailDomain =
        @"(?(\[)(\[(\d{1,3}\.){3}\d{1,3}\])|(([0-9a-z][-\w]*\.)+[a-z0-9][\-a-z0-9]{0,22}[a-z0-9]))";

    [GeneratedRegex("^" + MailUser + MailDomain + @"\z", Plain | RegexOptions.IgnoreCase)]
    private static partial Regex Mail();
}
