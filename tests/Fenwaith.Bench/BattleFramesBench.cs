using System.Diagnostics;

namespace Fenwaith.Tests;

/// <summary>
/// Plays one minute of a full battle in a 1280 x 720 window, and measures how much of each frame is spent on game logic and physics, on
/// drawing, and on waiting for the display.
/// </summary>
public sealed class BattleFramesBench : Bench
{
    private const int Seconds = 60, FramesASecond = 60;

    public override void Run(Report report)
    {
        using var world = new RoomBattle(platform: new TimedPlatform());
        world.Until(RoomBattle.IsFighting, atMost: 30);
        world.Advance(5);
        List<double> frames = [], game = [], drawing = [], waiting = [];
        for (var frame = 0; frame < Seconds * FramesASecond; frame++)
        {
            var start = Stopwatch.GetTimestamp();
            world.Advance(1.0 / FramesASecond, 1.0 / FramesASecond);
            var whole = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            frames.Add(whole);
            drawing.Add(TimedPlatform.Drawing);
            waiting.Add(TimedPlatform.Waiting);
            game.Add(whole - TimedPlatform.Drawing - TimedPlatform.Waiting);
        }
        report.Spread("frame", frames, "ms");
        report.Spread("game-and-physics", game, "ms");
        report.Spread("drawing", drawing, "ms");
        report.Spread("waiting", waiting, "ms");
    }
}
