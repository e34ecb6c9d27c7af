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
            var (strongerLeague, weakerLeague, winCount, battleCount) = (league, league - 1, 0, 0);
            foreach (var seed in BenchmarkBattles.Seeds)
            {
                var isStrongerInTeamA = seed / 4 % 2 == 0; // alternates, because the bots of one team always move first
                var map = MapScenes.Designs[seed % MapScenes.Designs.Length];
                var battle = BotBattle.PlayBattle(map, seed, BenchmarkBattles.GetPlayerVehicle(seed),
                    isStrongerInTeamA ? (strongerLeague, weakerLeague) : (weakerLeague, strongerLeague));
                winCount += battle.WinningTeam == (isStrongerInTeamA ? 1 : -1) ? 1 : 0;
                battleCount++;
            }
            report.Add($"{strongerLeague}-against-{weakerLeague}", 100.0 * winCount / battleCount, "% won");
        }
    }
}
