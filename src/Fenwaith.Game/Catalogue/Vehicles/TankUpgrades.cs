namespace Fenwaith.Game;

/// <summary>
/// The player's upgrades of one vehicle, and the weapons that they have mounted on it. The three upgrades improve the armour ("Shield"),
/// the speed ("Engine") and the view ("Range"). Each has a main level, which counts in the game, and further levels, which are only stored.
/// </summary>
public sealed partial class TankUpgrades : UpgradeRecord
{
    /// <summary>Numbers of the entries in the profile (see <see cref="UpgradeEntries"/>). Never change one.</summary>
    public enum DaoKeyEnum
    {
        // Main levels. Those of the shield, the engine and the range are called protection, mobility and view range.
        FirePower = 0, Protection = 1, Mobility = 2, ViewRange = 3, Crew = 4,

        // The timer of each upgrade, and its further levels
        Shield = 14, ShieldHP = 15, ShieldRicochet = 16, ShieldHitAbsorption = 17,
        Engine = 18, EngineSpeed = 19, EngineFlammability = 20, EngineCannonTurretSpeed = 21,
        Range = 22, RangeRange = 23, RangeZoom = 24,

        // The last stage of each upgrade that the player has bought
        ShieldMaxPurchased = 25, EngineMaxPurchased = 26, RangeMaxPurchased = 27,

        weaponId = 28, // unused
    }

    // An upgrade raises all its levels together, beginning with the main level.
    private static readonly UpgradeNumbers _shieldNumbers = CreateNumbers(
        timer: DaoKeyEnum.Shield, boughtStage: DaoKeyEnum.ShieldMaxPurchased,
        levels: [DaoKeyEnum.Protection, DaoKeyEnum.ShieldHitAbsorption, DaoKeyEnum.ShieldHP, DaoKeyEnum.ShieldRicochet]);
    private static readonly UpgradeNumbers _engineNumbers = CreateNumbers(
        timer: DaoKeyEnum.Engine, boughtStage: DaoKeyEnum.EngineMaxPurchased,
        levels: [DaoKeyEnum.Mobility, DaoKeyEnum.EngineSpeed, DaoKeyEnum.EngineFlammability, DaoKeyEnum.EngineCannonTurretSpeed]);
    private static readonly UpgradeNumbers _rangeNumbers = CreateNumbers(
        timer: DaoKeyEnum.Range, boughtStage: DaoKeyEnum.RangeMaxPurchased,
        levels: [DaoKeyEnum.ViewRange, DaoKeyEnum.RangeRange, DaoKeyEnum.RangeZoom]);
    private static readonly UpgradeNumbers[] _upgrades = [_shieldNumbers, _engineNumbers, _rangeNumbers];

    /// <summary>All main levels. Those of firepower and crew belong to no upgrade, and are only raised for elite vehicles.</summary>
    private static readonly int[] _mainLevels = GetRange(DaoKeyEnum.FirePower, DaoKeyEnum.Crew);
    private static readonly EntryNumbers _entryNumbers = new(
        // The timers have an unused level too.
        Levels: [.. GetRange(DaoKeyEnum.Shield, DaoKeyEnum.RangeZoom), .. _mainLevels],
        BoughtStages: [.. _upgrades.Select(static upgrade => upgrade.BoughtStage)],
        Timers: [.. _upgrades.Select(static upgrade => upgrade.Timer)]);

    private readonly UpgradeEntries _entries;

    internal TankUpgrades(int tankId, ProfileStore store)
    {
        TankId = tankId;
        _entries = UpgradeEntries.ReadAndRepair(store, UpgradeKeys.Vehicles, tankId, _entryNumbers, logSuffix: $"  tankId: {tankId}");
        MountedWeapons = new(store, tankId);
        Shield = new(_entries, _shieldNumbers);
        Engine = new(_entries, _engineNumbers);
        Range = new(_entries, _rangeNumbers);
    }

    public int TankId { get; }
    public MountedWeapons MountedWeapons { get; }
    public TimedUpgrade Shield { get; }
    public TimedUpgrade Engine { get; }
    public TimedUpgrade Range { get; }

    public TimedUpgrade? Find(TankUpgradeEnum kind) => kind switch
    {
        TankUpgradeEnum.Shield => Shield,
        TankUpgradeEnum.Engine => Engine,
        TankUpgradeEnum.Range => Range,
        _ => null,
    };

    /// <returns>Whether any upgrade was finished.</returns>
    public bool CompleteUpgrades()
    {
        var hasCompleted = Engine.TryComplete(); // all three have to run, so they aren't joined with ||
        hasCompleted |= Range.TryComplete();
        hasCompleted |= Shield.TryComplete();
        return hasCompleted;
    }

    /// <summary>Raises all main levels to the maximum. Nothing uses the further levels of a fully upgraded vehicle.</summary>
    internal void UpgradeFully()
    {
        foreach (var number in _mainLevels) _entries.SetLevel(number, UpgradePrices.MaxLevel);
    }

    internal static int SumLevels(int tankId, ProfileStore store) =>
        _mainLevels.Sum(number => UpgradeEntries.ReadLevel(store, UpgradeKeys.Vehicles, tankId, number));

    /// <summary>Profile keys that a backup includes for a vehicle, besides the key that says whether the player owns it.</summary>
    public static List<string> GetBackupKeys(int tankId)
    {
        var keys = UpgradeKeys.Vehicles;
        return
        [
            .. _upgrades.Select(upgrade => keys.Level[tankId, upgrade.MainLevel]),
            VehicleKeys.GetCannonKey(tankId), VehicleKeys.GetLauncherKey(tankId),
            .. _upgrades.Select(upgrade => keys.EndTime[tankId, upgrade.Timer]),
            .. _upgrades.Select(upgrade => keys.BoughtStage[tankId, upgrade.BoughtStage]),
        ];
    }

    public void DeleteAllUpgrades()
    {
        _entries.Delete();
        MountedWeapons.Delete();
    }

    private static int[] GetRange(DaoKeyEnum first, DaoKeyEnum last) =>
        [.. Enumerable.Range((int)first, last - first + 1)];

    private static UpgradeNumbers CreateNumbers(DaoKeyEnum timer, DaoKeyEnum boughtStage, DaoKeyEnum[] levels) =>
        new((int)timer, (int)boughtStage, Array.ConvertAll(levels, static level => (int)level));
}
