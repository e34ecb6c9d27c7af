namespace Fenwaith.Game;

/// <summary>
/// What the profile stores about the upgrades of one vehicle or weapon. Each level, bought stage and end time is an entry with a number,
/// such as <see cref="TankUpgrades.DaoKeyEnum"/>. Changes are saved immediately. This object doesn't notice changes made through others, so
/// create a new one whenever you need it, with <see cref="ReadAndRepair"/>.
/// </summary>
/// <param name="id">ID of the vehicle or weapon.</param>
internal sealed class UpgradeEntries(ProfileStore store, UpgradeKeys keys, int id)
{
    /// <summary>Limit for stored levels. Prices are calculated level by level, which would take forever for a corrupt level.</summary>
    private const int MaxStoredLevel = 100;

    private readonly Dictionary<string, int> _valuesByKey = [];
    private readonly Dictionary<string, DateTime?> _endTimesByKey = [];

    /// <summary>Reads all entries. Each is written back, which repairs missing and damaged ones in the profile.</summary>
    /// <param name="logSuffix">Ends log messages about damaged end times.</param>
    public static UpgradeEntries ReadAndRepair(
        ProfileStore store, UpgradeKeys keys, int id, EntryNumbers numbers, string logSuffix = "")
    {
        var entries = new UpgradeEntries(store, keys, id);
        foreach (var number in numbers.Levels) entries.SetLevel(number, ReadLevel(store, keys, id, number));

        foreach (var number in numbers.BoughtStages)
            entries.SetBoughtStage(number, store.ReadInt(keys.BoughtStage[id, number], 0));

        foreach (var number in numbers.Timers)
        {
            var endTime = store.ReadString(keys.EndTime[id, number], UpgradeTime.NoUpgradeText);
            entries.SetEndTime(number, UpgradeTime.Parse(endTime, logSuffix));
            entries.SetLastLevel(number, store.ReadInt(keys.LastLevel[id, number], 0));
        }
        return entries;
    }

    public static int ReadLevel(ProfileStore store, UpgradeKeys keys, int id, int number) =>
        store.ReadInt(keys.Level[id, number], 0, min: 0, MaxStoredLevel);

    public int GetLevel(int number) => _valuesByKey[keys.Level[id, number]];
    public void SetLevel(int number, int level) => Write(keys.Level[id, number], Math.Max(level, 0));

    public int GetBoughtStage(int number) => _valuesByKey[keys.BoughtStage[id, number]];
    public void SetBoughtStage(int number, int stage) => Write(keys.BoughtStage[id, number], stage);

    // Another level, stored with each end time. Nothing uses it yet.
    public int GetLastLevel(int number) => _valuesByKey[keys.LastLevel[id, number]];
    public void SetLastLevel(int number, int level) => Write(keys.LastLevel[id, number], level);

    /// <returns>The end of the running upgrade, or null if none is running.</returns>
    public DateTime? GetEndTime(int number) => _endTimesByKey[keys.EndTime[id, number]];

    public void SetEndTime(int number, DateTime? endTime)
    {
        var key = keys.EndTime[id, number];
        _endTimesByKey[key] = UpgradeTime.Normalize(endTime);
        store.WriteString(key, UpgradeTime.ToText(_endTimesByKey[key]));
    }

    /// <summary>Deletes all entries from the profile. This object keeps them in memory.</summary>
    public void Delete()
    {
        foreach (var key in GetKeys()) store.DeleteKey(key);
    }

    public bool HasAnyStored() => GetKeys().Any(store.IsSet);

    private IEnumerable<string> GetKeys() => _valuesByKey.Keys.Concat(_endTimesByKey.Keys);

    private void Write(string key, int value)
    {
        _valuesByKey[key] = value;
        store.WriteInt(key, value);
    }
}

/// <summary>Numbers of all entries that the profile has for a vehicle or weapon. They are part of the keys.</summary>
internal sealed record EntryNumbers(int[] Levels, int[] BoughtStages, int[] Timers);
