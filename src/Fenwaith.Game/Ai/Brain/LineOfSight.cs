/*
 * Casts a ray from the bot's turret to a point on another vehicle, and lets the first obstacle
 * that stops shells decide. BotVision asks about the turret to choose and keep targets; the
 * random-point check runs the same test on varying points of the hull.
 */
namespace Fenwaith.Game;

/// <summary>Whether a bot's turret has a clear view of other vehicles.</summary>
internal sealed class LineOfSight(AIController bot)
{
    private static readonly int _visionLayerMask = GameLayers.BotSightMask;

    public bool CanSee(VehicleController vehicle) => CanSee(vehicle, vehicle.Joints.TurretPosition);

    private bool CanSee(VehicleController vehicle, Vector3 targetPoint)
    {
        // Callers must make sure that the bot has a vehicle, as BotVision.Scan does.
        var ownVehicle = bot.Vehicle!;
        var turretPosition = ownVehicle.Joints.TurretPosition;
        var distance = Vector3.Distance(turretPosition, targetPoint);
        if (distance > ownVehicle.Stats.ViewRange) return false;
        var direction = (targetPoint - turretPosition) / distance;
        foreach (var hit in Rays.RaycastAll(turretPosition, direction, distance, _visionLayerMask))
        {
            var node = hit.Collider.Node;
            // Hits that don't stop shells, or that belong to the bot's own vehicle, are skipped.
            // The next one settles the answer: true for the target itself, false for anything
            // else.
            if (GameLayers.StopsShells(hit.Collider) && !ownVehicle.Contains(node)) return vehicle.Contains(node);
        }
        // An unobstructed ray counts as sight even if it touches nothing, since a random point may
        // lie just outside the hull.
        return true;
    }

    /// <summary>Whether the bot sees a random point on the enemy's hull. Each call checks another point.</summary>
    public bool CanSeeRandomPoint(VehicleController enemy, out Vector3 visiblePoint)
    {
        var (node, settings) = (enemy.Node, bot.Settings);
        var rightOffset = Dice.NextFloat(-settings.visRightExtent, settings.visRightExtent);
        var forwardOffset = Dice.NextFloat(-settings.visForwardExtent, settings.visForwardExtent);
        // Only the upper half counts: an extent of 2 gives heights from 1 to 2 above the node.
        var upOffset = Dice.NextFloat(0.5f * settings.visUpExtent, settings.visUpExtent);
        visiblePoint = node.Position + node.Right * rightOffset + node.Forward * forwardOffset + node.Up * upOffset;
        // The point is set even when the result is false, so use it only after true.
        return !enemy.IsDestroyed && CanSee(enemy, visiblePoint);
    }
}
