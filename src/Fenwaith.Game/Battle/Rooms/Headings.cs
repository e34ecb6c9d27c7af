namespace Fenwaith.Game;

/// <summary>Turns to the left and right, in radians. Positive angles are to the right.</summary>
internal static class Headings
{
    public static float GetChange(Quaternion from, Quaternion to) =>
        Angles.ToSigned(Rotations.ToAngles(to).Y - Rotations.ToAngles(from).Y) * (MathF.PI / 180);

    public static Quaternion Turn(float angle) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle);
}
