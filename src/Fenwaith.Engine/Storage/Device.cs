using System.Runtime.InteropServices;
using System.Text;

namespace Fenwaith.Engine;

/// <summary>
/// What the program runs on. But for the language, the texts are those of the first start for ever after: stored files depend on them, and
/// they must not change with a new graphics card or a missing window.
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
    public static string Model { get; set; } = "";
    public static string System { get; set; } = "";

    /// <summary>The player's language by its English name in one word, or "Unknown".</summary>
    public static string Language { get; set; } = "Unknown";
    public static int GraphicsMegabytes { get; set; }
    public static bool IsTouch { get; set; }

    internal static void Reset(GameOptions options)
    {
        (GraphicsName, GraphicsVendor, GraphicsMegabytes, IsTouch) = ("", "", 0, options.IsTouch);
        (Model, System) = (Environment.MachineName, RuntimeInformation.OSDescription);
        Language = NameOf(CultureInfo.CurrentUICulture);
    }

    /// <summary>One plain word for each language, whatever its land or script; the backend knows no others.</summary>
    internal static string NameOf(CultureInfo culture) => culture.TwoLetterISOLanguageName switch
    {
        "zh" => IsTraditional(culture) || IsTraditional(culture.Parent) ? "ChineseTraditional" : "ChineseSimplified",
        "sr" or "hr" or "bs" => "SerboCroatian",
        "nb" or "nn" or "no" => "Norwegian",
        var code => _languages.GetValueOrDefault(code, "Unknown"),
    };

    private static bool IsTraditional(CultureInfo chinese) => chinese.Name.Contains("Hant", StringComparison.Ordinal);

    /// <summary>Called once the window is open: keeps what was found at the first start, or takes it back.</summary>
    internal static void Remember()
    {
        var lines = Encoding.UTF8.GetString(Files.Read(FileName) ?? []).Split('\n');
        if (lines is [var graphics, var vendor, var model, var system, ..])
            (GraphicsName, GraphicsVendor, Model, System) = (graphics, vendor, model, system);
        else
            Files.Write(FileName, Encoding.UTF8.GetBytes($"{Line(GraphicsName)}\n{Line(GraphicsVendor)}\n{Line(Model)}\n{Line(System)}\n"));
    }

    private static string Line(string text) => text.ReplaceLineEndings(" ");
}
