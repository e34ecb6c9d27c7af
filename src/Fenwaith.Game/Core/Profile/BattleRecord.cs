using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Lifetime battle statistics. Beware: setting a total adds the value to it instead of replacing it.</summary>
public abstract class BattleRecord
{
    private const int DateFieldCount = 4;

    private DateTime _lastBattle;
    private readonly int[] _totals;

    /// <param name="totalCount">Number of totals in the record, at least four.</param>
    private protected BattleRecord(int totalCount) => _totals = new int[totalCount];

    /// <summary>Date of the first battle, or the default date if there hasn't been one.</summary>
    public DateTime FirstBattle { get; set; }

    public DateTime LastBattle
    {
        get => _lastBattle;
        set
        {
            _lastBattle = value;
            if (FirstBattle == default) FirstBattle = value;
        }
    }

    public int Battles { get => GetTotal(0); set => Add(0, value); }
    public int Wins { get => GetTotal(1); set => Add(1, value); }
    public int Kills { get => GetTotal(2); set => Add(2, value); }
    public int Damage { get => GetTotal(3); set => Add(3, value); }

    private protected int GetTotal(int index) => _totals[index];
    private protected void Add(int index, int value) => _totals[index] = (int)Math.Clamp((long)_totals[index] + value, 0, int.MaxValue);

    public string ToDaoString()
    {
        string[] dates =
        [
            StoredDate.ToDateText(FirstBattle), StoredDate.ToTimeText(FirstBattle),
            StoredDate.ToDateText(LastBattle), StoredDate.ToTimeText(LastBattle),
        ];
        var totals = _totals.Select(static total => total.ToString(CultureInfo.InvariantCulture));
        return Records.Join(Separator.Item, dates.Concat(totals));
    }

    /// <summary>Restores the statistics from their stored text. Totals that are missing in the text keep their values.</summary>
    public void RestoreFromDaoString(string storedText)
    {
        var fields = Records.Split(storedText, Separator.Item);
        if (fields.Length >= 2) FirstBattle = StoredDate.Parse(fields[0], fields[1]);
        if (fields.Length >= DateFieldCount) _lastBattle = StoredDate.Parse(fields[2], fields[3]);
        for (var i = DateFieldCount; i < Math.Min(fields.Length, DateFieldCount + _totals.Length); i++)
            _totals[i - DateFieldCount] = (int)Math.Clamp(ConvertUtils.StringToInt(fields[i]), 0, int.MaxValue);
    }
}

/// <summary>Battle statistics of one vehicle. Call <see cref="SaveTankStats"/> after changes.</summary>
public sealed class TankStats : BattleRecord
{
    public TankStats(int tankId) : this(tankId, UserSettings.Instance) { }

    internal TankStats(int tankId, UserSettings profile) : base(totalCount: 4)
    {
        tankID = tankId;
        RestoreFromDaoString(profile.ReadTankStats(tankId));
    }

    public int tankID { get; }

    public string GetDaoString() => ToDaoString();
    public void SaveTankStats() => UserSettings.Instance.SaveTankStats(tankID, ToDaoString());
}

/// <summary>Battle statistics of one weapon, stored in the same format as those of a vehicle.</summary>
public sealed class WeaponStats : BattleRecord
{
    public WeaponStats(int weaponId) : base(totalCount: 4)
    {
        weaponID = weaponId;
        RestoreFromDaoString(UserSettings.Instance.ReadWeaponStats(weaponId));
    }

    public int weaponID { get; }

    public string GetDaoString() => ToDaoString();
    public void SaveTankStats() => UserSettings.Instance.SaveWeaponStats(weaponID, ToDaoString());
}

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
