using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>
/// Bots of all kinds fight on a map at full speed, without a window: who wins, when they see and hit each other, for how long they
/// hang on something or burn. A picture shows where shots were fired that hit, along which lines enemies see each other in the first
/// seconds, and where bots hang or burn. BATTLES=100 plays so many, FIRST=21 begins with that one: several programs can share the work.
/// </summary>
public abstract class MapBattlesBench<TLand> : Bench where TLand : Land, new()
{
    private static readonly int _battles = Setting("BATTLES", 20), _first = Setting("FIRST", 1);

    private static int Setting(string name, int usual) => int.TryParse(Environment.GetEnvironmentVariable(name), CultureInfo.InvariantCulture, out var number) ? number : usual;

    public override void Run(Report report)
    {
        var fights = Enumerable.Range(_first, _battles).Select(static seed => BotFight.Play(new TLand(), seed)).ToArray();
        report.Add("won-by-a", fights.Count(static fight => fight.Winner > 0), "battles");
        report.Add("won-by-b", fights.Count(static fight => fight.Winner < 0), "battles");
        report.Add("won-by-first", fights.Count(static fight => fight.Winner == fight.First), "battles");
        report.Add("won-by-aim", fights.Count(static fight => fight.HasReachedAim), "battles");
        report.Add("ran-out", fights.Count(static fight => fight.HasRunOut), "battles");
        report.Add("errors", fights.Sum(static fight => fight.Errors), "lines");
        report.Spread("lasted", [.. fights.Select(static fight => (double)fight.Seconds)], "s");
        report.Add("half-of-shots-on", HeatMap.ShareOfLand([.. fights.SelectMany(static fight => fight.Shots)], 0.5f) * 100, "% of the map");
        report.Add("earliest-sight", fights.Min(static fight => fight.FirstSight), "s");
        report.Add("latest-first-hit", fights.Max(static fight => fight.FirstHit), "s");
        report.Add("hanging", fights.Sum(static fight => fight.Hanging), "s");
        report.Add("off-the-ground", fights.Sum(static fight => fight.OffGround), "s");
        report.Add("in-lava", fights.Sum(static fight => fight.InLava), "s");
        report.Add("lost-in-lava", fights.Sum(static fight => fight.Burnt) / (double)Math.Max(1, fights.Sum(static fight => fight.Lost)) * 100, "%");
        Log.Info(HeatMap.Save(new TLand(), [.. fights.SelectMany(static fight => fight.Shots)], [.. fights.SelectMany(static fight => fight.Sights)], [.. fights.SelectMany(static fight => fight.Troubles)]));
    }
}

public sealed class DesertBattlesBench : MapBattlesBench<Desert>;
public sealed class AztecsBattlesBench : MapBattlesBench<Aztecs>;
public sealed class ArcticBattlesBench : MapBattlesBench<Arctic>;
public sealed class VolcanoBattlesBench : MapBattlesBench<Volcano>;
public sealed class MiningBattlesBench : MapBattlesBench<Mining>;
