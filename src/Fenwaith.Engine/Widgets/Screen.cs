namespace Fenwaith.Engine;

/// <summary>The logical screen. Its size stays fixed for the whole run; the window shows it scaled.</summary>
public static class Screen
{
    public static int Width { get; private set; } = 1600;
    public static int Height { get; private set; } = 900;

    /// <summary>The screen as it was last drawn, as the bytes of a picture file; empty without a window. Ask after <see cref="Wait.Drawn"/>.</summary>
    public static byte[] Photo(string ending = ".png") => GameHost.Running?.Photo(ending) ?? [];

    internal static void Reset(GameOptions options) => (Width, Height) = (options.Width, options.Height);
}
