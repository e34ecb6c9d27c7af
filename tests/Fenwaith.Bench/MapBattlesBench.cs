using Fenwaith.Content;
using Fenwaith.Game;
using Fenwaith.Platform;

namespace Fenwaith.Tests;

/// <summary>
/// Simulates battles between bots of all tiers on one map. Reports which side wins, when the bots first see and hit each other, how long
/// they are stuck or in lava, and how each kind of vehicle performs. If there is a display, also saves heat maps of successful shots, of
/// early lines of sight, and of positions where bots were stuck or in lava.
/// </summary>
public abstract class MapBattlesBench<TMap> : Bench where TMap : MapDesign, new()
{
    public override void Run(Report report)
    {
        var battles = BenchmarkBattles.Seeds
            .Select(static seed => BotBattle.PlayBattle(new TMap(), seed, BenchmarkBattles.GetPlayerVehicle(seed)))
            .ToArray();
        report.Add("won-by-a", battles.Count(static battle => battle.WinningTeam > 0), "battles");
        report.Add("won-by-b", battles.Count(static battle => battle.WinningTeam < 0), "battles");
        report.Add("won-by-first", battles.Count(static battle => battle.WinningTeam == battle.FirstTeam), "battles");
        report.Add("won-by-aim", battles.Count(static battle => battle.WasDecidedByObjective), "battles");
        report.Add("ran-out", battles.Count(static battle => battle.HasTimedOut), "battles");
        report.Add("errors", battles.Sum(static battle => battle.ErrorCount), "lines");
        report.AddPercentiles("lasted", [.. battles.Select(static battle => (double)battle.DurationSeconds)], "s");
        Vector2[] shotPositions = [.. battles.SelectMany(static battle => battle.ShotPositions)];
        report.Add("half-of-shots-on", HeatMap.GetAreaFraction(shotPositions, 0.5f) * 100, "% of the map");
        report.Add("earliest-sight", battles.Min(static battle => battle.FirstSightSeconds), "s");
        report.Add("latest-first-hit", battles.Max(static battle => battle.FirstHitSeconds), "s");
        report.Add("hanging", battles.Sum(static battle => battle.TotalStuckSeconds), "s");
        report.Add("off-the-ground", battles.Sum(static battle => battle.OffGroundSeconds), "s");
        report.Add("in-lava", battles.Sum(static battle => battle.LavaSeconds), "s");
        var totalDamage = (double)Math.Max(1, battles.Sum(static battle => battle.TotalDamage));
        report.Add("lost-in-lava", battles.Sum(static battle => battle.LavaDamage) / totalDamage * 100, "%");
        BotRecord[] records = [.. battles.SelectMany(static battle => battle.Records)];
        BotRecord[] destroyedBots = [.. records.Where(static record => record.DestroyedBy != null)];
        report.Add("destroyed", destroyedBots.Length, "vehicles");
        report.Add("somebodys-kill", destroyedBots.Count(static record => record.IsKill), "vehicles");
        report.Add("ended-by-fire", destroyedBots.Count(static record => record.DestroyedBy == DamageKind.Fire), "vehicles");
        report.Add("ended-by-lava", destroyedBots.Count(static record => record.DestroyedBy == DamageKind.Magma), "vehicles");
        report.AddPercentiles("hits-to-destroy", [.. destroyedBots.Select(static record => (double)record.HitsTaken)], "hits");
        report.AddPercentiles("last-fight", [.. destroyedBots.Select(static record => record.LastFightDuration)], "s");
        var fightSeconds = records.Sum(static record => record.FightSeconds);
        report.Add("fight-speed", records.Sum(static record => record.FightDistance) / fightSeconds, "m a second");
        report.Add("fight-stands", 100.0 * records.Sum(static record => record.StandingSeconds) / fightSeconds, "% of the time");
        foreach (var kind in records.GroupBy(static record => record.Kind).OrderBy(static kind => kind.Key))
            AddKindResults(report, kind.Key, [.. kind]);
        try
        {
            Vector2[] sightPoints = [.. battles.SelectMany(static battle => battle.SightPoints)];
            Vector2[] troublePositions = [.. battles.SelectMany(static battle => battle.TroublePositions)];
            Log.Info(HeatMap.SaveImage(new TMap(), shotPositions, sightPoints, troublePositions));
        }
        catch (NoWindowException)
        {
            Log.Info("Without a display there is no picture.");
        }
    }

    private static void AddKindResults(Report report, VehicleKind kind, BotRecord[] records)
    {
        var minutes = records.Sum(static record => record.AliveSeconds) / 60.0;
        report.Add($"{kind}-vehicles", records.Length, "vehicles");
        report.Add($"{kind}-drives", records.Sum(static record => record.DrivenMetres) / minutes, "m a minute");
        report.Add($"{kind}-stuck", records.Sum(static record => record.StuckSeconds) / minutes, "s a minute");
        report.Add($"{kind}-bumps", records.Sum(static record => record.CollisionCount) / minutes, "a minute");
        var shotCount = records.Sum(static record => record.Stats.Shots);
        report.Add($"{kind}-hits", 100.0 * records.Sum(static record => record.Stats.Hits) / Math.Max(1, 2 * shotCount), "%");
        var destroyedCount = records.Count(static record => record.DestroyedBy != null);
        var burntCount = records.Count(static record => record.DestroyedBy == DamageKind.Fire);
        report.Add($"{kind}-burnt", 100.0 * burntCount / Math.Max(1, destroyedCount), "% of those destroyed");
        report.Add($"{kind}-kills", (double)records.Sum(static record => record.Stats.Kills) / records.Length, "a battle");
    }
}

public sealed class DesertBattlesBench : MapBattlesBench<Desert>;
public sealed class AztecsBattlesBench : MapBattlesBench<Aztecs>;
public sealed class ArcticBattlesBench : MapBattlesBench<Arctic>;
public sealed class VolcanoBattlesBench : MapBattlesBench<Volcano>;
public sealed class MiningBattlesBench : MapBattlesBench<Mining>;
