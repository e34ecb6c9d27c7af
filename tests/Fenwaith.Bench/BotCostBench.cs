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
    private const double Frame = 1 / 60.0, SecondsToBegin = 8, Minute = 60;

    public override void Run(Report report)
    {
        using var game = GameHost.Start(new GameOptions { Seed = 1, Content = WholeGame.Content });
        var (land, fight, bots) = (new Aztecs(), new BotFight(), new List<AIController>());
        Scenes.Root.Add(fight.On(land));
        fight.Begin(fight.Fight(land, seed: 1));
        game.Advance(SecondsToBegin);
        Scenes.Root.GetBelow(bots);
        foreach (var bot in bots) bot.IsEnabled = false; // the loop below updates the bots itself, to measure how long they take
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
        report.Add("share-of-frame",
            (thinking.Sum() + ways.Sum()) / (thinking.Sum() + ways.Sum() + rest.Sum()) * 100,
            "%");
    }

    private static double Time(Action part)
    {
        var start = Stopwatch.GetTimestamp();
        part();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }
}
