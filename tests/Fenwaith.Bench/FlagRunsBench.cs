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
            var (began, hasTaken, runner) = (Clock.Now, false, new FlagRunner(world.Game));
            runs++;
            for (; Clock.Now < began + Longest && !own.IsDestroyed && !RoomBattle.Battle.IsGameOver; world.Advance(0.1))
            {
                hasTaken |= CtfManager.Instance!.PortalOf(!own.isTeamA)!.IsOn(own);
                runner.Run(own);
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

/// <summary>Drives with the keys alone, and brakes in time.</summary>
internal sealed class FlagRunner(GameHost game)
{
    private const float Braking = 3.5f, Rolling = 6, Kmh = 3.6f;

    private readonly WayFinder _ways = new();
    private Vector3 _corner, _wasAt;
    private double _looksAt, _movedAt, _backsUntil;

    /// <summary>Called some times in a second.</summary>
    public void Run(VehicleController own)
    {
        var (home, theirs) = (CtfManager.Instance!.PortalOf(own.isTeamA)!, CtfManager.Instance.PortalOf(!own.isTeamA)!);
        var goal = theirs.IsOn(own) ? home.Node.Position : theirs.Whereabouts;
        var (metres, speed) = (Vector3.Distance(own.Node.Position, goal), own.CurrentSpeed / Kmh);
        if (Vector3.Distance(own.Node.Position, _wasAt) > 1 || metres < home.Radius) (_wasAt, _movedAt) = (own.Node.Position, Clock.Now);
        if (Clock.Now > _movedAt + 2) (_movedAt, _backsUntil) = (Clock.Now + 1.5, Clock.Now + 1.5);
        if (Clock.Now > _looksAt)
        {
            _looksAt = Clock.Now + 0.5;
            _corner = _ways.Find(own.Node.Position, goal) is [_, var corner, ..] && metres > 15 ? corner : goal;
        }
        var way = _corner - own.Node.Position;
        var aside = float.RadiansToDegrees(MathF.Atan2(Vector3.Dot(way, own.Node.Right), Vector3.Dot(way, own.Node.Forward)));
        var brakes = metres - home.Radius / 2 < speed * speed / (2 * Braking);
        var isThere = metres < home.Radius - 2;
        if (Clock.Now < _backsUntil) Drive(ahead: false, back: true, aside: -90);
        else Drive(ahead: !isThere && !brakes && MathF.Abs(aside) < 50, back: brakes && own.CurrentSpeed > Rolling, isThere || brakes ? 0 : aside);
    }

    private void Drive(bool ahead, bool back, float aside)
    {
        Hold(Key.W, ahead);
        Hold(Key.S, back);
        Hold(Key.D, aside > 6);
        Hold(Key.A, aside < -6);
    }

    private void Hold(Key key, bool isDown)
    {
        if (isDown) game.Press(key);
        else game.Release(key);
    }
}
