namespace Fenwaith.Game;

/// <summary>
/// The player's upgrades of one vehicle or weapon. An object reads them from the profile when it is created, and saves each change
/// immediately. It doesn't notice changes made through other objects, so create a new one whenever you need it.
/// </summary>
/// <typeparam name="TValue">Identifies the stored values.</typeparam>
public abstract class UpgradeRecord<TValue> where TValue : struct, Enum
{
    /// <summary>
    /// Upper limit for levels from the profile. Prices are calculated level by level, which would take forever for a corrupt level.
    /// </summary>
    private const int MaxStoredLevel = 100;

    private readonly UpgradeKeys<TValue> _keys;
    private readonly ValueKinds _values;
    private readonly int[] _levels = new int[UpgradeKeys<TValue>.ValueCount];
    private readonly int[] _partCounts = new int[UpgradeKeys<TValue>.ValueCount];
    private readonly int[] _lastLevels = new int[UpgradeKeys<TValue>.ValueCount];
    private readonly DateTime[] _endTimes = new DateTime[UpgradeKeys<TValue>.ValueCount];
    private readonly string _owner;

    /// <param name="owner">Identifies this record in log messages about times that can't be parsed.</param>
    private protected UpgradeRecord(UpgradeKeys<TValue> keys, ValueKinds values, string owner = "")
    {
        _keys = keys;
        _values = values;
        _owner = owner;
        // Writing each value back repairs missing and damaged values in the profile.
        foreach (var value in values.Levels) SetLevel(value, ReadLevel(keys, value));
        foreach (var value in values.PartCounts) SetPartCount(value, Store.ReadInt(keys.PartCount(value), 0));
        foreach (var value in values.Timers)
            SetEndTime(value, StringToDate(Store.ReadString(keys.EndTime(value), UpgradeTime.NoUpgradeText)));
        foreach (var value in values.Timers) SetLastLevel(value, Store.ReadInt(keys.LastLevel(value), 0));
    }

    /// <summary>What each stored value is used for. A value can have several uses, with a profile key for each.</summary>
    /// <param name="Levels">The values that have a level.</param>
    /// <param name="PartCounts">The values that count parts which the player has bought.</param>
    /// <param name="Timers">The values that have the end time of an upgrade.</param>
    private protected sealed record ValueKinds(TValue[] Levels, TValue[] PartCounts, TValue[] Timers);

    private protected static DaoManagerEncrypted Store => UserSettings.Instance.daoManager;

    private protected static int ReadLevel(UpgradeKeys<TValue> keys, TValue value) =>
        Store.ReadInt(keys.Level(value), 0, min: 0, MaxStoredLevel);

    private protected int GetLevel(TValue value) => _levels[GetNumber(value)];
    private protected float GetNormalizedLevel(TValue value) => UpgradePrices.GetProgress(GetLevel(value));
    private protected bool IsMaxLevel(TValue value) => GetLevel(value) >= UpgradePrices.MaxLevel;
    private protected int GetPartCount(TValue value) => _partCounts[GetNumber(value)];
    private protected int GetLastLevel(TValue value) => _lastLevels[GetNumber(value)];
    private protected DateTime GetEndTime(TValue value) => _endTimes[GetNumber(value)];

    /// <summary>Stores a level. Negative levels become 0, and levels above the maximum count as the maximum.</summary>
    private protected void SetLevel(TValue value, int level) =>
        Store.WriteInt(_keys.Level(value), _levels[GetNumber(value)] = Math.Max(level, 0));

    private protected void SetPartCount(TValue value, int partCount) =>
        Store.WriteInt(_keys.PartCount(value), _partCounts[GetNumber(value)] = partCount);

    private protected void SetLastLevel(TValue value, int level) =>
        Store.WriteInt(_keys.LastLevel(value), _lastLevels[GetNumber(value)] = level);

    private protected void SetEndTime(TValue value, DateTime endTime)
    {
        _endTimes[GetNumber(value)] = UpgradeTime.Normalize(endTime);
        Store.WriteString(_keys.EndTime(value), UpgradeTime.ToText(GetEndTime(value)));
    }

    private static int GetNumber(TValue value) => UpgradeKeys<TValue>.GetNumber(value);

    /// <summary>Finishes an upgrade if its time is up, which raises its level by one.</summary>
    /// <param name="timer">The value that has the end time.</param>
    /// <param name="levels">The levels to raise, starting with the main one.</param>
    /// <returns>Whether an upgrade was finished.</returns>
    private protected bool TryCompleteUpgrade(TValue timer, params ReadOnlySpan<TValue> levels)
    {
        var endTime = GetEndTime(timer);
        if (endTime.Year == UpgradeTime.NoUpgradeYear || Clock.Utc < endTime) return false;
        var newLevel = GetLevel(levels[0]) + 1;
        SetEndTime(timer, DateTime.MaxValue);
        foreach (var value in levels) SetLevel(value, newLevel);
        return true;
    }

    /// <summary>Deletes the record from the profile. This object keeps its values in memory.</summary>
    private protected void DeleteKeys()
    {
        foreach (var value in _values.Levels) Store.DeleteKey(_keys.Level(value));
        foreach (var value in _values.PartCounts) Store.DeleteKey(_keys.PartCount(value));
        foreach (var value in _values.Timers)
        {
            Store.DeleteKey(_keys.EndTime(value));
            Store.DeleteKey(_keys.LastLevel(value));
        }
    }

    private protected bool HasAnyKey() =>
        _values.Levels.Any(value => Store.IsSet(_keys.Level(value)))
        || _values.PartCounts.Any(value => Store.IsSet(_keys.PartCount(value)))
        || _values.Timers.Any(value => Store.IsSet(_keys.EndTime(value)) || Store.IsSet(_keys.LastLevel(value)));

    public static string DateToString(DateTime date) => UpgradeTime.ToText(date);

    /// <summary>Reads an end time. If the text is damaged, no upgrade is running.</summary>
    public DateTime StringToDate(string date)
    {
        try { return UpgradeTime.Parse(date); }
        catch (FormatException error)
        {
            Log.Error($"{error.Message} StringToDate : {date}{_owner}");
            return DateTime.MaxValue;
        }
    }

    /// <summary>Duration of an upgrade in minutes. It only depends on the price.</summary>
    public float GetTimeForUpgrade(TankUpgradeEnum upgrade, int level, int price) => UpgradePrices.GetDurationMinutes(price);

    public float GetTimeForUpgradeNotRounded(TankUpgradeEnum upgrade, int level, int price) =>
        UpgradePrices.GetDurationSeconds(price) / 60f;

    // These belong to the alternative prices in ExponentialPrices, which the game never charges.
    public int GetLevelStepSpeedUp(int level) => ExponentialPrices.GetStepSpeedUp(level);
    public float GetLevelStepTime(int level) => ExponentialPrices.GetStepTime(level);

    /// <param name="remainingTime">Time left until the upgrade is finished.</param>
    public int GetGoldsForUpgrade(TimeSpan remainingTime, TankUpgradeEnum upgrade, int level, int time_in_sec) =>
        UpgradePrices.Golds(remainingTime, time_in_sec);
}
