using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The player's upgrades of one weapon.</summary>
public sealed class WeaponUpgrades : UpgradeRecord<WeaponUpgrades.DaoKeyEnum>
{
    /// <summary>Numbers that identify values in the profile's keys. Never change one.</summary>
    public enum DaoKeyEnum
    {
        Weapon, WeaponDamagePerHit, WeaponFireRate, WeaponAccuracy,
        Missile, ReloadTime, Capacity, MissileMaxPurchased,
    }

    private static readonly UpgradeKeys<DaoKeyEnum>.KeyBuilder _keyBuilder =
        new(WeaponKeys.GetLevelKey, WeaponKeys.GetPartsKey, WeaponKeys.GetLastLevelKey, WeaponKeys.GetEndTimeKey);

    private static readonly DaoKeyEnum[] _levels =
    [
        DaoKeyEnum.Weapon, DaoKeyEnum.WeaponDamagePerHit, DaoKeyEnum.WeaponFireRate, DaoKeyEnum.WeaponAccuracy,
        DaoKeyEnum.Missile, DaoKeyEnum.ReloadTime, DaoKeyEnum.Capacity,
    ];
    private static readonly DaoKeyEnum[] _partCounts = [DaoKeyEnum.MissileMaxPurchased], _timers = [DaoKeyEnum.Weapon, DaoKeyEnum.Missile];

    public WeaponUpgrades(int weaponId) : base(Keys(weaponId), _levels, _partCounts, _timers) => this.weaponId = weaponId;

    public int weaponId { get; }

    /// <summary>The main level of both cannons and rocket launchers.</summary>
    public int WeaponLevel { get => GetLevel(DaoKeyEnum.Weapon); set => SetLevel(DaoKeyEnum.Weapon, value); }
    public int WeaponDamagePerHitLevel
    {
        get => GetLevel(DaoKeyEnum.WeaponDamagePerHit);
        set => SetLevel(DaoKeyEnum.WeaponDamagePerHit, value);
    }
    public int WeaponFireRateLevel { get => GetLevel(DaoKeyEnum.WeaponFireRate); set => SetLevel(DaoKeyEnum.WeaponFireRate, value); }
    public int WeaponAccuracyLevel { get => GetLevel(DaoKeyEnum.WeaponAccuracy); set => SetLevel(DaoKeyEnum.WeaponAccuracy, value); }

    /// <summary>Unused and always 0. The level of a rocket launcher is stored as <see cref="WeaponLevel"/>.</summary>
    public int MissileLevel { get => GetLevel(DaoKeyEnum.Missile); set => SetLevel(DaoKeyEnum.Missile, value); }
    public int ReloadTimeLevel { get => GetLevel(DaoKeyEnum.ReloadTime); set => SetLevel(DaoKeyEnum.ReloadTime, value); }
    public int CapacityLevel { get => GetLevel(DaoKeyEnum.Capacity); set => SetLevel(DaoKeyEnum.Capacity, value); }

    public int MissileMaxLevelelPurchased
    {
        get => GetPartCount(DaoKeyEnum.MissileMaxPurchased);
        set => SetPartCount(DaoKeyEnum.MissileMaxPurchased, value);
    }
    public int LastWeaponLevel { get => GetLastLevel(DaoKeyEnum.Weapon); set => SetLastLevel(DaoKeyEnum.Weapon, value); }
    public int LastMissileLevel { get => GetLastLevel(DaoKeyEnum.Missile); set => SetLastLevel(DaoKeyEnum.Missile, value); }

    /// <summary>End time of the running upgrade. In the year 9999 if no upgrade is running.</summary>
    public DateTime LastWeaponUpgradeTime { get => GetEndTime(DaoKeyEnum.Weapon); set => SetEndTime(DaoKeyEnum.Weapon, value); }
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

    public int TotalPurchasedUpgrades => WeaponLevel + MissileLevel;
    public int TotalPossibleUpgrades => WeaponUpgradeManager.TotalPossibleUpgrades;

    public int WeaponPriceCoins => WeaponManager.Instance.GetWeaponPrice(weaponId);
    public int WeaponCost => new WeaponUpgradeManager(weaponId).GetPrice(TankUpgradeEnum.Weapon, WeaponLevel);
    public int MissileCost => new WeaponUpgradeManager(weaponId).GetPrice(TankUpgradeEnum.Missiles, WeaponLevel);

