namespace Fenwaith.Game;

/// <summary>
/// A pad that teleports vehicles to a random position on the map. Each client moves its own vehicles, and the others see them disappear and
/// appear. The node needs a trigger volume.
/// </summary>
public sealed partial class Teleport : Component, IRegistered
{
    internal const float EffectSeconds = 10;

    private const float MinDistance = 60; // from the pad to a destination, in metres. A vehicle that is farther away has left
    private const float DropHeight = 0.5f; // on arrival, in metres. Players don't notice it

    public Template? DepartureEffect { get; set; }

    public override void OnVolumeEntered(Collider other)
    {
        if (!VehicleNodeNames.IsAffectedByHazards(other)) return;
        var vehicle = GameManager.Instance?.Vehicles.FindByPart(other.Node);
        if (vehicle is not { IsDestroyed: false, IsLocal: true }) return;
        var hasLeft = Vector3.Distance(vehicle.Node.Position, Node.Position) > MinDistance;
        // Several colliders of a vehicle can enter the pad at once, and the first one has teleported it.
        if (hasLeft) return;
        if (FindDestination() is { } destination) TeleportVehicle(vehicle, destination);
        else Log.Warn($"{Node.Name} at {Node.Position}: no free place was found.");
    }

    /// <summary>Finds a random position on dry, open ground that vehicles can reach. The position itself is on the ground.</summary>
    internal Vector3? FindDestination()
    {
        if (Terrain.Active is not { } terrain || AIManager.Instance?.Pathfinder is not { } pathfinder) return null;
        return new TeleportDestinations(terrain, pathfinder, Node.Position, MinDistance).FindRandom(DropHeight);
    }

    /// <summary>Moves a vehicle to its destination, and ends everything that depends on where it was.</summary>
    private void TeleportVehicle(VehicleController vehicle, Vector3 destination)
    {
        PoolManager.Instance.StopRocketsFollowing(vehicle);
        if (vehicle.RocketLocking is { State: LockState.locked } locking) locking.Unlock();
        if (DepartureEffect is { } template)
            ObjectFactory.Instance.CreateTempSceneNode(EffectSeconds, template, Node.Position, Node.Rotation);
        vehicle.Battle?.HideLabelAfterTeleport(vehicle);
        PlaceAndReport(vehicle.Node, destination + Vector3.UnitY * DropHeight, Node.Position);
        EffectManager.Instance?.ShowArrival(destination);
        if (vehicle.Drive is RobotParameters robot) robot.ResetActiveColliders();
        vehicle.BotParts.Driver?.AbandonPath();
    }

    /// <summary>Places a vehicle at its destination, and tells the other clients from which pad it has disappeared.</summary>
    internal static void PlaceAndReport(Node vehicle, Vector3 destination, Vector3 padPosition)
    {
        vehicle.Place(destination, Rotations.FromAngles(new(0, vehicle.Angles.Y, 0)));
        if (vehicle.Get<Body>() is { } body)
        {
            body.Velocity = default;
            body.AngularVelocity = default;
        }
        vehicle.Get<TankNetwork>()?.Calls?.SendTeleport(padPosition);
    }
}

/// <summary>Shows an effect where a vehicle arrives after a teleport.</summary>
public sealed partial class EffectManager : Component, IRegistered
{
    public static EffectManager? Instance => Registry<EffectManager>.NewestComponent;

    public Template? ArrivalEffect { get; set; }

    public void ShowArrival(Vector3 position)
    {
        if (ArrivalEffect is { } template)
            ObjectFactory.Instance.CreateTempSceneNode(Teleport.EffectSeconds, template, position, Quaternion.Identity);
    }
}
