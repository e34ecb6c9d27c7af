using System.Diagnostics;

namespace Fenwaith.Tests;

/// <summary>Draws without waiting for the display, and measures the time in milliseconds.</summary>
internal sealed class TimedPlatform() : WatchedWindow(new() { WindowSize = (1280, 720), HasNoFrameLimit = true, UsesAntiAliasing = false })
{
    public static double Drawing { get; private set; }
    public static double Waiting { get; private set; }

    /// <summary>Measures the time spent waiting. Without a graphics card, it includes the rest of the drawing.</summary>
    public override void ReadInput(GameHost game)
    {
        var start = Stopwatch.GetTimestamp();
        base.ReadInput(game);
        Waiting = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    public override void Show(Stage stage)
    {
        var start = Stopwatch.GetTimestamp();
        base.Show(stage);
        Drawing = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }
}