    /// <summary>Price in coins for a single part of an upgrade, as shown in the garage.</summary>
    public int GetItemPrice(TankUpgradeEnum upgrade, int max_count, int index, int weaponId) =>
        new WeaponUpgradeManager(weaponId).GetItemPrice(upgrade, WeaponLevel);

    public bool IsWeaponPurchased() => IsWeaponPurchased(weaponId);
    public static bool IsWeaponPurchased(int weaponId) => Store.ReadBool(DaoWeaponPurchasedKey(weaponId), defaultValue: false);
    public bool IsWeaponPurchasable() => true;

    /// <summary>Gives the weapon to the player. The caller has to charge the price first.</summary>
    public void PurchaseWeapon()
    {
        PurchaseTestWeapon();
        if (BackEndManager.IsReady) BackEndManager.Instance?.Purchases.ReportWeapon(weaponId);
    }

    /// <summary>Only marks the weapon as owned, without reporting it to the server.</summary>
    public void PurchaseTestWeapon() => Store.WriteBool(DaoWeaponPurchasedKey(weaponId), value: true);
    public void DeleteWeaponPurchase() => Store.DeleteKey(DaoWeaponPurchasedKey(weaponId));
    public void DeleteAllUpgrades() => DeleteKeys();

    /// <summary>Marks a part of an upgrade as bought, together with all parts before it.</summary>
    public void PurchaseUpgrade(int index, TankUpgradeEnum upgrade)
    {
        if (upgrade == TankUpgradeEnum.Missiles) MissileMaxLevelelPurchased = Math.Max(index, MissileMaxLevelelPurchased);
    }

    public bool IsUpgradePurchased(int index, TankUpgradeEnum upgrade) =>
        upgrade == TankUpgradeEnum.Missiles && MissileMaxLevelelPurchased >= index;

    /// <summary>Sum of a weapon's levels, read from the profile.</summary>
    public static int GetAllUpgrades(int weaponId) =>
        ReadLevel(Keys(weaponId), DaoKeyEnum.Weapon) + ReadLevel(Keys(weaponId), DaoKeyEnum.Missile);

    public int GetAllUpgrades() => TotalPurchasedUpgrades;
    public bool IsFullUpgrade() => IsMaxWeaponLevel || IsMaxMissileLevel;
    public float TotalUpgradesNormalized() => NormalizedWeaponLevel;
    public bool IsAtLeastMidUpgraded() => NormalizedWeaponLevel >= 0.5f;
    public bool HasAnyDaoRecord() => Store.IsSet(DaoWeaponPurchasedKey(weaponId)) || HasAnyKey();

    /// <summary>Finishes the weapon's upgrade, if its time is up.</summary>
    public bool CompleteUpgrade() => TryCompleteUpgrade(DaoKeyEnum.Weapon,
        DaoKeyEnum.Weapon, DaoKeyEnum.WeaponDamagePerHit, DaoKeyEnum.WeaponAccuracy, DaoKeyEnum.WeaponFireRate,
        DaoKeyEnum.ReloadTime, DaoKeyEnum.Capacity);

    public static string DaoWeaponPurchasedKey(int weaponId) => WeaponKeys.GetOwnedKey(weaponId);
    public static string daoLevelKey(int weaponId, DaoKeyEnum daoKey) => Keys(weaponId).Level(daoKey);
    public static string daoUpgradePurchasedKey(int weaponId, DaoKeyEnum daoKey) => Keys(weaponId).PartCount(daoKey);
    public static string daoLastUpgradeTimeKey(int weaponId, DaoKeyEnum daoKey) => Keys(weaponId).EndTime(daoKey);
    public static string daoLastUpgradeKey(int weaponId, DaoKeyEnum daoKey) => Keys(weaponId).LastLevel(daoKey);

    /// <summary>Profile keys that a backup includes for a weapon, besides the key that says whether the player owns it.</summary>
    public static List<string> DaoUpgradesKeyList(int weaponId)
    {
        var keys = Keys(weaponId);
        return [keys.Level(DaoKeyEnum.Weapon), keys.EndTime(DaoKeyEnum.Weapon), keys.PartCount(DaoKeyEnum.MissileMaxPurchased)];
    }

    private static UpgradeKeys<DaoKeyEnum> Keys(int weaponId) => _keyBuilder.GetKeys(weaponId);
}
