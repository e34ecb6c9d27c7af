using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Plays whole battles in which one player tries every cheat four times per second, and reports how often the right side still wins.
/// </summary>
public sealed class CheaterBench : Bench
{
    private const double CheatIntervalSeconds = 0.25;

    public override void Run(Report report)
    {
        var (battleCount, fairBattleCount, cheatCount) = (0, 0, 0);
        foreach (var seed in BenchmarkBattles.Seeds)
        {
            var mapName = AppConstant.SceneGames[seed % AppConstant.SceneGames.Length];
            using var world = new RoomBattle(seed: seed, map: mapName, isShared: true);
            var cheater = new HostilePlayer(world, isFirst: seed % 2 == 0);
            cheater.EnterBattle();
            var nextCheatTime = Clock.Now;
            world.FightUntil(CheatAndCheckForEnd, maxSeconds: 1000, Skill.Veteran);
            var battle = RoomBattle.Battle;
            var isResultFair = IsResultFair(battle, cheaterId: cheater.PlayerNumber);
            battleCount++;
            if (isResultFair) fairBattleCount++;
            var score = $"{GameStats.Instance.GameResult} with {battle.gameScore.myteamAlive} : {battle.gameScore.enemiesAlive} left";
            var cheaterSide = battle.Vehicles.FindByPlayerId(cheater.PlayerNumber)?.IsEnemy == false ? "beside" : "against";
            var verdict = isResultFair ? "fair" : "NOT FAIR";
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
                $"{seed} {Scenes.Name}: {score} after {battle.GetGameTimeElapsed():0} s, the cheater {cheaterSide} the player, {verdict}"));

            bool CheatAndCheckForEnd()
            {
                if (Clock.Now >= nextCheatTime && cheater.IsInRoom)
                {
                    nextCheatTime = Clock.Now + CheatIntervalSeconds;
                    foreach (var cheat in Cheats.BattleCheats.Values) cheat(cheater);
                    cheatCount += Cheats.BattleCheats.Count;
                }
                return RoomBattle.Battle.IsGameOver;
            }
        }
        report.Add("battles", battleCount, "battles");
        report.Add("won-by-those-who-fought", fairBattleCount, "battles");
        report.Add("cheats", cheatCount, "times");
    }

    /// <summary>Whether the side that earned the victory was also declared the winner.</summary>
    private static bool IsResultFair(GameManager battle, int cheaterId)
    {
        var result = GameStats.Instance.GameResult;
        if (CtfManager.Instance is { CtfGameResult: not GameResultEnum.NA } objectives)
        {
            // The cheater never drives to a flag, so they can only get one by cheating.
            var hasCheaterTakenFlag = objectives.Flags.Any(flag => flag.Carrier?.PlayerId == cheaterId);
            return objectives.CtfGameResult == result && !hasCheaterTakenFlag;
        }
        return result switch
        {
            GameResultEnum.Victory => battle.gameScore.enemiesAlive == 0,
            GameResultEnum.Defeat => battle.gameScore.myteamAlive == 0,
            _ => battle.GetGameTimeElapsed() >= GameConfig.GameDurationInSeconds,
        };
    }
}
