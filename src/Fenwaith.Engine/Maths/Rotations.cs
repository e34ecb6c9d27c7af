namespace Fenwaith.Engine;

/// <summary>Creates, compares and interpolates rotations.</summary>
/// <remarks>
/// x points right, y up and z forward. Positive yaw (y) turns right, and positive pitch (x) lowers the nose.
/// </remarks>
public static class Rotations
{
    /// <summary>The golden angle in radians. Points at its multiples fill a spiral evenly.</summary>
    internal const float GoldenAngle = 2.399963f;

    private const float ToRadians = MathF.PI / 180, ToDegrees = 180 / MathF.PI;

    /// <summary>Creates a rotation from Euler angles, which are applied in the order roll, pitch, yaw.</summary>
    public static Quaternion FromAngles(Vector3 degrees) =>
        Quaternion.CreateFromYawPitchRoll(degrees.Y * ToRadians, degrees.X * ToRadians, degrees.Z * ToRadians);

    /// <summary>Returns the Euler angles of a rotation in degrees, each at least 0 and below 360.</summary>
    public static Vector3 ToAngles(Quaternion rotation)
    {
        var forward = Vector3.Transform(Vector3.UnitZ, rotation);
        var right = Vector3.Transform(Vector3.UnitX, rotation);
        var pitch = MathF.Asin(Math.Clamp(-forward.Y, -1, 1));
        // Gimbal lock: when looking straight up or down, yaw and roll can't be told apart.
        // So the whole angle is returned as yaw.
        var isGimbalLocked = MathF.Abs(forward.Y) > 0.99999f;
        var yaw = isGimbalLocked ? MathF.Atan2(-right.Z, right.X) : MathF.Atan2(forward.X, forward.Z);
        var roll = isGimbalLocked ? 0 : MathF.Atan2(right.Y, Vector3.Transform(Vector3.UnitY, rotation).Y);
        return new(ToPositiveDegrees(pitch), ToPositiveDegrees(yaw), ToPositiveDegrees(roll));
    }

    private static float ToPositiveDegrees(float radians)
    {
        var degrees = radians * ToDegrees;
        if (degrees < 0) degrees += 360;
        return degrees >= 360 ? 0 : degrees;
    }

    /// <summary>Returns the rotation that looks along a direction, with its top as near to up as possible.</summary>
    public static Quaternion LookAlong(Vector3 forward, Vector3 up)
    {
        if (forward.LengthSquared() < 1e-12f) return Quaternion.Identity;
        forward = Vector3.Normalize(forward);
        var right = Vector3.Cross(up, forward);
        if (right.LengthSquared() < 1e-8f) // the direction is parallel to the up axis, so use another one
            right = Vector3.Cross(MathF.Abs(forward.Y) > 0.9f ? Vector3.UnitZ : Vector3.UnitY, forward);
        right = Vector3.Normalize(right);
        up = Vector3.Cross(forward, right);
        return Quaternion.CreateFromRotationMatrix(new( // the rows are the new axes
            right.X, right.Y, right.Z, 0,
            up.X, up.Y, up.Z, 0,
            forward.X, forward.Y, forward.Z, 0,
            0, 0, 0, 1));
    }

    public static Quaternion FromTo(Vector3 from, Vector3 to)
    {
        if (from.LengthSquared() < 1e-12f || to.LengthSquared() < 1e-12f) return Quaternion.Identity;
        (from, to) = (Vector3.Normalize(from), Vector3.Normalize(to));
        var axis = Vector3.Cross(from, to);
        var dot = Vector3.Dot(from, to);
        var areOpposite = dot <= -0.999999f;
        // Adding 1 halves the angle, because a quaternion contains half of it.
        if (!areOpposite) return Quaternion.Normalize(new(axis, 1 + dot));

        // A half turn around any axis that is perpendicular to both.
        var otherAxis = MathF.Abs(from.X) < 0.9f ? Vector3.UnitX : Vector3.UnitY;
        var perpendicular = Vector3.Normalize(Vector3.Cross(otherAxis, from));
        return Quaternion.CreateFromAxisAngle(perpendicular, MathF.PI);
    }

    public static Quaternion RotateTowards(Quaternion from, Quaternion to, float maxDegrees)
    {
        var angle = 2 * MathF.Acos(MathF.Min(MathF.Abs(Quaternion.Dot(from, to)), 1)) * ToDegrees;
        return angle <= maxDegrees || angle == 0 ? to : Slerp(from, to, maxDegrees / angle);
    }

    /// <summary>Rotates a direction towards another one by at most the given angle. Keeps its length.</summary>
    public static Vector3 RotateTowards(Vector3 from, Vector3 to, float maxRadians)
    {
        var angle = DegreesBetween(from, to) * ToRadians;
        if (angle == 0) return from;
        if (angle <= maxRadians) return Vector3.Normalize(to) * from.Length();
        return Vector3.Transform(from, Quaternion.Slerp(Quaternion.Identity, FromTo(from, to), maxRadians / angle));
    }

    /// <summary>Interpolates between two rotations at constant speed. The fraction is limited to 0 to 1.</summary>
    public static Quaternion Slerp(Quaternion a, Quaternion b, float fraction) =>
        Quaternion.Slerp(a, b, Math.Clamp(fraction, 0, 1));

    /// <summary>Like <see cref="Slerp"/>, but faster, and only accurate for small angles.</summary>
    public static Quaternion Nlerp(Quaternion a, Quaternion b, float fraction) =>
        Quaternion.Lerp(a, b, Math.Clamp(fraction, 0, 1));

    public static float DegreesBetween(Vector3 a, Vector3 b)
    {
        var length = MathF.Sqrt(a.LengthSquared() * b.LengthSquared());
        return length < 1e-15f ? 0 : MathF.Acos(Math.Clamp(Vector3.Dot(a, b) / length, -1, 1)) * ToDegrees;
    }

    public static bool AreAlmostEqual(Quaternion a, Quaternion b) => Quaternion.Dot(a, b) > 0.999999f;
}
