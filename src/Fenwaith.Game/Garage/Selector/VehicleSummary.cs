namespace Fenwaith.Game;

/// <summary>A stat as text, and as a fraction of the best value that any fully upgraded vehicle reaches.</summary>
public readonly record struct VehicleStat(string Text, float Fraction);

/// <summary>Six stats for comparing vehicles, with the player's current upgrades. Elite vehicles are sold fully upgraded.</summary>
public sealed class VehicleSummary(UserSettings profile, int tankId)
{
    public static readonly ImmutableArray<Phrase> StatNames =
        [UiText.HitPoints, UiText.DamagePerShot, UiText.ShotsPerMinute, UiText.Speed, UiText.ReverseSpeed, UiText.TurretRotation];

    private static readonly Lazy<BestValues> _bestValues = new(BestValues.Find);

    public ImmutableArray<VehicleStat> GetStats()
    {
        var vehicle = GetVehicleSettings();
        var cannon = GetCannonSettings();
        var best = _bestValues.Value;
        var shotsPerMinute = cannon.ShotsPerMinute.ToString("0.#", CultureInfo.InvariantCulture);
        return
        [
            new(NumberFormatter.FormatGrouped(vehicle.HitPoints), GetFraction(vehicle.HitPoints, best.HitPoints)),
            new(NumberFormatter.FormatGrouped(cannon.ShellDamage), GetFraction(cannon.ShellDamage, best.ShellDamage)),
            new(shotsPerMinute, GetFraction(cannon.ShotsPerMinute, best.ShotsPerMinute)),
            new(UiText.SpeedWithUnit.Format(vehicle.MaxSpeed), GetFraction(vehicle.MaxSpeed, best.MaxSpeed)),
            new(UiText.SpeedWithUnit.Format(vehicle.MaxReverseSpeed), GetFraction(vehicle.MaxReverseSpeed, best.MaxReverseSpeed)),
            // The best turret needs the fewest seconds, so the fraction is the other way round.
            new(UiText.SecondsWithUnit.Format(vehicle.TurretTurnSeconds), GetFraction(best.TurretTurnSeconds, vehicle.TurretTurnSeconds)),
        ];
    }

    private TankSettings GetVehicleSettings()
    {
        const int maxLevel = UpgradePrices.MaxLevel;
        return profile.OwnedVehicles.ComesFullyUpgraded(tankId)
            ? Tanks.Get(tankId).GetSettings(maxLevel, maxLevel, maxLevel)
            : profile.OwnedVehicles.GetSettings(tankId);
    }

    private WeaponSettings GetCannonSettings()
    {
        var cannonId = profile.OwnedVehicles.GetCannonId(tankId);
        return cannonId > 0 ? profile.OwnedWeapons.GetShownSettings(cannonId) : new(); // all stats are 0 without a cannon
    }

    private static float GetFraction(float value, float max) => max > 0 ? Math.Clamp(value / max, 0, 1) : 0;

    /// <summary>The best value of each stat among all vehicles and weapons with all upgrades.</summary>
    private sealed record BestValues(
        int HitPoints, float ShellDamage, float ShotsPerMinute, int MaxSpeed, int MaxReverseSpeed, int TurretTurnSeconds)
    {
        public static BestValues Find()
        {
            var vehicles = Tanks.All.Select(static tank => tank.MaxSettings).ToArray();
            var cannons = Weapons.All.Where(static weapon => !weapon.IsRocket); // rockets do more damage than any cannon
            return new(
                HitPoints: vehicles.Max(static vehicle => vehicle.HitPoints),
                ShellDamage: cannons.Max(static cannon => cannon.MaxSettings.ShellDamage),
                ShotsPerMinute: Weapons.All.Max(static weapon => weapon.MaxSettings.ShotsPerMinute),
                MaxSpeed: vehicles.Max(static vehicle => vehicle.MaxSpeed),
                MaxReverseSpeed: vehicles.Max(static vehicle => vehicle.MaxReverseSpeed),
                TurretTurnSeconds: vehicles.Min(static vehicle => vehicle.TurretTurnSeconds));
        }
    }
}
