using System.Text.RegularExpressions;

namespace Fenwaith.Game;

/// <summary>Decides which texts of players are acceptable.</summary>
public static partial class RegexUtils
{
    // Somebody may type a text on which a pattern takes for ever.
    private const int Milliseconds = 200;
    private const RegexOptions Plain = RegexOptions.CultureInvariant;

    public static bool IsValidChatMessage(string? strIn) => Matches(ChatMessage(), strIn);
    public static bool IsValidEmail(string? strIn) => Matches(Email(), strIn);
    public static bool IsValidPassword(string? strIn) => Matches(Password(), strIn);

    /// <summary>A name that a player may choose: 3 to 12 Latin letters and digits.</summary>
    public static bool IsValidCapitalNick(string? strIn) => Matches(CapitalNick(), strIn);
    public static bool IsValidNick(string? strIn) => Matches(Nick(), strIn);
    public static bool IsValidClanName(string? strIn) => Matches(ClanName(), strIn);
    public static bool IsValidClanTag(string? strIn) => Matches(ClanTag(), strIn);

    /// <summary>Whether a nickname carries a clan's tag, as in "Hunter[ABC]".</summary>
    public static bool IsClanNick(string? strIn) => Matches(ClanNick(), strIn);

    private static bool Matches(Regex pattern, string? text)
    {
        if (string.IsNullOrEmpty(text)) return false;
        try { return pattern.IsMatch(text); }
        catch (RegexMatchTimeoutException error)
        {
            FWDebug.LogError(error.Message);
            return false;
        }
    }

    [GeneratedRegex(@"^[a-zA-Z0-9а-яА-Я\s-!#\$%&'\*\+/=\?\^`\{\}\|~@.,]+$", Plain, Milliseconds)]
    private static partial Regex ChatMessage();

    [GeneratedRegex(@"^(?("")("".+?(?<!\\)""@)|(([0-9a-z]((\.(?!\.))|[-!#\$%&'\*\+/=\?\^`\{\}\|~\w])*)(?<=[0-9a-z])@))(?(\[)(\[(\d{1,3}\.){3}\d{1,3}\])|(([0-9a-z][-\w]*[0-9a-z]*\.)+[a-z0-9][\-a-z0-9]{0,22}[a-z0-9]))$", Plain | RegexOptions.IgnoreCase, Milliseconds)]
    private static partial Regex Email();

    // $ lets one line feed at the end pass: whoever stores or sends such a text trims it first.
    [GeneratedRegex(@"^\w{5,20}$", Plain, Milliseconds)]
    private static partial Regex Password();

    [GeneratedRegex(@"^[a-zA-Z0-9]{3,12}$", Plain, Milliseconds)]
    private static partial Regex CapitalNick();

    [GeneratedRegex(@"^\w{1,12}$", Plain, Milliseconds)]
    private static partial Regex Nick();

    [GeneratedRegex(@"^[a-zA-Z0-9]{1,3}$", Plain, Milliseconds)]
    private static partial Regex ClanTag();

    [GeneratedRegex(@"^[a-zA-Z0-9\s]{1,20}$", Plain, Milliseconds)]
    private static partial Regex ClanName();

    [GeneratedRegex(@"^\w*\[\w{1,3}\]$", Plain, Milliseconds)]
    private static partial Regex ClanNick();
}
