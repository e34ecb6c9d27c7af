namespace Fenwaith.Engine;

/// <summary>Bounds of a window or a display, in desktop pixels.</summary>
internal readonly record struct Bounds(Vector2 Corner, Vector2 Size)
{
    public static Vector2 MinWindowSize { get; } = new(640, 360);

    /// <summary>Whether a window fits on the display. It may extend past the edge if its centre is on the display.</summary>
    public bool HasRoomFor(Bounds window)
    {
        var centre = window.Corner + window.Size / 2;
        return Vector2.Min(window.Size, Size) == window.Size && Vector2.Clamp(centre, Corner, Corner + Size) == centre;
    }

    /// <summary>Centres a window on the display, and shrinks it if it is too large to be shown completely.</summary>
    public Bounds FitWindow(Vector2 size)
    {
        const float maxWidthFraction = 0.95f, maxHeightFraction = 0.88f; // leaves room for the window frame and the taskbar
        size *= MathF.Min(1, MathF.Min(Size.X * maxWidthFraction / size.X, Size.Y * maxHeightFraction / size.Y));
        size = Vector2.Truncate(Vector2.Max(size, MinWindowSize));
        return new(Vector2.Truncate(Corner + (Size - size) / 2), size);
    }
}
