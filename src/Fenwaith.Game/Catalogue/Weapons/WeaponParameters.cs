namespace Fenwaith.Game;

/// <summary>
/// A cannon or rocket launcher in the catalogue. Only <see cref="SetupByCSV"/> ever changes it. The player's upgrades are in <see
/// cref="WeaponUpgrades"/>.
/// </summary>
public sealed class WeaponParameters
{
    private const string templateRootFolder = "WEAPONS/", templateIconSuffix = "-icon";
    private const int TestTier = 99;

    private static readonly UpgradeRange _rocketShotsPerMinute = new(18, 23), _rocketAccuracy = new(100, 40);

    private readonly int _weaponId;
    private readonly string _templateName;

    /// <summary>Creates a cannon.</summary>
    public WeaponParameters(Tank vehicle, string name,
        UpgradeRange shotsPerMinute, UpgradeRange minDamage, UpgradeRange maxDamage, UpgradeRange accuracy)
        : this(vehicle, vehicle.DefaultPrimaryWeapon, name, GetCannonTemplateName(vehicle),
            shotsPerMinute, minDamage, maxDamage, accuracy, reloadTime: default, capacity: default)
    {
    }

    /// <summary>
    /// Creates a rocket launcher, named after its vehicle. It has no template, because it is part of the vehicle's model.
    /// </summary>
    public WeaponParameters(Tank vehicle, UpgradeRange minDamage, UpgradeRange maxDamage, UpgradeRange reloadTime, UpgradeRange capacity)
        : this(vehicle, vehicle.DefaultSecondaryWeapon, vehicle.Name + " ROCKET", templateName: "",
            _rocketShotsPerMinute, minDamage, maxDamage, _rocketAccuracy, reloadTime, capacity) =>
        IsRocket = true;

    private WeaponParameters(Tank vehicle, int weaponId, string name, string templateName,
        UpgradeRange shotsPerMinute, UpgradeRange minDamage, UpgradeRange maxDamage, UpgradeRange accuracy,
        UpgradeRange reloadTime, UpgradeRange capacity)
    {
        Vehicle = vehicle;
        _weaponId = weaponId;
        this.name = name;
        _templateName = templateName;
        Tier = vehicle.Tier;
        StartSettings = CreateSettings(static range => range.Start);
        MaxSettings = CreateSettings(static range => range.FullyUpgraded);

        WeaponSettings CreateSettings(Func<UpgradeRange, int> selectValue) => new()
        {
            ShotsPerMinute = selectValue(shotsPerMinute), weaponFireRate = selectValue(shotsPerMinute),
            ShellDamageMin = selectValue(minDamage), ShellDamageMax = selectValue(maxDamage), weaponDamagePerHit = selectValue(maxDamage),
            weaponAccuracy = selectValue(accuracy), ReloadTime = selectValue(reloadTime), Capacity = selectValue(capacity),
        };
    }

    internal static WeaponParameters CreateForTests()
    {
        var vehicle = Tanks.Test_Tank;
        var weapon = new WeaponParameters(vehicle, vehicle.DefaultPrimaryWeapon, "Test Weapon", GetCannonTemplateName(Tanks.Mosquito),
            shotsPerMinute: new(20, 22), minDamage: new(15, 25), maxDamage: new(35, 45), accuracy: new(10, 20),
            reloadTime: default, capacity: default)
        {
            Tier = TestTier,
        };
        weapon.StartSettings.weaponDamagePerHit = 10;
        weapon.StartSettings.weaponFireRate = 10;
        weapon.MaxSettings.weaponDamagePerHit = 20;
        weapon.MaxSettings.weaponFireRate = 20;
        return weapon;
    }

    private static string GetCannonTemplateName(Tank vehicle)
    {
        var name = string.Create(CultureInfo.InvariantCulture, $"w0{vehicle.GetTankID()}");
        return $"{name}/{name}";
    }

    /// <summary>The vehicle that comes with this weapon. Other vehicles can carry its cannon too.</summary>
    public Tank Vehicle { get; }

    public string name { get; }
    public string Name => name;
    public bool IsRocket { get; }

    /// <summary>The weapon's values without upgrades. This object is shared, so don't change it.</summary>
    public WeaponSettings StartSettings { get; private set; }
    /// <summary>The weapon's values with all upgrades. This object is shared, so don't change it.</summary>
    public WeaponSettings MaxSettings { get; private set; }
    public WeaponSettings Info => MaxSettings;

    public string TemplatePath => templateRootFolder + _templateName;
    public string TemplateIconPath => TemplatePath + templateIconSuffix;

    /// <summary>Whether this is the cannon of an elite vehicle. Always false for rocket launchers.</summary>
    public bool IsAceTank => !IsRocket && Vehicle.IsAceTank;

    /// <summary>Tier of the vehicle that comes with this weapon.</summary>
    public int Tier { get; private init; }

    /// <summary>The weapon's league, from 1 to 3. Unlike for vehicles, tier 1 belongs to league 1.</summary>
    public int League => Tier switch { < 4 => 1, < 7 => 2, <= 10 => 3, _ => 0 };

    public bool EnableBurstFire => false;
    public int NumberOfShotsInBurst => 1;
    public float TimeBetweenShots => 0.5f;
    public EnumEra Era => EnumEra.none;
    public int Price => 0;
    public bool IsPriceSet => Price > 0;
    public float MinVR => 2 * Tier - 1;

    public int ResolveTier() => Tier;
    public int GetWeaponID() => _weaponId;

    /// <summary>Replaces this weapon's values with those from <see cref="WeaponCsvConfiger"/>, until the program exits.</summary>
    public void SetupByCSV()
    {
        StartSettings = WeaponCsvConfiger.Instance.CreateMinWeaponSettings(this);
        MaxSettings = WeaponCsvConfiger.Instance.CreateMaxWeaponSettings(this);
    }

    public static bool IsExperimental(int weaponId) => false;
    public static TankNation ResolveNation(int tankId) => Tank.ResolveNation(tankId);
}
