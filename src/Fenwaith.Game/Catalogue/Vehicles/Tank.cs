namespace Fenwaith.Game;

public enum TankNation { Russia = 1, Germany = 2, US = 3 }

/// <summary>How a vehicle moves. This also determines how its model is built.</summary>
public enum VehicleKind { Tracked, Wheeled, Walking, Riding, Rolling, Flying }

/// <summary>
/// A vehicle in the catalogue. Its ID says what it is: in 10206, 2 is the nation and 6 the tier. Elite vehicles have 9 before the tier, and
/// those of the modern era begin with 2. The player's upgrades are in <see cref="TankUpgrades"/>.
/// </summary>
public sealed partial class Tank
{
    /// <summary>Difference between the IDs of an elite vehicle and its original: 10194 is the elite version of 10104.</summary>
    private const int EliteOffset = 90;

    private const int FirstModernId = 20000;
    private const float DefaultSniperFieldOfView = 16;

    private static readonly UpgradeRange _usualArmour = new(2, 20), _usualRicochetChance = new(1, 10);

    public Tank(int id, string name, string modelName, VehicleKind kind,
        UpgradeRange hitPoints, UpgradeRange speed, UpgradeRange reverseSpeed, UpgradeRange turretTurnSeconds,
        UpgradeRange viewRange, UpgradeRange zoom, UpgradeRange fireChance,
        UpgradeRange? armour = null, UpgradeRange? ricochetChance = null)
    {
        Id = id;
        Name = name;
        var templateName = string.Create(CultureInfo.InvariantCulture, $"0{id}_{modelName}");
        TemplatePath = $"UNITS/{templateName}/{templateName}";
        Kind = kind;
        StartSettings = CreateSettings(static range => range.Start);
        MaxSettings = CreateSettings(static range => range.FullyUpgraded);

        TankSettings CreateSettings(Func<UpgradeRange, int> selectValue) => new()
        {
            HitPoints = selectValue(hitPoints),
            Armour = selectValue(armour ?? _usualArmour),
            RicochetChance = selectValue(ricochetChance ?? _usualRicochetChance),
            FireChance = selectValue(fireChance),
            MaxSpeed = selectValue(speed),
            MaxReverseSpeed = selectValue(reverseSpeed),
            TurretTurnSeconds = selectValue(turretTurnSeconds),
            ViewRange = selectValue(viewRange),
            UnboostedViewRange = selectValue(viewRange),
            Zoom = selectValue(zoom),
            SniperFieldOfView = DefaultSniperFieldOfView,
        };
    }

    public int Id { get; }
    public string Name { get; }
    public VehicleKind Kind { get; }

    /// <summary>Whether this is an elite vehicle, which is sold for real money and comes with all upgrades.</summary>
    public bool IsElite => Id % 100 > EliteOffset && !IsModernEra;

    /// <summary>ID of the vehicle whose model and weapons this one uses. Elite vehicles use those of the original vehicle.</summary>
    public int ModelId => IsElite ? Id - EliteOffset : Id;

    private int LastDigit => Id % 10;

    public int Tier => LastDigit == 0 ? 10 : LastDigit;

    /// <inheritdoc cref="GetLeague"/>
    public int League => GetLeague(Tier);

    public bool IsModernEra => Id > FirstModernId;

    /// <summary>Section of the garage that shows and sells the vehicle: one for each nation, and one for elite vehicles.</summary>
    public GarageEnum? Garage => IsElite ? GarageEnum.Elite : (TankNation)GetNationDigit(Id) switch
    {
        TankNation.Russia => GarageEnum.d01,
        TankNation.Germany => GarageEnum.d02,
        TankNation.US => GarageEnum.d03,
        _ => null,
    };

    /// <summary>Rating without upgrades (VR is the vehicle rating). Each tier adds 4.1, and the modern era 30.</summary>
    public float MinVR => Tier * 3.1f + (Tier - 1) + (IsModernEra ? 30 : 0);

    // The weapons that come with the vehicle
    public int DefaultCannonId => Id * 100 + 1;
    public int DefaultLauncherId => Id * 100 + 2;

    public string TemplatePath { get; }
    public string TemplateName => TemplatePath[(TemplatePath.LastIndexOf('/') + 1)..];
    public string TemplateIconPath => TemplatePath + "-icon";
    public string ImagePath => TemplatePath + "-picture";

    // Stats without upgrades, and with all upgrades
    public TankSettings StartSettings { get; private set; }
    public TankSettings MaxSettings { get; private set; }

    /// <inheritdoc cref="TankSettingsRange.At"/>
    public TankSettings GetSettings(int protectionLevel, int mobilityLevel, int viewRangeLevel) =>
        new TankSettingsRange(StartSettings, MaxSettings).At(protectionLevel, mobilityLevel, viewRangeLevel);

    /// <summary>
    /// League of a vehicle, from 0 to 3. In battle, players meet others from the same league. Players from league 0 who have mounted a
    /// better cannon are matched with league 1 instead.
    /// </summary>
    public static int GetLeague(int tier) => tier switch { <= 1 => 0, < 4 => 1, < 7 => 2, _ => 3 };

    /// <summary>Returns the third digit of an ID, such as 2 for 10206. See <see cref="TankNation"/>.</summary>
    private static int GetNationDigit(int id) => id / 100 % 10;
}
