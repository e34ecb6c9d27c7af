using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Fenwaith.Engine;

/// <summary>
/// Baked ambient occlusion: soft shadows where surfaces meet. Casts rays from each vertex. The more of them hit the model or the ground,
/// the darker the vertex becomes. This takes no time when the model is drawn.
/// </summary>
public static class AmbientOcclusion
{
    /// <summary>Rays per vertex. Must be a multiple of the processor's vector width, which is 4 or 8 numbers.</summary>
    private const int RayCount = 40;

    /// <summary>
    /// Ray directions in the hemisphere around z, denser towards z. Similar directions are tested together, which is faster.
    /// </summary>
    private static readonly Vector3[] _directions = [.. Enumerable.Range(0, RayCount).Select(static i =>
    {
        float fraction = (i + 0.5f) / RayCount, angle = i * 2.399963f % MathF.Tau, radius = MathF.Sqrt(fraction);
        var direction = new Vector3(radius * MathF.Cos(angle), radius * MathF.Sin(angle), MathF.Sqrt(1 - fraction));
        return (IsSteep: fraction < 0.2f, Angle: angle, Direction: direction);
    }).OrderByDescending(static ray => ray.IsSteep).ThenBy(static ray => ray.Angle).Select(static ray => ray.Direction)];

    /// <param name="maxDistance">Distance in metres beyond which surfaces no longer darken each other.</param>
    /// <param name="hasGround">Whether the ground at y = 0 darkens the model too.</param>
    public static void Bake(List<Vertex> triangles, float maxDistance, bool hasGround, float strength = 1)
    {
        var vertices = CollectionsMarshal.AsSpan(triangles);
        var indicesByKey = new Dictionary<(int, int, int, int), int>();
        var vertexIndices = new int[vertices.Length];
        var uniqueVertices = new List<Vertex>();
        for (var i = 0; i < vertices.Length; i++)
        {
            ref var index = ref CollectionsMarshal.GetValueRefOrAddDefault(indicesByKey, GetKey(vertices[i]), out var isKnown);
            if (!isKnown)
            {
                index = uniqueVertices.Count;
                uniqueVertices.Add(vertices[i]);
            }
            vertexIndices[i] = index;
        }
        var tree = new TriangleTree(vertices);
        var ambientLight = new byte[uniqueVertices.Count];
        Workers.RunParallel(ambientLight.Length, i =>
        {
            var shadow = strength * 1.15f * GetBlockedFraction(tree, uniqueVertices[i], maxDistance, hasGround);
            ambientLight[i] = (byte)(255 * Math.Clamp(1 - shadow, 0.12f, 1));
        });
        for (var i = 0; i < vertices.Length; i++) vertices[i].AmbientLight = ambientLight[vertexIndices[i]];
    }

    /// <summary>
    /// Returns the same key for vertices at the same position with similar normals. These get the same light, so that no seams are visible.
    /// </summary>
    private static (int, int, int, int) GetKey(in Vertex vertex) =>
        ((int)MathF.Round(vertex.Position.X * 50), (int)MathF.Round(vertex.Position.Y * 50), (int)MathF.Round(vertex.Position.Z * 50),
            (vertex.NormalX / 12) << 16 ^ (vertex.NormalY / 12) << 8 ^ (vertex.NormalZ / 12));

    [MethodImpl(MethodImplOptions.AggressiveOptimization)] // fully optimised from the first call, because it runs very often
    private static float GetBlockedFraction(TriangleTree tree, in Vertex vertex, float maxDistance, bool hasGround)
    {
        var normal = Vector3.Normalize(vertex.Normal);
        var (tangent, bitangent) = MeshBuilder.GetPerpendiculars(normal);
        var origin = vertex.Position + normal * 0.02f;
        Span<float> x = stackalloc float[RayCount], y = stackalloc float[RayCount], z = stackalloc float[RayCount];
        Span<float> maxDistances = stackalloc float[RayCount];
        for (var i = 0; i < RayCount; i++)
        {
            var direction = tangent * _directions[i].X + bitangent * _directions[i].Y + normal * _directions[i].Z;
            (x[i], y[i], z[i]) = (direction.X, direction.Y, direction.Z);
            maxDistances[i] = hasGround && direction.Y < -0.01f
                ? MathF.Min(maxDistance, MathF.Max(origin.Y, 0) / -direction.Y)
                : maxDistance;
        }
        var blockedSum = 0f;
        for (var i = 0; i < RayCount; i += Vector<float>.Count)
        {
            var distances = tree.FindDistances(origin, new(x[i..]), new(y[i..]), new(z[i..]), new(maxDistances[i..]));
            blockedSum += Vector.Sum(Vector<float>.One - distances / maxDistance);
        }
        return blockedSum / RayCount;
    }
}

/// <summary>A bounding volume hierarchy that tests several rays at once against a list of triangles.</summary>
internal sealed class TriangleTree
{
    private const int LeafSize = 6;

    private readonly record struct TreeNode(Vector3 Min, Vector3 Max, int RightChild, int FirstTriangle, int Count);

    private readonly TreeNode[] _nodes;
    private readonly (Vector3 Corner, Vector3 Edge1, Vector3 Edge2)[] _triangles;

