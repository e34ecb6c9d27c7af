namespace Fenwaith.Game;

/// <summary>Position and rotation of a vehicle, and the rotations of its turret and gun relative to their parents.</summary>
internal readonly record struct VehiclePose(Vector3 Position, Quaternion Rotation, Quaternion TurretRotation, Quaternion GunRotation)
{
    public static VehiclePose Identity { get; } = new(default, Quaternion.Identity, Quaternion.Identity, Quaternion.Identity);

    /// <summary>The turret's rotation in world space.</summary>
    public Quaternion Aim => Rotation * TurretRotation;
}
