namespace Fenwaith.Game;

/// <summary>Exports the weapons for the developers' database. The exported limits leave room for boosters.</summary>
public sealed partial class WeaponManager
{
    private const double Headroom = 1.25;

    public void SaveSQLWeapons() =>
        Table.SaveSql("Weapon", Weapons.All
            .Select(static weapon => (weapon.GetWeaponID(), Columns(weapon, weapon.MaxSettings))));

    private static (string, object)[] Columns(WeaponParameters weapon, WeaponSettings full) =>
    [
        ("WeaponName", weapon.Name), ("League", weapon.League),
        ("MaxShotPerMinute", full.ShotsPerMinute * Headroom), ("MaxShellDamage", full.ShellDamageMax * Headroom),
        ("MinAccuracy", full.weaponAccuracy / Headroom),
        ("MinReloadTime", full.ReloadTime / Headroom), ("MaxCapacity", full.Capacity * Headroom),
        ("MaxFireRate", full.weaponFireRate * Headroom),
        ("IsAceWeapon", weapon.IsAceTank), ("WeaponType", weapon.IsRocket ? "Rocket" : "WeaponSecondary"),
        ("MaxLevel", UpgradePrices.MaxLevel),
    ];
}