    /// <param name="vertices">Three vertices for each triangle.</param>
    public TriangleTree(ReadOnlySpan<Vertex> vertices)
    {
        _triangles = new (Vector3, Vector3, Vector3)[vertices.Length / 3];
        var centres = new Vector3[_triangles.Length];
        for (var i = 0; i < _triangles.Length; i++)
        {
            var (a, b, c) = (vertices[i * 3].Position, vertices[i * 3 + 1].Position, vertices[i * 3 + 2].Position);
            _triangles[i] = (a, b - a, c - a);
            centres[i] = (a + b + c) / 3;
        }
        List<TreeNode> nodes = [];
        if (_triangles.Length > 0) Build(nodes, centres, 0, _triangles.Length);
        _nodes = [.. nodes];
    }

    private void Build(List<TreeNode> nodes, Vector3[] centres, int firstTriangle, int count)
    {
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        for (var i = firstTriangle; i < firstTriangle + count; i++)
        {
            var (a, edge1, edge2) = _triangles[i];
            min = Vector3.Min(min, Vector3.Min(a, Vector3.Min(a + edge1, a + edge2)));
            max = Vector3.Max(max, Vector3.Max(a, Vector3.Max(a + edge1, a + edge2)));
        }
        var nodeIndex = nodes.Count;
        nodes.Add(new(min, max, -1, firstTriangle, count));
        if (count <= LeafSize) return;
        var size = max - min;
        var axis = size.X > size.Y && size.X > size.Z ? 0 : size.Y > size.Z ? 1 : 2;
        Array.Sort(centres, _triangles, firstTriangle, count, Comparer<Vector3>.Create((a, b) => a[axis].CompareTo(b[axis])));
        Build(nodes, centres, firstTriangle, count / 2);
        var rightChild = nodes.Count;
        Build(nodes, centres, firstTriangle + count / 2, count - count / 2);
        nodes[nodeIndex] = nodes[nodeIndex] with { RightChild = rightChild, Count = 0 };
    }

    /// <summary>
    /// Returns the distance to the nearest triangle for each of several rays from one point, or the ray's limit if it hits none.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Vector<float> FindDistances(Vector3 origin, Vector<float> x, Vector<float> y, Vector<float> z, Vector<float> maxDistances)
    {
        if (_triangles.Length == 0) return maxDistances;
        var (inverseX, inverseY, inverseZ) = (Vector<float>.One / x, Vector<float>.One / y, Vector<float>.One / z);
        Span<int> stack = stackalloc int[64];
        var count = 1; // starts with the root node
        while (count > 0)
        {
            var nodeIndex = stack[--count];
            ref readonly var node = ref _nodes[nodeIndex];
            var (min, max) = (node.Min - origin, node.Max - origin);
            var (minX, minY, minZ) = (inverseX * min.X, inverseY * min.Y, inverseZ * min.Z);
            var (maxX, maxY, maxZ) = (inverseX * max.X, inverseY * max.Y, inverseZ * max.Z);
            var entryDistance = Vector.Max(Vector.Min(minX, maxX), Vector.Min(minY, maxY));
            entryDistance = Vector.Max(entryDistance, Vector.Max(Vector.Min(minZ, maxZ), Vector<float>.Zero));
            var exitDistance = Vector.Min(Vector.Max(minX, maxX), Vector.Max(minY, maxY));
            exitDistance = Vector.Min(exitDistance, Vector.Min(Vector.Max(minZ, maxZ), maxDistances));
            if (!Vector.LessThanOrEqualAny(entryDistance, exitDistance)) continue;
            if (node.Count == 0)
            {
                stack[count++] = node.RightChild;
                stack[count++] = nodeIndex + 1; // the left child follows its parent
                continue;
            }
            for (var i = node.FirstTriangle; i < node.FirstTriangle + node.Count; i++)
            {
                var (corner, edge1, edge2) = _triangles[i];
                // The Möller-Trumbore test, written out by axis to test several rays at once. Terms that don't depend on the ray are only
                // calculated once for all of them.
                var offset = origin - corner;
                var offsetCross = Vector3.Cross(offset, edge1);
                var (crossX, crossY, crossZ) = (y * edge2.Z - z * edge2.Y, z * edge2.X - x * edge2.Z, x * edge2.Y - y * edge2.X);
                var determinant = crossX * edge1.X + crossY * edge1.Y + crossZ * edge1.Z;
                var inverse = Vector<float>.One / determinant; // infinite for a ray parallel to the triangle, which counts as a miss
                var u = (crossX * offset.X + crossY * offset.Y + crossZ * offset.Z) * inverse;
                var v = (x * offsetCross.X + y * offsetCross.Y + z * offsetCross.Z) * inverse;
                var distance = inverse * Vector3.Dot(edge2, offsetCross);
                var isInside = Vector.GreaterThanOrEqual(Vector.Min(u, v), Vector<float>.Zero)
                    & Vector.LessThanOrEqual(u + v, Vector<float>.One);
                var isInFront = Vector.GreaterThan(distance, _minDistance) & Vector.GreaterThan(Vector.Abs(determinant), _minDeterminant);
                maxDistances = Vector.ConditionalSelect(isInside & isInFront, Vector.Min(maxDistances, distance), maxDistances);
            }
        }
        return maxDistances;
    }

    private static readonly Vector<float> _minDistance = new(1e-4f), _minDeterminant = new(1e-8f);
}
