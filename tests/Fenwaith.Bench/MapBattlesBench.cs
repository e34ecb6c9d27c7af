using Fenwaith.Content;
using Fenwaith.Game;
using Fenwaith.Platform;

namespace Fenwaith.Tests;

/// <summary>
/// Simulates battles between bots of all tiers on one map. Reports which side wins, when the bots first see and hit each other, how long
/// they are stuck or in lava, and how each kind of vehicle performs. If there is a display, also saves heat maps of successful shots, of
/// early lines of sight, and of positions where bots were stuck or in lava.
/// </summary>
public abstract class MapBattlesBench<TLand> : Bench where TLand : MapDesign, new()
{
    public override void Run(Report report)
    {
        var fights = Battles.Seeds.Select(static seed => BotFight.Play(new TLand(), seed, Battles.PlayerOf(seed))).ToArray();
        report.Add("won-by-a", fights.Count(static fight => fight.Winner > 0), "battles");
        report.Add("won-by-b", fights.Count(static fight => fight.Winner < 0), "battles");
        report.Add("won-by-first", fights.Count(static fight => fight.Winner == fight.First), "battles");
        report.Add("won-by-aim", fights.Count(static fight => fight.WasDecidedByObjective), "battles");
        report.Add("ran-out", fights.Count(static fight => fight.HasTimedOut), "battles");
        report.Add("errors", fights.Sum(static fight => fight.Errors), "lines");
        report.Spread("lasted", [.. fights.Select(static fight => (double)fight.Seconds)], "s");
        Vector2[] shots = [.. fights.SelectMany(static fight => fight.Shots)];
        report.Add("half-of-shots-on", HeatMap.ShareOfLand(shots, 0.5f) * 100, "% of the map");
        report.Add("earliest-sight", fights.Min(static fight => fight.FirstSightSeconds), "s");
        report.Add("latest-first-hit", fights.Max(static fight => fight.FirstHitSeconds), "s");
        report.Add("hanging", fights.Sum(static fight => fight.StuckCount), "s");
        report.Add("off-the-ground", fights.Sum(static fight => fight.OffGround), "s");
        report.Add("in-lava", fights.Sum(static fight => fight.InLava), "s");
        var lostPoints = (double)Math.Max(1, fights.Sum(static fight => fight.TotalDamage));
        report.Add("lost-in-lava", fights.Sum(static fight => fight.LavaDamage) / lostPoints * 100, "%");
        BotRecord[] all = [.. fights.SelectMany(static fight => fight.Records)];
        BotRecord[] lost = [.. all.Where(static record => record.DestroyedBy != null)];
        report.Add("destroyed", lost.Length, "vehicles");
        report.Add("somebodys-kill", lost.Count(static record => record.IsKill), "vehicles");
        report.Add("ended-by-fire", lost.Count(static record => record.DestroyedBy == DamageKind.Fire), "vehicles");
        report.Add("ended-by-lava", lost.Count(static record => record.DestroyedBy == DamageKind.Magma), "vehicles");
        report.Spread("hits-to-destroy", [.. lost.Select(static record => (double)record.HitsTaken)], "hits");
        report.Spread("last-fight", [.. lost.Select(static record => record.LastFight)], "s");
        var fightSeconds = all.Sum(static record => record.FightSeconds);
        report.Add("fight-speed", all.Sum(static record => record.FightMetres) / fightSeconds, "m a second");
        report.Add("fight-stands", 100.0 * all.Sum(static record => record.StandingSeconds) / fightSeconds, "% of the time");
        foreach (var kind in all.GroupBy(static record => record.Kind).OrderBy(static kind => kind.Key))
            Report(report, kind.Key, [.. kind]);
        try
        {
            Vector2[] sights = [.. fights.SelectMany(static fight => fight.Sights)];
            Vector2[] troubles = [.. fights.SelectMany(static fight => fight.Troubles)];
            Log.Info(HeatMap.Save(new TLand(), shots, sights, troubles));
        }
        catch (NoWindowException)
        {
            Log.Info("Without a display there is no picture.");
        }
    }

    private static void Report(Report report, VehicleKind kind, BotRecord[] all)
    {
        var minutes = all.Sum(static record => record.Seconds) / 60.0;
        report.Add($"{kind}-vehicles", all.Length, "vehicles");
        report.Add($"{kind}-drives", all.Sum(static record => record.Metres) / minutes, "m a minute");
        report.Add($"{kind}-stuck", all.Sum(static record => record.Stuck) / minutes, "s a minute");
        report.Add($"{kind}-bumps", all.Sum(static record => record.CollisionCount) / minutes, "a minute");
        var shots = all.Sum(static record => record.Stats.Shots);
        report.Add($"{kind}-hits", 100.0 * all.Sum(static record => record.Stats.Hits) / Math.Max(1, 2 * shots), "%");
        var lost = all.Count(static record => record.DestroyedBy != null);
        var burnt = all.Count(static record => record.DestroyedBy == DamageKind.Fire);
        report.Add($"{kind}-burnt", 100.0 * burnt / Math.Max(1, lost), "% of those destroyed");
        report.Add($"{kind}-kills", (double)all.Sum(static record => record.Stats.Kills) / all.Length, "a battle");
    }
}

public sealed class DesertBattlesBench : MapBattlesBench<Desert>;
public sealed class AztecsBattlesBench : MapBattlesBench<Aztecs>;
public sealed class ArcticBattlesBench : MapBattlesBench<Arctic>;
public sealed class VolcanoBattlesBench : MapBattlesBench<Volcano>;
public sealed class MiningBattlesBench : MapBattlesBench<Mining>;
