namespace Fenwaith.Game;

// Short members that our own code no longer needs. New code uses PlayerStats, BattleMedals and SampleStats.
public sealed partial class GameStats
{
    public bool IsGameResultNetError => GameResult == GameResultEnum.NetError;
    public int TotalMyTeamDamage => SumOverOwnTeam(static player => player.Damage);
    public List<PlayerStats> GetEnemyTeamPlayers() => [.. playerStatsDict.Values.Where(static player => player.IsEnemy)];
    public void PlayerFireShell(int playerId) => GetPlayerStats(playerId).Shots++;
    public void PlayerKilledEnemy(int playerId) => GetPlayerStats(playerId).Kills++;
    public void PlayerIsKilled(int playerId, float gameTimeElapsed) => GetPlayerStats(playerId).TimeAlive = gameTimeElapsed;
    public void PlayerCapturedEnemyFlag(int playerId) => GetPlayerStats(playerId).HasCapturedEnemyFlag = true;
    public void PlayerReturnedYouFlag(int playerId) => GetPlayerStats(playerId).HasReturnedYouFlag = true;
    public void SetMyMedals() => new BattleMedals(this).Award();
    public void GetMedalsInRoster() => new BattleMedals(this).Award();
    public void GetMedals() => new BattleMedals(this).AddToProfile(UserSettings.Instance);
    public void RegisterTestPlayers() => SampleStats.Register(this);
}
