/*
 * Turns the fully upgraded settings of each vehicle and weapon into named columns, which
 * CatalogueTable.SaveSql writes as UPDATE statements to Tank.sql and Weapon.sql. Such statements
 * change existing rows but add none, so an item new to the catalogue needs its row first. Column
 * names go into the SQL as they stand and must match the database.
 */
namespace Fenwaith.Game;

/// <summary>Exports the catalogue for the developers' database. The limits exceed the real values, to leave room for boosters.</summary>
internal static class CatalogueExport
{
    /// <summary>
    /// Maximums are multiplied by this, and minimums, where a lower value is better, are divided by
    /// it: a turret turn of 10 seconds becomes 8. As a double it keeps fractions, so 11 becomes
    /// 13.75.
    /// </summary>
    private const double BoostFactor = 1.25;
    private const int ExtraViewMetres = 10;

    public static void SaveVehicles() =>
        CatalogueTable.SaveSql("Tank", Tanks.All.Select(static tank => (tank.Id, GetColumns(tank, tank.MaxSettings))));

    public static void SaveWeapons() =>
        CatalogueTable.SaveSql("Weapon", Weapons.All.Select(static weapon => (weapon.Id, GetColumns(weapon, weapon.MaxSettings))));

    /// <summary>
    /// The price is looked up by tier, because Tank.Price is 0 for every vehicle.
    /// </summary>
    private static (string, object)[] GetColumns(Tank tank, TankSettings maxSettings) =>
    [
        ("Tier", tank.Tier), ("TankName", tank.Name), ("Price", VehiclePrices.GetPrice(tank.Tier)),
        ("MaxProtectionLevel", UpgradePrices.MaxLevel),
        ("MaxMobilityLevel", UpgradePrices.MaxLevel),
        ("MaxViewRangeLevel", UpgradePrices.MaxLevel),
        ("MaxHP", maxSettings.HitPoints * BoostFactor), ("MaxSpeed", maxSettings.MaxSpeed * BoostFactor),
        ("MaxReverseSpeed", maxSettings.MaxReverseSpeed * BoostFactor), ("MaxZoom", maxSettings.Zoom * BoostFactor),
        ("MaxHitAbsorption", maxSettings.Armour * BoostFactor), ("MaxRicochet", maxSettings.RicochetChance * BoostFactor),
        ("MinTurretRotation", maxSettings.TurretTurnSeconds / BoostFactor),
        ("MinFlammability", maxSettings.FireChance / BoostFactor),
        ("MaxViewRange", maxSettings.ViewRange + ExtraViewMetres), ("IsAceTank", tank.IsElite),
    ];

    private static (string, object)[] GetColumns(WeaponParameters weapon, WeaponSettings maxSettings) =>
    [
        ("WeaponName", weapon.Name), ("League", weapon.League),
        ("MaxShotPerMinute", maxSettings.ShotsPerMinute * BoostFactor), ("MaxShellDamage", maxSettings.ShellDamageMax * BoostFactor),
        ("MinAccuracy", maxSettings.Spread / BoostFactor),
        ("MinReloadTime", maxSettings.ReloadTime / BoostFactor), ("MaxCapacity", maxSettings.Capacity * BoostFactor),
        ("MaxFireRate", maxSettings.SentFireRate * BoostFactor),
        ("IsAceWeapon", weapon.IsElite), ("WeaponType", weapon.IsRocket ? "Rocket" : "WeaponSecondary"),
        ("MaxLevel", UpgradePrices.MaxLevel),
    ];
}
