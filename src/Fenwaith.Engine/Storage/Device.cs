using System.Runtime.InteropServices;
using System.Text;

namespace Fenwaith.Engine;

/// <summary>
/// Information about the computer that the game runs on. Everything but the language is saved on the first start and stays the same
/// afterwards, even with a new graphics card, because stored files depend on it.
/// </summary>
public static class Device
{
    private const string FileName = "device";

    private static readonly Dictionary<string, string> _languages = new()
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

    public static string GraphicsName { get; set; } = "";
    public static string GraphicsVendor { get; set; } = "";
    public static string ModelName { get; set; } = "";
    public static string SystemName { get; set; } = "";

    /// <summary>English name of the player's language in one word, or "Unknown".</summary>
    public static string Language { get; set; } = "Unknown";
    public static int GraphicsMegabytes { get; set; }
    public static bool UsesTouch { get; set; }

    internal static void Reset(GameOptions options)
    {
        (GraphicsName, GraphicsVendor, GraphicsMegabytes, UsesTouch) = ("", "", 0, options.UsesTouch);
        (ModelName, SystemName) = (Environment.MachineName, RuntimeInformation.OSDescription);
        Language = GetLanguageName(CultureInfo.CurrentUICulture);
    }

    /// <summary>Returns the name of a language in one word, regardless of the region. The server only knows these names.</summary>
    internal static string GetLanguageName(CultureInfo culture) => culture.TwoLetterISOLanguageName switch
    {
        "zh" => IsTraditionalChinese(culture) || IsTraditionalChinese(culture.Parent) ? "ChineseTraditional" : "ChineseSimplified",
        "sr" or "hr" or "bs" => "SerboCroatian",
        "nb" or "nn" or "no" => "Norwegian",
        var code => _languages.GetValueOrDefault(code, "Unknown"),
    };

    private static bool IsTraditionalChinese(CultureInfo culture) => culture.Name.Contains("Hant", StringComparison.Ordinal);

    /// <summary>Saves the computer's details on the first start, and restores them on later ones. Called once the window is open.</summary>
    internal static void SaveOrRestoreTexts()
    {
        var lines = Encoding.UTF8.GetString(Files.Read(FileName) ?? []).Split('\n');
        if (lines is [var graphics, var vendor, var model, var system, ..])
            (GraphicsName, GraphicsVendor, ModelName, SystemName) = (graphics, vendor, model, system);
        else
            Files.Write(FileName, Encoding.UTF8.GetBytes(
                $"{ToSingleLine(GraphicsName)}\n{ToSingleLine(GraphicsVendor)}\n{ToSingleLine(ModelName)}\n{ToSingleLine(SystemName)}\n"));
    }

    private static string ToSingleLine(string text) => text.ReplaceLineEndings(" ");
}
