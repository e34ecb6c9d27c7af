using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Lets the bots of each league fight those of the league below in the same vehicles, and reports how often the stronger bots win.
/// </summary>
public sealed class BotLeaguesBench : Bench
{
    public override void Run(Report report)
    {
        for (var league = BotLeague.League1; league <= BotLeague.League3; league++)
        {
            var (better, worse, won, battles) = (league, league - 1, 0, 0);
            foreach (var seed in Battles.Seeds)
            {
                var isA = seed / 4 % 2 == 0; // alternates, because the bots of one team always move first
                var land = MapScenes.Designs[seed % MapScenes.Designs.Length];
                var fight = BotFight.Play(land, seed, Battles.PlayerOf(seed),
                    isA ? (better, worse) : (worse, better));
                won += fight.Winner == (isA ? 1 : -1) ? 1 : 0;
                battles++;
            }
            report.Add($"{better}-against-{worse}", 100.0 * won / battles, "% won");
        }
    }
}
