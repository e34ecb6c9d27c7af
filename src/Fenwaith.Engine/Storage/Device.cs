using System.Runtime.InteropServices;
using System.Text;

namespace Fenwaith.Engine;

/// <summary>
/// What the program runs on. The texts are those of the first start for ever after: stored files depend on them, and they must not
/// change with a new graphics card or a missing window.
/// </summary>
public static class Device
{
    private const string FileName = "device";

    public static string GraphicsName { get; set; } = "";
    public static string GraphicsVendor { get; set; } = "";
    public static string Model { get; set; } = "";
    public static string System { get; set; } = "";

    /// <summary>The player's language by its English name, or "Unknown".</summary>
    public static string Language { get; set; } = "Unknown";
    public static int GraphicsMegabytes { get; set; }
    public static bool IsTouch { get; set; }

    internal static void Reset(GameOptions options)
    {
        (GraphicsName, GraphicsVendor, GraphicsMegabytes, IsTouch) = ("", "", 0, options.IsTouch);
        (Model, System) = (Environment.MachineName, RuntimeInformation.OSDescription);
        var culture = CultureInfo.CurrentUICulture;
        Language = culture.Name == "" ? "Unknown" : (culture.IsNeutralCulture ? culture : culture.Parent).EnglishName;
    }

    /// <summary>Called once the window is open: keeps what was found at the first start, or takes it back.</summary>
    internal static void Remember()
    {
        if (Files.Read(FileName) is { } bytes && Encoding.UTF8.GetString(bytes).Split('\n') is [var graphics, var vendor, var model, var system, ..])
            (GraphicsName, GraphicsVendor, Model, System) = (graphics, vendor, model, system);
        else
            Files.Write(FileName, Encoding.UTF8.GetBytes($"{Line(GraphicsName)}\n{Line(GraphicsVendor)}\n{Line(Model)}\n{Line(System)}\n"));
    }

    private static string Line(string text) => text.ReplaceLineEndings(" ");
}
