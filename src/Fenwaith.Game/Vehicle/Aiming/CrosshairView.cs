namespace Fenwaith.Game;

/// <summary>
/// What the player's camera sees along the crosshair in one frame. Measures how far vehicles are from the crosshair, and finds the nearest
/// one.
/// </summary>
public readonly struct CrosshairView(
    VehicleController ownVehicle, PlayerCamera camera, Vector3 aimPoint, List<VehicleController> vehicles)
{
    private const float SelectionHysteresis = 1; // degrees that keep the selection from flickering between two enemies
    private const float MaxAngle = 180; // used as the angle to vehicles that can't be aimed at

    private readonly Vector3 _cameraPosition = camera.Node.Position;

    public PlayerCamera Camera => camera;
    public Vector3 AimPoint => aimPoint;
    public List<VehicleController> Vehicles => vehicles;

    /// <summary>Finds the vehicle closest to the crosshair, friend or enemy, except the one the camera follows.</summary>
    public VehicleController? FindNearestVehicle() => FindNearest(enemiesOnly: false, selectedEnemy: null, out _);

    /// <summary>Finds the enemy closest to the crosshair. The one that is already selected has a small advantage.</summary>
    /// <param name="angle">Angle between the crosshair and the enemy in degrees, reduced by the advantage.</param>
    public VehicleController? FindNearestEnemy(out float angle) =>
        FindNearest(enemiesOnly: true, selectedEnemy: camera.Targets.NearestEnemy, out angle);

    private VehicleController? FindNearest(bool enemiesOnly, VehicleController? selectedEnemy, out float smallestAngle)
    {
        VehicleController? nearestVehicle = null;
        smallestAngle = float.MaxValue;
        foreach (var vehicle in vehicles)
        {
            if (!CanBeTargeted(vehicle) || (enemiesOnly && !vehicle.IsEnemy)) continue;
            var angle = GetAngleTo(vehicle);
            if (vehicle == selectedEnemy) angle -= SelectionHysteresis;
            if (angle < smallestAngle) (nearestVehicle, smallestAngle) = (vehicle, angle);
        }
        return nearestVehicle;
    }

    private bool CanBeTargeted(VehicleController vehicle)
    {
        if (vehicle == ownVehicle || vehicle.CameraTarget == camera.Target) return false;
        return vehicle is { TargetLockPoint: not null, IsDestroyed: false, IsCulled: false };
    }

    /// <summary>Returns the angle between the crosshair and a vehicle, in degrees.</summary>
    public float GetAngleTo(VehicleController vehicle) => vehicle.TargetLockPoint is { } lockPoint
        ? Rotations.DegreesBetween(aimPoint - _cameraPosition, lockPoint.Position - _cameraPosition)
        : MaxAngle;

    public bool IsWithinAngle(VehicleController? vehicle, float maxAngle) => vehicle != null && GetAngleTo(vehicle) <= maxAngle;

    /// <summary>Calculates how far the camera turns to the right and up in this frame to face a vehicle, in degrees.</summary>
    /// <param name="speed">How quickly the camera turns. Higher is faster.</param>
    public Vector2 GetCameraRotationTo(VehicleController vehicle, float speed)
    {
        var currentAngles = Rotations.ToAngles(Rotations.LookAlong(aimPoint - _cameraPosition, Vector3.UnitY));
        var targetAngles = Rotations.ToAngles(Rotations.LookAlong(vehicle.TargetLockPoint!.Position - _cameraPosition, Vector3.UnitY));
        var yaw = Angles.ToSigned(targetAngles.Y - currentAngles.Y);
        var pitch = Angles.ToSigned(currentAngles.X - targetAngles.X);
        return new Vector2(yaw, pitch) * Smoothing.GetFactor(speed, Clock.Delta);
    }

    /// <summary>
    /// Whether the ray from the camera through the aim point passes through a sphere, even beyond the aim point. Aim assist should still
    /// work while the crosshair is on the ground in front of the enemy.
    /// </summary>
    public bool PassesThrough(Vector3 centre, float radius)
    {
        var direction = Vector3.Normalize(aimPoint - _cameraPosition);
        var closestPoint = _cameraPosition + direction * Vector3.Dot(centre - _cameraPosition, direction);
        return Vector3.DistanceSquared(closestPoint, centre) < radius * radius;
    }
}
