namespace Fenwaith.Engine;

/// <summary>A window or a display, in pixels of the whole desktop.</summary>
internal readonly record struct Bounds(Vector2 Corner, Vector2 Size)
{
    public static Vector2 SmallestWindow { get; } = new(640, 360);

    /// <summary>Whether a window fits on the display. It may reach over the edge, but must not be larger.</summary>
    public bool HasRoomFor(Bounds window)
    {
        var middle = window.Corner + window.Size / 2;
        return Vector2.Min(window.Size, Size) == window.Size && Vector2.Clamp(middle, Corner, Corner + Size) == middle;
    }

    /// <summary>
    /// Centres a window on the display. One that is too large is made smaller, since it would hide its own edges and half of the controls.
    /// </summary>
    public Bounds Fit(Vector2 window)
    {
        const float across = 0.95f, down = 0.88f; // the rest is for the window's frame and the desktop's bars
        window *= MathF.Min(1, MathF.Min(Size.X * across / window.X, Size.Y * down / window.Y));
        window = Vector2.Truncate(Vector2.Max(window, SmallestWindow));
        return new(Vector2.Truncate(Corner + (Size - window) / 2), window);
    }
}
