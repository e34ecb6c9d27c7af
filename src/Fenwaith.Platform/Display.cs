namespace Fenwaith.Platform;

/// <summary>The display that shows most of the window.</summary>
/// <param name="Rate">Refresh rate in hertz.</param>
internal readonly record struct Display(Bounds Area, int Rate)
{
    /// <summary>Returns the current display, or null while it's off: raylib would crash if it was asked for its refresh rate.</summary>
    public static Display? GetCurrent()
    {
        if (Raylib.GetMonitorCount() == 0) return null;
        var displayIndex = Raylib.GetCurrentMonitor();
        if (GetArea(displayIndex) is not { } area) return null;
        var refreshRate = Raylib.GetMonitorRefreshRate(displayIndex);
        return new(area, refreshRate is >= 30 and <= 1000 ? refreshRate : 60); // some displays don't report their refresh rate
    }

    public static List<Bounds> GetAreas()
    {
        List<Bounds> areas = [];
        for (var displayIndex = 0; displayIndex < Raylib.GetMonitorCount(); displayIndex++)
            if (GetArea(displayIndex) is { } area) areas.Add(area);
        return areas;
    }

    private static Bounds? GetArea(int displayIndex)
    {
        Vector2 size = new(Raylib.GetMonitorWidth(displayIndex), Raylib.GetMonitorHeight(displayIndex));
        return size.X <= 0 || size.Y <= 0 ? null : new(Raylib.GetMonitorPosition(displayIndex), size);
    }
}
