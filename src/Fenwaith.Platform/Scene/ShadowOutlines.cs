namespace Fenwaith.Platform;

/// <summary>Finds the outermost vertices of the parts that follow each joint of a mesh, from which its shadow is made.</summary>
internal static class ShadowOutlines
{
    public const int MaxPoints = 26;

    public static Vector3[][] Find(Mesh mesh)
    {
        var directions = ConvexHull.GetDirections(MaxPoints);
        var pointsByJoint = mesh.Vertices
            .Where(static vertex => !vertex.IsThin)
            .GroupBy(static vertex => vertex.Joint, static vertex => vertex.Position)
            .ToDictionary(static group => group.Key, static group => group.ToArray());
        var outlines = new Vector3[pointsByJoint.Count == 0 ? 0 : pointsByJoint.Keys.Max() + 1][];
        for (var joint = 0; joint < outlines.Length; joint++)
            outlines[joint] = pointsByJoint.TryGetValue((byte)joint, out var points) ? FindOutline(points) : [];
        return outlines;

        Vector3[] FindOutline(Vector3[] points) =>
            [.. directions.Select(direction => ConvexHull.FindFarthest(points, direction)).Distinct()];
    }
}
