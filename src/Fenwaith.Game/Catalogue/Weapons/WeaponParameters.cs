namespace Fenwaith.Game;

/// <summary>A cannon or rocket launcher in the catalogue. The player's upgrades are in <see cref="WeaponUpgrades"/>.</summary>
public sealed partial class WeaponParameters
{
    public WeaponParameters(Tank vehicle, bool isRocket, string name,
        UpgradeRange shotsPerMinute, UpgradeRange minDamage, UpgradeRange maxDamage, UpgradeRange spread,
        UpgradeRange reloadSeconds = default, UpgradeRange rocketCount = default)
    {
        Vehicle = vehicle;
        IsRocket = isRocket;
        Name = name;
        Tier = vehicle.Tier;
        StartSettings = CreateSettings(static range => range.Start);
        MaxSettings = CreateSettings(static range => range.FullyUpgraded);

        WeaponSettings CreateSettings(Func<UpgradeRange, int> selectValue) => new()
        {
            ShellDamageMin = selectValue(minDamage),
            ShellDamageMax = selectValue(maxDamage),
            ShotsPerMinute = selectValue(shotsPerMinute),
            Spread = selectValue(spread),
            ReloadTime = selectValue(reloadSeconds),
            Capacity = selectValue(rocketCount),
        };
    }

    /// <summary>The vehicle that comes with this weapon. Other vehicles can carry its cannon too.</summary>
    public Tank Vehicle { get; }
    public bool IsRocket { get; }
    public int Id => IsRocket ? Vehicle.DefaultLauncherId : Vehicle.DefaultCannonId;
    public string Name { get; }

    /// <summary>Whether this is the cannon of an elite vehicle. Always false for rocket launchers.</summary>
    public bool IsElite => !IsRocket && Vehicle.IsElite;

    /// <summary>Tier of the vehicle that comes with this weapon. Only the test weapon has another one.</summary>
    public int Tier { get; init; }

    /// <summary>The weapon's league, from 1 to 3. Vehicles of tier 1 have a league of their own, but weapons don't.</summary>
    public int League => Tier switch { < 4 => 1, < 7 => 2, <= 10 => 3, _ => 0 };

    /// <summary>The weapon's rating (VR) without upgrades: 1 for tier 1, 3 for tier 2, and so on.</summary>
    public float MinVR => 2 * Tier - 1;

    /// <summary>Path of the cannon's model. For a rocket launcher, this is only the folder.</summary>
    public string TemplatePath { get; init; } = "WEAPONS/";
    public string TemplateIconPath => TemplatePath + "-icon";

    // Stats without upgrades, and with all upgrades
    public WeaponSettings StartSettings { get; private set; }
    public WeaponSettings MaxSettings { get; private set; }

    public WeaponSettings GetSettings(int level)
    {
        var progress = UpgradePrices.GetProgress(level);
        return new()
        {
            Level = level,
            ShellDamageMin = GetUpgraded(static stats => stats.ShellDamageMin),
            ShellDamageMax = GetUpgraded(static stats => stats.ShellDamageMax),
            // Not rounded, unlike the others.
            ShotsPerMinute = Smoothing.Lerp(StartSettings.ShotsPerMinute, MaxSettings.ShotsPerMinute, progress),
            Spread = GetUpgraded(static stats => stats.Spread),
            ReloadTime = GetUpgraded(static stats => stats.ReloadTime),
            Capacity = GetUpgraded(static stats => stats.Capacity),
        };

        int GetUpgraded(Func<WeaponSettings, int> getValue) =>
            new UpgradeRange(getValue(StartSettings), getValue(MaxSettings)).At(level);
    }

    /// <summary>Replaces the stats. The test weapon has some that the constructor can't set.</summary>
    internal void SetSettings(WeaponSettings startSettings, WeaponSettings maxSettings) =>
        (StartSettings, MaxSettings) = (startSettings, maxSettings);
}
