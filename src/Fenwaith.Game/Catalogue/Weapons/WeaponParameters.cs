namespace Fenwaith.Game;

/// <summary>A cannon or a rocket launcher of the catalogue. It never changes; what a player has made of it is in <see cref="WeaponUpgrades"/>.</summary>
public sealed class WeaponParameters
{
    private const string templateRootFolder = "WEAPONS/", templateIconSuffix = "-icon";
    private const int FirstEliteDigits = 90, TestWeaponId = 9999901;

    private static readonly Pair _rocketShots = new(18, 23), _rocketAccuracy = new(100, 40);

    private readonly int _weaponId;
    private readonly string _template;

    /// <summary>A cannon.</summary>
    public WeaponParameters(int weaponId, string name, Pair shots, Pair damageMin, Pair damageMax, Pair accuracy)
        : this(weaponId, name, Template(weaponId / 100), shots, damageMin, damageMax, accuracy, reload: default, capacity: default) { }

    /// <summary>A rocket launcher, named after its vehicle. It is part of the vehicle and has no look of its own.</summary>
    public WeaponParameters(int weaponId, Pair damageMin, Pair damageMax, Pair reload, Pair capacity)
        : this(weaponId, Tanks.All.First(tank => tank.GetTankID() == weaponId / 100).Name + " ROCKET", template: "", _rocketShots, damageMin, damageMax, _rocketAccuracy, reload, capacity) =>
        IsRocket = true;

    private WeaponParameters(int weaponId, string name, string template, Pair shots, Pair damageMin, Pair damageMax, Pair accuracy, Pair reload, Pair capacity)
    {
        (_weaponId, this.name, _template) = (weaponId, name, template);
        StartSettings = Settings(static pair => pair.Start);
        MaxSettings = Settings(static pair => pair.Full);

        WeaponSettings Settings(Func<Pair, int> end) => new()
        {
            ShotsPerMinute = end(shots), weaponFireRate = end(shots),
            ShellDamageMin = end(damageMin), ShellDamageMax = end(damageMax), weaponDamagePerHit = end(damageMax),
            weaponAccuracy = end(accuracy), ReloadTime = end(reload), Capacity = end(capacity),
        };
    }

    internal static WeaponParameters ForTests()
    {
        var weapon = new WeaponParameters(TestWeaponId, "Test Weapon", Template(TankManager.AlwaysUnlockedTankId), new(20, 22), new(15, 25), new(35, 45), new(10, 20), reload: default, capacity: default);
        (weapon.StartSettings.weaponDamagePerHit, weapon.StartSettings.weaponFireRate) = (10, 10);
        (weapon.MaxSettings.weaponDamagePerHit, weapon.MaxSettings.weaponFireRate) = (20, 20);
        return weapon;
    }

    private static string Template(int tankId) => string.Create(CultureInfo.InvariantCulture, $"w0{tankId}/w0{tankId}");

    public string name { get; }
    public string Name => name;
    public bool IsRocket { get; }

    /// <summary>Shared with everybody: only to be read, as is the next one.</summary>
    public WeaponSettings StartSettings { get; }
    public WeaponSettings MaxSettings { get; }
    public WeaponSettings Info => MaxSettings;

    public string TemplatePath => templateRootFolder + _template;
    public string TemplateIconPath => TemplatePath + templateIconSuffix;

    /// <summary>The cannon of an elite vehicle; launchers never count.</summary>
    public bool IsAceTank => !IsRocket && _weaponId != TestWeaponId && Vehicle % 100 > FirstEliteDigits;

    /// <summary>The vehicle's; elite vehicles have theirs in the last digit.</summary>
    public int Tier => _weaponId != TestWeaponId && Vehicle % 100 > FirstEliteDigits ? Vehicle % 10 : Vehicle % 100;

    /// <summary>1 to 3 by the tier, with tier 1 in the first, unlike the leagues of vehicles.</summary>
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

    private int Vehicle => _weaponId / 100;

    public static bool IsExperimental(int weaponId) => false;
    public static TankNation ResolveNation(int tankId) => Tank.ResolveNation(tankId);
}
