namespace Fenwaith.Game;

// Adds a battle to the player's profile. That happens as soon as the battle ends, so that players who skip the results lose nothing.
public sealed partial class GameStats
{
    public void SaveToProfile()
    {
        var ownStats = GetMyPlayerStats();
        if (ownStats.TankId > 0)
        {
            var tankStats = new TankStats(ownStats.TankId);
            AddBattle(tankStats, ownStats);
            tankStats.SaveTankStats();
        }
        var userStats = UserStats.Instance;
        AddBattle(userStats, ownStats);
        if (AIManager.Instance is { HadOpposingPlayers: false }) userStats.BattlesAgainstBots = 1;
        userStats.CapturedPoints = ownStats.CapturedPoints;
        userStats.DecapturedPoints = ownStats.DecapturedPoints;
        userStats.SaveUserStats();
        if (GameResult is not (GameResultEnum.NA or GameResultEnum.NetError)) GetMedals();
        UserRanking.AddPoints(ownStats.XP);
    }

    private void AddBattle(BattleRecord record, PlayerStats ownStats)
    {
        // Setting one of these properties adds the value to the player's total.
        if (GameResult == GameResultEnum.Victory) record.Wins = 1;
        record.LastBattle = Clock.Local;
        record.Battles = 1;
        record.Kills = ownStats.Kills;
        record.Damage = ownStats.Damage;
    }
}
