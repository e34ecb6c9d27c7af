using System.Diagnostics;

namespace Fenwaith.Tests;

/// <summary>A window without a frame rate limit that measures how long each frame takes to draw.</summary>
internal sealed class TimedWindow() : WindowWrapper(new() { WindowSize = (1280, 720), IsUnattended = true, UsesAntiAliasing = false })
{
    public static double DrawingMilliseconds { get; private set; }
    public static double WaitingMilliseconds { get; private set; }

    /// <summary>Measures the time spent waiting for the display. Without a graphics card, this includes a part of the drawing.</summary>
    public override void FinishFrame(GameHost game)
    {
        var startTime = Stopwatch.GetTimestamp();
        base.FinishFrame(game);
        WaitingMilliseconds = Stopwatch.GetElapsedTime(startTime).TotalMilliseconds;
    }

    public override void Draw(Stage stage)
    {
        var startTime = Stopwatch.GetTimestamp();
        base.Draw(stage);
        DrawingMilliseconds = Stopwatch.GetElapsedTime(startTime).TotalMilliseconds;
    }
}
