using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The player's upgrades of one vehicle. See TankUpgrades.Purchase.cs for buying the vehicle.</summary>
public sealed partial class TankUpgrades : UpgradeRecord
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

    private const int NoWeaponId = -1;

    private static readonly UpgradeKeys.KeyBuilder _keyBuilder =
        new(VehicleKeys.GetLevelKey, VehicleKeys.GetPartsKey, VehicleKeys.GetLastLevelKey, VehicleKeys.GetEndTimeKey);

    private static readonly int[] _levelKeyNumbers = [14, 15, 16, 17, 18, 19, 20, 21, 22, 23, 24, 0, 1, 2, 3, 4];
    private static readonly int[] _itemKeyNumbers = [25, 26, 27], _groupKeyNumbers = [14, 18, 22];
    private static readonly int[] _backedUpLevels = [1, 2, 3];

    private int _primaryWeaponId, _secondaryWeaponId;

    public TankUpgrades(int tankId) : base(Keys(tankId), _levelKeyNumbers, _itemKeyNumbers, _groupKeyNumbers, $"  tankId: {tankId}")
    {
        this.tankId = tankId;
        WeaponPrimaryID = Store.ReadInt(daoWeaponPrimaryKey(tankId), NoWeaponId);
        WeaponSecondaryID = Store.ReadInt(daoWeaponSecondaryKey(tankId), NoWeaponId);
    }

    public int tankId { get; }

    private int Tier => TankManager.Instance.ResolveTierById(tankId);

    // The main levels, which determine the vehicle's values
    public int FirePowerLevel { get => Level(0); set => SetLevel(0, value); }
    public int ProtectionLevel { get => Level(1); set => SetLevel(1, value); }
    public int MobilityLevel { get => Level(2); set => SetLevel(2, value); }
    public int ViewRangeLevel { get => Level(3); set => SetLevel(3, value); }
    public int CrewLevel { get => Level(4); set => SetLevel(4, value); }

    // Levels within the three groups of upgrades: shield, engine and range
    public int ShieldLevel { get => Level(14); set => SetLevel(14, value); }
    public int ShieldHPLevel { get => Level(15); set => SetLevel(15, value); }
    public int ShieldRicochetLevel { get => Level(16); set => SetLevel(16, value); }
    public int ShieldHitAbsorptionLevel { get => Level(17); set => SetLevel(17, value); }
    public int EngineLevel { get => Level(18); set => SetLevel(18, value); }
    public int EngineSpeedLevel { get => Level(19); set => SetLevel(19, value); }
    public int EngineFlammabilityLevel { get => Level(20); set => SetLevel(20, value); }
    public int EngineCannonTurretSpeedLevel { get => Level(21); set => SetLevel(21, value); }
    public int RangeLevel { get => Level(22); set => SetLevel(22, value); }
    public int RangeRangeLevel { get => Level(23); set => SetLevel(23, value); }
    public int RangeZoomLevel { get => Level(24); set => SetLevel(24, value); }

    // Number of parts that the player has bought in each group of upgrades
    public int ShieldMaxLevelelPurchased { get => Item(25); set => SetItem(25, value); }
    public int EngineMaxLevelelPurchased { get => Item(26); set => SetItem(26, value); }
    public int RangeMaxLevelelPurchased { get => Item(27); set => SetItem(27, value); }

    public int LastShieldLevel { get => GetLastLevel(14); set => SetLastLevel(14, value); }
    public int LastEngineLevel { get => GetLastLevel(18); set => SetLastLevel(18, value); }
    public int LastRangeLevel { get => GetLastLevel(22); set => SetLastLevel(22, value); }

    /// <summary>End time of the running upgrade. In the year 9999 if no upgrade is running.</summary>
    public DateTime LastShieldUpgradeTime { get => GetEndTime(14); set => SetEndTime(14, value); }
    public DateTime LastEngineUpgradeTime { get => GetEndTime(18); set => SetEndTime(18, value); }
    public DateTime LastRangeUpgradeTime { get => GetEndTime(22); set => SetEndTime(22, value); }

    public bool IsMaxFirePowerLevel => IsMaxLevel(0);
    public bool IsMaxProtectionLevel => IsMaxLevel(1);
    public bool IsMaxMobilityLevel => IsMaxLevel(2);
    public bool IsMaxViewRangeLevel => IsMaxLevel(3);
    public bool IsMaxCrewLevel => IsMaxLevel(4);
    public bool IsMaxShieldLevel => IsMaxLevel(14);
    public bool IsMaxEngineLevel => IsMaxLevel(18);
    public bool IsMaxRangeLevel => IsMaxLevel(22);

    public float NormalizedFirePowerLevel => GetNormalizedLevel(0);
    public float NormalizedProtectionLevel => GetNormalizedLevel(1);
    public float NormalizedMobilityLevel => GetNormalizedLevel(2);
    public float NormalizedViewRangeLevel => GetNormalizedLevel(3);
    public float NormalizedCrewLevel => GetNormalizedLevel(4);
    public float NormalizedShieldLevel => GetNormalizedLevel(14);
    public float NormalizedHP => GetNormalizedLevel(15);
    public float NormalizedRicochet => GetNormalizedLevel(16);
    public float NormalizedHitAbsorption => GetNormalizedLevel(17);
    public float NormalizedEngineLevel => GetNormalizedLevel(18);
    public float NormalizedSpeed => GetNormalizedLevel(19);
    public float NormalizedFlammability => GetNormalizedLevel(20);
    public float NormalizedTurretSpeed => GetNormalizedLevel(21);
    public float NormalizedRangeLevel => GetNormalizedLevel(22);
    public float NormalizedRange => GetNormalizedLevel(23);
    public float NormalizedZoom => GetNormalizedLevel(24);

    public int TotalPurchasedUpgrades => ProtectionLevel + MobilityLevel + ViewRangeLevel;
    public int TotalPossibleUpgrades => TankUpgradeManager.TotalPossibleUpgrades;

    public int TankPriceCoins => TankManager.Instance.GetTankPriceByTier(Tier);
    public int FirePowerCost => GetCost(TankUpgradeEnum.FirePower, FirePowerLevel);
    public int ProtectionCost => GetCost(TankUpgradeEnum.Protection, ProtectionLevel);
    public int MobilityCost => GetCost(TankUpgradeEnum.Mobility, MobilityLevel);
    public int ViewRangeCost => GetCost(TankUpgradeEnum.ViewRange, ViewRangeLevel);
    public int CrewCost => GetCost(TankUpgradeEnum.Crew, CrewLevel);
    public int ShieldCost => GetCost(TankUpgradeEnum.Shield, ProtectionLevel);
    public int EngineCost => GetCost(TankUpgradeEnum.Engine, MobilityLevel);
    public int RangeCost => GetCost(TankUpgradeEnum.Range, ViewRangeLevel);

    private int GetCost(TankUpgradeEnum upgrade, int level) => new TankUpgradeManager(tankId).GetPrice(upgrade, level);

    /// <summary>Price in coins for a single part of an upgrade.</summary>
    public int GetItemPrice(TankUpgradeEnum upgrade, int max_count, int index, int tankId) => upgrade switch
    {
        TankUpgradeEnum.Shield => new TankUpgradeManager(tankId).GetItemPrice(upgrade, ProtectionLevel),
        TankUpgradeEnum.Engine => new TankUpgradeManager(tankId).GetItemPrice(upgrade, MobilityLevel),
        TankUpgradeEnum.Range => new TankUpgradeManager(tankId).GetItemPrice(upgrade, ViewRangeLevel),
        _ => StaticIdentifiers.RoundPrice(0),
    };

    public int GetAllUpgrades() => FirePowerLevel + ProtectionLevel + MobilityLevel + ViewRangeLevel + CrewLevel;

    /// <summary>Sum of a vehicle's main levels, read from the profile.</summary>
    public static int GetAllUpgrades(int tankId) => Enumerable.Range(0, 5).Sum(keyNumber => ReadLevel(Keys(tankId), keyNumber));

    public bool IsFullUpgrade() =>
        IsMaxCrewLevel && IsMaxFirePowerLevel && IsMaxMobilityLevel && IsMaxProtectionLevel && IsMaxViewRangeLevel;

    public float TotalUpgradesNormalized() => (NormalizedShieldLevel + NormalizedEngineLevel + NormalizedRangeLevel) / 3;
    public bool IsAtLeastMidUpgraded() => TotalUpgradesNormalized() >= 0.5f;
    public bool HasAnyDaoRecord() => Store.IsSet(DaoTankPurchasedKey(tankId)) || HasAnyKey();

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
    public bool CompleteUpgrade(TankUpgradeEnum upgrade) => upgrade switch
    {
        TankUpgradeEnum.Engine => TryCompleteUpgrade(18, 2, 19, 20, 21),
        TankUpgradeEnum.Range => TryCompleteUpgrade(22, 3, 23, 24),
        TankUpgradeEnum.Shield => TryCompleteUpgrade(14, 1, 17, 15, 16),
        _ => false,
    };

    public static string DaoTankPurchasedKey(int tankId) => VehicleKeys.GetOwnedKey(tankId);
    public static string daoUpgradePurchasedKey(int tankId, DaoKeyEnum daoKey) => Keys(tankId).Item((int)daoKey);
    public static string daoLastUpgradeTimeKey(int tankId, DaoKeyEnum daoKey) => Keys(tankId).EndTime((int)daoKey);
    public static string daoWeaponPrimaryKey(int tankId) => VehicleKeys.GetCannonKey(tankId);
    public static string daoWeaponSecondaryKey(int tankId) => VehicleKeys.GetLauncherKey(tankId);

    /// <summary>Profile keys that a backup includes for a vehicle, besides the key that says whether the player owns it.</summary>
    public static List<string> DaoUpgradesKeyList(int tankId)
    {
        var keys = Keys(tankId);
        return
        [
            .. _backedUpLevels.Select(keys.Level), daoWeaponPrimaryKey(tankId), daoWeaponSecondaryKey(tankId),
            .. _groupKeyNumbers.Select(keys.EndTime), .. _itemKeyNumbers.Select(keys.Item),
        ];
    }

    private static UpgradeKeys Keys(int tankId) => _keyBuilder.GetKeys(tankId);
}
