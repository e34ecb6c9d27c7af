namespace Fenwaith.Game;

/// <summary>
/// A pad that teleports vehicles to a random position on the map. Each client moves its own vehicles, and the others see them disappear and
/// appear. The node needs a trigger volume.
/// </summary>
public sealed partial class Teleport : Component, IRegistered
{
    /// <summary>Shortest distance from the pad to a destination, in metres.</summary>
    private const float MinDistance = 60;

    /// <summary>Height from which vehicles drop on arrival, in metres. It is too small for players to notice.</summary>
    private const float DropHeight = 0.5f;
    internal const float EffectSeconds = 10;

    public Template? DepartureEffect { get; set; }

    public override void OnVolumeEntered(Collider other)
    {
        if (!VehicleNodeNames.IsAffectedByHazards(other)) return;
        var vehicle = GameManager.Instance?.Vehicles.FindByPart(other.Node);
        if (vehicle is not { IsDestroyed: false, IsLocal: true }) return;
        if (Vector3.Distance(vehicle.Node.Position, Node.Position) > MinDistance) return; // another collider has triggered the teleport
        if (FindDestination() is { } destination) MoveTankToPosition(destination, vehicle);
        else Log.Warn($"{Node.Name} at {Node.Position}: no free place was found.");
    }

    /// <summary>Finds a random position on dry, open ground that vehicles can reach.</summary>
    internal Vector3? FindDestination()
    {
        if (Terrain.Active is not { } terrain || AIManager.Instance?.Pathfinder is not { } pathfinder) return null;
        return new TeleportDestinations(terrain, pathfinder, Node.Position, MinDistance).FindRandom(DropHeight);
    }

    private void MoveTankToPosition(Vector3 position, VehicleController vehicle)
    {
        PoolManager.Instance.VehicleIsTeleporting(vehicle);
        if (vehicle.RocketLocking is { State: LockState.locked } locking) locking.Unlock();
        if (DepartureEffect is { } template)
            ObjectFactory.Instance.CreateTempSceneNode(EffectSeconds, template, Node.Position, Node.Rotation);
        GameManager.Instance?.HideOTMInTeleport(vehicle);
        Place(vehicle.Node, position + Vector3.UnitY * DropHeight, Node.Position);
        EffectManager.Instance?.CreateTransportCompleteEffect(position);
        if (vehicle.Drive is RobotParameters robot) robot.ResetActiveColliders();
        vehicle.BotParts.Driver?.AbandonPath();
    }

    /// <summary>Places a vehicle at its destination, and tells the other clients from which pad it has disappeared.</summary>
    internal static void Place(Node vehicle, Vector3 destination, Vector3 padPosition)
    {
        vehicle.Place(destination, Rotations.FromAngles(new(0, vehicle.Angles.Y, 0)));
        if (vehicle.Get<Body>() is { } body)
        {
            body.Velocity = default;
            body.AngularVelocity = default;
        }
        vehicle.Get<TankNetwork>()?.SendEventTeleport(padPosition);
    }
}

/// <summary>Shows an effect where a vehicle arrives after a teleport.</summary>
public sealed partial class EffectManager : Component, IRegistered
{
    public static EffectManager? Instance => Registry<EffectManager>.NewestComponent;

    public Template? ArrivalEffect { get; set; }

    public void CreateTransportCompleteEffect(Vector3 transferPosition)
    {
        if (ArrivalEffect is not { } template) return;
        ObjectFactory.Instance.CreateTempSceneNode(Teleport.EffectSeconds, template, transferPosition, Quaternion.Identity);
    }
}
