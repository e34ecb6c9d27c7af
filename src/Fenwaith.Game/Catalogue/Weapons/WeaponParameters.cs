namespace Fenwaith.Game;

/// <summary>
/// A cannon or rocket launcher in the catalogue. Only <see cref="SetupByCSV"/> ever changes it. The player's upgrades are in <see
/// cref="WeaponUpgrades"/>.
/// </summary>
public sealed partial class WeaponParameters
{
    private const string templateRootFolder = "WEAPONS/", templateIconSuffix = "-icon";

    private static readonly UpgradeRange _rocketShotsPerMinute = new(18, 23), _rocketAccuracy = new(100, 40);

    private readonly int _weaponId;

    /// <summary>Creates a cannon.</summary>
    public WeaponParameters(Tank vehicle, string name,
        UpgradeRange shotsPerMinute, UpgradeRange minDamage, UpgradeRange maxDamage, UpgradeRange accuracy)
        : this(vehicle, vehicle.DefaultPrimaryWeapon, name,
            shotsPerMinute, minDamage, maxDamage, accuracy, reloadTime: default, capacity: default)
    {
        var templateName = string.Create(CultureInfo.InvariantCulture, $"w0{vehicle.GetTankID()}");
        TemplatePath = $"{templateRootFolder}{templateName}/{templateName}";
    }

    /// <summary>
    /// Creates a rocket launcher, named after its vehicle. It has no template, because it is part of the vehicle's model.
    /// </summary>
    public WeaponParameters(Tank vehicle, UpgradeRange minDamage, UpgradeRange maxDamage, UpgradeRange reloadTime, UpgradeRange capacity)
        : this(vehicle, vehicle.DefaultSecondaryWeapon, vehicle.Name + " ROCKET",
            _rocketShotsPerMinute, minDamage, maxDamage, _rocketAccuracy, reloadTime, capacity) =>
        IsRocket = true;

    private WeaponParameters(Tank vehicle, int weaponId, string name,
        UpgradeRange shotsPerMinute, UpgradeRange minDamage, UpgradeRange maxDamage, UpgradeRange accuracy,
        UpgradeRange reloadTime, UpgradeRange capacity)
    {
        Vehicle = vehicle;
        _weaponId = weaponId;
        Name = name;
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

    /// <summary>The vehicle that comes with this weapon. Other vehicles can carry its cannon too.</summary>
    public Tank Vehicle { get; }

    public string Name { get; }
    public bool IsRocket { get; }

    /// <summary>The weapon's values without upgrades.</summary>
    public WeaponSettings StartSettings { get; private set; }

    /// <summary>The weapon's values with all upgrades.</summary>
    public WeaponSettings MaxSettings { get; private set; }

    /// <summary>Path of the weapon's model. For a rocket launcher, this is only the folder.</summary>
    public string TemplatePath { get; init; } = templateRootFolder;
    public string TemplateIconPath => TemplatePath + templateIconSuffix;

    /// <summary>Whether this is the cannon of an elite vehicle. Always false for rocket launchers.</summary>
    public bool IsAceTank => !IsRocket && Vehicle.IsAceTank;

    /// <summary>Tier of the vehicle that comes with this weapon.</summary>
    public int Tier { get; init; }

    /// <summary>The weapon's league, from 1 to 3. Unlike for vehicles, tier 1 belongs to league 1.</summary>
    public int League => Tier switch { < 4 => 1, < 7 => 2, <= 10 => 3, _ => 0 };

    public float MinVR => 2 * Tier - 1;

    /// <summary>Values of the weapon with an upgrade level.</summary>
    public WeaponSettings GetSettings(int level)
    {
        var shotsPerMinuteGain = (MaxSettings.ShotsPerMinute - StartSettings.ShotsPerMinute) * UpgradePrices.GetProgress(level);
        return new()
        {
            Level = level,
            ShellDamageMin = Upgrade(static values => values.ShellDamageMin),
            ShellDamageMax = Upgrade(static values => values.ShellDamageMax),
            weaponDamagePerHit = Upgrade(static values => values.weaponDamagePerHit),
            ShotsPerMinute = StartSettings.ShotsPerMinute + shotsPerMinuteGain,
            weaponFireRate = Upgrade(static values => values.weaponFireRate),
            weaponAccuracy = Upgrade(static values => values.weaponAccuracy),
            Capacity = Upgrade(static values => values.Capacity),
            ReloadTime = Upgrade(static values => values.ReloadTime),
        };

        int Upgrade(Func<WeaponSettings, int> getValue) => new UpgradeRange(getValue(StartSettings), getValue(MaxSettings)).At(level);
    }
    public int GetWeaponID() => _weaponId;

    /// <summary>Replaces this weapon's values with those from <see cref="WeaponCsvConfiger"/>, until the program exits.</summary>
    public void SetupByCSV() => SetSettings(
        WeaponCsvConfiger.Instance.CreateMinWeaponSettings(this), WeaponCsvConfiger.Instance.CreateMaxWeaponSettings(this));

    internal void SetSettings(WeaponSettings startSettings, WeaponSettings maxSettings) =>
        (StartSettings, MaxSettings) = (startSettings, maxSettings);
}
