namespace Fenwaith.Game;

/// <summary>Checks whether the player can see and hit the tutorial's targets.</summary>
internal sealed class TargetSight(VehicleController ownVehicle)
{
    /// <summary>Height above the ground, in metres, at which the player has to be able to see a target.</summary>
    private const float VisibleHeight = 1.5f;

    /// <summary>Width in metres of the part of a target that the player has to be able to see.</summary>
    public const float VisibleWidth = 2;

    /// <summary>
    /// Minimum visible width of a target in metres. Applies to existing targets, and to new ones if there is no position with a better
    /// view.
    /// </summary>
    public const float MinVisibleWidth = 0.2f;

    /// <summary>Height in metres from which rockets fall on a target.</summary>
    private const float RocketDropHeight = 60;

    /// <summary>Radius in metres around a drone's centre that contains all of its parts.</summary>
    private const float DroneRadius = 6;

    private static readonly int _sightLayers = 1 << GameLayerUtils.GetDefaultLayer() | 1 << GameLayerUtils.GetTreeColliderLayer();

    /// <summary>
    /// Whether the player could see and hit a drone at this position if they turned towards it. Obstacles between the camera and the
    /// player's own vehicle are ignored.
    /// </summary>
    /// <param name="visibleWidth">Width in metres of the part of the drone that has to be visible.</param>
    public bool IsInReach(Vector3 position, float visibleWidth = MinVisibleWidth)
    {
        if (ownVehicle.CameraTarget is not { } cameraTarget) return false;
        var gunPosition = ownVehicle.Joints.TurretPosition;
        return ownVehicle.TurretAim.CanPointAt(position + VisibleHeight * Vector3.UnitY)
            && IsVisible(position, gunPosition, visibleWidth)
            && IsVisible(position, cameraTarget.Position, visibleWidth)
            && IsInLineOfFire(position, gunPosition);
    }

    private static bool IsVisible(Vector3 position, Vector3 cameraPosition, float visibleWidth)
    {
        var direction = position + VisibleHeight * Vector3.UnitY - cameraPosition;
        return !Rays.SphereCast(cameraPosition, visibleWidth / 2, Vector3.Normalize(direction), direction.Length(), _sightLayers, out _);
    }

    /// <summary>
    /// Whether the player's gun can hit a position. The gun is lower than the scope, so a wreck or a hill right in front of the vehicle may
    /// stop the shells although the player can see the target.
    /// </summary>
    private bool IsInLineOfFire(Vector3 position, Vector3 gunPosition)
    {
        var direction = position + Vector3.UnitY - gunPosition;
        var distance = MathF.Max(direction.Length() - DroneRadius, 0);
        return !Rays.Raycast(gunPosition, Vector3.Normalize(direction), distance, ownVehicle.AimRays.LayerMask, out _);
    }

    /// <summary>Whether rockets can hit this position from above.</summary>
    public static bool CanRocketsReach(Vector3 position)
    {
        var startPosition = position + DroneRadius * Vector3.UnitY;
        var layers = GameLayerUtils.GetShellRaycastLayerMask();
        return !Rays.SphereCast(startPosition, VisibleWidth, Vector3.UnitY, RocketDropHeight, layers, out _);
    }
}
