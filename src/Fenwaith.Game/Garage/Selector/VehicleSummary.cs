namespace Fenwaith.Game;

/// <summary>A stat as text, and as a fraction of the best value that any fully upgraded vehicle reaches.</summary>
public readonly record struct VehicleStat(string Text, float Fraction);

/// <summary>
/// Six stats for comparing vehicles, including the player's current upgrades. Elite vehicles are sold fully upgraded, so their upgrades are
/// included even before the player buys them.
/// </summary>
public static class VehicleSummary
{
    public static readonly ImmutableArray<Phrase> StatNames =
        [UiText.HitPoints, UiText.DamagePerShot, UiText.ShotsPerMinute, UiText.Speed, UiText.ReverseSpeed, UiText.TurretRotation];

    public static ImmutableArray<VehicleStat> GetStats(int tankId)
    {
        var (vehicles, weapons) = (UserSettings.Instance.OwnedVehicles, UserSettings.Instance.OwnedWeapons);
        const int maxLevel = UpgradePrices.MaxLevel;
        var vehicle = ComesFullyUpgraded(tankId)
            ? Tanks.Get(tankId).GetSettings(maxLevel, maxLevel, maxLevel)
            : vehicles.GetSettings(tankId);
        var cannon = vehicles.GetCannonId(tankId) is > 0 and var weaponId ? weapons.GetShownSettings(weaponId) : new();
        var maxShotsPerMinute = Weapons.All.Max(static weapon => weapon.MaxSettings.ShotsPerMinute);
        return
        [
            new(NumberFormatter.FormatGrouped(vehicle.HP), GetFraction(vehicle.HP, GetMax(static values => values.HP))),
            new(NumberFormatter.FormatGrouped(cannon.ShellDamage), GetFraction(cannon.ShellDamage, _maxDamage.Value)),
            new(cannon.ShotsPerMinute.ToString("0.#", CultureInfo.InvariantCulture), GetFraction(cannon.ShotsPerMinute, maxShotsPerMinute)),
            new(UiText.SpeedWithUnit.Format(vehicle.MaxSpeed), GetFraction(vehicle.MaxSpeed, GetMax(static values => values.MaxSpeed))),
            new(UiText.SpeedWithUnit.Format(vehicle.MaxReverseSpeed),
                GetFraction(vehicle.MaxReverseSpeed, GetMax(static values => values.MaxReverseSpeed))),
            new(UiText.SecondsWithUnit.Format(vehicle.Turret360RotationInSecs),
                GetFraction(_minTurnSeconds.Value, vehicle.Turret360RotationInSecs)),
        ];

        static int GetMax(Func<TankSettings, int> getValue) => Tanks.All.Max(tank => getValue(tank.MaxSettings));
    }

    // Excludes rockets, which do more damage than any cannon.
    private static readonly Lazy<float> _maxDamage = new(static () =>
        Weapons.All.Where(static weapon => !weapon.IsRocket).Max(static weapon => weapon.MaxSettings.ShellDamage));
    private static readonly Lazy<int> _minTurnSeconds = new(static () =>
        Tanks.All.Min(static tank => tank.MaxSettings.Turret360RotationInSecs));

    private static float GetFraction(float value, float max) => max > 0 ? Math.Clamp(value / max, 0, 1) : 0;

    private static bool ComesFullyUpgraded(int tankId) =>
        Tanks.Get(tankId).IsAceTank && !UserSettings.Instance.OwnedVehicles.Contains(tankId);

    /// <summary>Returns the rating of a vehicle together with its two weapons. Each booster requires a minimum rating.</summary>
    public static float GetRating(int tankId)
    {
        var cannonId = UserSettings.Instance.OwnedVehicles.GetCannonId(tankId);
        var (vehicle, cannon) = (new TankVR(tankId), new WeaponVR(cannonId));
        var launcher = new WeaponVR(Tanks.Get(tankId).DefaultSecondaryWeapon);
        return ComesFullyUpgraded(tankId)
            ? vehicle.MaxVR + cannon.MaxVR + launcher.MaxVR
            : vehicle.CurrentVR + cannon.CurrentVR + launcher.CurrentVR;
    }

    /// <summary>Returns the rating that a vehicle would have with this cannon.</summary>
    public static float GetRatingWithCannon(int tankId, int cannonId)
    {
        var mountedCannon = new WeaponVR(UserSettings.Instance.OwnedVehicles.GetCannonId(tankId));
        return GetRating(tankId) - mountedCannon.CurrentVR + new WeaponVR(cannonId).CurrentVR;
    }
}
