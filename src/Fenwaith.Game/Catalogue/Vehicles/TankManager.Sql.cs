namespace Fenwaith.Game;

/// <summary>Exports the vehicles for the developers' database. The exported limits leave room for boosters.</summary>
public sealed partial class TankManager
{
    private const double Headroom = 1.25;
    private const int ExtraViewMetres = 10;

    public void SaveSQLTanks() =>
        Table.SaveSql("Tank", Tanks.All.Select(tank => (tank.GetTankID(), Columns(tank, tank.MaxSettings))));

    private (string, object)[] Columns(Tank tank, TankSettings full) =>
    [
        ("Tier", tank.Tier), ("TankName", tank.Name), ("Price", GetTankPriceByTier(tank.Tier)),
        ("MaxProtectionLevel", UpgradePrices.MaxLevel),
        ("MaxMobilityLevel", UpgradePrices.MaxLevel),
        ("MaxViewRangeLevel", UpgradePrices.MaxLevel),
        ("MaxHP", full.HP * Headroom), ("MaxSpeed", full.MaxSpeed * Headroom),
        ("MaxReverseSpeed", full.MaxReverseSpeed * Headroom), ("MaxZoom", full.rangeZoom * Headroom),
        ("MaxHitAbsorption", full.shieldHitAbsorption * Headroom), ("MaxRicochet", full.shieldRicochet * Headroom),
        ("MinTurretRotation", full.Turret360RotationInSecs / Headroom),
        ("MinFlammability", full.engineFlammability / Headroom),
        ("MaxViewRange", full.ViewRange + ExtraViewMetres), ("IsAceTank", tank.IsAceTank),
    ];
}
