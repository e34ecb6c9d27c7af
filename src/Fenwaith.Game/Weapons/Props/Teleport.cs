namespace Fenwaith.Game;

/// <summary>
/// A pad that teleports vehicles to a random position on the map. Each client moves its own vehicles, and the others see them disappear and
/// appear. The node needs a trigger volume.
/// </summary>
public sealed class Teleport : Component, IRegistered
{
    /// <summary>
    /// Shortest distance from a destination to the border of the map, in metres. If it were much larger, all vehicles would arrive in the
    /// middle of the fight.
    /// </summary>
    private const float edgeMap = 70;

    /// <summary>Radius of the free space that a destination needs, in metres.</summary>
    private const float ClearRadius = 4.5f;

    /// <summary>Height of the free space that a destination needs, in metres. This rules out positions below bridges and trees.</summary>
    private const float ClearHeight = 200;

    /// <summary>Shortest distance from the pad to a destination, in metres.</summary>
    private const float MinDistance = 60;

    /// <summary>Height from which vehicles drop on arrival, in metres. It is too small for players to notice.</summary>
    private const float DropHeight = 0.5f;
    private const int MaxTries = 100;
    private const float EffectSeconds = 10;

    private static readonly int _obstacleLayers = ~(1 << Layers.GetNumber("Terrain"));

    private readonly List<Collider> _nearbyColliders = [];

    /// <summary>The effect on the pad when a vehicle leaves.</summary>
    public Template? teleporter_transfer { get; set; }

    public override void OnVolumeEntered(Collider other)
    {
        if (!VehicleController.IsAffectedByHazards(other)) return;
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
        for (var i = 0; i < MaxTries; i++)
        {
            var x = Dice.NextFloat(edgeMap, terrain.Width - edgeMap);
            var z = Dice.NextFloat(edgeMap, terrain.Length - edgeMap);
            var candidate = new Vector3(x, 0, z);
            var position = pathfinder.FindSafeGround(candidate with { Y = terrain.HeightAt(candidate) });
            if (Vector3.Distance(position, Node.Position) > MinDistance && IsPositionFree(position) && IsReachable(pathfinder, position))
                return position;
        }
        return null;
    }

    /// <summary>Whether there is a path to the position that avoids lava. Otherwise a vehicle would be trapped there.</summary>
    private bool IsReachable(Pathfinder pathfinder, Vector3 position)
    {
        var path = pathfinder.FindPath(Node.Position, position);
        foreach (var waypoint in path)
            if (pathfinder.IsLava(waypoint)) return false;
        return path.Count > 1;
    }

    private bool IsPositionFree(Vector3 position)
    {
        _nearbyColliders.Clear();
        Rays.OverlapSphere(position + Vector3.UnitY * (ClearRadius + DropHeight), ClearRadius, _obstacleLayers, _nearbyColliders);
        return _nearbyColliders.Count == 0 && IsOpenAbove(default) && IsOpenAbove(new(1, 0, 1)) && IsOpenAbove(new(-1, 0, -1));

        bool IsOpenAbove(Vector3 offset) =>
            !Rays.Raycast(position + offset + Vector3.UnitY, Vector3.UnitY, ClearHeight, Layers.DefaultMask, out _);
    }

    private void MoveTankToPosition(Vector3 position, VehicleController vehicle)
    {
        PoolManager.Instance.VehicleIsTeleporting(vehicle);
        if (vehicle.rocketLocking is { lockState: LockState.locked } locking) locking.Unlock();
        if (teleporter_transfer is { } template)
            ObjectFactory.Instance.CreateTempSceneNode(EffectSeconds, template, Node.Position, Node.Rotation);
        GameManager.Instance?.HideOTMInTeleport(vehicle);
        vehicle.ParametersController?.MoveToPosition(position + Vector3.UnitY * DropHeight, Node.Position);
        EffectManager.Instance?.CreateTransportCompleteEffect(position);
        if (vehicle.ParametersController is RobotParameters robot) robot.ResetActiveColliders();
        vehicle.aiController?.AbandonPath();
    }
}
