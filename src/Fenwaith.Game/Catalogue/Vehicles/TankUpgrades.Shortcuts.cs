using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Shortcuts to single values, prices and purchases.</summary>
public sealed partial class TankUpgrades
{
    public TankUpgrades(int tankId) : this(tankId, UserSettings.Instance.daoManager) { }

    public int WeaponPrimaryID { get => MountedWeapons.CannonId; set => MountedWeapons.CannonId = value; }
    public int WeaponSecondaryID { get => MountedWeapons.LauncherId; set => MountedWeapons.LauncherId = value; }

    // Levels within the three groups of upgrades: shield, engine and range
    public int ShieldLevel { get => GetLevel(DaoKeyEnum.Shield); set => SetLevel(DaoKeyEnum.Shield, value); }
    public int ShieldHPLevel { get => GetLevel(DaoKeyEnum.ShieldHP); set => SetLevel(DaoKeyEnum.ShieldHP, value); }
    public int ShieldRicochetLevel { get => GetLevel(DaoKeyEnum.ShieldRicochet); set => SetLevel(DaoKeyEnum.ShieldRicochet, value); }
    public int ShieldHitAbsorptionLevel
    {
        get => GetLevel(DaoKeyEnum.ShieldHitAbsorption);
        set => SetLevel(DaoKeyEnum.ShieldHitAbsorption, value);
    }
    public int EngineLevel { get => GetLevel(DaoKeyEnum.Engine); set => SetLevel(DaoKeyEnum.Engine, value); }
    public int EngineSpeedLevel { get => GetLevel(DaoKeyEnum.EngineSpeed); set => SetLevel(DaoKeyEnum.EngineSpeed, value); }
    public int EngineFlammabilityLevel
    {
        get => GetLevel(DaoKeyEnum.EngineFlammability);
        set => SetLevel(DaoKeyEnum.EngineFlammability, value);
    }
    public int EngineCannonTurretSpeedLevel
    {
        get => GetLevel(DaoKeyEnum.EngineCannonTurretSpeed);
        set => SetLevel(DaoKeyEnum.EngineCannonTurretSpeed, value);
    }
    public int RangeLevel { get => GetLevel(DaoKeyEnum.Range); set => SetLevel(DaoKeyEnum.Range, value); }
    public int RangeRangeLevel { get => GetLevel(DaoKeyEnum.RangeRange); set => SetLevel(DaoKeyEnum.RangeRange, value); }
    public int RangeZoomLevel { get => GetLevel(DaoKeyEnum.RangeZoom); set => SetLevel(DaoKeyEnum.RangeZoom, value); }

    // Number of parts that the player has bought in each group of upgrades
    public int ShieldMaxLevelelPurchased
    {
        get => GetPartCount(DaoKeyEnum.ShieldMaxPurchased);
        set => SetPartCount(DaoKeyEnum.ShieldMaxPurchased, value);
    }
    public int EngineMaxLevelelPurchased
    {
        get => GetPartCount(DaoKeyEnum.EngineMaxPurchased);
        set => SetPartCount(DaoKeyEnum.EngineMaxPurchased, value);
    }
    public int RangeMaxLevelelPurchased
    {
        get => GetPartCount(DaoKeyEnum.RangeMaxPurchased);
        set => SetPartCount(DaoKeyEnum.RangeMaxPurchased, value);
    }

    public int LastShieldLevel { get => GetLastLevel(DaoKeyEnum.Shield); set => SetLastLevel(DaoKeyEnum.Shield, value); }
    public int LastEngineLevel { get => GetLastLevel(DaoKeyEnum.Engine); set => SetLastLevel(DaoKeyEnum.Engine, value); }
    public int LastRangeLevel { get => GetLastLevel(DaoKeyEnum.Range); set => SetLastLevel(DaoKeyEnum.Range, value); }

    // End time of the running upgrade. In the year 9999 if no upgrade is running.
    public DateTime LastShieldUpgradeTime { get => GetEndTime(DaoKeyEnum.Shield); set => SetEndTime(DaoKeyEnum.Shield, value); }
    public DateTime LastEngineUpgradeTime { get => GetEndTime(DaoKeyEnum.Engine); set => SetEndTime(DaoKeyEnum.Engine, value); }
    public DateTime LastRangeUpgradeTime { get => GetEndTime(DaoKeyEnum.Range); set => SetEndTime(DaoKeyEnum.Range, value); }

    public bool IsMaxFirePowerLevel => IsMaxLevel(DaoKeyEnum.FirePower);
    public bool IsMaxProtectionLevel => IsMaxLevel(DaoKeyEnum.Protection);
    public bool IsMaxMobilityLevel => IsMaxLevel(DaoKeyEnum.Mobility);
    public bool IsMaxViewRangeLevel => IsMaxLevel(DaoKeyEnum.ViewRange);
    public bool IsMaxCrewLevel => IsMaxLevel(DaoKeyEnum.Crew);
    public bool IsMaxShieldLevel => IsMaxLevel(DaoKeyEnum.Shield);
    public bool IsMaxEngineLevel => IsMaxLevel(DaoKeyEnum.Engine);
    public bool IsMaxRangeLevel => IsMaxLevel(DaoKeyEnum.Range);

