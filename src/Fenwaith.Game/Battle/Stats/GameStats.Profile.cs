namespace Fenwaith.Game;

// What a battle leaves in the profile. It is written when the battle ends: who leaves early or never sees the results loses nothing.
public sealed partial class GameStats
{
    public void RecordInProfile()
    {
        var own = GetMyPlayerStats();
        if (own.TankId > 0)
        {
            var vehicle = new TankStats(own.TankId);
            Count(vehicle, own);
            vehicle.SaveTankStats();
        }
        var account = UserStats.Instance;
        Count(account, own);
        (account.CapturedPoints, account.DecapturedPoints) = (own.CapturedPoints, own.DecapturedPoints);
        account.SaveUserStats();
        if (GameResult is not (GameResultEnum.NA or GameResultEnum.NetError)) GetMedals();
        UserRanking.Earn(own.XP);
    }

    private void Count(BattleRecord record, PlayerStats own)
    {
        if (GameResult == GameResultEnum.Victory) record.Wins = 1;
        (record.LastBattle, record.Battles, record.Kills, record.Damage) = (Clock.Local, 1, own.Kills, own.Damage);
    }
}
