namespace Fenwaith.Game;

/// <summary>The player's upgrades of one cannon or rocket launcher. All of its stats improve together.</summary>
public sealed partial class WeaponUpgrades : UpgradeRecord
{
    /// <summary>Numbers of the entries in the profile. Never change one. See <see cref="UpgradeEntries"/>.</summary>
    public enum DaoKeyEnum
    {
        Weapon, WeaponDamagePerHit, WeaponFireRate, WeaponAccuracy,
        Missile, ReloadTime, Capacity, MissileMaxPurchased,
    }

    private static readonly UpgradeNumbers _numbers = new((int)DaoKeyEnum.Weapon, (int)DaoKeyEnum.MissileMaxPurchased, Levels:
    [
        (int)DaoKeyEnum.Weapon, (int)DaoKeyEnum.WeaponDamagePerHit, (int)DaoKeyEnum.WeaponAccuracy, (int)DaoKeyEnum.WeaponFireRate,
        (int)DaoKeyEnum.ReloadTime, (int)DaoKeyEnum.Capacity,
    ]);

    private static readonly EntryNumbers _entryNumbers = new(
        Levels: [.. Enumerable.Range(0, (int)DaoKeyEnum.MissileMaxPurchased)], BoughtStages: [_numbers.BoughtStage],
        Timers: [_numbers.Timer, (int)DaoKeyEnum.Missile]);

    private readonly UpgradeEntries _entries;

    internal WeaponUpgrades(int weaponId, ProfileStore store)
    {
        WeaponId = weaponId;
        _entries = UpgradeEntries.ReadAndRepair(store, UpgradeKeys.Weapons, weaponId, _entryNumbers);
        Upgrade = new(_entries, _numbers);
    }

    public int WeaponId { get; }
    public TimedUpgrade Upgrade { get; }

    internal static int SumLevels(int weaponId, ProfileStore store) =>
        UpgradeEntries.ReadLevel(store, UpgradeKeys.Weapons, weaponId, (int)DaoKeyEnum.Weapon)
        + UpgradeEntries.ReadLevel(store, UpgradeKeys.Weapons, weaponId, (int)DaoKeyEnum.Missile);

    /// <summary>Profile keys that a backup includes for a weapon, besides the key that says whether the player owns it.</summary>
    public static List<string> GetBackupKeys(int weaponId)
    {
        var keys = UpgradeKeys.Weapons;
        return
        [
            keys.Level[weaponId, _numbers.MainLevel], keys.EndTime[weaponId, _numbers.Timer],
            keys.BoughtStage[weaponId, _numbers.BoughtStage],
        ];
    }

    public void DeleteAllUpgrades() => _entries.Delete();
}