    // Levels as fractions of the highest level, from 0 to 1
    public float NormalizedFirePowerLevel => GetNormalizedLevel(DaoKeyEnum.FirePower);
    public float NormalizedProtectionLevel => GetNormalizedLevel(DaoKeyEnum.Protection);
    public float NormalizedMobilityLevel => GetNormalizedLevel(DaoKeyEnum.Mobility);
    public float NormalizedViewRangeLevel => GetNormalizedLevel(DaoKeyEnum.ViewRange);
    public float NormalizedCrewLevel => GetNormalizedLevel(DaoKeyEnum.Crew);
    public float NormalizedShieldLevel => GetNormalizedLevel(DaoKeyEnum.Shield);
    public float NormalizedHP => GetNormalizedLevel(DaoKeyEnum.ShieldHP);
    public float NormalizedRicochet => GetNormalizedLevel(DaoKeyEnum.ShieldRicochet);
    public float NormalizedHitAbsorption => GetNormalizedLevel(DaoKeyEnum.ShieldHitAbsorption);
    public float NormalizedEngineLevel => GetNormalizedLevel(DaoKeyEnum.Engine);
    public float NormalizedSpeed => GetNormalizedLevel(DaoKeyEnum.EngineSpeed);
    public float NormalizedFlammability => GetNormalizedLevel(DaoKeyEnum.EngineFlammability);
    public float NormalizedTurretSpeed => GetNormalizedLevel(DaoKeyEnum.EngineCannonTurretSpeed);
    public float NormalizedRangeLevel => GetNormalizedLevel(DaoKeyEnum.Range);
    public float NormalizedRange => GetNormalizedLevel(DaoKeyEnum.RangeRange);
    public float NormalizedZoom => GetNormalizedLevel(DaoKeyEnum.RangeZoom);

    // Prices of the next levels in coins
    public int FirePowerCost => GetCost(TankUpgradeEnum.FirePower, FirePowerLevel);
    public int ProtectionCost => GetCost(TankUpgradeEnum.Protection, ProtectionLevel);
    public int MobilityCost => GetCost(TankUpgradeEnum.Mobility, MobilityLevel);
    public int ViewRangeCost => GetCost(TankUpgradeEnum.ViewRange, ViewRangeLevel);
    public int CrewCost => GetCost(TankUpgradeEnum.Crew, CrewLevel);
    public int ShieldCost => GetCost(TankUpgradeEnum.Shield, ProtectionLevel);
    public int EngineCost => GetCost(TankUpgradeEnum.Engine, MobilityLevel);
    public int RangeCost => GetCost(TankUpgradeEnum.Range, ViewRangeLevel);
    private int GetCost(TankUpgradeEnum upgrade, int level) => new TankUpgradeManager(tankId).GetPrice(upgrade, level);
    public int GetItemPrice(TankUpgradeEnum upgrade, int max_count, int index, int tankId) => FindGroup(upgrade) == null
        ? PriceRounding.RoundPrice(0)
        : new TankUpgradeManager(tankId).GetItemPrice(upgrade, GetLevel(upgrade));

    // The vehicle itself
    public int TankPriceCoins => VehiclePrices.GetPrice(Tanks.GetTier(tankId));
    public bool IsTankPurchasable() => true;
    public bool IsTankPurchased() => IsTankPurchased(tankId);
    public static bool IsTankPurchased(int tankId) => UserSettings.Instance.OwnedVehicles.Contains(tankId);
    public void PurchaseTank() => UserSettings.Instance.OwnedVehicles.Add(this);
    public void PurchaseTestTank() => UserSettings.Instance.OwnedVehicles.MarkAsOwned(tankId);
    public void DeleteTankPurchase() => UserSettings.Instance.OwnedVehicles.Remove(tankId);

    // Totals
    public int TotalPossibleUpgrades => TankUpgradeManager.TotalPossibleUpgrades;
    public static int GetAllUpgrades(int tankId) => SumLevels(tankId, UserSettings.Instance.daoManager);
    public int GetAllUpgrades() => _mainLevels.Sum(GetLevel);
    public bool IsFullUpgrade() => _mainLevels.All(IsMaxLevel);
    public float TotalUpgradesNormalized() => (NormalizedShieldLevel + NormalizedEngineLevel + NormalizedRangeLevel) / 3;
    public bool IsAtLeastMidUpgraded() => TotalUpgradesNormalized() >= 0.5f;
    public bool HasAnyDaoRecord() => Store.IsSet(VehicleKeys.GetOwnedKey(tankId)) || HasAnyKey();

    // The profile's keys
    public static string DaoTankPurchasedKey(int tankId) => VehicleKeys.GetOwnedKey(tankId);
    public static string daoUpgradePurchasedKey(int tankId, DaoKeyEnum daoKey) => _keyBuilder.GetKeys(tankId).PartCount(daoKey);
    public static string daoLastUpgradeTimeKey(int tankId, DaoKeyEnum daoKey) => _keyBuilder.GetKeys(tankId).EndTime(daoKey);
    public static string daoWeaponPrimaryKey(int tankId) => VehicleKeys.GetCannonKey(tankId);
    public static string daoWeaponSecondaryKey(int tankId) => VehicleKeys.GetLauncherKey(tankId);
}
