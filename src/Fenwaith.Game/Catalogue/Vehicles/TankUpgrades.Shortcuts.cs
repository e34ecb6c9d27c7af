using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Other names for a vehicle's levels, prices and purchases.</summary>
public sealed partial class TankUpgrades
{
    public TankUpgrades(int tankId) : this(tankId, UserSettings.Instance.daoManager) { }

    public int WeaponPrimaryID { get => MountedWeapons.CannonId; set => MountedWeapons.CannonId = value; }
    public int WeaponSecondaryID { get => MountedWeapons.LauncherId; set => MountedWeapons.LauncherId = value; }

    // The main levels, which determine the vehicle's stats
    public int FirePowerLevel { get => GetLevel(DaoKeyEnum.FirePower); set => SetLevel(DaoKeyEnum.FirePower, value); }
    public int ProtectionLevel { get => GetLevel(DaoKeyEnum.Protection); set => SetLevel(DaoKeyEnum.Protection, value); }
    public int MobilityLevel { get => GetLevel(DaoKeyEnum.Mobility); set => SetLevel(DaoKeyEnum.Mobility, value); }
    public int ViewRangeLevel { get => GetLevel(DaoKeyEnum.ViewRange); set => SetLevel(DaoKeyEnum.ViewRange, value); }
    public int CrewLevel { get => GetLevel(DaoKeyEnum.Crew); set => SetLevel(DaoKeyEnum.Crew, value); }

    // Other levels that an upgrade raises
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
    private int GetLevel(DaoKeyEnum level) => _entries.GetLevel((int)level);
    private void SetLevel(DaoKeyEnum level, int value) => _entries.SetLevel((int)level, value);

    public int ShieldMaxLevelelPurchased { get => Shield.BoughtStage; set => Shield.BoughtStage = value; }
    public int EngineMaxLevelelPurchased { get => Engine.BoughtStage; set => Engine.BoughtStage = value; }
    public int RangeMaxLevelelPurchased { get => Range.BoughtStage; set => Range.BoughtStage = value; }
    public bool IsUpgradePurchased(int index, TankUpgradeEnum upgrade) => Find(upgrade)?.BoughtStage >= index;
    public void PurchaseUpgrade(int index, TankUpgradeEnum upgrade) => Find(upgrade)?.BuyStage(index);

    public int LastShieldLevel { get => GetLastLevel(DaoKeyEnum.Shield); set => SetLastLevel(DaoKeyEnum.Shield, value); }
    public int LastEngineLevel { get => GetLastLevel(DaoKeyEnum.Engine); set => SetLastLevel(DaoKeyEnum.Engine, value); }
    public int LastRangeLevel { get => GetLastLevel(DaoKeyEnum.Range); set => SetLastLevel(DaoKeyEnum.Range, value); }
    private int GetLastLevel(DaoKeyEnum timer) => _entries.GetLastLevel((int)timer);
    private void SetLastLevel(DaoKeyEnum timer, int level) => _entries.SetLastLevel((int)timer, level);

    // End of the running upgrade, or the year 9999 if there is none
    public DateTime LastShieldUpgradeTime { get => Shield.EndTime ?? DateTime.MaxValue; set => Shield.EndTime = value; }
    public DateTime LastEngineUpgradeTime { get => Engine.EndTime ?? DateTime.MaxValue; set => Engine.EndTime = value; }
    public DateTime LastRangeUpgradeTime { get => Range.EndTime ?? DateTime.MaxValue; set => Range.EndTime = value; }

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
    private bool IsMaxLevel(DaoKeyEnum level) => GetLevel(level) >= UpgradePrices.MaxLevel;
    private float GetNormalizedLevel(DaoKeyEnum level) => UpgradePrices.GetProgress(GetLevel(level));
    private int GetCost(TankUpgradeEnum upgrade, int level) => new TankUpgradeManager(TankId).GetPrice(upgrade, level);
    public int GetItemPrice(TankUpgradeEnum upgrade, int max_count, int index, int tankId) => Find(upgrade) is { } timedUpgrade
        ? new TankUpgradeManager(tankId).GetItemPrice(upgrade, timedUpgrade.Level)
        : PriceRounding.RoundPrice(0);

    // The vehicle itself
    public int tankId => TankId;
    public int TankPriceCoins => VehiclePrices.GetPrice(Tanks.GetTier(TankId));
    public bool IsTankPurchasable() => true;
    public bool IsTankPurchased() => IsTankPurchased(TankId);
    public static bool IsTankPurchased(int tankId) => UserSettings.Instance.OwnedVehicles.Contains(tankId);
    public void PurchaseTank() => UserSettings.Instance.OwnedVehicles.Add(this);
    public void PurchaseTestTank() => UserSettings.Instance.OwnedVehicles.MarkAsOwned(TankId);
    public void DeleteTankPurchase() => UserSettings.Instance.OwnedVehicles.Remove(TankId);

    // Totals
    public int TotalPossibleUpgrades => TankUpgradeManager.TotalPossibleUpgrades;
    public static int GetAllUpgrades(int tankId) => SumLevels(tankId, UserSettings.Instance.daoManager);
    public int GetAllUpgrades() => _mainLevels.Sum(_entries.GetLevel);
    public bool IsFullUpgrade() => _mainLevels.All(number => _entries.GetLevel(number) >= UpgradePrices.MaxLevel);
    public int TotalPurchasedUpgrades => Shield.Level + Engine.Level + Range.Level;
    public float TotalUpgradesNormalized() => (NormalizedShieldLevel + NormalizedEngineLevel + NormalizedRangeLevel) / 3;
    public bool IsAtLeastMidUpgraded() => TotalUpgradesNormalized() >= 0.5f;
    public bool HasAnyDaoRecord() =>
        UserSettings.Instance.daoManager.IsSet(VehicleKeys.GetOwnedKey(TankId))
        || _entries.HasAnyStored();

    // The profile's keys
    public static string DaoTankPurchasedKey(int tankId) => VehicleKeys.GetOwnedKey(tankId);
    public static string daoUpgradePurchasedKey(int tankId, DaoKeyEnum daoKey) => UpgradeKeys.Vehicles.BoughtStage[tankId, (int)daoKey];
    public static string daoLastUpgradeTimeKey(int tankId, DaoKeyEnum daoKey) => UpgradeKeys.Vehicles.EndTime[tankId, (int)daoKey];
    public static string daoWeaponPrimaryKey(int tankId) => VehicleKeys.GetCannonKey(tankId);
    public static string daoWeaponSecondaryKey(int tankId) => VehicleKeys.GetLauncherKey(tankId);
}
