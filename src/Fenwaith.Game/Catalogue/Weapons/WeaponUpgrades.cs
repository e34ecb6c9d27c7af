using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The player's upgrades of one weapon.</summary>
public sealed class WeaponUpgrades : UpgradeRecord
{
    /// <summary>Numbers that identify values in the profile's keys. Never change one.</summary>
    public enum DaoKeyEnum
    {
        Weapon, WeaponDamagePerHit, WeaponFireRate, WeaponAccuracy,
        Missile, ReloadTime, Capacity, MissileMaxPurchased,
    }

    private const int MissileItemNumber = 7;

    private static readonly UpgradeKeys.KeyBuilder _keyBuilder =
        new(WeaponKeys.GetLevelKey, WeaponKeys.GetPartsKey, WeaponKeys.GetLastLevelKey, WeaponKeys.GetEndTimeKey);

    private static readonly int[] _levelKeyNumbers = [0, 1, 2, 3, 4, 5, 6], _itemKeyNumbers = [MissileItemNumber], _timeKeyNumbers = [0, 4];

    public WeaponUpgrades(int weaponId) : base(Keys(weaponId), _levelKeyNumbers, _itemKeyNumbers, _timeKeyNumbers, owner: "") =>
        this.weaponId = weaponId;

    public int weaponId { get; }

    /// <summary>The main level of both cannons and rocket launchers.</summary>
    public int WeaponLevel { get => Level(0); set => SetLevel(0, value); }
    public int WeaponDamagePerHitLevel { get => Level(1); set => SetLevel(1, value); }
    public int WeaponFireRateLevel { get => Level(2); set => SetLevel(2, value); }
    public int WeaponAccuracyLevel { get => Level(3); set => SetLevel(3, value); }

    /// <summary>Unused and always 0. The level of a rocket launcher is stored as <see cref="WeaponLevel"/>.</summary>
    public int MissileLevel { get => Level(4); set => SetLevel(4, value); }
    public int ReloadTimeLevel { get => Level(5); set => SetLevel(5, value); }
    public int CapacityLevel { get => Level(6); set => SetLevel(6, value); }

    public int MissileMaxLevelelPurchased { get => Item(MissileItemNumber); set => SetItem(MissileItemNumber, value); }
    public int LastWeaponLevel { get => GetLastLevel(0); set => SetLastLevel(0, value); }
    public int LastMissileLevel { get => GetLastLevel(4); set => SetLastLevel(4, value); }

    /// <summary>End time of the running upgrade. In the year 9999 if no upgrade is running.</summary>
    public DateTime LastWeaponUpgradeTime { get => GetEndTime(0); set => SetEndTime(0, value); }
    public DateTime LastMissilesUpgradeTime { get => GetEndTime(4); set => SetEndTime(4, value); }

    public bool IsMaxWeaponLevel => IsMaxLevel(0);
    public bool IsMaxMissileLevel => IsMaxLevel(4);
    public float NormalizedWeaponLevel => GetNormalizedLevel(0);
    public float NormalizedWeaponDamagePerHit => GetNormalizedLevel(1);
    public float NormalizedWeaponFireRate => GetNormalizedLevel(2);
    public float NormalizedWeaponAccuracy => GetNormalizedLevel(3);
    public float NormalizedMissilesLevel => GetNormalizedLevel(4);
    public float NormalizedReloadTime => GetNormalizedLevel(5);
    public float NormalizedCapacity => GetNormalizedLevel(6);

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
        if (BackEndManager.IsReady) BackEndManager.Instance?.PurchaseWeapon(weaponId);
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
    public static int GetAllUpgrades(int weaponId) => ReadLevel(Keys(weaponId), 0) + ReadLevel(Keys(weaponId), 4);
    public int GetAllUpgrades() => TotalPurchasedUpgrades;
    public bool IsFullUpgrade() => IsMaxWeaponLevel || IsMaxMissileLevel;
    public float TotalUpgradesNormalized() => NormalizedWeaponLevel;
    public bool IsAtLeastMidUpgraded() => NormalizedWeaponLevel >= 0.5f;
    public bool HasAnyDaoRecord() => Store.IsSet(DaoWeaponPurchasedKey(weaponId)) || HasAnyKey();

    /// <summary>Finishes the weapon's upgrade, if its time is up.</summary>
    public bool CompleteUpgrade() => TryCompleteUpgrade(0, 0, 1, 3, 2, 5, 6);

    public static string DaoWeaponPurchasedKey(int weaponId) => WeaponKeys.GetOwnedKey(weaponId);
    public static string daoLevelKey(int weaponId, DaoKeyEnum daoKey) => Keys(weaponId).Level((int)daoKey);
    public static string daoUpgradePurchasedKey(int weaponId, DaoKeyEnum daoKey) => Keys(weaponId).Item((int)daoKey);
    public static string daoLastUpgradeTimeKey(int weaponId, DaoKeyEnum daoKey) => Keys(weaponId).EndTime((int)daoKey);
    public static string daoLastUpgradeKey(int weaponId, DaoKeyEnum daoKey) => Keys(weaponId).LastLevel((int)daoKey);

    /// <summary>Profile keys that a backup includes for a weapon, besides the key that says whether the player owns it.</summary>
    public static List<string> DaoUpgradesKeyList(int weaponId)
    {
        var keys = Keys(weaponId);
        return [keys.Level(0), keys.EndTime(0), keys.Item(MissileItemNumber)];
    }

    private static UpgradeKeys Keys(int weaponId) => _keyBuilder.GetKeys(weaponId);
}
