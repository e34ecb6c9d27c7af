using System.Diagnostics;

namespace Fenwaith.Tests;

/// <summary>A window without a frame rate limit that measures how long each frame takes to draw.</summary>
internal sealed class TimedPlatform() : WatchedWindow(new() { WindowSize = (1280, 720), HasNoFrameLimit = true, UsesAntiAliasing = false })
{
    public static double Drawing { get; private set; }
    public static double Waiting { get; private set; }

    /// <summary>
    /// Measures the time spent waiting for the display. Without a graphics card, it includes drawing that wasn't finished before.
    /// </summary>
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
