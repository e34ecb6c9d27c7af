using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Simulates a player who drives to the enemy flag and takes it home without firing a shot, on each map with flags and in vehicles of
/// several tiers. Reports how often this wins the battle.
/// </summary>
/// <param name="enemies">The number of enemies that must be destroyed before the player drives to the flag.</param>
internal abstract class FlagRunsBench(int enemies) : Bench
{
    /// <summary>Victories with fewer destroyed vehicles than this are counted separately, because there was hardly any fighting.</summary>
    private const int FewDestroyed = 3;
    private const double MaxSeconds = 240;

    private static readonly Tank[] _vehicles = [Tanks.Rapier, Tanks.Gecko, Tanks.Gremlin, Tanks.Triton, Tanks.Hawker];
    private static readonly string[] _maps = [.. AppConstant.SceneGames.Where(static scene => !scene.Contains("Volcano"))];

    public override void Run(Report report)
    {
        FlagRun[] runs = [.. Battles.Seeds.Select(Play).OfType<FlagRun>()];
        report.Add("runs", runs.Length, "battles");
        report.Add("won", runs.Count(static run => run.IsWon), "battles");
        report.Add("won-early", runs.Count(static run => run is { IsWon: true, Destroyed: < FewDestroyed }), "battles");
        report.Add("taken", runs.Count(static run => run.HasTaken), "flags");
        if (runs.Length > 0) report.Spread("lasted", [.. runs.Select(static run => run.Seconds)], "s");
    }

    /// <returns>Null if the battle ended, or the player's vehicle was destroyed, before the player could drive to the flag.</returns>
    private FlagRun? Play(int seed)
    {
        var vehicle = _vehicles[seed / _maps.Length % _vehicles.Length];
        using var world = new RoomBattle(seed: seed, map: _maps[seed % _maps.Length], vehicle: vehicle.GetTankID());
        world.Until(RoomBattle.IsFighting, atMost: 60);
        var (own, aims) = (RoomBattle.Battle.GetMyTankController()!, CtfManager.Instance!);
        if (enemies > 0)
            world.FightUntil(() => IsOver() || Destroyed(!own.isTeamA) >= enemies, atMost: 1000, Skill.Veteran);
        if (IsOver()) return null;
        var (home, theirs) = (aims.GetPortal(own.isTeamA)!, aims.GetPortal(!own.isTeamA)!);
        var (began, hasTaken, player) = (Clock.Now, false, new ScriptedPlayer(world.Game));
        for (; Clock.Now < began + MaxSeconds && !IsOver(); world.Advance(0.1))
        {
            hasTaken |= theirs.IsOn(own);
            player.RunTo(theirs.IsOn(own) ? home.Node.Position : theirs.CurrentPosition, home.Radius);
        }
        var isWon = RoomBattle.Battle.IsGameOver && GameStats.Instance.GameResult == GameResultEnum.Victory;
        var run = new FlagRun(isWon, hasTaken, Destroyed(isTeamA: true) + Destroyed(isTeamA: false), Clock.Now - began);
        var state = $"{own.CurrentHP} of {own.MaxHP} left, at {own.Node.Position:0}";
        Log.Info($"{Scenes.Name} {seed}, {vehicle.Name}: {run}, {state}");
        return run;

        bool IsOver() => own.IsDestroyed || RoomBattle.Battle.IsGameOver;
    }

    private static int Destroyed(bool isTeamA) =>
        AIManager.Instance!.Vehicles.Count(vehicle => vehicle.IsDestroyed && vehicle.isTeamA == isTeamA);

    /// <param name="Destroyed">The number of destroyed vehicles in both teams.</param>
    private sealed record FlagRun(bool IsWon, bool HasTaken, int Destroyed, double Seconds);
}

internal sealed class LoneFlagRunsBench() : FlagRunsBench(enemies: 0);
internal sealed class LateFlagRunsBench() : FlagRunsBench(enemies: 3);
