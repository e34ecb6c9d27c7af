using System.Text;

namespace Fenwaith.Engine;

/// <summary>Information about the computer that the game runs on.</summary>
public static class Device
{
    private const string FileName = "device";

    /// <summary>The computer as it was at the first start, even if it has a new graphics card now.</summary>
    public static DeviceIdentity Identity { get; set; } = new("", "", "", "");

    /// <summary>English name of the player's language in one word, or "Unknown".</summary>
    public static string Language { get; set; } = LanguageNames.Unknown;

    /// <summary>Size of the graphics memory, or 0 if it's unknown.</summary>
    public static int GraphicsMegabytes { get; set; }

    /// <summary>Whether the player uses a touch screen instead of mouse and keyboard.</summary>
    public static bool UsesTouch { get; set; }

    internal static void Reset(GameOptions options)
    {
        Identity = new("", "", Environment.MachineName, RuntimeInformation.OSDescription);
        Language = LanguageNames.Find(CultureInfo.CurrentUICulture);
        GraphicsMegabytes = 0;
        UsesTouch = options.UsesTouch;
    }

    /// <summary>Restores the identity from the first start or, if this is the first, saves it.</summary>
    internal static void KeepFirstIdentity()
    {
        var savedBytes = Files.Read(FileName);
        var firstIdentity = savedBytes == null ? null : DeviceIdentity.Parse(Encoding.UTF8.GetString(savedBytes));
        if (firstIdentity != null) Identity = firstIdentity;
        else Files.Write(FileName, Encoding.UTF8.GetBytes(Identity.ToString()));
    }
}

/// <summary>What identifies a computer. Older profiles are encrypted with a key that is made from it.</summary>
public sealed record DeviceIdentity(string GraphicsName, string GraphicsVendor, string ModelName, string SystemName)
{
    /// <summary>Reads what <see cref="ToString"/> has written. Returns null if lines are missing.</summary>
    internal static DeviceIdentity? Parse(string text)
    {
        var lines = text.Split('\n');
        if (lines.Length < 4) return null;
        return new(GraphicsName: lines[0], GraphicsVendor: lines[1], ModelName: lines[2], SystemName: lines[3]);
    }

    /// <summary>Returns the identity as text, with a line for each part.</summary>
    public override string ToString()
    {
        string[] parts = [GraphicsName, GraphicsVendor, ModelName, SystemName];
        return string.Concat(parts.Select(static part => part.ReplaceLineEndings(" ") + "\n"));
    }
}

/// <summary>English names of languages in one word. The server only knows these names.</summary>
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
        "zh" when IsTraditionalChinese(culture) || IsTraditionalChinese(culture.Parent) => "ChineseTraditional",
        "zh" => "ChineseSimplified",
        "sr" or "hr" or "bs" => "SerboCroatian",
        "nb" or "nn" or "no" => "Norwegian",
        var code => _namesByCode.GetValueOrDefault(code, Unknown),
    };

    private static bool IsTraditionalChinese(CultureInfo culture) =>
        culture.Name.Contains("Hant", StringComparison.Ordinal);
}
