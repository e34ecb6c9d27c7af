using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Whole battles in which one player tries every cheat four times a second, and who wins them.</summary>
public sealed class CheaterBench : Bench
{
    private const double Pause = 0.25;

    public override void Run(Report report)
    {
        var (battles, fair, tried) = (0, 0, 0);
        foreach (var seed in Battles.Seeds)
        {
            using var world = new RoomBattle(seed: seed, map: AppConstant.SceneGames[seed % AppConstant.SceneGames.Length], isShared: true);
            var hostile = new HostilePlayer(world, isFirst: seed % 2 == 0);
            hostile.Fight();
            var next = Clock.Now;
            world.FightUntil(IsOverAfterCheating, atMost: 1000, Skill.Veteran);
            var battle = RoomBattle.Battle;
            var (own, enemies, result) = (battle.gameScore.myteamAlive, battle.gameScore.enemiesAlive, GameStats.Instance.GameResult);
            var isFair = result switch
            {
                _ when CtfManager.Instance is { CtfGameResult: not GameResultEnum.NA } aims => aims.CtfGameResult == result && aims.Flags.All(flag => flag.Carrier?.PlayerId != hostile.Number), // bots bring flags home, he never does
                GameResultEnum.Victory => enemies == 0,
                GameResultEnum.Defeat => own == 0,
                _ => battle.GetGameTimeElapsed() >= GameConfig.GameDurationInSeconds,
            };
            var isHisSide = battle.GetTankControllerByPlayerId(hostile.Number)?.IsEnemy == false;
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{seed} {Scenes.Name}: {result} with {own} : {enemies} left after {battle.GetGameTimeElapsed():0} s, the cheater {(isHisSide ? "beside" : "against")} the player, {(isFair ? "fair" : "NOT FAIR")}"));
            (battles, fair) = (battles + 1, fair + (isFair ? 1 : 0));

            bool IsOverAfterCheating()
            {
                if (Clock.Now >= next && hostile.IsIn)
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
}
