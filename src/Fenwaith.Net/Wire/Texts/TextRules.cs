using System.Text.RegularExpressions;

namespace Fenwaith.Net;

/// <summary>Rules for names and messages that players type. Clients check them before sending, and the server checks them again.</summary>
/// <remarks>Line feeds are never allowed, because one message could then look like two.</remarks>
public static partial class TextRules
{
    public const int MinNickLength = 3, MaxNickLength = 12, MaxClanTagLength = 3, MaxClanNameLength = 20;
    public const int MinPasswordLength = 5, MaxPasswordLength = 20, MaxMailLength = 254;
    public const int MaxClanNickLength = MaxNickLength + MaxClanTagLength + 2; // with the clan's tag in brackets

    /// <summary>Whether a player may choose this nick, which consists of Latin letters and digits.</summary>
    public static bool IsAllowedNewNick(string? text) =>
        text?.Length is >= MinNickLength and <= MaxNickLength && text.All(char.IsAsciiLetterOrDigit);

    /// <summary>Whether this is an account's nick. Older ones may be shorter, and have letters of any alphabet and underscores.</summary>
    public static bool IsNick(string? text) => text?.Length <= MaxNickLength && WordPattern().IsMatch(text);

    /// <summary>Whether a nick includes a clan tag, as in "Hunter[ABC]".</summary>
    public static bool IsClanNick(string? text) => text != null && ClanNickPattern().IsMatch(text);

    public static bool IsClanTag(string? text) =>
        text?.Length is > 0 and <= MaxClanTagLength && text.All(char.IsAsciiLetterOrDigit);

    public static bool IsClanName(string? text) => text?.Length is > 0 and <= MaxClanNameLength
        && text.All(static character => char.IsAsciiLetterOrDigit(character) || character == ' ');

    public static bool IsPassword(string? text) =>
        text?.Length is >= MinPasswordLength and <= MaxPasswordLength && WordPattern().IsMatch(text);

    public static bool IsMail(string? text) =>
        text?.Length <= MaxMailLength && !text.EnumerateRunes().Any(IsInvisible) && MailPattern().IsMatch(text);

    public static bool IsChatMessage(string? text) =>
        // The pattern allows line feeds and tabs.
        text != null && ChatMessagePattern().IsMatch(text) && !text.Any(char.IsControl);

    /// <summary>Whether a character can't be seen, so that an address could look like another one. Normal spaces can be seen.</summary>
    private static bool IsInvisible(Rune character) => character.Value != ' ' && Rune.GetUnicodeCategory(character)
        is UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.PrivateUse or UnicodeCategory.OtherNotAssigned
        or UnicodeCategory.SpaceSeparator or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator;

    [GeneratedRegex(@"^\w+\z", RegexOptions.CultureInvariant)]
    private static partial Regex WordPattern();

    [GeneratedRegex(@"^\w*\[\w{1,3}\]\z", RegexOptions.CultureInvariant)]
    private static partial Regex ClanNickPattern();

    [GeneratedRegex(@"^[a-zA-Z0-9а-яёА-ЯЁ\s!#$%&'*+/=?^`{}|~@.,-]+\z", RegexOptions.CultureInvariant)]
    private static partial Regex ChatMessagePattern();

    /// <summary>
    /// Everything before the @. A quoted name ends at the next quote. Otherwise, more addresses could follow, and a mail would go to all of
    /// them. Other names begin and end with a letter or digit, and have no two dots in a row.
    /// </summary>
    private const string MailUser = @"(""([^""\\]|\\.)+""|[0-9a-z](\.(?!\.)|[-!#$%&'*+/=?^`{}|~\w])*(?<=[0-9a-z]))";

    /// <summary>An IP address in brackets, or a domain, whose parts can match in only one way. Backtracking could take forever.</summary>
    private const string MailDomain = @"(\[(\d{1,3}\.){3}\d{1,3}\]|([0-9a-z][-\w]*\.)+[a-z0-9][-a-z0-9]{0,22}[a-z0-9])";

    [GeneratedRegex($@"^{MailUser}@{MailDomain}\z", RegexOptions.CultureInvariant | RegexOptions.IgnoreCase)]
    private static partial Regex MailPattern();
}
