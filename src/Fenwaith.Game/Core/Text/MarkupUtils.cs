namespace Fenwaith.Game;

/// <summary>Puts markup tags around text. Colours are given as six hexadecimal digits.</summary>
public static class MarkupUtils
{
    public static string AddRichCodeToText(string text, string bbCode) => $"<{bbCode}>{text}</{bbCode}>";
    public static string AddRichColorToText(string text, string bbColor) => $"<color=#{bbColor}>{text}</color>";
    public static string AddBBCodeToText(string text, string bbCode) => $"[{bbCode}]{text}[/{bbCode}]";
    public static string AddBBColorToText(string text, string bbColor) => $"[{bbColor}]{text}[-]";
}
