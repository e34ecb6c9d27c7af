namespace Fenwaith.Game;

public enum TankNation { Russia = 1, Germany = 2, US = 3 }

/// <summary>How a vehicle moves. This also determines how its model is built.</summary>
public enum VehicleKind { Tracked, Wheeled, Walking, Riding, Rolling, Flying }

/// <summary>
/// A vehicle in the catalogue. Only <see cref="SetupByCSV"/> ever changes it. The player's upgrades are in <see cref="TankUpgrades"/>.
/// </summary>
public sealed partial class Tank
{
    private const string templateRootFolder = "UNITS/", templateIconSuffix = "-icon", templateImageSuffix = "-picture";
    private const float DefaultSniperZoom = 16;

    private static readonly UpgradeRange _hitAbsorptionPercent = new(2, 20), _ricochetPercent = new(1, 10);

    private readonly VehicleNumber _number;

    public Tank(int tankId, string name, string templateName, VehicleKind kind,
        UpgradeRange hitPoints, UpgradeRange speed, UpgradeRange reverseSpeed, UpgradeRange turretSeconds,
        UpgradeRange viewRange, UpgradeRange zoom, UpgradeRange flammability, bool isForTests = false)
    {
        _number = new(tankId);
        Name = name;
        TemplatePath = $"{templateRootFolder}{templateName}/{templateName}";
        Kind = kind;
        var (hitAbsorption, ricochet) = isForTests ? default : (_hitAbsorptionPercent, _ricochetPercent);
        StartSettings = CreateSettings(static range => range.Start);
        MaxSettings = CreateSettings(static range => range.FullyUpgraded);
        if (!isForTests)
        {
            NumberOfShotsInBurst = 10;
            TimeBetweenShots = 0.2f;
        }

        TankSettings CreateSettings(Func<UpgradeRange, int> selectValue) => new()
        {
            HP = selectValue(hitPoints), shieldHP = selectValue(hitPoints),
            MaxSpeed = selectValue(speed), engineSpeed = selectValue(speed), MaxReverseSpeed = selectValue(reverseSpeed),
            Turret360RotationInSecs = selectValue(turretSeconds), engineCannonTurretRotation = selectValue(turretSeconds),
            ViewRange = selectValue(viewRange), rangeRange = selectValue(viewRange),
            rangeZoom = selectValue(zoom), SniperFieldOfView = DefaultSniperZoom,
            engineFlammability = selectValue(flammability),
            shieldHitAbsorption = selectValue(hitAbsorption),
            shieldRicochet = selectValue(ricochet),
        };
    }

    public string Name { get; }
    public string TemplatePath { get; }
    public VehicleKind Kind { get; }
    public string TemplateName => TemplatePath[(TemplatePath.LastIndexOf('/') + 1)..];
    public string TemplateIconPath => TemplatePath + templateIconSuffix;

    /// <summary>Path of a small image of the vehicle, shown in lists.</summary>
    public string ImagePath => TemplatePath + templateImageSuffix;

    /// <summary>The vehicle's values without upgrades.</summary>
    public TankSettings StartSettings { get; private set; }

    /// <summary>The vehicle's values with all upgrades.</summary>
    public TankSettings MaxSettings { get; private set; }

    public int NumberOfShotsInBurst { get; } = 1;

    /// <summary>Seconds between the shots of a burst.</summary>
    public float TimeBetweenShots { get; } = 0.5f;

    /// <summary>Whether this is an elite vehicle, which is sold for real money and comes with all upgrades.</summary>
    public bool IsAceTank => _number.IsElite;

    /// <summary>ID of the vehicle whose model and weapons this one uses. Elite vehicles use those of the original vehicle.</summary>
    public int ModelId => _number.OriginalId;

    public TankNation Nation => _number.Nation;

    /// <summary>Section of the garage that shows and sells the vehicle. Null if the vehicle's ID contains an unknown nation.</summary>
    public GarageEnum? Garage => _number.Garage;

    /// <summary>The vehicle's tier, from 1 to 10.</summary>
    public int Tier => _number.Tier;
    /// <inheritdoc cref="GetLeague"/>
    public int League => GetLeague(Tier);

    public bool IsModernEra => _number.IsModern;
    public EnumEra GetEra() => IsModernEra ? EnumEra.modernEra : EnumEra.ww2;
    public int GetTankID() => _number.Id;

    public float MinVR => Tier * 3.1f + (Tier - 1) + (IsModernEra ? 30 : 0);

    public int DefaultPrimaryWeapon => _number.Id * 100 + 1;
    public int DefaultSecondaryWeapon => _number.Id * 100 + 2;

    /// <summary>
    /// League of a vehicle, from 0 to 3. In battle, players meet others from the same league. Players from league 0 who have mounted a
    /// better cannon are matched with league 1 instead.
    /// </summary>
    public static int GetLeague(int tier) => tier switch { <= 1 => 0, < 4 => 1, < 7 => 2, _ => 3 };

    /// <summary>Values of the vehicle with the given upgrade levels.</summary>
    public TankSettings GetSettings(int protectionLevel, int mobilityLevel, int viewRangeLevel)
    {
        var hitPoints = Upgrade(protectionLevel, static values => values.shieldHP);
        var turretSeconds = Upgrade(mobilityLevel, static values => values.engineCannonTurretRotation);
        var speed = Upgrade(mobilityLevel, static values => values.engineSpeed);
        var viewRange = Upgrade(viewRangeLevel, static values => values.rangeRange);
        var zoom = Upgrade(viewRangeLevel, static values => values.rangeZoom);
        return new()
        {
            HP = hitPoints, shieldHP = hitPoints,
            ViewRange = viewRange, rangeRange = viewRange, SniperFieldOfView = zoom, rangeZoom = zoom,
            Turret360RotationInSecs = turretSeconds, engineCannonTurretRotation = turretSeconds,
            MaxSpeed = speed, engineSpeed = speed,
            MaxReverseSpeed = Upgrade(mobilityLevel, static values => values.MaxReverseSpeed),
            engineFlammability = Upgrade(mobilityLevel, static values => values.engineFlammability),
            shieldHitAbsorption = Upgrade(protectionLevel, static values => values.shieldHitAbsorption),
            shieldRicochet = Upgrade(protectionLevel, static values => values.shieldRicochet),
        };

        int Upgrade(int level, Func<TankSettings, int> getValue) =>
            new UpgradeRange(getValue(StartSettings), getValue(MaxSettings)).At(level);
    }

    /// <summary>Replaces this vehicle's values with those from <see cref="TankCsvConfiger"/>, until the program exits.</summary>
    public void SetupByCSV()
    {
        StartSettings = TankCsvConfiger.Instance.CreateMinTankSettings(this);
        MaxSettings = TankCsvConfiger.Instance.CreateMaxTankSettings(this);
    }
}
