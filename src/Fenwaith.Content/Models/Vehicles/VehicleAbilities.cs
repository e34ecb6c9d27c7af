namespace Fenwaith.Content;

/// <summary>The abilities with which a vehicle of the catalogue begins a battle, without upgrades and boosters.</summary>
internal static class VehicleAbilities
{
    public static void Apply(Tank tank, VehicleController vehicle)
    {
        var settings = tank.StartSettings;
        vehicle.HP = settings.HitPoints;
        vehicle.Stats.MaxSpeed = settings.MaxSpeed;
        vehicle.Stats.MaxReverseSpeed = settings.MaxReverseSpeed;
        vehicle.Stats.ViewRange = settings.UnboostedViewRange;
        vehicle.Stats.TurretTurnSeconds = settings.TurretTurnSeconds;
        var (maxElevation, maxDepression) = GetGunPitchRange(tank.Kind);
        vehicle.Aiming.Turret.MinPitch = -maxElevation; // the pitch is positive when the gun points down
        vehicle.Aiming.Turret.MaxPitch = maxDepression;
    }

    /// <summary>Returns how far guns can be raised and lowered, in degrees, unless the hull is in the way.</summary>
    private static (float MaxElevation, float MaxDepression) GetGunPitchRange(VehicleKind kind) => kind switch
    {
        VehicleKind.Tracked or VehicleKind.Wheeled => (30, 15), // low guns can aim up at flying vehicles nearby
        VehicleKind.Flying => (15, 60), // the gun of a flying vehicle hangs below the hull
        _ => (25, 40), // the high guns of robots can aim down at vehicles nearby
    };
}
