namespace Fenwaith.Game;

/// <summary>
/// The player's upgrades of one vehicle or weapon. An object reads them from the profile when it is created, and saves each change
/// immediately. It doesn't notice changes made through other objects, so create a new one whenever you need it.
/// </summary>
public abstract class UpgradeRecord
{
    /// <summary>The stored end time is in this year while no upgrade is running.</summary>
    public const int NoUpgradeYear = 9999;

    /// <summary>End times before this year (in UTC) are invalid: they were never set, or couldn't be read.</summary>
    private const int MinValidYear = 1969;

    /// <summary>
    /// Upper limit for levels from the profile. Prices are calculated level by level, which would take forever for a corrupt level.
    /// </summary>
    private const int MaxStoredLevel = 100;

    /// <summary>
    /// Format of the stored times. They are in UTC, so that a change of time zone doesn't shift them. Older profiles contain local times,
    /// without the Z.
    /// </summary>
    private const string TimeFormat = "yyyy-MM-dd HH:mm:ss'Z'";

    private const string NoUpgradeTime = "9999-12-31 23:59:59";

    private readonly UpgradeKeys _keys;
    private readonly int[] _levelKeyNumbers, _itemKeyNumbers, _timeKeyNumbers;
    private readonly int[] _levels, _partCounts, _lastLevels;
    private readonly DateTime[] _endTimes;
    private readonly string _owner;

    /// <param name="owner">Identifies this record in log messages about times that can't be parsed.</param>
    private protected UpgradeRecord(UpgradeKeys keys, int[] levelKeyNumbers, int[] itemKeyNumbers, int[] timeKeyNumbers, string owner = "")
    {
        _keys = keys;
        _levelKeyNumbers = levelKeyNumbers;
        _itemKeyNumbers = itemKeyNumbers;
        _timeKeyNumbers = timeKeyNumbers;
        _owner = owner;
        var count = itemKeyNumbers[^1] + 1; // the last item key has the highest number of all keys
        _levels = new int[count];
        _partCounts = new int[count];
        _lastLevels = new int[count];
        _endTimes = new DateTime[count];
        // Writing each value back repairs missing and damaged values in the profile.
        foreach (var keyNumber in levelKeyNumbers) SetLevel(keyNumber, ReadLevel(keys, keyNumber));
        foreach (var keyNumber in itemKeyNumbers) SetItem(keyNumber, Store.ReadInt(keys.Item(keyNumber), 0));
        foreach (var keyNumber in timeKeyNumbers)
            SetEndTime(keyNumber, StringToDate(Store.ReadString(keys.EndTime(keyNumber), NoUpgradeTime)));
        foreach (var keyNumber in timeKeyNumbers) SetLastLevel(keyNumber, Store.ReadInt(keys.LastLevel(keyNumber), 0));
    }

    private protected static DaoManagerEncrypted Store => UserSettings.Instance.daoManager;

    private protected static int ReadLevel(UpgradeKeys keys, int keyNumber) =>
        Store.ReadInt(keys.Level(keyNumber), 0, min: 0, MaxStoredLevel);

    private protected int Level(int keyNumber) => _levels[keyNumber];
    private protected float GetNormalizedLevel(int keyNumber) => UpgradePrices.GetProgress(_levels[keyNumber]);
    private protected bool IsMaxLevel(int keyNumber) => _levels[keyNumber] >= UpgradePrices.MaxLevel;
    private protected int Item(int keyNumber) => _partCounts[keyNumber];
    private protected int GetLastLevel(int keyNumber) => _lastLevels[keyNumber];
    private protected DateTime GetEndTime(int keyNumber) => _endTimes[keyNumber];

    /// <summary>Stores a level. Negative levels become 0, and levels above the maximum count as the maximum.</summary>
    private protected void SetLevel(int keyNumber, int level) =>
        Store.WriteInt(_keys.Level(keyNumber), _levels[keyNumber] = Math.Max(level, 0));

    private protected void SetItem(int keyNumber, int partCount) =>
        Store.WriteInt(_keys.Item(keyNumber), _partCounts[keyNumber] = partCount);

    private protected void SetLastLevel(int keyNumber, int level) =>
        Store.WriteInt(_keys.LastLevel(keyNumber), _lastLevels[keyNumber] = level);

    private protected void SetEndTime(int keyNumber, DateTime endTime)
    {
        _endTimes[keyNumber] = endTime.Year is < MinValidYear or NoUpgradeYear ? DateTime.MaxValue : endTime.ToUniversalTime();
        Store.WriteString(_keys.EndTime(keyNumber), DateToString(_endTimes[keyNumber]));
    }

    /// <summary>Finishes an upgrade if its time is up, which raises its level by one.</summary>
    /// <param name="levelKeyNumbers">Numbers of the levels to raise, starting with the main level.</param>
    /// <returns>Whether an upgrade was finished.</returns>
    private protected bool TryCompleteUpgrade(int timeKeyNumber, params ReadOnlySpan<int> levelKeyNumbers)
    {
        if (_endTimes[timeKeyNumber].Year == NoUpgradeYear || Clock.Utc < _endTimes[timeKeyNumber]) return false;
        var level = _levels[levelKeyNumbers[0]] + 1;
        SetEndTime(timeKeyNumber, DateTime.MaxValue);
        foreach (var keyNumber in levelKeyNumbers) SetLevel(keyNumber, level);
        return true;
    }

    /// <summary>Deletes the record from the profile. This object keeps its values in memory.</summary>
    private protected void DeleteKeys()
    {
        foreach (var keyNumber in _levelKeyNumbers) Store.DeleteKey(_keys.Level(keyNumber));
        foreach (var keyNumber in _itemKeyNumbers) Store.DeleteKey(_keys.Item(keyNumber));
        foreach (var keyNumber in _timeKeyNumbers)
        {
            Store.DeleteKey(_keys.EndTime(keyNumber));
            Store.DeleteKey(_keys.LastLevel(keyNumber));
        }
    }

    private protected bool HasAnyKey() =>
        _levelKeyNumbers.Any(keyNumber => Store.IsSet(_keys.Level(keyNumber)))
        || _itemKeyNumbers.Any(keyNumber => Store.IsSet(_keys.Item(keyNumber)))
        || _timeKeyNumbers.Any(keyNumber => Store.IsSet(_keys.EndTime(keyNumber)) || Store.IsSet(_keys.LastLevel(keyNumber)));

    public static string DateToString(DateTime date) =>
        date.Year == NoUpgradeYear ? NoUpgradeTime : date.ToUniversalTime().ToString(TimeFormat, CultureInfo.InvariantCulture);

    public DateTime StringToDate(string date)
    {
        const DateTimeStyles style = DateTimeStyles.NoCurrentDateDefault | DateTimeStyles.AdjustToUniversal;
        if (date == NoUpgradeTime) return DateTime.MaxValue;
        try { return DateTime.Parse(date, CultureInfo.InvariantCulture, style); }
        catch (FormatException error)
        {
            FWDebug.LogError($"{error.Message} StringToDate : {date}{_owner}");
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
