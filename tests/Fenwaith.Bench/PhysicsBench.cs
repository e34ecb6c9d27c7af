using System.Diagnostics;

namespace Fenwaith.Tests;

/// <summary>Measures physics steps with twelve tanks that drive over hills among 300 boxes, and ray casts for forty shells.</summary>
public sealed class PhysicsBench : Bench
{
    private const int WarmUpSteps = 1500, MeasuredSteps = 6000;

    public override void Run(Report report)
    {
        using var game = GameHost.Start(new GameOptions { Seed = 1 });
        var ground = TestObjects.AddTerrain(TestObjects.GetHillHeight, size: 500);
        for (var i = 0; i < 300; i++)
        {
            var position = new Vector3(Dice.NextFloat(20, 480), 0, Dice.NextFloat(20, 480));
            TestObjects.AddBox(position with { Y = ground.HeightAt(position) + 1 },
                new(Dice.NextFloat(1, 5), Dice.NextFloat(1, 4), Dice.NextFloat(1, 5)));
        }
        var tanks = Enumerable.Range(0, 12).Select(CreateTank).ToArray();

        List<double> stepTimes = [], raycastTimes = [];
        long bytesBefore = 0;
        for (var step = 0; step < WarmUpSteps + MeasuredSteps; step++)
        {
            if (step % 100 == 0)
                foreach (var tank in tanks)
                {
                    tank.Throttle = Dice.NextInteger(0, 4) > 0 ? 1 : -1;
                    tank.Steering = Dice.NextInteger(-1, 2);
                }
            if (step == WarmUpSteps) bytesBefore = GC.GetAllocatedBytesForCurrentThread();
            var startTime = Stopwatch.GetTimestamp();
            game.Advance(0.02, frameSeconds: 0.02);
            if (step >= WarmUpSteps) stepTimes.Add(Stopwatch.GetElapsedTime(startTime).TotalMilliseconds);
        }
        report.Add("bytes-a-step", (GC.GetAllocatedBytesForCurrentThread() - bytesBefore) / (double)MeasuredSteps, "bytes");
        report.AddPercentiles("step", stepTimes, "ms");
        for (var round = 0; round < 2000; round++)
        {
            var startTime = Stopwatch.GetTimestamp();
            for (var shell = 0; shell < 40; shell++)
                Rays.RaycastAll(new(100 + shell * 7, 25, 50 + round % 400), Vector3.Normalize(new(0.2f, -0.1f, 1)), 27, Layers.All);
            if (round >= 500) raycastTimes.Add(Stopwatch.GetElapsedTime(startTime).TotalMilliseconds);
        }
        report.AddPercentiles("40-shell-sweeps", raycastTimes, "ms");

        TrackedTestDrive CreateTank(int index)
        {
            var position = new Vector3(100 + index % 4 * 90, 0, 120 + index / 4 * 110);
            position.Y = ground.HeightAt(position) + 0.3f;
            return TrackedTestDrive.CreateTank(position, heading: index * 30);
        }
    }
}
