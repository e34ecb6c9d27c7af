using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Simulates a player who drives to the enemy flag and takes it home without firing a shot, on each map with flags and in vehicles of
/// several tiers. Reports how often this wins the battle.
/// </summary>
/// <param name="minDestroyedEnemies">The number of enemies that must be destroyed before the player drives to the flag.</param>
internal abstract class FlagRunsBench(int minDestroyedEnemies) : Bench
{
    /// <summary>Victories with fewer destroyed vehicles than this are counted separately, because there was hardly any fighting.</summary>
    private const int MinDestroyedVehicles = 3;
    private const double MaxRunSeconds = 240;

    private static readonly Tank[] _vehicles = [Tanks.Rapier, Tanks.Gecko, Tanks.Gremlin, Tanks.Triton, Tanks.Hawker];
    private static readonly string[] _maps = [.. AppConstant.SceneGames.Where(static scene => !scene.Contains("Volcano"))];

    public override void Run(Report report)
    {
        FlagRun[] runs = [.. BenchmarkBattles.Seeds.Select(RunForFlag).OfType<FlagRun>()];
        report.Add("runs", runs.Length, "battles");
        report.Add("won", runs.Count(static run => run.IsWon), "battles");
        report.Add("won-early", runs.Count(static run => run is { IsWon: true, DestroyedCount: < MinDestroyedVehicles }), "battles");
        report.Add("taken", runs.Count(static run => run.HasTakenFlag), "flags");
        if (runs.Length > 0) report.AddPercentiles("lasted", [.. runs.Select(static run => run.DurationSeconds)], "s");
    }

    /// <returns>Null if the battle ended, or the player's vehicle was destroyed, before the player could drive to the flag.</returns>
    private FlagRun? RunForFlag(int seed)
    {
        var vehicle = _vehicles[seed / _maps.Length % _vehicles.Length];
        using var world = new RoomBattle(seed: seed, map: _maps[seed % _maps.Length], vehicleId: vehicle.GetTankID());
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 60);
        var (ownVehicle, objectives) = (RoomBattle.Battle.Vehicles.Own!, CtfManager.Instance!);
        if (minDestroyedEnemies > 0)
            world.FightUntil(() => IsOver() || CountDestroyed(!ownVehicle.isTeamA) >= minDestroyedEnemies, maxSeconds: 1000, Skill.Veteran);
        if (IsOver()) return null;
        var (ownFlag, enemyFlag) = (objectives.GetPortal(ownVehicle.isTeamA)!, objectives.GetPortal(!ownVehicle.isTeamA)!);
        var (startTime, hasTakenFlag, player) = (Clock.Now, false, new ScriptedPlayer(world.Game));
        for (; Clock.Now < startTime + MaxRunSeconds && !IsOver(); world.Advance(0.1))
        {
            hasTakenFlag |= enemyFlag.IsCarriedBy(ownVehicle);
            player.DriveIntoCircle(enemyFlag.IsCarriedBy(ownVehicle) ? ownFlag.Node.Position : enemyFlag.CurrentPosition, ownFlag.Radius);
        }
        var isWon = RoomBattle.Battle.IsGameOver && GameStats.Instance.GameResult == GameResultEnum.Victory;
        var run = new FlagRun(isWon, hasTakenFlag, CountDestroyed(isTeamA: true) + CountDestroyed(isTeamA: false), Clock.Now - startTime);
        var state = $"{ownVehicle.CurrentHP} of {ownVehicle.MaxHP} left, at {ownVehicle.Node.Position:0}";
        Log.Info($"{Scenes.Name} {seed}, {vehicle.Name}: {run}, {state}");
        return run;

        bool IsOver() => ownVehicle.IsDestroyed || RoomBattle.Battle.IsGameOver;
    }

    private static int CountDestroyed(bool isTeamA) =>
        AIManager.Instance!.Vehicles.Count(vehicle => vehicle.IsDestroyed && vehicle.isTeamA == isTeamA);

    /// <param name="DestroyedCount">The number of destroyed vehicles in both teams.</param>
    private sealed record FlagRun(bool IsWon, bool HasTakenFlag, int DestroyedCount, double DurationSeconds);
}

internal sealed class LoneFlagRunsBench() : FlagRunsBench(minDestroyedEnemies: 0);
internal sealed class LateFlagRunsBench() : FlagRunsBench(minDestroyedEnemies: 3);
