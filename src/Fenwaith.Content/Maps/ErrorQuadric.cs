namespace Fenwaith.Content;

/// <summary>
/// A sum of planes, each with a weight. For any position, it gives the sum of the squared distances to these planes, times their weights.
/// This is the error metric of Garland and Heckbert for simplifying surfaces.
/// </summary>
internal readonly record struct ErrorQuadric(Matrix4x4 Coefficients)
{
    /// <param name="normal">Direction away from the plane. Its length doesn't matter.</param>
    public static ErrorQuadric FromPlane(Vector3 pointOnPlane, Vector3 normal, float weight)
    {
        normal = Vector3.Normalize(normal);
        var plane = new Vector4(normal, -Vector3.Dot(normal, pointOnPlane));
        var weightedPlane = plane * weight;
        return new(Matrix4x4.Create(plane * weightedPlane.X, plane * weightedPlane.Y, plane * weightedPlane.Z, plane * weightedPlane.W));
    }

    public static ErrorQuadric operator +(ErrorQuadric a, ErrorQuadric b) => new(a.Coefficients + b.Coefficients);

    public static float GetMergeError(ErrorQuadric a, ErrorQuadric b, Vector3 position)
    {
        var vector = new Vector4(position, 1);
        return Vector4.Dot(Vector4.Transform(vector, a.Coefficients) + Vector4.Transform(vector, b.Coefficients), vector);
    }
}
