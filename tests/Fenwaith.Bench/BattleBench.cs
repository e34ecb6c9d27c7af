using System.Diagnostics;

namespace Fenwaith.Tests;

/// <summary>
/// Measures a frame with its physics step in a battle of twelve vehicles in a room, with bots and shells, without drawing.
/// </summary>
public sealed class BattleBench : Bench
{
    private const int WarmUpFrames = 1500, Steps = 4000;

    public override void Run(Report report)
    {
        using var world = new RoomBattle();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        List<double> times = [];
        long bytes = 0;
        for (var step = 0; step < WarmUpFrames + Steps; step++)
        {
            if (step == WarmUpFrames) bytes = GC.GetAllocatedBytesForCurrentThread();
            var start = Stopwatch.GetTimestamp();
            world.Advance(RoomBattle.Step);
            if (step >= WarmUpFrames) times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        report.Add("bytes-a-step", (GC.GetAllocatedBytesForCurrentThread() - bytes) / (double)Steps, "bytes");
        report.Spread("step-and-frame", times, "ms");
    }
}
