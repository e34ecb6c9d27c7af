namespace Fenwaith.Game;

/// <summary>
/// A pad that teleports vehicles to a random position on the map. Each client moves its own vehicles, and the others see them disappear and
/// appear. The node needs a trigger volume.
/// </summary>
public sealed class Teleport : Component, IRegistered
{
    /// <summary>
    /// Shortest distance from a destination to the border of the map, in metres. With 150, all vehicles would arrive in the middle of the
    /// fight.
    /// </summary>
    private const float edgeMap = 70;

    /// <summary>Radius of the free space that a destination needs, in metres.</summary>
    private const float ClearRadius = 4.5f;

    /// <summary>Height of the free space that a destination needs, in metres. This rules out positions below bridges and trees.</summary>
    private const float ClearHeight = 200;

    /// <summary>Shortest distance from the pad to a destination, in metres.</summary>
    private const float MinDistance = 60;

    /// <summary>Height from which vehicles drop on arrival, in metres. It is too small for players to notice.</summary>
    private const float Drop = 0.5f;
    private const int MaxTries = 100;
    private const float EffectSeconds = 10;

    private static readonly int _obstacleLayers = ~(1 << Layers.GetNumber("Terrain"));

    private readonly List<Collider> _nearbyColliders = [];

    /// <summary>The effect on the pad when a vehicle leaves.</summary>
    public Template? teleporter_transfer { get; set; }

    public override void VolumeEntered(Collider other)
    {
        if (!VehicleController.IsAffectedByHazards(other)) return;
        var vehicle = GameManager.Instance?.GetTankControllerByChild(other.Node);
        if (vehicle is not { IsDestroyed: false, IsLocal: true }) return;
        if (Vector3.Distance(vehicle.Node.Position, Node.Position) > MinDistance) return; // already teleported by another collider
        if (FindDestination() is { } place) MoveTankToPosition(place, vehicle);
        else FWDebug.LogWarning($"{Node.Name} at {Node.Position}: no free place was found.");
    }

    /// <summary>Finds a random position on dry, open ground that vehicles can reach.</summary>
    internal Vector3? FindDestination()
    {
        if (Terrain.Active is not { } land || AIManager.Instance?.Pathfinder is not { } ways) return null;
        for (var i = 0; i < MaxTries; i++)
        {
            var x = Dice.NextFloat(edgeMap, land.Width - edgeMap);
            var z = Dice.NextFloat(edgeMap, land.Length - edgeMap);
            var wanted = new Vector3(x, 0, z);
            var place = ways.FindSafeGround(wanted with { Y = land.HeightAt(wanted) });
            if (Vector3.Distance(place, Node.Position) > MinDistance && IsFree(place) && IsReachable(ways, place))
                return place;
        }
        return null;
    }

    /// <summary>Whether there is a path to the position that avoids lava. Otherwise a vehicle would be trapped there.</summary>
    private bool IsReachable(Pathfinder ways, Vector3 place)
    {
        var way = ways.FindPath(Node.Position, place);
        foreach (var corner in way)
            if (ways.IsLava(corner)) return false;
        return way.Count > 1;
    }

    private bool IsFree(Vector3 place)
    {
        _nearbyColliders.Clear();
        Rays.OverlapSphere(place + Vector3.UnitY * (ClearRadius + Drop), ClearRadius, _obstacleLayers, _nearbyColliders);
        return _nearbyColliders.Count == 0 && IsOpen(default) && IsOpen(new(1, 0, 1)) && IsOpen(new(-1, 0, -1));

        bool IsOpen(Vector3 aside) =>
            !Rays.Raycast(place + aside + Vector3.UnitY, Vector3.UnitY, ClearHeight, Layers.Usual, out _);
    }

    private void MoveTankToPosition(Vector3 position, VehicleController vehicle)
    {
        PoolManager.Instance.VehicleIsTeleporting(vehicle);
        if (vehicle.rocketLocking is { lockState: LockState.locked } locking) locking.Unlock();
        if (teleporter_transfer is { } template)
            ObjectFactory.Instance.CreateTempSceneNode(EffectSeconds, template, Node.Position, Node.Rotation);
        GameManager.Instance?.HideOTMInTeleport(vehicle);
        vehicle.ParametersController?.MoveToPosition(position + Vector3.UnitY * Drop, Node.Position);
        EffectManager.Instance?.CreateTransportCompleteEffect(position);
        if (vehicle.ParametersController is RobotParameters robot) robot.ResetActiveColliders();
        vehicle.aiController?.AbandonPath();
    }
}
