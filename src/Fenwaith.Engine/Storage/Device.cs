namespace Fenwaith.Engine;

/// <summary>What the program runs on. The texts are kept from the first start on, since stored files depend on them.</summary>
public static class Device
{
    public static string GraphicsName { get; set; } = "";
    public static string GraphicsVendor { get; set; } = "";
    public static string Model { get; set; } = "";
    public static string System { get; set; } = "";

    /// <summary>An English name or "Unknown".</summary>
    public static string Language { get; set; } = "Unknown";
    public static int GraphicsMegabytes { get; set; }
    public static bool IsTouch { get; set; }

    internal static void Reset(GameOptions options) => IsTouch = options.IsTouch;
}
