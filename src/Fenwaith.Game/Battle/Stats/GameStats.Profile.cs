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
        account.CapturedPoints = own.CapturedPoints;
        account.DecapturedPoints = own.DecapturedPoints;
        account.SaveUserStats();
        if (GameResult is not (GameResultEnum.NA or GameResultEnum.NetError)) GetMedals();
        UserRanking.Earn(own.XP);
    }

    private void Count(BattleRecord record, PlayerStats own)
    {
        if (GameResult == GameResultEnum.Victory) record.Wins = 1;
        record.LastBattle = Clock.Local;
        record.Battles = 1;
        record.Kills = own.Kills;
        record.Damage = own.Damage;
    }
}
