namespace Fenwaith.Game;

/// <summary>Totals over all battles of the player, including those with vehicles that they no longer own.</summary>
public sealed class LifetimeTotals(UserSettings profile)
{
    public int CountBattles() => Sum("battles = ", static stats => stats.Battles);
    public int CountWins() => Sum("win battles = ", static stats => stats.Wins);
    public int CountKills() => Sum("kills tank = ", static stats => stats.Kills);
    public int SumDamage() => Sum("all damages = ", static stats => stats.Damage);

    private int Sum(string label, Func<TankStats, int> getValue)
    {
        var total = (int)Math.Min(Tanks.All.Sum(tank => (long)getValue(new TankStats(tank.Id, profile))), int.MaxValue);
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"{label}{total}"));
        return total;
    }
}
