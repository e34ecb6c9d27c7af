namespace Fenwaith.Game;

/// <summary>Totals over all battles of the player, including those with vehicles that they no longer own.</summary>
public sealed class LifetimeTotals(UserSettings profile)
{
    public int CountBattles() => Sum(BattleTotal.Battles, logLabel: "battles = ");
    public int CountWins() => Sum(BattleTotal.Wins, logLabel: "win battles = ");
    public int CountKills() => Sum(BattleTotal.Kills, logLabel: "kills tank = ");
    public int SumDamage() => Sum(BattleTotal.Damage, logLabel: "all damages = ");

    private int Sum(BattleTotal total, string logLabel)
    {
        var exactSum = Tanks.All.Sum(tank => (long)new TankStats(tank.Id, profile).Get(total));
        var sum = (int)Math.Min(exactSum, int.MaxValue);
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"{logLabel}{sum}"));
        return sum;
    }
}
