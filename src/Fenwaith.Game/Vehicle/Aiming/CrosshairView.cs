namespace Fenwaith.Game;

/// <summary>
/// What the player's camera sees around the crosshair in one frame. Measures how far vehicles are from the crosshair, and finds the nearest
/// one. Angles are in degrees.
/// </summary>
public readonly struct CrosshairView(
    VehicleController ownVehicle, PlayerCamera camera, Vector3 aimPoint, List<VehicleController> vehicles)
{
    private const float SelectionAdvantage = 1; // keeps the selection from flickering between two enemies
    private const float UntargetableAngle = 180; // vehicles that can't be aimed at count as being behind the camera

    private readonly Vector3 _cameraPosition = camera.Node.Position;

    public PlayerCamera Camera => camera;

    /// <summary>The point in the world to which the crosshair points.</summary>
    public Vector3 AimPoint => aimPoint;
    public List<VehicleController> Vehicles => vehicles;
    public VehicleController? EnemyUnderCrosshair { get; init; }

    /// <summary>Largest angle from the crosshair at which aim assist helps with an enemy.</summary>
    public required float MaxAssistAngle { get; init; }

    /// <summary>Finds the vehicle closest to the crosshair, friend or enemy, except the one the camera follows.</summary>
    public VehicleController? FindNearestVehicle() => FindNearest(enemiesOnly: false, out _);

    /// <summary>Finds the enemy closest to the crosshair. The one that is already selected has a small advantage.</summary>
    /// <param name="angle">Angle between the crosshair and the enemy, reduced by the advantage.</param>
    public VehicleController? FindNearestEnemy(out float angle) => FindNearest(enemiesOnly: true, out angle);

    /// <summary>Measures the angle between the crosshair and a vehicle.</summary>
    public float GetAngleTo(VehicleController vehicle)
    {
        if (vehicle.TargetLockPoint is not { } lockPoint) return UntargetableAngle;
        return Rotations.DegreesBetween(aimPoint - _cameraPosition, lockPoint.Position - _cameraPosition);
    }

    public bool IsWithinAngle(VehicleController? vehicle, float maxAngle) =>
        vehicle != null && GetAngleTo(vehicle) <= maxAngle;

    /// <summary>Calculates how far the camera turns to the right and up in this frame to face a vehicle.</summary>
    /// <param name="speed">How quickly the camera turns. Higher is faster.</param>
    public Vector2 GetCameraStepTowards(VehicleController vehicle, float speed)
    {
        var currentAngles = Rotations.ToAngles(Rotations.LookAlong(aimPoint - _cameraPosition, Vector3.UnitY));
        var targetAngles = Rotations.ToAngles(Rotations.LookAlong(vehicle.LockPosition - _cameraPosition, Vector3.UnitY));
        var yaw = Angles.ToSigned(targetAngles.Y - currentAngles.Y);
        var pitch = Angles.ToSigned(currentAngles.X - targetAngles.X); // angles are positive downwards
        return new Vector2(yaw, pitch) * Smoothing.GetFactor(speed, Clock.Delta);
    }

    /// <summary>Whether the line from the camera through the aim point passes through a sphere, even behind the ground there.</summary>
    public bool PassesThrough(Vector3 centre, float radius)
    {
        var direction = Vector3.Normalize(aimPoint - _cameraPosition);
        var closestPoint = _cameraPosition + direction * Vector3.Dot(centre - _cameraPosition, direction);
        return Vector3.DistanceSquared(closestPoint, centre) < radius * radius;
    }

    private VehicleController? FindNearest(bool enemiesOnly, out float smallestAngle)
    {
        VehicleController? nearestVehicle = null;
        smallestAngle = float.MaxValue;
        foreach (var vehicle in vehicles)
        {
            if (!CanBeTargeted(vehicle) || (enemiesOnly && !vehicle.IsEnemy)) continue;
            var angle = GetAngleTo(vehicle);
            if (enemiesOnly && vehicle == camera.Targets.LockableEnemy) angle -= SelectionAdvantage;
            if (angle >= smallestAngle) continue;
            nearestVehicle = vehicle;
            smallestAngle = angle;
        }
        return nearestVehicle;
    }

    private bool CanBeTargeted(VehicleController vehicle)
    {
        var isFollowedByCamera = vehicle.CameraTarget == camera.Target; // another vehicle while the player spectates
        if (vehicle == ownVehicle || isFollowedByCamera) return false;
        return vehicle is { TargetLockPoint: not null, IsDestroyed: false, IsCulled: false };
    }
}
