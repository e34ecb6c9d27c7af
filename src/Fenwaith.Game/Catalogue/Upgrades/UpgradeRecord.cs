namespace Fenwaith.Game;

/// <summary>
/// The player's upgrades of one vehicle or weapon. An object reads them from the profile when it is created, and saves each change
/// immediately. It doesn't notice changes made through other objects, so create a new one whenever you need it.
/// </summary>
/// <typeparam name="TValue">Identifies the stored values.</typeparam>
public abstract partial class UpgradeRecord<TValue> where TValue : struct, Enum
{
    /// <summary>
    /// Upper limit for levels from the profile. Prices are calculated level by level, which would take forever for a corrupt level.
    /// </summary>
    private const int MaxStoredLevel = 100;

    private readonly UpgradeKeys<TValue> _keys;
    private readonly ValueKinds _values;
    private readonly Progress[] _progress = new Progress[UpgradeKeys<TValue>.ValueCount];
    private readonly string _owner;

    /// <param name="owner">Identifies this record in log messages about times that can't be parsed.</param>
    private protected UpgradeRecord(DaoManagerEncrypted store, UpgradeKeys<TValue> keys, ValueKinds values, string owner = "")
    {
        Store = store;
        _keys = keys;
        _values = values;
        _owner = owner;
        LoadAndRepair();
    }

    /// <summary>Reads all values. Each is written back, which repairs missing and damaged ones in the profile.</summary>
    private void LoadAndRepair()
    {
        foreach (var value in _values.Levels) SetLevel(value, ReadLevel(Store, _keys, value));
        foreach (var value in _values.PartCounts) SetPartCount(value, Store.ReadInt(_keys.PartCount(value), 0));
        foreach (var value in _values.Timers)
            SetEndTime(value, StringToDate(Store.ReadString(_keys.EndTime(value), UpgradeTime.NoUpgradeText)));
        foreach (var value in _values.Timers) SetLastLevel(value, Store.ReadInt(_keys.LastLevel(value), 0));
    }

    /// <summary>What the profile stores about one value.</summary>
    private struct Progress
    {
        public int Level, PartCount, LastLevel;
        public DateTime EndTime;
    }

    /// <summary>What each stored value is used for. A value can have several uses, with a profile key for each.</summary>
    /// <param name="Levels">The values that have a level.</param>
    /// <param name="PartCounts">The values that count parts which the player has bought.</param>
    /// <param name="Timers">The values that have the end time of an upgrade.</param>
    private protected sealed record ValueKinds(TValue[] Levels, TValue[] PartCounts, TValue[] Timers);

    private protected DaoManagerEncrypted Store { get; }

    private protected static int ReadLevel(DaoManagerEncrypted store, UpgradeKeys<TValue> keys, TValue value) =>
        store.ReadInt(keys.Level(value), 0, min: 0, MaxStoredLevel);

    private protected int GetLevel(TValue value) => GetProgress(value).Level;
    private protected float GetNormalizedLevel(TValue value) => UpgradePrices.GetProgress(GetLevel(value));
    private protected bool IsMaxLevel(TValue value) => GetLevel(value) >= UpgradePrices.MaxLevel;
    private protected int GetPartCount(TValue value) => GetProgress(value).PartCount;
    private protected int GetLastLevel(TValue value) => GetProgress(value).LastLevel;
    private protected DateTime GetEndTime(TValue value) => GetProgress(value).EndTime;

    /// <summary>Stores a level. Negative levels become 0, and levels above the maximum count as the maximum.</summary>
    private protected void SetLevel(TValue value, int level) =>
        Store.WriteInt(_keys.Level(value), GetProgress(value).Level = Math.Max(level, 0));

    private protected void SetPartCount(TValue value, int partCount) =>
        Store.WriteInt(_keys.PartCount(value), GetProgress(value).PartCount = partCount);

    private protected void SetLastLevel(TValue value, int level) =>
        Store.WriteInt(_keys.LastLevel(value), GetProgress(value).LastLevel = level);

    private protected void SetEndTime(TValue value, DateTime endTime)
    {
        GetProgress(value).EndTime = UpgradeTime.Normalize(endTime);
        Store.WriteString(_keys.EndTime(value), UpgradeTime.ToText(GetEndTime(value)));
    }

    private ref Progress GetProgress(TValue value) => ref _progress[UpgradeKeys<TValue>.GetNumber(value)];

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
}
