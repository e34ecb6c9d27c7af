using Key = Fenwaith.Game.TankUpgrades.DaoKeyEnum;

namespace Fenwaith.Game;

/// <summary>Other names for a vehicle's levels, prices and purchases.</summary>
public sealed partial class TankUpgrades
{
    public TankUpgrades(int tankId) : this(tankId, UserSettings.Instance.daoManager) { }

    public int WeaponPrimaryID { get => MountedWeapons.CannonId; set => MountedWeapons.CannonId = value; }
    public int WeaponSecondaryID { get => MountedWeapons.LauncherId; set => MountedWeapons.LauncherId = value; }

    // The main levels, which determine the vehicle's stats
    public int FirePowerLevel { get => this[Key.FirePower]; set => this[Key.FirePower] = value; }
    public int ProtectionLevel { get => this[Key.Protection]; set => this[Key.Protection] = value; }
    public int MobilityLevel { get => this[Key.Mobility]; set => this[Key.Mobility] = value; }
    public int ViewRangeLevel { get => this[Key.ViewRange]; set => this[Key.ViewRange] = value; }
    public int CrewLevel { get => this[Key.Crew]; set => this[Key.Crew] = value; }

    // Other levels that an upgrade raises
    public int ShieldLevel { get => this[Key.Shield]; set => this[Key.Shield] = value; }
    public int ShieldHPLevel { get => this[Key.ShieldHP]; set => this[Key.ShieldHP] = value; }
    public int ShieldRicochetLevel { get => this[Key.ShieldRicochet]; set => this[Key.ShieldRicochet] = value; }
    public int ShieldHitAbsorptionLevel { get => this[Key.ShieldHitAbsorption]; set => this[Key.ShieldHitAbsorption] = value; }
    public int EngineLevel { get => this[Key.Engine]; set => this[Key.Engine] = value; }
    public int EngineSpeedLevel { get => this[Key.EngineSpeed]; set => this[Key.EngineSpeed] = value; }
    public int EngineFlammabilityLevel { get => this[Key.EngineFlammability]; set => this[Key.EngineFlammability] = value; }
    public int EngineCannonTurretSpeedLevel { get => this[Key.EngineCannonTurretSpeed]; set => this[Key.EngineCannonTurretSpeed] = value; }
    public int RangeLevel { get => this[Key.Range]; set => this[Key.Range] = value; }
    public int RangeRangeLevel { get => this[Key.RangeRange]; set => this[Key.RangeRange] = value; }
    public int RangeZoomLevel { get => this[Key.RangeZoom]; set => this[Key.RangeZoom] = value; }
    private int this[Key level] { get => _entries.GetLevel((int)level); set => _entries.SetLevel((int)level, value); }

    public int ShieldMaxLevelelPurchased { get => Shield.BoughtStage; set => Shield.BoughtStage = value; }
    public int EngineMaxLevelelPurchased { get => Engine.BoughtStage; set => Engine.BoughtStage = value; }
    public int RangeMaxLevelelPurchased { get => Range.BoughtStage; set => Range.BoughtStage = value; }
    public bool IsUpgradePurchased(int index, TankUpgradeEnum upgrade) => Find(upgrade)?.BoughtStage >= index;
    public void PurchaseUpgrade(int index, TankUpgradeEnum upgrade) => Find(upgrade)?.BuyStage(index);

    public int LastShieldLevel { get => GetLastLevel(Key.Shield); set => SetLastLevel(Key.Shield, value); }
    public int LastEngineLevel { get => GetLastLevel(Key.Engine); set => SetLastLevel(Key.Engine, value); }
    public int LastRangeLevel { get => GetLastLevel(Key.Range); set => SetLastLevel(Key.Range, value); }
    private int GetLastLevel(Key timer) => _entries.GetLastLevel((int)timer);
    private void SetLastLevel(Key timer, int level) => _entries.SetLastLevel((int)timer, level);

    // End of the running upgrade, or the year 9999 if there is none
    public DateTime LastShieldUpgradeTime { get => Shield.EndTime ?? DateTime.MaxValue; set => Shield.EndTime = value; }
    public DateTime LastEngineUpgradeTime { get => Engine.EndTime ?? DateTime.MaxValue; set => Engine.EndTime = value; }
    public DateTime LastRangeUpgradeTime { get => Range.EndTime ?? DateTime.MaxValue; set => Range.EndTime = value; }

