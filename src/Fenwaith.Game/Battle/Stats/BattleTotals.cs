namespace Fenwaith.Game;

/// <summary>Adds a battle to the profile as soon as it ends, so that players who skip the results lose nothing.</summary>
internal static class BattleTotals
{
    public static void AddToProfile(GameStats stats)
    {
        var ownStats = stats.GetMyPlayerStats();
        if (ownStats.TankId > 0)
        {
            var tankStats = new TankStats(ownStats.TankId);
            AddBattle(tankStats, ownStats, stats.GameResult);
            tankStats.SaveTankStats();
        }
        var userStats = UserStats.Instance;
        AddBattle(userStats, ownStats, stats.GameResult);
        if (AIManager.Instance is { Census.HadOpposingPlayers: false }) userStats.BattlesAgainstBots = 1;
        userStats.CapturedPoints = ownStats.CapturedPercent;
        userStats.DecapturedPoints = ownStats.DefenceHits;
        userStats.SaveUserStats();
        if (stats.GameResult is not (GameResultEnum.NA or GameResultEnum.NetError))
            new BattleMedals(stats).AddToProfile(UserSettings.Instance);
        UserRanking.AddPoints(ownStats.Reward.Experience);
    }

    private static void AddBattle(BattleRecord record, PlayerStats ownStats, GameResultEnum result)
    {
        // Setting one of these properties adds the value to the player's total.
        if (result == GameResultEnum.Victory) record.Wins = 1;
        record.LastBattle = Clock.Local;
        record.Battles = 1;
        record.Kills = ownStats.Kills;
        record.Damage = ownStats.Damage;
    }
}
