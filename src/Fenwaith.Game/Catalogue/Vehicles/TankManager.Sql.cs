namespace Fenwaith.Game;

/// <summary>
/// Exports the vehicles for the developers' database. The exported limits go beyond the real values, to leave room for boosters.
/// </summary>
public sealed partial class TankManager
{
    private const double Headroom = 1.25;
    private const int ExtraViewMetres = 10;

    public void SaveSQLTanks() =>
        CatalogueTable.SaveSql("Tank", Tanks.All.Select(tank => (tank.GetTankID(), GetColumns(tank, tank.MaxSettings))));

    private (string, object)[] GetColumns(Tank tank, TankSettings maxSettings) =>
    [
        ("Tier", tank.Tier), ("TankName", tank.Name), ("Price", GetTankPriceByTier(tank.Tier)),
        ("MaxProtectionLevel", UpgradePrices.MaxLevel),
        ("MaxMobilityLevel", UpgradePrices.MaxLevel),
        ("MaxViewRangeLevel", UpgradePrices.MaxLevel),
        ("MaxHP", maxSettings.HP * Headroom), ("MaxSpeed", maxSettings.MaxSpeed * Headroom),
        ("MaxReverseSpeed", maxSettings.MaxReverseSpeed * Headroom), ("MaxZoom", maxSettings.rangeZoom * Headroom),
        ("MaxHitAbsorption", maxSettings.shieldHitAbsorption * Headroom), ("MaxRicochet", maxSettings.shieldRicochet * Headroom),
        ("MinTurretRotation", maxSettings.Turret360RotationInSecs / Headroom),
        ("MinFlammability", maxSettings.engineFlammability / Headroom),
        ("MaxViewRange", maxSettings.ViewRange + ExtraViewMetres), ("IsAceTank", tank.IsAceTank),
    ];
}
