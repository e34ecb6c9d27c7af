namespace Fenwaith.Game;

/// <summary>
/// Position of the analog stick on a touch screen. It points in the direction to drive, seen from the camera. Both values are from -1 to 1,
/// positive forwards and to the right.
/// </summary>
public readonly record struct AnalogStick(float Throttle, float Steering)
{
    public bool IsCentred => Throttle == 0 && Steering == 0;

    /// <summary>How far the stick is pushed in any direction, from 0 to 1.</summary>
    public float Deflection => Math.Min(MathF.Abs(Throttle) + MathF.Abs(Steering), 1);

    /// <summary>Returns the direction in the world to which the stick points.</summary>
    public Quaternion GetHeading(Quaternion cameraRotation)
    {
        var cameraYaw = new Quaternion(0, cameraRotation.Y, 0, cameraRotation.W);
        var cameraHeading = cameraYaw.LengthSquared() > 1e-6f ? Quaternion.Normalize(cameraYaw) : Quaternion.Identity;
        return Rotations.LookAlong(new(Steering, 0, Throttle), Vector3.UnitY) * cameraHeading;
    }
}
