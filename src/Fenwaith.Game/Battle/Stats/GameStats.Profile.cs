namespace Fenwaith.Game;

// Adds a battle to the player's profile. That happens as soon as the battle ends, so that players who skip the results lose nothing.
public sealed partial class GameStats
{
    public void RecordInProfile()
    {
        var own = GetMyPlayerStats();
        if (own.TankId > 0)
        {
            var vehicle = new TankStats(own.TankId);
            CountBattle(vehicle, own);
            vehicle.SaveTankStats();
        }
        var account = UserStats.Instance;
        CountBattle(account, own);
        if (AIManager.Instance is { HadOpposingPlayers: false }) account.BattlesAgainstBots = 1;
        account.CapturedPoints = own.CapturedPoints;
        account.DecapturedPoints = own.DecapturedPoints;
        account.SaveUserStats();
        if (GameResult is not (GameResultEnum.NA or GameResultEnum.NetError)) GetMedals();
        UserRanking.AddPoints(own.XP);
    }

    private void CountBattle(BattleRecord record, PlayerStats own)
    {
        // Setting these properties adds to their totals.
        if (GameResult == GameResultEnum.Victory) record.Wins = 1;
        record.LastBattle = Clock.Local;
        record.Battles = 1;
        record.Kills = own.Kills;
        record.Damage = own.Damage;
    }
}
