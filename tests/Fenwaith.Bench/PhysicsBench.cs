using System.Diagnostics;

namespace Fenwaith.Tests;

/// <summary>Measures physics steps with twelve tanks that drive over hills among 300 boxes, and ray casts for forty shells.</summary>
public sealed class PhysicsBench : Bench
{
    private const int Warm = 1500, Steps = 6000;

    public override void Run(Report report)
    {
        using var game = GameHost.Start(new GameOptions { Seed = 1 });
        var ground = TestObjects.Ground(TestObjects.HillHeight, size: 500);
        for (var i = 0; i < 300; i++)
        {
            var at = new Vector3(Dice.NextFloat(20, 480), 0, Dice.NextFloat(20, 480));
            TestObjects.Box(at with { Y = ground.HeightAt(at) + 1 },
                new(Dice.NextFloat(1, 5), Dice.NextFloat(1, 4), Dice.NextFloat(1, 5)));
        }
        var tanks = Enumerable.Range(0, 12).Select(Bring).ToArray();

        List<double> times = [], sweeps = [];
        long bytes = 0;
        for (var step = 0; step < Warm + Steps; step++)
        {
            if (step % 100 == 0)
                foreach (var tank in tanks)
                {
                    tank.Throttle = Dice.NextInteger(0, 4) > 0 ? 1 : -1;
                    tank.Steering = Dice.NextInteger(-1, 2);
                }
            if (step == Warm) bytes = GC.GetAllocatedBytesForCurrentThread();
            var start = Stopwatch.GetTimestamp();
            game.Advance(0.02, frame: 0.02);
            if (step >= Warm) times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        report.Add("bytes-a-step", (GC.GetAllocatedBytesForCurrentThread() - bytes) / (double)Steps, "bytes");
        report.Spread("step", times, "ms");
        for (var round = 0; round < 2000; round++)
        {
            var start = Stopwatch.GetTimestamp();
            for (var shell = 0; shell < 40; shell++)
                Rays.RaycastAll(new(100 + shell * 7, 25, 50 + round % 400), Vector3.Normalize(new(0.2f, -0.1f, 1)), 27, Layers.All);
            if (round >= 500) sweeps.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        report.Spread("40-shell-sweeps", sweeps, "ms");

        TrackedTestDrive Bring(int number)
        {
            var place = new Vector3(100 + number % 4 * 90, 0, 120 + number / 4 * 110);
            place.Y = ground.HeightAt(place) + 0.3f;
            return TrackedTestDrive.Make(place, heading: number * 30);
        }
    }
}
