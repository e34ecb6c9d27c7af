using System.Diagnostics;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Measures a frame with one physics step in which twelve tracked and wheeled vehicles drive over hills like bots.</summary>
public sealed class VehiclesBench : Bench
{
    private const int Warm = 1500, Steps = 4000;

    public override void Run(Report report)
    {
        using var game = GameHost.Start(new GameOptions { Seed = 1, Content = WholeGame.Content });
        var ground = TestObjects.Ground(TestObjects.HillHeight, size: 500);
        Scenes.Root.Add(new Node("GameManager") { new GameManager(), new QualityManager(), new BackEndManager() });
        Tank[] models =
        [
            Tanks.Mosquito, Tanks.Reaper, Tanks.Bertha, Tanks.Trident, Tanks.Rapier,
            Tanks.Hawker, Tanks.Hunter, Tanks.FatMary, Tanks.Zephyr, Tanks.Gecko,
        ];
        var drivers = Enumerable.Range(0, 12).Select(Bring).ToArray();

        List<double> times = [];
        long bytes = 0;
        for (var step = 0; step < Warm + Steps; step++)
        {
            if (step % 100 == 0)
                foreach (var driver in drivers)
                {
                    driver.Accel = Dice.NextInteger(0, 4) > 0 ? 1 : -0.8f;
                    driver.Steer = Dice.NextInteger(-1, 2);
                }
            if (step == Warm) bytes = GC.GetAllocatedBytesForCurrentThread();
            var start = Stopwatch.GetTimestamp();
            game.Advance(0.02, frame: 0.02);
            if (step >= Warm) times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        report.Add("bytes-a-step", (GC.GetAllocatedBytesForCurrentThread() - bytes) / (double)Steps, "bytes");
        report.Spread("step-and-frame", times, "ms");
        report.Add("lowest-upright", drivers.Min(static driver => driver.Node.Up.Y), "of-1");

        ScriptedDriver Bring(int number)
        {
            var place = new Vector3(100 + number % 4 * 90, 0, 120 + number / 4 * 110);
            place.Y = ground.HeightAt(place) + 0.3f;
            return ScriptedDriver.Make(models[number % models.Length], place, isTeamA: number % 2 == 0);
        }
    }
}
