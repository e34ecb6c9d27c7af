namespace Fenwaith.Game;

/// <summary>
/// Exports the weapons for the developers' database. The exported limits go beyond the real values, to leave room for boosters.
/// </summary>
public sealed partial class WeaponManager
{
    private const double BoostFactor = 1.25;

    public void SaveSQLWeapons() =>
        CatalogueTable.SaveSql("Weapon", Weapons.All
            .Select(static weapon => (weapon.GetWeaponID(), GetColumns(weapon, weapon.MaxSettings))));

    private static (string, object)[] GetColumns(WeaponParameters weapon, WeaponSettings maxSettings) =>
    [
        ("WeaponName", weapon.Name), ("League", weapon.League),
        ("MaxShotPerMinute", maxSettings.ShotsPerMinute * BoostFactor), ("MaxShellDamage", maxSettings.ShellDamageMax * BoostFactor),
        ("MinAccuracy", maxSettings.weaponAccuracy / BoostFactor),
        ("MinReloadTime", maxSettings.ReloadTime / BoostFactor), ("MaxCapacity", maxSettings.Capacity * BoostFactor),
        ("MaxFireRate", maxSettings.weaponFireRate * BoostFactor),
        ("IsAceWeapon", weapon.IsAceTank), ("WeaponType", weapon.IsRocket ? "Rocket" : "WeaponSecondary"),
        ("MaxLevel", UpgradePrices.MaxLevel),
    ];
}
