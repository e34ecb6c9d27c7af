using System.Diagnostics;

namespace Fenwaith.Tests;

/// <summary>Measures how long one frame with one physics step takes in a battle between twelve vehicles. Nothing is drawn.</summary>
public sealed class BattleBench : Bench
{
    private const int WarmUpFrames = 1500, MeasuredSteps = 4000;

    public override void Run(Report report)
    {
        using var world = new RoomBattle();
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        List<double> stepTimes = [];
        long bytesBefore = 0;
        for (var step = 0; step < WarmUpFrames + MeasuredSteps; step++)
        {
            if (step == WarmUpFrames) bytesBefore = GC.GetAllocatedBytesForCurrentThread();
            var startTime = Stopwatch.GetTimestamp();
            world.Advance(RoomBattle.StepSeconds);
            if (step >= WarmUpFrames) stepTimes.Add(Stopwatch.GetElapsedTime(startTime).TotalMilliseconds);
        }
        report.Add("bytes-a-step", (GC.GetAllocatedBytesForCurrentThread() - bytesBefore) / (double)MeasuredSteps, "bytes");
        report.AddPercentiles("step-and-frame", stepTimes, "ms");
    }
}
