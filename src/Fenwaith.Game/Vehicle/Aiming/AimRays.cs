namespace Fenwaith.Game;

/// <summary>The rays of a vehicle's crosshair and gun, and the vehicles that they hit.</summary>
public sealed class AimRays(VehicleController ownVehicle)
{
    /// <summary>Range of the rays, in metres.</summary>
    public const float MaxDistance = 2000;

    private const float Overshoot = 3; // metres beyond the target point, because the centre of a robot can be hollow
    private const float DebugLineOffset = 3; // metres from the camera, because a closer line would cover the screen

    /// <summary>The layers hit by the rays: everything solid except the player's own vehicle.</summary>
    public int LayerMask { get; set; } = GameLayers.VehicleMask;

    /// <summary>Casts a ray from the camera through a point on the screen.</summary>
    public bool CastThrough(Vector3 screenPoint, int layerMask, Color debugColor, out Hit hit)
    {
        hit = default;
        if (Scenes.MainCamera is not { } camera) return false;
        var (origin, direction) = camera.GetRayThrough(new(screenPoint.X, screenPoint.Y));
        var isHit = Rays.Raycast(origin, direction, MaxDistance, layerMask, out hit);
        // A post, a teammate or a transparent vehicle may be between the camera and this vehicle. The gun must not turn back to aim at such
        // an obstacle.
        var vehicleDistance = Vector3.Dot(ownVehicle.Joints.TurretPosition - origin, direction);
        if (isHit && hit.Distance < vehicleDistance && FindEnemy(hit) is not { Models.Opacity: 1 })
            isHit = Rays.Raycast(origin + direction * vehicleDistance, direction, MaxDistance, layerMask, out hit);
        if (isHit && DebugOptions.ShowsRays)
            DebugLine.Draw(origin + direction * DebugLineOffset, hit.Point, debugColor);
        return isHit;
    }

    /// <summary>Returns the enemy that is the first thing on the line from an origin to a point, if any.</summary>
    public VehicleController? FindFirstEnemyTowards(Vector3 point, Node? origin)
    {
        if (origin == null) return null;
        var maxDistance = Vector3.Distance(origin.Position, point) + Overshoot;
        if (!Rays.Raycast(origin.Position, point - origin.Position, maxDistance, LayerMask, out var hit)) return null;
        return FindVisibleEnemy(hit);
    }

    /// <summary>Whether an enemy is the first thing on the line from this vehicle's gun to a point.</summary>
    public bool IsEnemyTowards(Vector3 point) =>
        FindFirstEnemyTowards(point, ownVehicle.Joints.Barrel ?? ownVehicle.TargetLockPoint) != null;

    /// <summary>Returns the vehicle that was hit if it's a visible enemy of the player. Always null for bots.</summary>
    public VehicleController? FindEnemy(in Hit hit) =>
        ownVehicle.IsLocalBot ? null : FindVisibleEnemy(hit);

    private VehicleController? FindVisibleEnemy(in Hit hit) =>
        FindVehicle(hit) is { IsDestroyed: false, IsEnemy: true, IsCulled: false } enemy ? enemy : null;

    public VehicleController? FindVehicle(in Hit hit) =>
        hit.Collider is { } collider ? ownVehicle.Battle?.Vehicles.FindByPart(collider.Node) : null;
}
