namespace Fenwaith.Game;

/// <summary>Chooses the direction in which a bot drives: along its path, around obstacles, and out of lava.</summary>
internal sealed class BotSteering(VehicleController vehicle, Pathfinder? pathfinder)
{
    public ObstacleAvoidance ObstacleAvoidance { get; } = new(vehicle, new ObstacleSensor(vehicle, Terrain.Active, pathfinder));

    /// <param name="canReverse">Whether the bot may follow its path in reverse.</param>
    public void Update(AITracksController controls, bool canReverse)
    {
        var position = Horizontal.Get(vehicle.Node.Position);
        var targetPoint = AdvanceToTarget(controls, position);
        var hasArrived = targetPoint == position;
        controls.DesiredDirection = hasArrived ? null : ObstacleAvoidance.ChooseDirection(targetPoint - position);
        controls.IsReversing = canReverse && controls.DesiredDirection is { } direction && ObstacleAvoidance.MustReverse(direction);
    }

    /// <summary>Returns the point to steer for, and removes those that the vehicle has passed from its path.</summary>
    /// <returns>The current position at the end of the path.</returns>
    private Vector2 AdvanceToTarget(AITracksController controls, Vector2 position)
    {
        if (pathfinder != null && MustLeaveLava(pathfinder))
            return Horizontal.Get(pathfinder.FindSafeGround(vehicle.Node.Position));
        return controls.Path.TryAdvance(position, out var pathPoint) ? pathPoint : position;
    }

    /// <summary>Whether the vehicle is in lava, or so close to it that it would soon slide in.</summary>
    private bool MustLeaveLava(Pathfinder map)
    {
        if (vehicle.HazardDamage != null) return true;
        return vehicle.Drive is not FlightParameters && map.IsLava(vehicle.Node.Position);
    }
}
