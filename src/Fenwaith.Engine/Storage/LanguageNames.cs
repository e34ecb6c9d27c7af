namespace Fenwaith.Engine;

/// <summary>English names of languages in one word, regardless of the region. The server only knows these names.</summary>
internal static class LanguageNames
{
    public const string Unknown = "Unknown";

    private static readonly Dictionary<string, string> _namesByCode = new()
    {
        ["af"] = "Afrikaans", ["ar"] = "Arabic", ["eu"] = "Basque", ["be"] = "Belarusian", ["bg"] = "Bulgarian",
        ["ca"] = "Catalan", ["cs"] = "Czech", ["da"] = "Danish", ["nl"] = "Dutch", ["en"] = "English",
        ["et"] = "Estonian", ["fo"] = "Faroese", ["fi"] = "Finnish", ["fr"] = "French", ["de"] = "German",
        ["el"] = "Greek", ["he"] = "Hebrew", ["hu"] = "Hungarian", ["is"] = "Icelandic", ["id"] = "Indonesian",
        ["it"] = "Italian", ["ja"] = "Japanese", ["ko"] = "Korean", ["lv"] = "Latvian", ["lt"] = "Lithuanian",
        ["pl"] = "Polish", ["pt"] = "Portuguese", ["ro"] = "Romanian", ["ru"] = "Russian", ["sk"] = "Slovak",
        ["sl"] = "Slovenian", ["es"] = "Spanish", ["sv"] = "Swedish", ["th"] = "Thai", ["tr"] = "Turkish",
        ["uk"] = "Ukrainian", ["vi"] = "Vietnamese",
    };

    public static string Find(CultureInfo culture) => culture.TwoLetterISOLanguageName switch
    {
        "zh" => IsTraditionalChinese(culture) || IsTraditionalChinese(culture.Parent) ? "ChineseTraditional" : "ChineseSimplified",
        "sr" or "hr" or "bs" => "SerboCroatian",
        "nb" or "nn" or "no" => "Norwegian",
        var code => _namesByCode.GetValueOrDefault(code, Unknown),
    };

    private static bool IsTraditionalChinese(CultureInfo culture) => culture.Name.Contains("Hant", StringComparison.Ordinal);
}
