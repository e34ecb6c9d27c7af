namespace Fenwaith.Engine;

/// <summary>
/// The logical screen, in whose pixels widgets and pointer are measured. It has the window's shape: 1600 by 900 as a rule, higher up to
/// 4 : 3 and wider up to 21 : 9; beyond these, bars fill the window. Its size changes with the window, so nobody keeps it.
/// </summary>
public static class Screen
{
    internal const int LeastWidth = 1600, LeastHeight = 900;
    private const float Highest = 4 / 3f, Widest = 2.4f; // displays sold as 21 : 9 are up to 24 : 10

    public static int Width { get; private set; } = LeastWidth;
    public static int Height { get; private set; } = LeastHeight;

    /// <summary>
    /// The screen as it was last drawn, as the bytes of a PNG file; empty without a window. Ask after <see cref="Wait.Drawn"/>.
    /// </summary>
    public static byte[] Photo() => GameHost.Running?.Photo() ?? [];

    /// <summary>Takes the shape of a window. One without a size, as when it is minimised, changes nothing.</summary>
    internal static void Follow(int width, int height)
    {
        if (width <= 0 || height <= 0) return;
        var shape = Math.Clamp((float)width / height, Highest, Widest);
        Width = Math.Max(LeastWidth, (int)MathF.Round(LeastHeight * shape));
        Height = Math.Max(LeastHeight, (int)MathF.Round(LeastWidth / shape));
    }
}
