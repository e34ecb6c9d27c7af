namespace Fenwaith.Engine;

/// <summary>Bounds of a window or a display, in desktop pixels.</summary>
internal readonly record struct Bounds(Vector2 Corner, Vector2 Size)
{
    public static Vector2 SmallestWindow { get; } = new(640, 360);

    /// <summary>Whether a window fits on the display. It may extend past the edge if its centre is on the display.</summary>
    public bool HasRoomFor(Bounds window)
    {
        var middle = window.Corner + window.Size / 2;
        return Vector2.Min(window.Size, Size) == window.Size && Vector2.Clamp(middle, Corner, Corner + Size) == middle;
    }

    /// <summary>Centres a window on the display, and shrinks it if it is too large to be shown completely.</summary>
    public Bounds Fit(Vector2 window)
    {
        const float across = 0.95f, down = 0.88f; // leaves room for the window frame and the taskbar
        window *= MathF.Min(1, MathF.Min(Size.X * across / window.X, Size.Y * down / window.Y));
        window = Vector2.Truncate(Vector2.Max(window, SmallestWindow));
        return new(Vector2.Truncate(Corner + (Size - window) / 2), window);
    }
}
