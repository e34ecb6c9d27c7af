using Raylib_cs;

namespace Fenwaith.Platform;

/// <summary>The display with most of the window on it, in pixels of the whole desktop.</summary>
/// <param name="Rate">Pictures a second.</param>
internal readonly record struct Display(Vector2 Corner, Vector2 Size, int Rate)
{
    /// <summary>
    /// None while it is switched off or unplugged. All that the game asks about displays is asked here: the library crashes when it
    /// shall tell the rate of one that has just gone.
    /// </summary>
    public static Display? Find()
    {
        if (Raylib.GetMonitorCount() == 0) return null;
        var number = Raylib.GetCurrentMonitor();
        Vector2 size = new(Raylib.GetMonitorWidth(number), Raylib.GetMonitorHeight(number));
        if (size.X <= 0 || size.Y <= 0) return null;
        var rate = Raylib.GetMonitorRefreshRate(number);
        return new(Raylib.GetMonitorPosition(number), size, rate is >= 30 and <= 1000 ? rate : 60); // some tell nothing
    }

    public (Vector2 Corner, Vector2 Size) Area => (Corner, Size);

    /// <summary>A window may hang over its edge, but not be larger.</summary>
    public bool HasRoomFor(Vector2 corner, Vector2 size)
    {
        var middle = corner + size / 2;
        return Vector2.Min(size, Size) == size && Vector2.Clamp(middle, Corner, Corner + Size) == middle;
    }
}
