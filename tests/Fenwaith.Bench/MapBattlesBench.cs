using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>
/// Bots of all kinds fight on a map at full speed, without a window: who wins, when they see and hit each other, for how long they
/// hang on something or burn. A picture shows where shots were fired that hit, along which lines enemies see each other in the first
/// seconds, and where bots hang or burn.
/// </summary>
public abstract class MapBattlesBench<TLand> : Bench where TLand : Land, new()
{
    private const int Battles = 20;

    public override void Run(Report report)
    {
        var fights = Enumerable.Range(1, Battles).Select(static seed => BotFight.Play(new TLand(), seed)).ToArray();
        report.Add("won-by-a", fights.Count(static fight => fight.Winner > 0), "battles");
        report.Add("won-by-b", fights.Count(static fight => fight.Winner < 0), "battles");
        report.Spread("lasted", [.. fights.Select(static fight => (double)fight.Seconds)], "s");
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
