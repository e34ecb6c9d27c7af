namespace Fenwaith.Game;

/// <summary>Checks whether the player can see and hit the tutorial's targets.</summary>
internal sealed class TargetSight(VehicleController ownVehicle)
{
    /// <summary>Width in metres of the part of a target that the player should be able to see.</summary>
    public const float VisibleWidth = 2;

    /// <summary>Minimum visible width of existing targets in metres, and of new ones if there is no better position.</summary>
    public const float MinVisibleWidth = 0.2f;

    private const float SightHeight = 1.5f, HitHeight = 1; // above the ground, in metres
    private const float RocketDropHeight = 60; // height in metres from which rockets fall on a target
    private const float DroneRadius = 6; // radius in metres around a drone's centre that contains all of its parts

    private static readonly int _sightLayers = 1 << GameLayers.Default | 1 << GameLayers.Tree;

    /// <summary>Whether the player could see and hit a drone here, regardless of obstacles between camera and vehicle.</summary>
    public bool CanSeeAndHit(Vector3 position, float visibleWidth = MinVisibleWidth)
    {
        if (ownVehicle.CameraTarget is not { } cameraTarget) return false;
        var gunPosition = ownVehicle.Joints.TurretPosition;
        return ownVehicle.Aiming.Turret.CanPointAt(position + SightHeight * Vector3.UnitY)
            && IsVisible(position, gunPosition, visibleWidth)
            && IsVisible(position, cameraTarget.Position, visibleWidth)
            && IsInLineOfFire(position, gunPosition);
    }

    private static bool IsVisible(Vector3 position, Vector3 viewpoint, float visibleWidth)
    {
        var direction = position + SightHeight * Vector3.UnitY - viewpoint;
        return !Rays.SphereCast(viewpoint, visibleWidth / 2, Vector3.Normalize(direction), direction.Length(), _sightLayers, out _);
    }

    /// <summary>The gun is lower than the scope, so a wreck or a hill may stop the shells although the player sees the target.</summary>
    private bool IsInLineOfFire(Vector3 position, Vector3 gunPosition)
    {
        var direction = position + HitHeight * Vector3.UnitY - gunPosition;
        var distance = MathF.Max(direction.Length() - DroneRadius, 0);
        return !Rays.Raycast(gunPosition, Vector3.Normalize(direction), distance, ownVehicle.Aiming.Rays.LayerMask, out _);
    }

    public static bool CanRocketsReach(Vector3 position)
    {
        var startPosition = position + DroneRadius * Vector3.UnitY;
        var layers = GameLayers.ShellMask;
        return !Rays.SphereCast(startPosition, VisibleWidth, Vector3.UnitY, RocketDropHeight, layers, out _);
    }
}
