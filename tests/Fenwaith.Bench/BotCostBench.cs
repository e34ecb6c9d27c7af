using System.Diagnostics;
using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Measures how much of each frame twelve bots need during the first minute of a battle. Their decisions, their path finding and the rest
/// of the game are timed separately. Nothing is drawn.
/// </summary>
public sealed class BotCostBench : Bench
{
    private const double FrameDuration = 1 / 60.0, StartDelaySeconds = 8, MeasuredSeconds = 60;

    public override void Run(Report report)
    {
        using var game = GameHost.Start(new GameOptions { Seed = 1, Assemblies = GameAssemblies.Content });
        var (map, battle, bots) = (new Aztecs(), new BotBattle(), new List<AIController>());
        Scenes.Root.Add(battle.BuildScene(map));
        battle.Begin(battle.RunBattle(map, seed: 1));
        game.Advance(StartDelaySeconds);
        Scenes.Root.GetBelow(bots);
        foreach (var bot in bots) bot.IsEnabled = false; // the loop below updates the bots itself, to measure how long they take
        List<double> decisionTimes = [], pathfindingTimes = [], otherTimes = [];
        for (var elapsed = 0.0; elapsed < MeasuredSeconds; elapsed += FrameDuration)
        {
            otherTimes.Add(MeasureMilliseconds(() => game.Advance(FrameDuration, FrameDuration)));
            decisionTimes.Add(MeasureMilliseconds(() => bots.ForEach(static bot => bot.OnFrame())));
            pathfindingTimes.Add(MeasureMilliseconds(static () => AIManager.Instance!.Pathfinder.RunNextSearch()));
        }
        report.AddPercentiles("thinking", decisionTimes, "ms");
        report.AddPercentiles("ways", pathfindingTimes, "ms");
        report.AddPercentiles("rest", otherTimes, "ms");
        report.Add("share-of-frame",
            (decisionTimes.Sum() + pathfindingTimes.Sum()) / (decisionTimes.Sum() + pathfindingTimes.Sum() + otherTimes.Sum()) * 100,
            "%");
    }

    private static double MeasureMilliseconds(Action action)
    {
        var startTime = Stopwatch.GetTimestamp();
        action();
        return Stopwatch.GetElapsedTime(startTime).TotalMilliseconds;
    }
}
