using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Shortcuts to single values, prices and purchases.</summary>
public sealed partial class WeaponUpgrades
{
    public WeaponUpgrades(int weaponId) : this(weaponId, UserSettings.Instance.daoManager) { }

    // Levels that an upgrade raises together with the main level, and the unused level of rockets
    public int WeaponDamagePerHitLevel { get => GetLevel(DaoKeyEnum.WeaponDamagePerHit); set => SetLevel(DaoKeyEnum.WeaponDamagePerHit, value); }
    public int WeaponFireRateLevel { get => GetLevel(DaoKeyEnum.WeaponFireRate); set => SetLevel(DaoKeyEnum.WeaponFireRate, value); }
    public int WeaponAccuracyLevel { get => GetLevel(DaoKeyEnum.WeaponAccuracy); set => SetLevel(DaoKeyEnum.WeaponAccuracy, value); }
    public int ReloadTimeLevel { get => GetLevel(DaoKeyEnum.ReloadTime); set => SetLevel(DaoKeyEnum.ReloadTime, value); }
    public int CapacityLevel { get => GetLevel(DaoKeyEnum.Capacity); set => SetLevel(DaoKeyEnum.Capacity, value); }
    public int MissileLevel { get => GetLevel(DaoKeyEnum.Missile); set => SetLevel(DaoKeyEnum.Missile, value); }
    public int LastWeaponLevel { get => GetLastLevel(DaoKeyEnum.Weapon); set => SetLastLevel(DaoKeyEnum.Weapon, value); }
    public int LastMissileLevel { get => GetLastLevel(DaoKeyEnum.Missile); set => SetLastLevel(DaoKeyEnum.Missile, value); }
    public DateTime LastMissilesUpgradeTime { get => GetEndTime(DaoKeyEnum.Missile); set => SetEndTime(DaoKeyEnum.Missile, value); }

    public bool IsMaxWeaponLevel => IsMaxLevel(DaoKeyEnum.Weapon);
    public bool IsMaxMissileLevel => IsMaxLevel(DaoKeyEnum.Missile);
    public float NormalizedWeaponLevel => GetNormalizedLevel(DaoKeyEnum.Weapon);
    public float NormalizedWeaponDamagePerHit => GetNormalizedLevel(DaoKeyEnum.WeaponDamagePerHit);
    public float NormalizedWeaponFireRate => GetNormalizedLevel(DaoKeyEnum.WeaponFireRate);
    public float NormalizedWeaponAccuracy => GetNormalizedLevel(DaoKeyEnum.WeaponAccuracy);
    public float NormalizedMissilesLevel => GetNormalizedLevel(DaoKeyEnum.Missile);
    public float NormalizedReloadTime => GetNormalizedLevel(DaoKeyEnum.ReloadTime);
    public float NormalizedCapacity => GetNormalizedLevel(DaoKeyEnum.Capacity);

    // Totals
    public int TotalPurchasedUpgrades => WeaponLevel + MissileLevel;
    public int TotalPossibleUpgrades => WeaponUpgradeManager.TotalPossibleUpgrades;
    public static int GetAllUpgrades(int weaponId) => SumLevels(weaponId, UserSettings.Instance.daoManager);
    public int GetAllUpgrades() => TotalPurchasedUpgrades;
    public bool IsFullUpgrade() => IsMaxWeaponLevel || IsMaxMissileLevel;
    public float TotalUpgradesNormalized() => NormalizedWeaponLevel;
    public bool IsAtLeastMidUpgraded() => NormalizedWeaponLevel >= 0.5f;
    public bool HasAnyDaoRecord() => Store.IsSet(WeaponKeys.GetOwnedKey(weaponId)) || HasAnyKey();

    // Prices in coins, and the weapon itself
    public int WeaponPriceCoins => VehiclePrices.GetWeaponPrice(Weapons.GetTier(weaponId));
    public int WeaponCost => new WeaponUpgradeManager(weaponId).GetPrice(TankUpgradeEnum.Weapon, WeaponLevel);
    public int MissileCost => new WeaponUpgradeManager(weaponId).GetPrice(TankUpgradeEnum.Missiles, WeaponLevel);
    public int GetItemPrice(TankUpgradeEnum upgrade, int max_count, int index, int weaponId) =>
        new WeaponUpgradeManager(weaponId).GetItemPrice(upgrade, WeaponLevel);
    public bool IsWeaponPurchasable() => true;
    public bool IsWeaponPurchased() => IsWeaponPurchased(weaponId);
    public static bool IsWeaponPurchased(int weaponId) => UserSettings.Instance.OwnedWeapons.Contains(weaponId);
    public void PurchaseWeapon() => UserSettings.Instance.OwnedWeapons.Add(weaponId);
    public void PurchaseTestWeapon() => UserSettings.Instance.OwnedWeapons.MarkAsOwned(weaponId);
    public void DeleteWeaponPurchase() => Store.DeleteKey(WeaponKeys.GetOwnedKey(weaponId));

    // The profile's keys
    public static string DaoWeaponPurchasedKey(int weaponId) => WeaponKeys.GetOwnedKey(weaponId);
    public static string daoLevelKey(int weaponId, DaoKeyEnum daoKey) => _keyBuilder.GetKeys(weaponId).Level(daoKey);
    public static string daoUpgradePurchasedKey(int weaponId, DaoKeyEnum daoKey) => _keyBuilder.GetKeys(weaponId).PartCount(daoKey);
    public static string daoLastUpgradeTimeKey(int weaponId, DaoKeyEnum daoKey) => _keyBuilder.GetKeys(weaponId).EndTime(daoKey);
    public static string daoLastUpgradeKey(int weaponId, DaoKeyEnum daoKey) => _keyBuilder.GetKeys(weaponId).LastLevel(daoKey);
}
