namespace Fenwaith.Content;

/// <summary>Gives a vehicle a mount for its cannon, a rocket launcher, crosshairs and target locking.</summary>
internal static class VehicleWeaponry
{
    /// <param name="vehicleNode">The node that contains all parts of the vehicle.</param>
    /// <param name="model">The visible part of the vehicle, with the joints that carry the weapons.</param>
    public static void Add(Node vehicleNode, VehicleController vehicle, Node model, VehicleShape shape)
    {
        vehicle.Weapons.Mounts =
        [
            new() { IsPrimary = true, IsReplaceable = true, Joint = model.Find(VehicleNodeNames.Barrel) },
            RocketLauncherTemplates.BuildLauncher(model, shape),
        ];
        vehicle.Aiming.Crosshair = Library.Find<Template>("2DUI/GunSight");
        vehicle.Aiming.SniperCrosshair = Library.Find<Template>("2DUI/GunSightSniper");
        vehicleNode.Add(new ShootingControl());
        vehicleNode.Add(new TankNetwork());
        AddRocketLocking(vehicleNode);
    }

    /// <summary>Adds the component that locks rockets on to a target, with its sounds, which only the driver hears.</summary>
    private static void AddRocketLocking(Node vehicleNode)
    {
        var lockingSpeaker = new Speaker { Sound = Library.Find<Sound>("SOUNDS/Locking"), Volume = 0.5f };
        var lockedSpeaker = new Speaker { Sound = Library.Find<Sound>("SOUNDS/Locked"), Volume = 0.5f };
        vehicleNode.Add(new Node("LockingSound") { lockingSpeaker });
        vehicleNode.Add(new Node("LockedSound") { lockedSpeaker });
        vehicleNode.Add(new RocketLocking { LockingSound = lockingSpeaker, LockedSound = lockedSpeaker });
    }
}
