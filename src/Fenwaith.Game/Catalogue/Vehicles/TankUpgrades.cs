using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The player's upgrades of one vehicle.</summary>
public sealed partial class TankUpgrades : UpgradeRecord<TankUpgrades.DaoKeyEnum>
{
    /// <summary>Numbers that identify values in the profile's keys. Never change one.</summary>
    public enum DaoKeyEnum
    {
        FirePower, Protection, Mobility, ViewRange, Crew,
        Shield = 14, ShieldHP, ShieldRicochet, ShieldHitAbsorption,
        Engine, EngineSpeed, EngineFlammability, EngineCannonTurretSpeed,
        Range, RangeRange, RangeZoom,
        ShieldMaxPurchased, EngineMaxPurchased, RangeMaxPurchased, weaponId,
    }

    private static readonly UpgradeKeys<DaoKeyEnum>.KeyBuilder _keyBuilder =
        new(VehicleKeys.GetLevelKey, VehicleKeys.GetPartsKey, VehicleKeys.GetLastLevelKey, VehicleKeys.GetEndTimeKey);

    private static readonly DaoKeyEnum[] _mainLevels =
        [DaoKeyEnum.FirePower, DaoKeyEnum.Protection, DaoKeyEnum.Mobility, DaoKeyEnum.ViewRange, DaoKeyEnum.Crew];

    private static readonly UpgradeGroup
        _shieldGroup = new(DaoKeyEnum.Shield, DaoKeyEnum.ShieldMaxPurchased,
            DaoKeyEnum.Protection, DaoKeyEnum.ShieldHitAbsorption, DaoKeyEnum.ShieldHP, DaoKeyEnum.ShieldRicochet),
        _engineGroup = new(DaoKeyEnum.Engine, DaoKeyEnum.EngineMaxPurchased,
            DaoKeyEnum.Mobility, DaoKeyEnum.EngineSpeed, DaoKeyEnum.EngineFlammability, DaoKeyEnum.EngineCannonTurretSpeed),
        _rangeGroup = new(DaoKeyEnum.Range, DaoKeyEnum.RangeMaxPurchased,
            DaoKeyEnum.ViewRange, DaoKeyEnum.RangeRange, DaoKeyEnum.RangeZoom);

    private static readonly ValueKinds _values = new(
        Levels:
        [
            DaoKeyEnum.Shield, DaoKeyEnum.ShieldHP, DaoKeyEnum.ShieldRicochet, DaoKeyEnum.ShieldHitAbsorption,
            DaoKeyEnum.Engine, DaoKeyEnum.EngineSpeed, DaoKeyEnum.EngineFlammability, DaoKeyEnum.EngineCannonTurretSpeed,
            DaoKeyEnum.Range, DaoKeyEnum.RangeRange, DaoKeyEnum.RangeZoom, .. _mainLevels,
        ],
        PartCounts: [DaoKeyEnum.ShieldMaxPurchased, DaoKeyEnum.EngineMaxPurchased, DaoKeyEnum.RangeMaxPurchased],
        Timers: [DaoKeyEnum.Shield, DaoKeyEnum.Engine, DaoKeyEnum.Range]);

    internal TankUpgrades(int tankId, DaoManagerEncrypted store) : base(store, _keyBuilder.GetKeys(tankId), _values, $"  tankId: {tankId}")
    {
        this.tankId = tankId;
        MountedWeapons = new(store, tankId);
    }

    public int tankId { get; }
    public MountedWeapons MountedWeapons { get; }

    // ---- levels ----

    // The main levels, which determine the vehicle's values
    public int FirePowerLevel { get => GetLevel(DaoKeyEnum.FirePower); set => SetLevel(DaoKeyEnum.FirePower, value); }
    public int ProtectionLevel { get => GetLevel(DaoKeyEnum.Protection); set => SetLevel(DaoKeyEnum.Protection, value); }
    public int MobilityLevel { get => GetLevel(DaoKeyEnum.Mobility); set => SetLevel(DaoKeyEnum.Mobility, value); }
    public int ViewRangeLevel { get => GetLevel(DaoKeyEnum.ViewRange); set => SetLevel(DaoKeyEnum.ViewRange, value); }
    public int CrewLevel { get => GetLevel(DaoKeyEnum.Crew); set => SetLevel(DaoKeyEnum.Crew, value); }

    public int TotalPurchasedUpgrades => ProtectionLevel + MobilityLevel + ViewRangeLevel;

