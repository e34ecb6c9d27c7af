using Fenwaith.Engine;

namespace Fenwaith.Platform;

/// <summary>Where the logical screen lies in the window, in pixels from the upper left corner. Bars fill the rest.</summary>
internal readonly record struct Viewport(int X, int Y, int Width, int Height, int WindowHeight)
{
    /// <summary>Real pixels for each logical one.</summary>
    public float Zoom => (float)Height / Screen.Height;

    /// <summary>Pages that have slid out of the screen would be seen there.</summary>
    public bool HasBars => X > 0 || Y > 0;

    public static Viewport In(int width, int height)
    {
        var zoom = MathF.Min((float)width / Screen.Width, (float)height / Screen.Height);
        var (across, down) = ((int)MathF.Round(Screen.Width * zoom), (int)MathF.Round(Screen.Height * zoom));
        return new((width - across) / 2, (height - down) / 2, across, down, height);
    }

    /// <summary>The logical pixel, from the lower left corner, under a pixel of the window.</summary>
    public Vector2 ToLogical(Vector2 window) => new((window.X - X) / Zoom, Screen.Height - (window.Y - Y) / Zoom);
}