    public bool IsMaxFirePowerLevel => IsMaxLevel(Key.FirePower);
    public bool IsMaxProtectionLevel => IsMaxLevel(Key.Protection);
    public bool IsMaxMobilityLevel => IsMaxLevel(Key.Mobility);
    public bool IsMaxViewRangeLevel => IsMaxLevel(Key.ViewRange);
    public bool IsMaxCrewLevel => IsMaxLevel(Key.Crew);
    public bool IsMaxShieldLevel => IsMaxLevel(Key.Shield);
    public bool IsMaxEngineLevel => IsMaxLevel(Key.Engine);
    public bool IsMaxRangeLevel => IsMaxLevel(Key.Range);

    // Levels as fractions of the highest level, from 0 to 1
    public float NormalizedFirePowerLevel => GetFraction(Key.FirePower);
    public float NormalizedProtectionLevel => GetFraction(Key.Protection);
    public float NormalizedMobilityLevel => GetFraction(Key.Mobility);
    public float NormalizedViewRangeLevel => GetFraction(Key.ViewRange);
    public float NormalizedCrewLevel => GetFraction(Key.Crew);
    public float NormalizedShieldLevel => GetFraction(Key.Shield);
    public float NormalizedHP => GetFraction(Key.ShieldHP);
    public float NormalizedRicochet => GetFraction(Key.ShieldRicochet);
    public float NormalizedHitAbsorption => GetFraction(Key.ShieldHitAbsorption);
    public float NormalizedEngineLevel => GetFraction(Key.Engine);
    public float NormalizedSpeed => GetFraction(Key.EngineSpeed);
    public float NormalizedFlammability => GetFraction(Key.EngineFlammability);
    public float NormalizedTurretSpeed => GetFraction(Key.EngineCannonTurretSpeed);
    public float NormalizedRangeLevel => GetFraction(Key.Range);
    public float NormalizedRange => GetFraction(Key.RangeRange);
    public float NormalizedZoom => GetFraction(Key.RangeZoom);

    // Prices of the next levels in coins
    public int FirePowerCost => GetCost(TankUpgradeEnum.FirePower, FirePowerLevel);
    public int ProtectionCost => GetCost(TankUpgradeEnum.Protection, ProtectionLevel);
    public int MobilityCost => GetCost(TankUpgradeEnum.Mobility, MobilityLevel);
    public int ViewRangeCost => GetCost(TankUpgradeEnum.ViewRange, ViewRangeLevel);
    public int CrewCost => GetCost(TankUpgradeEnum.Crew, CrewLevel);
    public int ShieldCost => GetCost(TankUpgradeEnum.Shield, ProtectionLevel);
    public int EngineCost => GetCost(TankUpgradeEnum.Engine, MobilityLevel);
    public int RangeCost => GetCost(TankUpgradeEnum.Range, ViewRangeLevel);
    private bool IsMaxLevel(Key level) => this[level] >= UpgradePrices.MaxLevel;
    private float GetFraction(Key level) => UpgradePrices.GetProgress(this[level]);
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
    public int GetAllUpgrades() => TankUpgradeNumbers.MainLevels.Sum(_entries.GetLevel);
    public bool IsFullUpgrade() => TankUpgradeNumbers.MainLevels.All(number => _entries.GetLevel(number) >= UpgradePrices.MaxLevel);
    public int TotalPurchasedUpgrades => Shield.Level + Engine.Level + Range.Level;
    public float TotalUpgradesNormalized() => (NormalizedShieldLevel + NormalizedEngineLevel + NormalizedRangeLevel) / 3;
    public bool IsAtLeastMidUpgraded() => TotalUpgradesNormalized() >= 0.5f;
    public bool HasAnyDaoRecord() =>
        UserSettings.Instance.daoManager.IsSet(VehicleKeys.GetOwnedKey(TankId))
        || _entries.HasAnyStored();

    // The profile's keys
    public static List<string> DaoUpgradesKeyList(int tankId) => GetBackupKeys(tankId);
    public static string DaoTankPurchasedKey(int tankId) => VehicleKeys.GetOwnedKey(tankId);
    public static string daoUpgradePurchasedKey(int tankId, Key daoKey) => UpgradeKeys.Vehicles.BoughtStage[tankId, (int)daoKey];
    public static string daoLastUpgradeTimeKey(int tankId, Key daoKey) => UpgradeKeys.Vehicles.EndTime[tankId, (int)daoKey];
    public static string daoWeaponPrimaryKey(int tankId) => VehicleKeys.GetCannonKey(tankId);
    public static string daoWeaponSecondaryKey(int tankId) => VehicleKeys.GetLauncherKey(tankId);
}
