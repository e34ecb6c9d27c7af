namespace Fenwaith.Platform;

/// <summary>Finds the outermost vertices of each joint of a mesh, from which its shadow is made.</summary>
internal static class ShadowOutlines
{
    /// <summary>Maximum number of points for each joint.</summary>
    public const int MaxPoints = 26;

    public static Vector3[][] Find(Mesh mesh)
    {
        var directions = Enumerable.Range(0, MaxPoints).Select(static i =>
        {
            float y = 1 - (i + 0.5f) / (MaxPoints / 2), angle = i * 2.399963f, radius = MathF.Sqrt(1 - y * y);
            return new Vector3(radius * MathF.Cos(angle), y, radius * MathF.Sin(angle));
        }).ToArray();
        var pointsByJoint = mesh.Vertices
            .Where(static vertex => !vertex.IsThin)
            .GroupBy(static vertex => vertex.Joint, static vertex => vertex.Position)
            .ToDictionary(static group => group.Key, static group => group.ToArray());
        var outlines = new Vector3[pointsByJoint.Count == 0 ? 0 : pointsByJoint.Keys.Max() + 1][];
        for (var joint = 0; joint < outlines.Length; joint++)
            outlines[joint] = pointsByJoint.TryGetValue((byte)joint, out var points) ? FindOutline(points) : [];
        return outlines;

        Vector3[] FindOutline(Vector3[] points) =>
            [.. directions.Select(direction => points.MaxBy(point => Vector3.Dot(point, direction))).Distinct()];
    }
}
