using System.Diagnostics;
using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Measures a frame with one physics step in which twelve vehicles drive and fire, and forty shells are always in flight.
/// </summary>
public sealed class GunneryBench : Bench
{
    private const int Warm = 12000, Steps = 4000, Flying = 40;
    private static readonly Tank[] _models = [Tanks.Mosquito, Tanks.Reaper, Tanks.Bertha, Tanks.Hawker, Tanks.Hunter, Tanks.FatMary];

    public override void Run(Report report)
    {
        using var game = GameHost.Start(new GameOptions { Seed = 1, Content = WholeGame.Content });
        TestObjects.Ground(TestObjects.HillHeight, size: 500);
        Scenes.Root.Add(BattleEffects.Managers());
        Scenes.Root.Add(new Node("GameManager") { new GameManager(), new QualityManager(), new BackEndManager() });
        var drivers = Enumerable.Range(0, 12).Select(AddVehicle).ToArray();
        game.Advance(0.1);
        foreach (var driver in drivers) GameManager.Instance!.AddTankToPools(driver.Vehicle);
        foreach (var driver in drivers) Battlefield.Arm(driver.Vehicle, isAI: true);
        GameManager.Instance!.StartTheGame();

        List<Shell> shells = [];
        while (shells.Count < Flying) shells.Add(Launch(drivers));
        List<double> times = new(Steps);
        long bytes = 0;
        for (var step = 0; step < Warm + Steps; step++)
        {
            if (step % 100 == 0)
                foreach (var driver in drivers)
                {
                    driver.Accel = Dice.NextInteger(0, 4) > 0 ? 1 : -0.8f;
                    driver.Steer = Dice.NextInteger(-1, 2);
                    driver.Vehicle.MaxHP = 1000000;
                    driver.Vehicle.CurrentHP = 1000000;
                    driver.Vehicle.Fire();
                }
            if (step == Warm) bytes = GC.GetAllocatedBytesForCurrentThread();
            var start = Stopwatch.GetTimestamp();
            for (var i = 0; i < Flying; i++)
                if (!shells[i].Node.IsOn) shells[i] = Launch(drivers);
            game.Advance(0.02, frame: 0.02);
            if (step >= Warm) times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        report.Add("bytes-a-step", (GC.GetAllocatedBytesForCurrentThread() - bytes) / (double)Steps, "bytes");
        report.Spread("step-and-frame", times, "ms");
    }

    private static ScriptedDriver AddVehicle(int number)
    {
        var place = new Vector3(100 + number % 4 * 90, 18, 120 + number / 4 * 110);
        return ScriptedDriver.Make(_models[number % _models.Length], place, isTeamA: number % 2 == 0);
    }

    /// <summary>
    /// Fires a shell from a random vehicle, high enough to miss all others. It only adds load: every hit comes from a shot that a vehicle
    /// fired itself.
    /// </summary>
    private static Shell Launch(ScriptedDriver[] drivers)
    {
        var from = drivers[Dice.NextInteger(0, drivers.Length)].Vehicle;
        var (sine, cosine) = MathF.SinCos(Dice.NextFloat(0, MathF.Tau));
        var shell = PoolManager.Instance.GetPooledShell(ShellType.RedProjectile)!;
        var target = from.Node.Position + new Vector3(sine * 300, 60, cosine * 300);
        shell.Setup(from.GetPrimaryWeapon()!, from, from.GetJointGunBarrel()!, 320, target);
        return shell;
    }
}
