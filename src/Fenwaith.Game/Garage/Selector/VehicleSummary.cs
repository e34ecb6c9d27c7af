namespace Fenwaith.Game;

/// <summary>A stat as text, and as a fraction of the best value that any fully upgraded vehicle reaches.</summary>
public readonly record struct VehicleStat(string Text, float Fraction);

/// <summary>
/// Six stats for comparing vehicles, including the player's current upgrades. Elite vehicles are sold fully upgraded, so their upgrades are
/// included even before the player buys them.
/// </summary>
public sealed class VehicleSummary(UserSettings profile, int tankId)
{
    public static readonly ImmutableArray<Phrase> StatNames =
        [UiText.HitPoints, UiText.DamagePerShot, UiText.ShotsPerMinute, UiText.Speed, UiText.ReverseSpeed, UiText.TurretRotation];

    public ImmutableArray<VehicleStat> GetStats()
    {
        var (vehicles, weapons) = (profile.OwnedVehicles, profile.OwnedWeapons);
        const int maxLevel = UpgradePrices.MaxLevel;
        var vehicle = vehicles.ComesFullyUpgraded(tankId)
            ? Tanks.Get(tankId).GetSettings(maxLevel, maxLevel, maxLevel)
            : vehicles.GetSettings(tankId);
        var cannon = vehicles.GetCannonId(tankId) is > 0 and var weaponId ? weapons.GetShownSettings(weaponId) : new();
        var maxShotsPerMinute = Weapons.All.Max(static weapon => weapon.MaxSettings.ShotsPerMinute);
        return
        [
            new(NumberFormatter.FormatGrouped(vehicle.HitPoints),
                GetFraction(vehicle.HitPoints, GetMax(static values => values.HitPoints))),
            new(NumberFormatter.FormatGrouped(cannon.ShellDamage), GetFraction(cannon.ShellDamage, _maxDamage.Value)),
            new(cannon.ShotsPerMinute.ToString("0.#", CultureInfo.InvariantCulture), GetFraction(cannon.ShotsPerMinute, maxShotsPerMinute)),
            new(UiText.SpeedWithUnit.Format(vehicle.MaxSpeed), GetFraction(vehicle.MaxSpeed, GetMax(static values => values.MaxSpeed))),
            new(UiText.SpeedWithUnit.Format(vehicle.MaxReverseSpeed),
                GetFraction(vehicle.MaxReverseSpeed, GetMax(static values => values.MaxReverseSpeed))),
            new(UiText.SecondsWithUnit.Format(vehicle.TurretTurnSeconds),
                GetFraction(_minTurnSeconds.Value, vehicle.TurretTurnSeconds)),
        ];

        static int GetMax(Func<TankSettings, int> getValue) => Tanks.All.Max(tank => getValue(tank.MaxSettings));
    }

    // Excludes rockets, which do more damage than any cannon.
    private static readonly Lazy<float> _maxDamage = new(static () =>
        Weapons.All.Where(static weapon => !weapon.IsRocket).Max(static weapon => weapon.MaxSettings.ShellDamage));
    private static readonly Lazy<int> _minTurnSeconds = new(static () =>
        Tanks.All.Min(static tank => tank.MaxSettings.TurretTurnSeconds));

    private static float GetFraction(float value, float max) => max > 0 ? Math.Clamp(value / max, 0, 1) : 0;
}

/// <summary>
/// The rating of a vehicle together with its two weapons. Each booster requires a minimum rating. Elite vehicles are sold fully upgraded,
/// so they have their maximum rating even before the player buys them.
/// </summary>
public readonly struct VehicleRating(UserSettings profile, int tankId)
{
    public float Value => GetWithCannon(profile.OwnedVehicles.GetCannonId(tankId));

    /// <summary>Returns the rating that the vehicle would have with this cannon.</summary>
    public float GetWithCannon(int cannonId)
    {
        var (vehicle, cannon) = (new TankVR(tankId), new WeaponVR(cannonId));
        var launcher = new WeaponVR(Tanks.Get(tankId).DefaultLauncherId);
        return profile.OwnedVehicles.ComesFullyUpgraded(tankId)
            ? vehicle.MaxVR + cannon.MaxVR + launcher.MaxVR
            : vehicle.CurrentVR + cannon.CurrentVR + launcher.CurrentVR;
    }
}
