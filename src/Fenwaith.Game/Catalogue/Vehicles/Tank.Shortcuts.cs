namespace Fenwaith.Game;

/// <summary>Other names for a vehicle's values, and values that are the same for all vehicles.</summary>
public sealed partial class Tank
{
    public TankSettings Info => MaxSettings;
    public int ResolveTier() => Tier;
    public bool EnableBurstFire => false;

    // Turrets can rotate freely, which limits of 0 stand for.
    public float TurretRotationAngleMin => 0;
    public float TurretRotationAngleMax => 0;

    // Prices only depend on the tier, see VehiclePrices.
    public int Price => 0;
    public bool IsPriceSet => false;

    public static TankNation ResolveNation(int tankId) => new VehicleNumber(tankId).Nation;
    public static bool IsExperimental(int tankId) => tankId / 10 % 10 == 1;
}
