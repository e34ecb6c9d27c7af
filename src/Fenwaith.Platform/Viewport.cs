namespace Fenwaith.Platform;

/// <summary>The part of the window that shows the logical screen, in pixels from the upper left corner, without the bars.</summary>
internal readonly record struct Viewport(int X, int Y, int Width, int Height, int WindowHeight)
{
    public float Zoom => (float)Height / Screen.Height;

    /// <summary>Whether there are bars beside the screen, which must hide pages that have slid off it.</summary>
    public bool HasBars => X > 0 || Y > 0;

    public static Viewport FitInto(int width, int height)
    {
        var zoom = MathF.Min((float)width / Screen.Width, (float)height / Screen.Height);
        var (fittedWidth, fittedHeight) = ((int)MathF.Round(Screen.Width * zoom), (int)MathF.Round(Screen.Height * zoom));
        return new((width - fittedWidth) / 2, (height - fittedHeight) / 2, fittedWidth, fittedHeight, height);
    }

    /// <summary>Converts a window pixel to a logical pixel, counted from the lower left corner.</summary>
    public Vector2 ToLogical(Vector2 windowPixel) => new((windowPixel.X - X) / Zoom, Screen.Height - (windowPixel.Y - Y) / Zoom);
}
