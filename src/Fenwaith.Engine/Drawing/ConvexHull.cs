namespace Fenwaith.Engine;

/// <summary>Approximates the convex hull of a mesh with a few of its vertices.</summary>
internal static class ConvexHull
{
    private const int MaxExactPoints = 24; // a mesh with at most this many different positions keeps all of them

    /// <summary>The vertex that is farthest out in each of these directions is part of the approximate convex hull.</summary>
    private static readonly Vector3[] _directions = GetDirections(256);

    /// <param name="count">An even number.</param>
    internal static Vector3[] GetDirections(int count) => [.. Enumerable.Range(0, count).Select(i =>
    {
        float y = 1 - (i + 0.5f) / (count / 2), angle = i * Rotations.GoldenAngle, radius = MathF.Sqrt(1 - y * y);
        return new Vector3(radius * MathF.Cos(angle), y, radius * MathF.Sin(angle));
    })];

    public static Vector3[] FindPoints(Mesh mesh)
    {
        if (mesh.Vertices.Length == 0) return [Vector3.Zero];
        Vector3[] positions = [.. mesh.Vertices.Select(static vertex => vertex.Position).Distinct()];
        if (positions.Length <= MaxExactPoints) return positions;

        List<Vector3> hullPoints = [];
        var (min, max) = mesh.BoundingBox;
        var size = Vector3.Max(max - min, new(0.001f)); // search relative to the size, or a long wall would lose its corners
        foreach (var direction in _directions)
        {
            var farthestPosition = FindFarthest(positions, direction / size);
            if (!hullPoints.Contains(farthestPosition)) hullPoints.Add(farthestPosition);
        }
        return [.. hullPoints];
    }

    internal static Vector3 FindFarthest(Vector3[] positions, Vector3 direction)
    {
        var (maxDistance, farthestPosition) = (float.MinValue, Vector3.Zero);
        foreach (var position in positions)
        {
            var distance = Vector3.Dot(position, direction);
            if (distance > maxDistance) (maxDistance, farthestPosition) = (distance, position);
        }
        return farthestPosition;
    }
}
