using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The player's upgrades of one weapon.</summary>
public sealed partial class WeaponUpgrades : UpgradeRecord<WeaponUpgrades.DaoKeyEnum>
{
    /// <summary>Numbers that identify values in the profile's keys. Never change one.</summary>
    public enum DaoKeyEnum
    {
        Weapon, WeaponDamagePerHit, WeaponFireRate, WeaponAccuracy,
        Missile, ReloadTime, Capacity, MissileMaxPurchased,
    }

    private static readonly UpgradeKeys<DaoKeyEnum>.KeyBuilder _keyBuilder =
        new(WeaponKeys.GetLevelKey, WeaponKeys.GetPartsKey, WeaponKeys.GetLastLevelKey, WeaponKeys.GetEndTimeKey);

    private static readonly ValueKinds _values = new(
        Levels:
        [
            DaoKeyEnum.Weapon, DaoKeyEnum.WeaponDamagePerHit, DaoKeyEnum.WeaponFireRate, DaoKeyEnum.WeaponAccuracy,
            DaoKeyEnum.Missile, DaoKeyEnum.ReloadTime, DaoKeyEnum.Capacity,
        ],
        PartCounts: [DaoKeyEnum.MissileMaxPurchased],
        Timers: [DaoKeyEnum.Weapon, DaoKeyEnum.Missile]);

    internal WeaponUpgrades(int weaponId, DaoManagerEncrypted store) : base(store, _keyBuilder.GetKeys(weaponId), _values) =>
        this.weaponId = weaponId;

    public int weaponId { get; }

    /// <summary>The main level of both cannons and rocket launchers.</summary>
    public int WeaponLevel { get => GetLevel(DaoKeyEnum.Weapon); set => SetLevel(DaoKeyEnum.Weapon, value); }

    /// <summary>End time of the running upgrade. In the year 9999 if no upgrade is running.</summary>
    public DateTime LastWeaponUpgradeTime { get => GetEndTime(DaoKeyEnum.Weapon); set => SetEndTime(DaoKeyEnum.Weapon, value); }

    /// <summary>Finishes the weapon's upgrade, if its time is up.</summary>
    public bool CompleteUpgrade() => TryCompleteUpgrade(DaoKeyEnum.Weapon,
        DaoKeyEnum.Weapon, DaoKeyEnum.WeaponDamagePerHit, DaoKeyEnum.WeaponAccuracy, DaoKeyEnum.WeaponFireRate,
        DaoKeyEnum.ReloadTime, DaoKeyEnum.Capacity);

    /// <summary>Number of parts that the player has bought for the rocket launcher.</summary>
    public int MissileMaxLevelelPurchased
    {
        get => GetPartCount(DaoKeyEnum.MissileMaxPurchased);
        set => SetPartCount(DaoKeyEnum.MissileMaxPurchased, value);
    }

    /// <summary>Marks a part of an upgrade as bought, together with all parts before it.</summary>
    public void PurchaseUpgrade(int index, TankUpgradeEnum upgrade)
    {
        if (upgrade == TankUpgradeEnum.Missiles) MissileMaxLevelelPurchased = Math.Max(index, MissileMaxLevelelPurchased);
    }

    public bool IsUpgradePurchased(int index, TankUpgradeEnum upgrade) =>
        upgrade == TankUpgradeEnum.Missiles && MissileMaxLevelelPurchased >= index;

    /// <summary>Sum of a weapon's levels in the profile.</summary>
    internal static int SumLevels(int weaponId, DaoManagerEncrypted store)
    {
        var keys = _keyBuilder.GetKeys(weaponId);
        return ReadLevel(store, keys, DaoKeyEnum.Weapon) + ReadLevel(store, keys, DaoKeyEnum.Missile);
    }

    /// <summary>Profile keys that a backup includes for a weapon, besides the key that says whether the player owns it.</summary>
    public static List<string> DaoUpgradesKeyList(int weaponId)
    {
        var keys = _keyBuilder.GetKeys(weaponId);
        return [keys.Level(DaoKeyEnum.Weapon), keys.EndTime(DaoKeyEnum.Weapon), keys.PartCount(DaoKeyEnum.MissileMaxPurchased)];
    }

    public void DeleteAllUpgrades() => DeleteKeys();
}
