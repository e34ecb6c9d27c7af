namespace Fenwaith.Game;

/// <summary>Other names for a weapon's levels, prices and purchases.</summary>
public sealed partial class WeaponUpgrades
{
    public WeaponUpgrades(int weaponId) : this(weaponId, UserSettings.Instance.daoManager) { }

    public int WeaponLevel { get => Upgrade.Level; set => Upgrade.Level = value; }

    // Other levels that an upgrade raises, and the unused level of rockets
    public int WeaponDamagePerHitLevel { get => this[DaoKeyEnum.WeaponDamagePerHit]; set => this[DaoKeyEnum.WeaponDamagePerHit] = value; }
    public int WeaponFireRateLevel { get => this[DaoKeyEnum.WeaponFireRate]; set => this[DaoKeyEnum.WeaponFireRate] = value; }
    public int WeaponAccuracyLevel { get => this[DaoKeyEnum.WeaponAccuracy]; set => this[DaoKeyEnum.WeaponAccuracy] = value; }
    public int ReloadTimeLevel { get => this[DaoKeyEnum.ReloadTime]; set => this[DaoKeyEnum.ReloadTime] = value; }
    public int CapacityLevel { get => this[DaoKeyEnum.Capacity]; set => this[DaoKeyEnum.Capacity] = value; }
    public int MissileLevel { get => this[DaoKeyEnum.Missile]; set => this[DaoKeyEnum.Missile] = value; }
    private int this[DaoKeyEnum level] { get => _entries.GetLevel((int)level); set => _entries.SetLevel((int)level, value); }

    public int LastWeaponLevel { get => GetLastLevel(DaoKeyEnum.Weapon); set => SetLastLevel(DaoKeyEnum.Weapon, value); }
    public int LastMissileLevel { get => GetLastLevel(DaoKeyEnum.Missile); set => SetLastLevel(DaoKeyEnum.Missile, value); }
    private int GetLastLevel(DaoKeyEnum timer) => _entries.GetLastLevel((int)timer);
    private void SetLastLevel(DaoKeyEnum timer, int level) => _entries.SetLastLevel((int)timer, level);

    // End of the running upgrade, or the year 9999 if there is none
    public DateTime LastWeaponUpgradeTime { get => Upgrade.EndTime ?? DateTime.MaxValue; set => Upgrade.EndTime = value; }
    public DateTime LastMissilesUpgradeTime
    {
        get => _entries.GetEndTime((int)DaoKeyEnum.Missile) ?? DateTime.MaxValue;
        set => _entries.SetEndTime((int)DaoKeyEnum.Missile, value);
    }

    public int MissileMaxLevelelPurchased { get => Upgrade.BoughtStage; set => Upgrade.BoughtStage = value; }
    public bool IsUpgradePurchased(int index, TankUpgradeEnum upgrade) =>
        upgrade == TankUpgradeEnum.Missiles && Upgrade.BoughtStage >= index;
    public void PurchaseUpgrade(int index, TankUpgradeEnum upgrade)
    {
        if (upgrade == TankUpgradeEnum.Missiles) Upgrade.BuyStage(index);
    }

    public bool IsMaxWeaponLevel => IsMaxLevel(DaoKeyEnum.Weapon);
    public bool IsMaxMissileLevel => IsMaxLevel(DaoKeyEnum.Missile);
    public float NormalizedWeaponLevel => GetFraction(DaoKeyEnum.Weapon);
    public float NormalizedWeaponDamagePerHit => GetFraction(DaoKeyEnum.WeaponDamagePerHit);
    public float NormalizedWeaponFireRate => GetFraction(DaoKeyEnum.WeaponFireRate);
    public float NormalizedWeaponAccuracy => GetFraction(DaoKeyEnum.WeaponAccuracy);
    public float NormalizedMissilesLevel => GetFraction(DaoKeyEnum.Missile);
    public float NormalizedReloadTime => GetFraction(DaoKeyEnum.ReloadTime);
    public float NormalizedCapacity => GetFraction(DaoKeyEnum.Capacity);

    private bool IsMaxLevel(DaoKeyEnum level) => this[level] >= UpgradePrices.MaxLevel;
    private float GetFraction(DaoKeyEnum level) => UpgradePrices.GetProgress(this[level]);

    // Totals
    public int TotalPurchasedUpgrades => WeaponLevel + MissileLevel;
    public int TotalPossibleUpgrades => WeaponUpgradeManager.TotalPossibleUpgrades;
    public static int GetAllUpgrades(int weaponId) => SumLevels(weaponId, UserSettings.Instance.daoManager);
    public int GetAllUpgrades() => TotalPurchasedUpgrades;
    public bool IsFullUpgrade() => IsMaxWeaponLevel || IsMaxMissileLevel;
    public float TotalUpgradesNormalized() => NormalizedWeaponLevel;
    public bool IsAtLeastMidUpgraded() => NormalizedWeaponLevel >= 0.5f;
    public bool HasAnyDaoRecord() => UserSettings.Instance.daoManager.IsSet(WeaponKeys.GetOwnedKey(WeaponId)) || _entries.HasAnyStored();

    // Prices in coins, and the weapon itself
    public int weaponId => WeaponId;
    public int WeaponPriceCoins => VehiclePrices.GetWeaponPrice(Weapons.GetTier(WeaponId));
    public int WeaponCost => new WeaponUpgradeManager(WeaponId).GetPrice(TankUpgradeEnum.Weapon, WeaponLevel);
    public int MissileCost => new WeaponUpgradeManager(WeaponId).GetPrice(TankUpgradeEnum.Missiles, WeaponLevel);
    public int GetItemPrice(TankUpgradeEnum upgrade, int max_count, int index, int weaponId) =>
        new WeaponUpgradeManager(weaponId).GetItemPrice(upgrade, WeaponLevel);
    public bool IsWeaponPurchasable() => true;
    public bool IsWeaponPurchased() => IsWeaponPurchased(WeaponId);
    public static bool IsWeaponPurchased(int weaponId) => UserSettings.Instance.OwnedWeapons.Contains(weaponId);
    public void PurchaseWeapon() => UserSettings.Instance.OwnedWeapons.Add(WeaponId);
    public void PurchaseTestWeapon() => UserSettings.Instance.OwnedWeapons.MarkAsOwned(WeaponId);
    public void DeleteWeaponPurchase() => UserSettings.Instance.daoManager.DeleteKey(WeaponKeys.GetOwnedKey(WeaponId));

    // The profile's keys
    public static List<string> DaoUpgradesKeyList(int weaponId) => GetBackupKeys(weaponId);
    public static string DaoWeaponPurchasedKey(int weaponId) => WeaponKeys.GetOwnedKey(weaponId);
    public static string daoLevelKey(int weaponId, DaoKeyEnum daoKey) => UpgradeKeys.Weapons.Level[weaponId, (int)daoKey];
    public static string daoUpgradePurchasedKey(int weaponId, DaoKeyEnum daoKey) => UpgradeKeys.Weapons.BoughtStage[weaponId, (int)daoKey];
    public static string daoLastUpgradeTimeKey(int weaponId, DaoKeyEnum daoKey) => UpgradeKeys.Weapons.EndTime[weaponId, (int)daoKey];
    public static string daoLastUpgradeKey(int weaponId, DaoKeyEnum daoKey) => UpgradeKeys.Weapons.LastLevel[weaponId, (int)daoKey];
}
