namespace Fenwaith.Game;

/// <summary>
/// The player's upgrades of one vehicle or weapon. An object reads them from the profile when it is created, and saves each change
/// immediately. It doesn't notice changes made through other objects, so create a new one whenever you need it.
/// </summary>
public abstract class UpgradeRecord
{
    /// <summary>If an upgrade ends in this year, no upgrade is running.</summary>
    public const int NeverYear = 9999;

    /// <summary>End times before this year (in UTC) are invalid: they were never set, or couldn't be read.</summary>
    private const int FirstYear = 1969;

    /// <summary>
    /// Upper limit for levels from the profile. Prices are calculated level by level, which would take forever for a corrupt level.
    /// </summary>
    private const int MaxStoredLevel = 100;

    /// <summary>
    /// Format of the stored times. They are in UTC, so that a change of time zone doesn't shift them. Older profiles contain local times,
    /// without the Z.
    /// </summary>
    private const string TimeFormat = "yyyy-MM-dd HH:mm:ss'Z'";

    private const string Never = "9999-12-31 23:59:59";

    private readonly UpgradeKeys _keys;
    private readonly int[] _levelNumbers, _itemNumbers, _timeNumbers;
    private readonly int[] _levels, _items, _lastLevels;
    private readonly DateTime[] _endTimes;
    private readonly string _owner;

    /// <param name="owner">Text that identifies this record in log messages about unreadable times.</param>
    private protected UpgradeRecord(UpgradeKeys keys, int[] levelNumbers, int[] itemNumbers, int[] timeNumbers, string owner = "")
    {
        _keys = keys;
        _levelNumbers = levelNumbers;
        _itemNumbers = itemNumbers;
        _timeNumbers = timeNumbers;
        _owner = owner;
        var count = itemNumbers[^1] + 1; // the last item has the highest number of all values
        _levels = new int[count];
        _items = new int[count];
        _lastLevels = new int[count];
        _endTimes = new DateTime[count];
        // This repairs missing and damaged values in the profile. Writing an unchanged value costs nothing.
        foreach (var number in levelNumbers) SetLevel(number, ReadLevel(keys, number));
        foreach (var number in itemNumbers) SetItem(number, Store.ReadInt(keys.Item(number), 0));
        foreach (var number in timeNumbers)
            SetEndTime(number, StringToDate(Store.ReadString(keys.EndTime(number), Never)));
        foreach (var number in timeNumbers) SetLastLevel(number, Store.ReadInt(keys.LastLevel(number), 0));
    }

    private protected static DaoManagerEncrypted Store => UserSettings.Instance.daoManager;

    private protected static int ReadLevel(UpgradeKeys keys, int number) =>
        Store.ReadInt(keys.Level(number), 0, least: 0, MaxStoredLevel);

    private protected int Level(int number) => _levels[number];
    private protected float GetNormalizedLevel(int number) => UpgradePrices.GetProgress(_levels[number]);
    private protected bool IsMax(int number) => _levels[number] >= UpgradePrices.MaxLevel;
    private protected int Item(int number) => _items[number];
    private protected int GetLastLevel(int number) => _lastLevels[number];
    private protected DateTime GetEndTime(int number) => _endTimes[number];

    /// <summary>Stores a level. Negative levels become 0, and levels above the maximum count as the maximum.</summary>
    private protected void SetLevel(int number, int level) =>
        Store.WriteInt(_keys.Level(number), _levels[number] = Math.Max(level, 0));

    private protected void SetItem(int number, int index) => Store.WriteInt(_keys.Item(number), _items[number] = index);

    private protected void SetLastLevel(int number, int level) =>
        Store.WriteInt(_keys.LastLevel(number), _lastLevels[number] = level);

    private protected void SetEndTime(int number, DateTime time)
    {
        _endTimes[number] = time.Year is < FirstYear or NeverYear ? DateTime.MaxValue : time.ToUniversalTime();
        Store.WriteString(_keys.EndTime(number), DateToString(_endTimes[number]));
    }

    /// <summary>Finishes an upgrade if its time is up, which raises its level by one.</summary>
    /// <param name="levels">Numbers of the levels to raise, starting with the main level.</param>
    /// <returns>Whether an upgrade was finished.</returns>
    private protected bool TryComplete(int time, params ReadOnlySpan<int> levels)
    {
        if (_endTimes[time].Year == NeverYear || Clock.Utc < _endTimes[time]) return false;
        var level = _levels[levels[0]] + 1;
        SetEndTime(time, DateTime.MaxValue);
        foreach (var number in levels) SetLevel(number, level);
        return true;
    }

    /// <summary>Deletes the record from the profile. This object keeps its values in memory.</summary>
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
        date.Year == NeverYear ? Never : date.ToUniversalTime().ToString(TimeFormat, CultureInfo.InvariantCulture);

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

    /// <summary>Duration of an upgrade in minutes. It only depends on the price.</summary>
    public float GetTimeForUpgrade(TankUpgradeEnum upgrade, int level, int price) => UpgradePrices.GetMinutes(price);

    public float GetTimeForUpgradeNotRounded(TankUpgradeEnum upgrade, int level, int price) =>
        UpgradePrices.GetSeconds(price) / 60f;

    // Values for the prices in ExponentialPrices, which players never pay
    public int GetLevelStepSpeedUp(int level) => PowerPrices.StepSpeedUp(level);
    public float GetLevelStepTime(int level) => PowerPrices.StepTime(level);

    /// <param name="ts">Time left until the upgrade is finished.</param>
    public int GetGoldsForUpgrade(TimeSpan ts, TankUpgradeEnum upgrade, int level, int time_in_sec) =>
        UpgradePrices.Golds(ts, time_in_sec);
}
