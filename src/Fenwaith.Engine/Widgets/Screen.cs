namespace Fenwaith.Engine;

/// <summary>
/// The logical screen, whose pixels are the unit for widgets and the pointer. It has the same shape as the window:
/// usually 1600 by 900, higher for windows up to 4:3 and wider for windows up to 21:9. Beyond that, bars fill the rest
/// of the window. The size changes with the window, so don't store it.
/// </summary>
public static class Screen
{
    internal const int MinWidth = 1600, MinHeight = 900;
    private const float MinAspectRatio = 4 / 3f, MaxAspectRatio = 2.4f; // 2.4, because "21:9" displays are up to 24:10

    public static int Width { get; private set; } = MinWidth;
    public static int Height { get; private set; } = MinHeight;

    /// <summary>Returns the last frame as a PNG file; empty if no window is visible. Call it after <see cref="Wait.UntilDrawn"/>.</summary>
    public static byte[] TakeScreenshot() => GameHost.Current?.Platform?.TakeScreenshot() ?? [];

    /// <summary>Adapts the logical screen to the shape of the window. Ignores a size of 0, which minimised windows have.</summary>
    internal static void Resize(int width, int height)
    {
        if (width <= 0 || height <= 0) return;
        var aspectRatio = Math.Clamp((float)width / height, MinAspectRatio, MaxAspectRatio);
        Width = Math.Max(MinWidth, (int)MathF.Round(MinHeight * aspectRatio));
        Height = Math.Max(MinHeight, (int)MathF.Round(MinWidth / aspectRatio));
    }
}
