namespace Fenwaith.Engine;

/// <summary>
/// The logical screen, in whose pixels widgets and the pointer are measured. It has the shape of the window: usually 1600 by 900, higher
/// for windows up to 4 : 3 and wider for those up to 21 : 9. Beyond that, bars fill the window. Its size changes with the window, so don't
/// store it.
/// </summary>
public static class Screen
{
    internal const int MinWidth = 1600, MinHeight = 900;
    private const float MinAspect = 4 / 3f, MaxAspect = 2.4f; // displays sold as 21 : 9 are up to 24 : 10

    public static int Width { get; private set; } = MinWidth;
    public static int Height { get; private set; } = MinHeight;

    /// <summary>A screenshot of the last frame as a PNG file, empty without a window. Call it after <see cref="Wait.Drawn"/>.</summary>
    public static byte[] TakeScreenshot() => GameHost.Running?.TakeScreenshot() ?? [];

    /// <summary>Adapts to the shape of the window. Ignores a size of 0, which a minimised window has.</summary>
    internal static void Resize(int width, int height)
    {
        if (width <= 0 || height <= 0) return;
        var shape = Math.Clamp((float)width / height, MinAspect, MaxAspect);
        Width = Math.Max(MinWidth, (int)MathF.Round(MinHeight * shape));
        Height = Math.Max(MinHeight, (int)MathF.Round(MinWidth / shape));
    }
}
