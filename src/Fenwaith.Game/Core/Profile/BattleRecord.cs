namespace Fenwaith.Game;

/// <summary>What a <see cref="BattleRecord"/> counts, in the order in which the totals are stored.</summary>
public enum BattleTotal { Battles, Wins, Kills, Damage, CapturedPoints, DefenceHits, BattlesAgainstBots }

/// <summary>Lifetime battle statistics. Stored as text: dates of the first and last battle, then totals.</summary>
public abstract partial class BattleRecord
{
    private const int DateFieldCount = 4; // a date and a time for each of the two battles

    private readonly int[] _totals;

    /// <param name="lastTotal">The record has all totals up to this one.</param>
    private protected BattleRecord(BattleTotal lastTotal, string storedText)
    {
        _totals = new int[(int)lastTotal + 1];
        Restore(storedText);
    }

    public DateTime FirstBattle { get; set; } // date of the first battle, or the default date if there hasn't been one

    /// <summary>Date of the last battle. The first date that is set is also that of the first battle.</summary>
    public DateTime LastBattle
    {
        get;
        set
        {
            field = value;
            if (FirstBattle == default) FirstBattle = value;
        }
    }

    public int Get(BattleTotal total) => _totals[(int)total];

    public void Add(BattleTotal total, int amount) =>
        _totals[(int)total] = (int)Math.Clamp((long)Get(total) + amount, 0, int.MaxValue);

    public void AddBattle(bool isWon, int kills, int damage)
    {
        LastBattle = Clock.Local;
        Add(BattleTotal.Battles, 1);
        if (isWon) Add(BattleTotal.Wins, 1);
        Add(BattleTotal.Kills, kills);
        Add(BattleTotal.Damage, damage);
    }

    public string ToStoredText()
    {
        string[] dates =
        [
            StoredDate.ToDateText(FirstBattle), StoredDate.ToTimeText(FirstBattle),
            StoredDate.ToDateText(LastBattle), StoredDate.ToTimeText(LastBattle),
        ];
        var totals = _totals.Select(static total => total.ToString(CultureInfo.InvariantCulture));
        return Records.Join(Separator.Item, dates.Concat(totals));
    }

    /// <summary>Restores the statistics from their stored text. Totals that it lacks keep their values.</summary>
    public void Restore(string storedText)
    {
        var fields = Records.Split(storedText, Separator.Item);
        // Set the date of the last battle first, because that may also change the date of the first one.
        if (fields.Length >= DateFieldCount) LastBattle = StoredDate.Parse(date: fields[2], time: fields[3]);
        if (fields.Length >= 2) FirstBattle = StoredDate.Parse(date: fields[0], time: fields[1]);
        var storedTotalCount = Math.Min(fields.Length - DateFieldCount, _totals.Length);
        for (var i = 0; i < storedTotalCount; i++)
            _totals[i] = Math.Max(ConvertUtils.StringToInt(fields[DateFieldCount + i]), 0);
    }
}

/// <summary>Battle statistics of one vehicle. Call <see cref="SaveTankStats"/> after changes.</summary>
public sealed partial class TankStats(int tankId, UserSettings profile)
    : BattleRecord(BattleTotal.Damage, profile.ReadTankStats(tankId))
{
    public void SaveTankStats() => profile.SaveTankStats(tankId, ToStoredText());
}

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
