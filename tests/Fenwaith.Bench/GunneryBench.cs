using System.Diagnostics;
using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Measures a frame with one physics step in which twelve vehicles drive and fire, and forty shells are always in flight.
/// </summary>
public sealed class GunneryBench : Bench
{
    private const int WarmUpSteps = 12000, MeasuredSteps = 4000, ShellCount = 40;
    private static readonly Tank[] _vehicleModels = [Tanks.Mosquito, Tanks.Reaper, Tanks.Bertha, Tanks.Hawker, Tanks.Hunter, Tanks.FatMary];

    public override void Run(Report report)
    {
        using var game = GameHost.Start(new GameOptions { Seed = 1, Assemblies = GameAssemblies.Content });
        TestObjects.AddTerrain(TestObjects.GetHillHeight, size: 500);
        Scenes.Root.Add(BattleEffects.BuildManagers());
        Scenes.Root.Add(new Node("GameManager") { new GameManager(), new QualityManager(), new BackEndManager() });
        var drivers = Enumerable.Range(0, 12).Select(CreateDriver).ToArray();
        game.Advance(0.1);
        foreach (var driver in drivers) GameManager.Instance!.Vehicles.Add(driver.Vehicle);
        foreach (var driver in drivers) Battlefield.EquipWeapons(driver.Vehicle, isAI: true);
        GameManager.Instance!.StartTheGame();

        List<Shell> shells = [];
        while (shells.Count < ShellCount) shells.Add(FireShell(drivers));
        List<double> stepTimes = new(MeasuredSteps);
        long bytesBefore = 0;
        for (var step = 0; step < WarmUpSteps + MeasuredSteps; step++)
        {
            if (step % 100 == 0)
                foreach (var driver in drivers)
                {
                    driver.Throttle = Dice.NextInteger(0, 4) > 0 ? 1 : -0.8f;
                    driver.Steering = Dice.NextInteger(-1, 2);
                    driver.Vehicle.MaxHP = 1000000;
                    driver.Vehicle.CurrentHP = 1000000;
                    driver.Vehicle.Weapons.FireGuns();
                }
            if (step == WarmUpSteps) bytesBefore = GC.GetAllocatedBytesForCurrentThread();
            var startTime = Stopwatch.GetTimestamp();
            for (var i = 0; i < ShellCount; i++)
                if (!shells[i].Node.IsOn) shells[i] = FireShell(drivers);
            game.Advance(0.02, frameSeconds: 0.02);
            if (step >= WarmUpSteps) stepTimes.Add(Stopwatch.GetElapsedTime(startTime).TotalMilliseconds);
        }
        report.Add("bytes-a-step", (GC.GetAllocatedBytesForCurrentThread() - bytesBefore) / (double)MeasuredSteps, "bytes");
        report.AddPercentiles("step-and-frame", stepTimes, "ms");
    }

    private static ScriptedDriver CreateDriver(int index)
    {
        var position = new Vector3(100 + index % 4 * 90, 18, 120 + index / 4 * 110);
        return ScriptedDriver.CreateVehicle(_vehicleModels[index % _vehicleModels.Length], position, isTeamA: index % 2 == 0);
    }

    /// <summary>Fires an additional shell from a random vehicle, high enough to miss all others.</summary>
    private static Shell FireShell(ScriptedDriver[] drivers)
    {
        var shooter = drivers[Dice.NextInteger(0, drivers.Length)].Vehicle;
        var (sin, cos) = MathF.SinCos(Dice.NextFloat(0, MathF.Tau));
        var shell = PoolManager.Instance.GetPooledShell(ShellType.RedProjectile)!;
        var target = shooter.Node.Position + new Vector3(sin * 300, 60, cos * 300);
        shell.Setup(shooter, shooter.Joints.Barrel!, 320, target, shooter.Weapons.Cannon!);
        return shell;
    }
}
