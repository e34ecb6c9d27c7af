using System.Text;
using System.Text.RegularExpressions;

namespace Fenwaith.Net;

/// <summary>Rules for names and messages that players type. Clients check them before sending, and the server checks them again.</summary>
/// <remarks>
/// Line feeds are never allowed, because one message could then look like two. Names and addresses can't contain unusual spaces or
/// formatting characters either, which would make them look like another player's.
/// </remarks>
public static partial class TextRules
{
    public const int MaxNickLength = 12, MaxClanTagLength = 3, MaxClanNameLength = 20;
    public const int MinPasswordLength = 5, MaxPasswordLength = 20, MaxMailLength = 254;

    /// <summary>The maximum length of a nick with a clan tag in brackets.</summary>
    public const int MaxClanNickLength = MaxNickLength + MaxClanTagLength + 2;

    private const RegexOptions PatternOptions = RegexOptions.CultureInvariant;

    /// <summary>Whether a player may choose this nick: 3 to 12 Latin letters and digits.</summary>
    public static bool IsNewNick(string? text) => IsMatch(NewNickPattern(), text);

    /// <summary>Whether this is a valid nick. Older accounts may have up to 12 letters of any alphabet, digits and underscores.</summary>
    public static bool IsNick(string? text) => IsMatch(NickPattern(), text);

    /// <summary>Whether a nick includes a clan tag, as in "Hunter[ABC]".</summary>
    public static bool IsClanNick(string? text) => IsMatch(ClanNickPattern(), text);
    public static bool IsClanTag(string? text) => IsMatch(ClanTagPattern(), text);
    public static bool IsClanName(string? text) => IsMatch(ClanNamePattern(), text);
    public static bool IsPassword(string? text) => IsMatch(PasswordPattern(), text);

    public static bool IsMail(string? text) =>
        text?.Length <= MaxMailLength && !text.EnumerateRunes().Any(IsInvisible) && IsMatch(MailPattern(), text);

    public static bool IsChatMessage(string? text) => IsMatch(ChatMessagePattern(), text) && !text!.Any(char.IsControl);

    /// <summary>Whether a character can't be seen. A normal space doesn't count, because the gap is visible.</summary>
    private static bool IsInvisible(Rune character) => character.Value != ' ' && Rune.GetUnicodeCategory(character)
        is UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.PrivateUse or UnicodeCategory.OtherNotAssigned
        or UnicodeCategory.SpaceSeparator or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator;

    private static bool IsMatch(Regex pattern, string? text) => !string.IsNullOrEmpty(text) && pattern.IsMatch(text);

    [GeneratedRegex(@"^[a-zA-Z0-9]{3,12}\z", PatternOptions)]
    private static partial Regex NewNickPattern();

    [GeneratedRegex(@"^\w{1,12}\z", PatternOptions)]
    private static partial Regex NickPattern();

    [GeneratedRegex(@"^\w*\[\w{1,3}\]\z", PatternOptions)]
    private static partial Regex ClanNickPattern();

    [GeneratedRegex(@"^[a-zA-Z0-9]{1,3}\z", PatternOptions)]
    private static partial Regex ClanTagPattern();

    [GeneratedRegex(@"^[a-zA-Z0-9 ]{1,20}\z", PatternOptions)]
    private static partial Regex ClanNamePattern();

    [GeneratedRegex(@"^\w{5,20}\z", PatternOptions)]
    private static partial Regex PasswordPattern();

    [GeneratedRegex(@"^[a-zA-Z0-9а-яёА-ЯЁ\s-!#\$%&'\*\+/=\?\^`\{\}\|~@.,]+\z", PatternOptions)]
    private static partial Regex ChatMessagePattern();

    /// <summary>
    /// Matches everything before the domain. A quoted name ends at the next quote. Otherwise, more addresses could follow, and a mail would
    /// go to all of them.
    /// </summary>
    private const string MailUser =
        @"(?("")(""([^""\\]|\\.)+""@)|(([0-9a-z]((\.(?!\.))|[-!#\$%&'\*\+/=\?\^`\{\}\|~\w])*)(?<=[0-9a-z])@))";

    /// <summary>
    /// Matches the domain. Each part can match in only one way. Otherwise, backtracking could take forever in a string with many parts.
    /// </summary>
    private const string MailDomain =
        @"(?(\[)(\[(\d{1,3}\.){3}\d{1,3}\])|(([0-9a-z][-\w]*\.)+[a-z0-9][\-a-z0-9]{0,22}[a-z0-9]))";

    [GeneratedRegex("^" + MailUser + MailDomain + @"\z", PatternOptions | RegexOptions.IgnoreCase)]
    private static partial Regex MailPattern();
}
