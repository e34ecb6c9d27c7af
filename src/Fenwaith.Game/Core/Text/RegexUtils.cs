namespace Fenwaith.Game;

/// <summary>Validates text that players enter, by the same rules as the server.</summary>
public static class RegexUtils
{
    public static bool IsValidChatMessage(string? strIn) => TextRules.IsChatMessage(strIn);
    public static bool IsValidEmail(string? strIn) => TextRules.IsMail(strIn);
    public static bool IsValidPassword(string? strIn) => TextRules.IsPassword(strIn);

    /// <summary>Whether a player may choose this name: 3 to 12 Latin letters and digits.</summary>
    public static bool IsValidCapitalNick(string? strIn) => TextRules.IsAllowedNewNick(strIn);
    public static bool IsValidNick(string? strIn) => TextRules.IsNick(strIn);
    public static bool IsValidClanName(string? strIn) => TextRules.IsClanName(strIn);
    public static bool IsValidClanTag(string? strIn) => TextRules.IsClanTag(strIn);

    /// <summary>Whether a nickname includes a clan's tag, as in "Hunter[ABC]".</summary>
    public static bool IsClanNick(string? strIn) => TextRules.IsClanNick(strIn);
}
