namespace Fenwaith.Game;

/// <summary>
/// The player's upgrades of one vehicle, and the weapons that they have mounted on it. The three upgrades improve the armour ("Shield"),
/// the speed ("Engine") and the view ("Range").
/// </summary>
public sealed partial class TankUpgrades : UpgradeRecord
{
    /// <summary>Numbers of the entries in the profile. Never change one. See <see cref="UpgradeEntries"/>.</summary>
    public enum DaoKeyEnum
    {
        // Main levels, which determine the vehicle's stats
        FirePower = 0, Protection = 1, Mobility = 2, ViewRange = 3, Crew = 4,

        // The timer of each upgrade, and the other levels that the upgrade raises
        Shield = 14, ShieldHP = 15, ShieldRicochet = 16, ShieldHitAbsorption = 17,
        Engine = 18, EngineSpeed = 19, EngineFlammability = 20, EngineCannonTurretSpeed = 21,
        Range = 22, RangeRange = 23, RangeZoom = 24,

        // The last stage of each upgrade that the player has bought
        ShieldMaxPurchased = 25, EngineMaxPurchased = 26, RangeMaxPurchased = 27,

        weaponId = 28,
    }

    // Each upgrade raises its levels together. The first one is its main level.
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

    /// <summary>The main levels of all upgrades, and those of firepower and crew, which only elite vehicles have.</summary>
    private static readonly int[] _mainLevels = GetRange(DaoKeyEnum.FirePower, DaoKeyEnum.Crew);
    private static readonly int[] _levels = [.. GetRange(DaoKeyEnum.Shield, DaoKeyEnum.RangeZoom), .. _mainLevels];
    private static readonly int[] _boughtStages = [.. _upgrades.Select(static upgrade => upgrade.BoughtStage)];
    private static readonly int[] _timers = [.. _upgrades.Select(static upgrade => upgrade.Timer)];

    private readonly UpgradeEntries _entries;

    internal TankUpgrades(int tankId, ProfileStore store)
    {
        TankId = tankId;
        _entries = new(store, UpgradeKeys.Vehicles, tankId, _levels, _boughtStages, _timers, logSuffix: $"  tankId: {tankId}");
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

    /// <summary>Finds an upgrade by its kind. Returns null for a kind that belongs to a weapon.</summary>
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
        var hasCompleted = Engine.TryComplete();
        hasCompleted |= Range.TryComplete();
        hasCompleted |= Shield.TryComplete();
        return hasCompleted;
    }

    internal void UpgradeFully()
    {
        foreach (var number in _mainLevels) _entries.SetLevel(number, UpgradePrices.MaxLevel);
    }

    internal static int SumLevels(int tankId, ProfileStore store) =>
        _mainLevels.Sum(number => UpgradeEntries.ReadLevel(store, UpgradeKeys.Vehicles, tankId, number));

    /// <summary>Profile keys that a backup includes for a vehicle, besides the key that says whether the player owns it.</summary>
    public static List<string> DaoUpgradesKeyList(int tankId)
    {
        var keys = UpgradeKeys.Vehicles;
        return
        [
            .. _upgrades.Select(upgrade => keys.Level[tankId, upgrade.Levels[0]]),
            VehicleKeys.GetCannonKey(tankId), VehicleKeys.GetLauncherKey(tankId),
            .. _timers.Select(number => keys.EndTime[tankId, number]), .. _boughtStages.Select(number => keys.BoughtStage[tankId, number]),
        ];
    }

    public void DeleteAllUpgrades()
    {
        _entries.Delete();
        MountedWeapons.Delete();
    }

    private static int[] GetRange(DaoKeyEnum first, DaoKeyEnum last) => [.. Enumerable.Range((int)first, last - first + 1)];

    private static UpgradeNumbers CreateNumbers(DaoKeyEnum timer, DaoKeyEnum boughtStage, DaoKeyEnum[] levels) =>
        new((int)timer, (int)boughtStage, Array.ConvertAll(levels, static level => (int)level));
}
