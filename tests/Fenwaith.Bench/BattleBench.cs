using System.Diagnostics;

namespace Fenwaith.Tests;

/// <summary>Measures how long one frame with one physics step takes in a battle between twelve vehicles. Nothing is drawn.</summary>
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
