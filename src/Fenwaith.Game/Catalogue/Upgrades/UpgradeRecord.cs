namespace Fenwaith.Game;

/// <summary>
/// What a player has made of one vehicle or weapon. The profile's store holds the truth: an object reads it when it is made, writes
/// each change through at once and does not see what others change later, so callers make a new one whenever they need it.
/// </summary>
public abstract class UpgradeRecord
{
    /// <summary>The year tells that no upgrade runs.</summary>
    public const int NeverYear = 9999;

    /// <summary>No clock shows an earlier year in universal time. An end before it was never set, or is a text that was no date.</summary>
    private const int FirstYear = 1969;

    /// <summary>Levels are counted one by one for a price, so a damaged one must have an end.</summary>
    private const int MostLevels = 100;

    /// <summary>
    /// In universal time, or a change of clocks or places would move it. Older profiles have local times without the last letter.
    /// </summary>
    private const string TimeForm = "yyyy-MM-dd HH:mm:ss'Z'";

    private const string Never = "9999-12-31 23:59:59";

    private readonly UpgradeKeys _keys;
    private readonly int[] _levelNumbers, _itemNumbers, _timeNumbers;
    private readonly int[] _levels, _items, _lastLevels;
    private readonly DateTime[] _endTimes;
    private readonly string _owner;

    /// <param name="owner">Named in the log with a time that can't be read.</param>
    private protected UpgradeRecord(UpgradeKeys keys, int[] levelNumbers, int[] itemNumbers, int[] timeNumbers, string owner = "")
    {
        _keys = keys;
        _levelNumbers = levelNumbers;
        _itemNumbers = itemNumbers;
        _timeNumbers = timeNumbers;
        _owner = owner;
        var count = itemNumbers[^1] + 1; // the highest of all
        _levels = new int[count];
        _items = new int[count];
        _lastLevels = new int[count];
        _endTimes = new DateTime[count];
        // What was missing or damaged is put right in the store. A write that changes nothing costs nothing.
        foreach (var number in levelNumbers) SetLevel(number, ReadLevel(keys, number));
        foreach (var number in itemNumbers) SetItem(number, Store.ReadInt(keys.Item(number), 0));
        foreach (var number in timeNumbers) SetEndTime(number, StringToDate(Store.ReadString(keys.EndTime(number), Never)));
        foreach (var number in timeNumbers) SetLastLevel(number, Store.ReadInt(keys.LastLevel(number), 0));
    }

    private protected static DaoManagerEncrypted Store => UserSettings.Instance.daoManager;

    private protected static int ReadLevel(UpgradeKeys keys, int number) => Store.ReadInt(keys.Level(number), 0, least: 0, MostLevels);

    private protected int Level(int number) => _levels[number];
    private protected float Normalized(int number) => UpgradePrices.ShareOf(_levels[number]);
    private protected bool IsMax(int number) => _levels[number] >= UpgradePrices.MaxLevel;
    private protected int Item(int number) => _items[number];
    private protected int LastLevel(int number) => _lastLevels[number];
    private protected DateTime EndTime(int number) => _endTimes[number];

    /// <summary>No level is below 0; one above the last counts as the last.</summary>
    private protected void SetLevel(int number, int level) => Store.WriteInt(_keys.Level(number), _levels[number] = Math.Max(level, 0));
    private protected void SetItem(int number, int index) => Store.WriteInt(_keys.Item(number), _items[number] = index);
    private protected void SetLastLevel(int number, int level) => Store.WriteInt(_keys.LastLevel(number), _lastLevels[number] = level);

    private protected void SetEndTime(int number, DateTime time)
    {
        _endTimes[number] = time.Year is < FirstYear or NeverYear ? DateTime.MaxValue : time.ToUniversalTime();
        Store.WriteString(_keys.EndTime(number), DateToString(_endTimes[number]));
    }

    /// <summary>Ends an upgrade whose time has come. It raises one level, however long ago that was.</summary>
    /// <param name="levels">The level that counts, and those that follow it.</param>
    /// <returns>Whether there was one.</returns>
    private protected bool Complete(int time, params ReadOnlySpan<int> levels)
    {
        if (_endTimes[time].Year == NeverYear || Clock.Utc < _endTimes[time]) return false;
        var level = _levels[levels[0]] + 1;
        SetEndTime(time, DateTime.MaxValue);
        foreach (var number in levels) SetLevel(number, level);
        return true;
    }

    /// <summary>The profile forgets the record; this object keeps its values.</summary>
    private protected void DeleteKeys()
    {
        foreach (var number in _levelNumbers) Store.DeleteKey(_keys.Level(number));
        foreach (var number in _itemNumbers) Store.DeleteKey(_keys.Item(number));
        foreach (var number in _timeNumbers)
        {
            Store.DeleteKey(_keys.EndTime(number));
            Store.DeleteKey(_keys.LastLevel(number));
        }
    }

    private protected bool HasAnyKey() =>
        _levelNumbers.Any(number => Store.IsSet(_keys.Level(number)))
        || _itemNumbers.Any(number => Store.IsSet(_keys.Item(number)))
        || _timeNumbers.Any(number => Store.IsSet(_keys.EndTime(number)) || Store.IsSet(_keys.LastLevel(number)));

    public static string DateToString(DateTime date) =>
        date.Year == NeverYear ? Never : date.ToUniversalTime().ToString(TimeForm, CultureInfo.InvariantCulture);

    public DateTime StringToDate(string date)
    {
        const DateTimeStyles style = DateTimeStyles.NoCurrentDateDefault | DateTimeStyles.AdjustToUniversal;
        if (date == Never) return DateTime.MaxValue;
        try { return DateTime.Parse(date, CultureInfo.InvariantCulture, style); }
        catch (FormatException error)
        {
            FWDebug.LogError($"{error.Message} StringToDate : {date}{_owner}");
            return DateTime.MaxValue;
        }
    }

    /// <summary>Minutes that an upgrade takes, by its price.</summary>
    public float GetTimeForUpgrade(TankUpgradeEnum upgrade, int level, int price) => UpgradePrices.Minutes(price);
    public float GetTimeForUpgradeNotRounded(TankUpgradeEnum upgrade, int level, int price) => UpgradePrices.Seconds(price) / 60f;

    // Steps of the rule that nobody pays
    public int GetLevelStepSpeedUp(int level) => PowerPrices.StepSpeedUp(level);
    public float GetLevelStepTime(int level) => PowerPrices.StepTime(level);

    /// <param name="ts">What is left of the upgrade's time.</param>
    public int GetGoldsForUpgrade(TimeSpan ts, TankUpgradeEnum upgrade, int level, int time_in_sec) =>
        UpgradePrices.Golds(ts, time_in_sec);
}
