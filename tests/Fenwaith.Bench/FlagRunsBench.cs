using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// Somebody who fires at nobody drives to the enemies' flag and home with it, on each map with flags and in several tiers: how often he
/// gets through.
/// </summary>
/// <param name="enemies">He and his friends destroy so many before he sets off.</param>
internal abstract class FlagRunsBench(int enemies) : Bench
{
    /// <summary>Battles in which fewer vehicles are destroyed were hardly any.</summary>
    private const int Few = 3;
    private const double Longest = 240;

    private static readonly Tank[] _vehicles = [Tanks.Rapier, Tanks.Gecko, Tanks.Gremlin, Tanks.Triton, Tanks.Hawker];

    public override void Run(Report report)
    {
        string[] maps = [.. Maps.All.Where(static map => !map.Scene.Contains("Volcano")).Select(static map => map.Scene)];
        var (runs, won, early, taken, lasted) = (0, 0, 0, 0, new List<double>());
        foreach (var seed in Battles.Seeds)
        {
            var vehicle = _vehicles[seed / maps.Length % _vehicles.Length];
            using var world = new RoomBattle(seed: seed, map: maps[seed % maps.Length], vehicle: vehicle.GetTankID());
            world.Until(static () => GameManager.IsReady && RoomBattle.Battle.IsGameStarted, atMost: 60);
            var own = RoomBattle.Battle.GetMyTankController()!;
            if (enemies > 0) world.FightUntil(() => own.IsDestroyed || RoomBattle.Battle.IsGameOver || Lost(!own.isTeamA) >= enemies, atMost: 1000, Skill.Veteran);
            if (own.IsDestroyed || RoomBattle.Battle.IsGameOver) continue;
            var (began, hasTaken, runner) = (Clock.Now, false, new ScriptedPlayer(world.Game));
            var (home, theirs) = (CtfManager.Instance!.PortalOf(own.isTeamA)!, CtfManager.Instance.PortalOf(!own.isTeamA)!);
            runs++;
            for (; Clock.Now < began + Longest && !own.IsDestroyed && !RoomBattle.Battle.IsGameOver; world.Advance(0.1))
            {
                hasTaken |= theirs.IsOn(own);
                runner.RunTo(theirs.IsOn(own) ? home.Node.Position : theirs.Whereabouts, home.Radius);
            }
            var (isWon, lost) = (RoomBattle.Battle.IsGameOver && GameStats.Instance.GameResult == GameResultEnum.Victory, Lost(isTeamA: true) + Lost(isTeamA: false));
            (won, early, taken) = (won + (isWon ? 1 : 0), early + (isWon && lost < Few ? 1 : 0), taken + (hasTaken ? 1 : 0));
            lasted.Add(Clock.Now - began);
            Log.Info($"{Scenes.Name} {seed}, {vehicle.Name}: {(isWon ? "won" : own.IsDestroyed ? "destroyed" : "over")} after {lasted[^1]:0} s, flag {(hasTaken ? "taken" : "not taken")}, {own.CurrentHP} of {own.MaxHP} left, {lost} destroyed, at {own.Node.Position:0}");
        }
        report.Add("runs", runs, "battles");
        report.Add("won", won, "battles");
        report.Add("won-early", early, "battles");
        report.Add("taken", taken, "flags");
        if (runs > 0) report.Spread("lasted", lasted, "s");
    }

    private static int Lost(bool isTeamA) => AIManager.Instance!.Vehicles.Count(vehicle => vehicle.IsDestroyed && vehicle.isTeamA == isTeamA);
}

internal sealed class LoneFlagRunsBench() : FlagRunsBench(enemies: 0);
internal sealed class LateFlagRunsBench() : FlagRunsBench(enemies: 3);
