using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Plays whole battles in which one player tries every cheat four times per second, and reports how often the right side still wins.
/// </summary>
public sealed class CheaterBench : Bench
{
    private const double Pause = 0.25;

    public override void Run(Report report)
    {
        var (battles, fair, tried) = (0, 0, 0);
        foreach (var seed in Battles.Seeds)
        {
            var map = AppConstant.SceneGames[seed % AppConstant.SceneGames.Length];
            using var world = new RoomBattle(seed: seed, map: map, isShared: true);
            var hostile = new HostilePlayer(world, isFirst: seed % 2 == 0);
            hostile.EnterBattle();
            var next = Clock.Now;
            world.FightUntil(IsOverAfterCheating, atMost: 1000, Skill.Veteran);
            var battle = RoomBattle.Battle;
            var isFair = IsFair(battle, cheater: hostile.Number);
            battles++;
            if (isFair) fair++;
            var score = $"{GameStats.Instance.GameResult} with {battle.gameScore.myteamAlive} : {battle.gameScore.enemiesAlive} left";
            var side = battle.GetTankControllerByPlayerId(hostile.Number)?.IsEnemy == false ? "beside" : "against";
            var verdict = isFair ? "fair" : "NOT FAIR";
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
                $"{seed} {Scenes.Name}: {score} after {battle.GetGameTimeElapsed():0} s, the cheater {side} the player, {verdict}"));

            bool IsOverAfterCheating()
            {
                if (Clock.Now >= next && hostile.IsInRoom)
                {
                    next = Clock.Now + Pause;
                    foreach (var cheat in Cheats.Fighting.Values) cheat(hostile);
                    tried += Cheats.Fighting.Count;
                }
                return RoomBattle.Battle.IsGameOver;
            }
        }
        report.Add("battles", battles, "battles");
        report.Add("won-by-those-who-fought", fair, "battles");
        report.Add("cheats", tried, "times");
    }

    /// <summary>Whether the side that earned the victory was also declared the winner.</summary>
    private static bool IsFair(GameManager battle, int cheater)
    {
        var result = GameStats.Instance.GameResult;
        if (CtfManager.Instance is { CtfGameResult: not GameResultEnum.NA } aims)
        {
            // The cheater never drives to a flag, so they can only get one by cheating.
            var isHisFlag = aims.Flags.Any(flag => flag.Carrier?.PlayerId == cheater);
            return aims.CtfGameResult == result && !isHisFlag;
        }
        return result switch
        {
            GameResultEnum.Victory => battle.gameScore.enemiesAlive == 0,
            GameResultEnum.Defeat => battle.gameScore.myteamAlive == 0,
            _ => battle.GetGameTimeElapsed() >= GameConfig.GameDurationInSeconds,
        };
    }
}
