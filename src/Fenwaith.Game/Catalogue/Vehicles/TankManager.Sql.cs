namespace Fenwaith.Game;

/// <summary>
/// Exports the vehicles for the developers' database. The exported limits go beyond the real values, to leave room for boosters.
/// </summary>
public sealed partial class TankManager
{
    private const double BoostFactor = 1.25;
    private const int ExtraViewMetres = 10;

    public void SaveSQLTanks() =>
        CatalogueTable.SaveSql("Tank", Tanks.All.Select(tank => (tank.GetTankID(), GetColumns(tank, tank.MaxSettings))));

    private (string, object)[] GetColumns(Tank tank, TankSettings maxSettings) =>
    [
        ("Tier", tank.Tier), ("TankName", tank.Name), ("Price", GetTankPriceByTier(tank.Tier)),
        ("MaxProtectionLevel", UpgradePrices.MaxLevel),
        ("MaxMobilityLevel", UpgradePrices.MaxLevel),
        ("MaxViewRangeLevel", UpgradePrices.MaxLevel),
        ("MaxHP", maxSettings.HP * BoostFactor), ("MaxSpeed", maxSettings.MaxSpeed * BoostFactor),
        ("MaxReverseSpeed", maxSettings.MaxReverseSpeed * BoostFactor), ("MaxZoom", maxSettings.rangeZoom * BoostFactor),
        ("MaxHitAbsorption", maxSettings.shieldHitAbsorption * BoostFactor), ("MaxRicochet", maxSettings.shieldRicochet * BoostFactor),
        ("MinTurretRotation", maxSettings.Turret360RotationInSecs / BoostFactor),
        ("MinFlammability", maxSettings.engineFlammability / BoostFactor),
        ("MaxViewRange", maxSettings.ViewRange + ExtraViewMetres), ("IsAceTank", tank.IsAceTank),
    ];
}
