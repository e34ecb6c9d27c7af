namespace Fenwaith.Game;

/// <summary>
/// Six stats for comparing vehicles, including the player's current upgrades. Elite vehicles are sold fully upgraded, so their upgrades are
/// included even before the player buys them.
/// </summary>
public static class VehicleSummary
{
    public const int Count = 6;

    public static readonly ImmutableArray<Phrase> Names =
        [Words.HitPoints, Words.DamagePerShot, Words.ShotsPerMinute, Words.Speed, Words.ReverseSpeed, Words.TurretTurn];

    /// <summary>Returns each stat as text, and as a fraction of the best value that any fully upgraded vehicle reaches.</summary>
    public static ImmutableArray<(string Text, float Share)> Of(int tankId)
    {
        var (all, weapons) = (TankManager.Instance, WeaponManager.Instance);
        const int last = UpgradePrices.MaxLevel;
        var vehicle = ComesFullyUpgraded(tankId)
            ? all.GetTankSettings(tankId, last, last, last)
            : all.GetCurrentTankSettingsById(tankId);
        var cannon = all.GetCannonId(tankId) is > 0 and var weaponId ? weapons.GetShownWeaponSettingsById(weaponId) : new();
        var mostShots = weapons.GetMaxShotPerMinuteInAllTanksMaxSettings();
        return
        [
            (NumberFormatter.FormatGrouped(vehicle.HP), GetShare(vehicle.HP, all.GetMaxHPInAllTanksMaxSettings())),
            (NumberFormatter.FormatGrouped(cannon.ShellDamage), GetShare(cannon.ShellDamage, _maxDamage.Value)),
            (cannon.ShotsPerMinute.ToString("0.#", CultureInfo.InvariantCulture), GetShare(cannon.ShotsPerMinute, mostShots)),
            (Words.SpeedValue.With(vehicle.MaxSpeed), GetShare(vehicle.MaxSpeed, all.GetMaxSpeedInAllTanksMaxSettings())),
            (Words.SpeedValue.With(vehicle.MaxReverseSpeed),
                GetShare(vehicle.MaxReverseSpeed, all.GetMaxReverseSpeedInAllTanksMaxSettings())),
            (Words.SecondsValue.With(vehicle.Turret360RotationInSecs), GetShare(_minTurnSeconds.Value, vehicle.Turret360RotationInSecs)),
        ];
    }

    // Excludes rockets, which do more damage than any cannon.
    private static readonly Lazy<float> _maxDamage = new(static () =>
        Weapons.All.Where(static weapon => !weapon.IsRocket).Max(static weapon => weapon.MaxSettings.ShellDamage));
    private static readonly Lazy<int> _minTurnSeconds = new(static () =>
        Tanks.All.Min(static tank => tank.MaxSettings.Turret360RotationInSecs));

    private static float GetShare(float value, float most) => most > 0 ? Math.Clamp(value / most, 0, 1) : 0;

    private static bool ComesFullyUpgraded(int tankId) =>
        TankManager.Instance.GetTank(tankId).IsAceTank && !TankUpgrades.IsTankPurchased(tankId);

    /// <summary>Returns the rating of a vehicle together with its two weapons. Each booster requires a minimum rating.</summary>
    public static float GetRating(int tankId)
    {
        var all = TankManager.Instance;
        var (vehicle, cannon) = (new TankVR(tankId), new WeaponVR(all.GetCannonId(tankId)));
        var launcher = new WeaponVR(all.GetTank(tankId).DefaultSecondaryWeapon);
        return ComesFullyUpgraded(tankId)
            ? vehicle.MaxVR + cannon.MaxVR + launcher.MaxVR
            : vehicle.CurrentVR + cannon.CurrentVR + launcher.CurrentVR;
    }
}