    /// <summary>Raises all main levels to the maximum.</summary>
    internal void UpgradeFully()
    {
        foreach (var level in _mainLevels) SetLevel(level, UpgradePrices.MaxLevel);
    }

    /// <summary>Sum of a vehicle's main levels in the profile.</summary>
    internal static int SumLevels(int tankId, DaoManagerEncrypted store) =>
        _mainLevels.Sum(level => ReadLevel(store, _keyBuilder.GetKeys(tankId), level));

    // ---- upgrades, each of which consists of parts and raises several levels ----

    private static UpgradeGroup? FindGroup(TankUpgradeEnum upgrade) => upgrade switch
    {
        TankUpgradeEnum.Shield => _shieldGroup,
        TankUpgradeEnum.Engine => _engineGroup,
        TankUpgradeEnum.Range => _rangeGroup,
        _ => null,
    };

    /// <summary>Level of an upgrade. 0 for a kind that belongs to a weapon.</summary>
    public int GetLevel(TankUpgradeEnum upgrade) => FindGroup(upgrade) is { } group ? GetLevel(group.MainLevel) : 0;

    /// <summary>End time of the running upgrade. In the year 9999 if no upgrade of this kind is running.</summary>
    public DateTime GetEndTime(TankUpgradeEnum upgrade) => FindGroup(upgrade) is { } group ? GetEndTime(group.Timer) : DateTime.MaxValue;

    public void SetEndTime(TankUpgradeEnum upgrade, DateTime endTime)
    {
        if (FindGroup(upgrade) is { } group) SetEndTime(group.Timer, endTime);
    }

    /// <summary>Number of parts that the player has bought.</summary>
    public int GetPartCount(TankUpgradeEnum upgrade) => FindGroup(upgrade) is { } group ? GetPartCount(group.PartCount) : 0;

    /// <summary>Marks a part of an upgrade as bought, together with all parts before it.</summary>
    public void PurchaseUpgrade(int index, TankUpgradeEnum upgrade)
    {
        if (FindGroup(upgrade) is { } group) SetPartCount(group.PartCount, Math.Max(index, GetPartCount(group.PartCount)));
    }

    public bool IsUpgradePurchased(int index, TankUpgradeEnum upgrade) => FindGroup(upgrade) != null && GetPartCount(upgrade) >= index;

    /// <summary>Finishes all upgrades whose time is up.</summary>
    /// <returns>Whether any upgrade was finished.</returns>
    public bool CompleteUpgrades()
    {
        var isEngineCompleted = CompleteUpgrade(TankUpgradeEnum.Engine);
        var isRangeCompleted = CompleteUpgrade(TankUpgradeEnum.Range);
        var isShieldCompleted = CompleteUpgrade(TankUpgradeEnum.Shield);
        return isEngineCompleted || isRangeCompleted || isShieldCompleted;
    }

    /// <summary>Finishes an upgrade if its time is up.</summary>
    public bool CompleteUpgrade(TankUpgradeEnum upgrade) =>
        FindGroup(upgrade) is { } group && TryCompleteUpgrade(group.Timer, group.Levels);

    // ---- the stored record ----

    /// <summary>Profile keys that a backup includes for a vehicle, besides the key that says whether the player owns it.</summary>
    public static List<string> DaoUpgradesKeyList(int tankId)
    {
        var keys = _keyBuilder.GetKeys(tankId);
        return
        [
            keys.Level(DaoKeyEnum.Protection), keys.Level(DaoKeyEnum.Mobility), keys.Level(DaoKeyEnum.ViewRange),
            VehicleKeys.GetCannonKey(tankId), VehicleKeys.GetLauncherKey(tankId),
            .. _values.Timers.Select(keys.EndTime), .. _values.PartCounts.Select(keys.PartCount),
        ];
    }

    public void DeleteAllUpgrades()
    {
        DeleteKeys();
        MountedWeapons.Delete();
    }

    /// <summary>The values that belong to an upgrade of the vehicle.</summary>
    /// <param name="Timer">The value that has the end time of the running upgrade.</param>
    /// <param name="PartCount">The value that counts the bought parts.</param>
    /// <param name="Levels">The levels that an upgrade raises. The first one determines the vehicle's values and the price.</param>
    private sealed record UpgradeGroup(DaoKeyEnum Timer, DaoKeyEnum PartCount, params DaoKeyEnum[] Levels)
    {
        public DaoKeyEnum MainLevel => Levels[0];
    }
}
