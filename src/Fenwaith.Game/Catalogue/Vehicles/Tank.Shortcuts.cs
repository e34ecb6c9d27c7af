namespace Fenwaith.Game;

/// <summary>Other names for a vehicle's properties, and properties that no vehicle uses yet.</summary>
public sealed partial class Tank
{
    public int GetTankID() => Id;
    public bool IsAceTank => IsElite;
    public int DefaultPrimaryWeapon => DefaultCannonId;
    public int DefaultSecondaryWeapon => DefaultLauncherId;
    public TankSettings Info => MaxSettings;
    public int ResolveTier() => Tier;
    public EnumEra GetEra() => IsModernEra ? EnumEra.modernEra : EnumEra.ww2;
    public TankNation Nation => ResolveNation(Id);
    public static TankNation ResolveNation(int tankId) => GetNationDigit(tankId) switch
    {
        2 => TankNation.Germany,
        3 => TankNation.US,
        _ => TankNation.Russia,
    };

    public static bool IsExperimental(int tankId) => tankId / 10 % 10 == 1;

    // Bursts with a fixed number of shots, and the seconds between them
    public bool EnableBurstFire => false;
    public int NumberOfShotsInBurst => Id == Tanks.TestTankId ? 1 : 10;
    public float TimeBetweenShots => Id == Tanks.TestTankId ? 0.5f : 0.2f;

    // Turrets can rotate freely, which limits of 0 stand for.
    public float TurretRotationAngleMin => 0;
    public float TurretRotationAngleMax => 0;

    // Prices only depend on the tier, see VehiclePrices.
    public int Price => 0;
    public bool IsPriceSet => false;

    /// <summary>Replaces the vehicle's stats with those from <see cref="TankCsvConfiger"/>, until the program exits.</summary>
    public void SetupByCSV()
    {
        StartSettings = TankCsvConfiger.Instance.CreateMinTankSettings(this);
        MaxSettings = TankCsvConfiger.Instance.CreateMaxTankSettings(this);
    }
}
