using System.Diagnostics;

namespace Fenwaith.Tests;

/// <summary>
/// Plays one minute of a full battle in a 1280 x 720 window, and measures how much of each frame is spent on game logic and physics, on
/// drawing, and on waiting for the display.
/// </summary>
public sealed class BattleFramesBench : Bench
{
    private const int DurationSeconds = 60, FramesPerSecond = 60;

    public override void Run(Report report)
    {
        using var world = new RoomBattle(platform: new TimedWindow());
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        world.Advance(5);
        List<double> frameTimes = [], gameTimes = [], drawingTimes = [], waitingTimes = [];
        for (var frame = 0; frame < DurationSeconds * FramesPerSecond; frame++)
        {
            var startTime = Stopwatch.GetTimestamp();
            world.Advance(1.0 / FramesPerSecond, 1.0 / FramesPerSecond);
            var frameTime = Stopwatch.GetElapsedTime(startTime).TotalMilliseconds;
            frameTimes.Add(frameTime);
            drawingTimes.Add(TimedWindow.DrawingMilliseconds);
            waitingTimes.Add(TimedWindow.WaitingMilliseconds);
            gameTimes.Add(frameTime - TimedWindow.DrawingMilliseconds - TimedWindow.WaitingMilliseconds);
        }
        report.AddPercentiles("frame", frameTimes, "ms");
        report.AddPercentiles("game-and-physics", gameTimes, "ms");
        report.AddPercentiles("drawing", drawingTimes, "ms");
        report.AddPercentiles("waiting", waitingTimes, "ms");
    }
}
