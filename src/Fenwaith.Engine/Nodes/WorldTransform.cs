namespace Fenwaith.Engine;

/// <summary>Position, rotation and scale of a node, usually in the world.</summary>
internal readonly record struct WorldTransform(Vector3 Position, Quaternion Rotation, Vector3 Scale)
{
    public Vector3 ToWorld(Vector3 localPoint) => Position + Vector3.Transform(localPoint * Scale, Rotation);
    public Vector3 ToLocal(Vector3 point) => Vector3.Transform(point - Position, Quaternion.Conjugate(Rotation)) / Scale;

    /// <summary>Converts the transform of a child, which is relative to this one.</summary>
    public WorldTransform ToWorld(in WorldTransform child) =>
        new(ToWorld(child.Position), Rotation * child.Rotation, Scale * child.Scale);

    public Matrix4x4 ToMatrix()
    {
        var matrix = Matrix4x4.CreateFromQuaternion(Rotation);
        (matrix.M11, matrix.M12, matrix.M13) = (matrix.M11 * Scale.X, matrix.M12 * Scale.X, matrix.M13 * Scale.X);
        (matrix.M21, matrix.M22, matrix.M23) = (matrix.M21 * Scale.Y, matrix.M22 * Scale.Y, matrix.M23 * Scale.Y);
        (matrix.M31, matrix.M32, matrix.M33) = (matrix.M31 * Scale.Z, matrix.M32 * Scale.Z, matrix.M33 * Scale.Z);
        matrix.Translation = Position;
        return matrix;
    }
}
