namespace Fenwaith.Game;

/// <summary>The parts with which a vehicle aims. Either the player or a bot points its turret.</summary>
public sealed class VehicleAiming
{
    public VehicleAiming(VehicleController vehicle)
    {
        Rays = new(vehicle);
        Turret = new(vehicle);
        Player = new(vehicle, Rays, Turret);
        Bot = new(Turret);
    }

    public AimRays Rays { get; }
    public TurretAim Turret { get; }
    public PlayerAim Player { get; }
    public BotAim Bot { get; }

    // Templates of the crosshairs that the battle screen shows for this vehicle
    public Template? Crosshair { get; set; }
    public Template? SniperCrosshair { get; set; }
}
