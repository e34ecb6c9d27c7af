using System.Diagnostics;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Measures a frame with one physics step. Twelve tracked and wheeled vehicles drive over hills with random steering.</summary>
public sealed class VehiclesBench : Bench
{
    private const int WarmUpSteps = 1500, MeasuredSteps = 4000;

    public override void Run(Report report)
    {
        using var game = GameHost.Start(new GameOptions { Seed = 1, Assemblies = GameAssemblies.Content });
        var ground = TestObjects.AddTerrain(TestObjects.GetHillHeight, size: 500);
        Scenes.Root.Add(new Node("GameManager") { new GameManager(), new QualityManager(), new BackEndManager() });
        Tank[] models =
        [
            Tanks.Mosquito, Tanks.Reaper, Tanks.Bertha, Tanks.Trident, Tanks.Rapier,
            Tanks.Hawker, Tanks.Hunter, Tanks.FatMary, Tanks.Zephyr, Tanks.Gecko,
        ];
        var drivers = Enumerable.Range(0, 12).Select(CreateDriver).ToArray();

        List<double> stepTimes = [];
        long bytesBefore = 0;
        for (var step = 0; step < WarmUpSteps + MeasuredSteps; step++)
        {
            if (step % 100 == 0)
                foreach (var driver in drivers)
                {
                    driver.Throttle = Dice.NextInteger(0, 4) > 0 ? 1 : -0.8f;
                    driver.Steering = Dice.NextInteger(-1, 2);
                }
            if (step == WarmUpSteps) bytesBefore = GC.GetAllocatedBytesForCurrentThread();
            var startTime = Stopwatch.GetTimestamp();
            game.Advance(0.02, frameSeconds: 0.02);
            if (step >= WarmUpSteps) stepTimes.Add(Stopwatch.GetElapsedTime(startTime).TotalMilliseconds);
        }
        report.Add("bytes-a-step", (GC.GetAllocatedBytesForCurrentThread() - bytesBefore) / (double)MeasuredSteps, "bytes");
        report.AddPercentiles("step-and-frame", stepTimes, "ms");
        report.Add("lowest-upright", drivers.Min(static driver => driver.Node.Up.Y), "of-1");

        ScriptedDriver CreateDriver(int index)
        {
            var position = new Vector3(100 + index % 4 * 90, 0, 120 + index / 4 * 110);
            position.Y = ground.HeightAt(position) + 0.3f;
            return ScriptedDriver.CreateVehicle(models[index % models.Length], position, isTeamA: index % 2 == 0);
        }
    }
}
