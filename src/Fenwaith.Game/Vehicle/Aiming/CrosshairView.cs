namespace Fenwaith.Game;

/// <summary>The player's view along the crosshair in one frame. Measures how far vehicles are from the crosshair.</summary>
/// <param name="aimPoint">The point under the crosshair.</param>
/// <param name="vehicles">All vehicles of the battle.</param>
public readonly struct CrosshairView(
    VehicleController ownVehicle, PlayerCamera camera, Vector3 aimPoint, List<VehicleController> vehicles)
{
    /// <summary>
    /// How many degrees closer to the crosshair another enemy must be to replace the selected one. Prevents the selection from flickering.
    /// </summary>
    private const float SelectionHysteresis = 1;
    private const float HalfTurnDegrees = 180;

    private readonly Vector3 _cameraPosition = camera.Node.Position;

    public PlayerCamera Camera => camera;
    public Vector3 AimPoint => aimPoint;
    public List<VehicleController> Vehicles => vehicles;

    /// <summary>
    /// Finds the vehicle closest to the crosshair, except the one the camera follows. If several are equally close, it returns the first
    /// one in the list.
    /// </summary>
    public VehicleController? FindNearestVehicle(bool enemiesOnly, out float smallestAngle)
    {
        VehicleController? nearestVehicle = null;
        smallestAngle = float.MaxValue;
        for (var i = 0; i < vehicles.Count; i++)
        {
            var vehicle = vehicles[i];
            if (vehicle == ownVehicle || vehicle.CameraTarget == camera.Target) continue;
            if (vehicle is { TargetLockPoint: null } or { IsDestroyed: true } or { IsCulled: true }) continue;
            if (enemiesOnly && !vehicle.IsEnemy) continue;
            var angle = GetAngleTo(vehicle);
            if (enemiesOnly && vehicle == camera.Targets.NearestEnemy) angle -= SelectionHysteresis;
            if (angle < smallestAngle) (nearestVehicle, smallestAngle) = (vehicle, angle);
        }
        return nearestVehicle;
    }

    /// <summary>Returns the angle between the crosshair and a vehicle, in degrees.</summary>
    public float GetAngleTo(VehicleController vehicle) => vehicle.TargetLockPoint is { } lockPoint
        ? Rotations.DegreesBetween(aimPoint - _cameraPosition, lockPoint.Position - _cameraPosition)
        : HalfTurnDegrees;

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
