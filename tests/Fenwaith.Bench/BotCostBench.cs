using System.Diagnostics;
using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Measures the time per frame for twelve bots during the first minute of a battle: vision and decisions, path finding, and the rest of the
/// game without drawing.
/// </summary>
public sealed class BotCostBench : Bench
{
    private const double Frame = 1 / 60.0, SecondsToBegin = 8, Minute = 60;

    public override void Run(Report report)
    {
        using var game = GameHost.Start(new GameOptions { Seed = 1, Content = WholeGame.Content });
        var (land, fight, bots) = (new Aztecs(), new BotFight(), new List<AIController>());
        Scenes.Root.Add(fight.On(land));
        fight.Begin(fight.Fight(land, seed: 1));
        game.Advance(SecondsToBegin);
        Scenes.Root.GetBelow(bots);
        foreach (var bot in bots) bot.IsEnabled = false; // updated by the loop below, so that they can be timed
        List<double> thinking = [], ways = [], rest = [];
        for (var seconds = 0.0; seconds < Minute; seconds += Frame)
        {
            rest.Add(Time(() => game.Advance(Frame, Frame)));
            thinking.Add(Time(() => bots.ForEach(static bot => bot.Frame())));
            ways.Add(Time(static () => AIManager.Instance!.Pathfinder.RunNextSearch()));
        }
        report.Spread("thinking", thinking, "ms");
        report.Spread("ways", ways, "ms");
        report.Spread("rest", rest, "ms");
        report.Add("share-of-frame", (thinking.Sum() + ways.Sum()) / (thinking.Sum() + ways.Sum() + rest.Sum()) * 100, "%");
    }

    private static double Time(Action part)
    {
        var start = Stopwatch.GetTimestamp();
        part();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }
}
