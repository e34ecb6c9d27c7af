using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

/// <summary>The display with most of the window on it.</summary>
/// <param name="Rate">Refresh rate in hertz.</param>
internal readonly record struct Display(Bounds Area, int Rate)
{
    /// <summary>
    /// Returns the current display, or null while it is switched off or unplugged. All questions about displays go through this class,
    /// because the library crashes when it's asked for the refresh rate of one that has just gone.
    /// </summary>
    public static Display? Find()
    {
        if (Raylib.GetMonitorCount() == 0) return null;
        var number = Raylib.GetCurrentMonitor();
        if (AreaOf(number) is not { } area) return null;
        var rate = Raylib.GetMonitorRefreshRate(number);
        return new(area, rate is >= 30 and <= 1000 ? rate : 60); // some report nothing
    }

    /// <summary>Returns the areas of all displays that are on.</summary>
    public static List<Bounds> Areas()
    {
        List<Bounds> areas = [];
        for (var number = 0; number < Raylib.GetMonitorCount(); number++)
            if (AreaOf(number) is { } area) areas.Add(area);
        return areas;
    }

    private static Bounds? AreaOf(int number)
    {
        Vector2 size = new(Raylib.GetMonitorWidth(number), Raylib.GetMonitorHeight(number));
        return size.X <= 0 || size.Y <= 0 ? null : new(Raylib.GetMonitorPosition(number), size);
    }
}
