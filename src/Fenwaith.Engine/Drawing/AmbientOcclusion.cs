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
    /// Ray directions in the hemisphere around z, denser towards z. Similar directions are adjacent, so that rays that are tested at once
    /// pass through the same parts of the triangle tree.
    /// </summary>
    private static readonly Vector3[] _directions = [.. Enumerable.Range(0, RayCount).Select(static i =>
    {
        float share = (i + 0.5f) / RayCount, angle = i * 2.399963f % MathF.Tau, flat = MathF.Sqrt(share);
        var way = new Vector3(flat * MathF.Cos(angle), flat * MathF.Sin(angle), MathF.Sqrt(1 - share));
        return (IsSteep: share < 0.2f, Angle: angle, Way: way);
    }).OrderByDescending(static ray => ray.IsSteep).ThenBy(static ray => ray.Angle).Select(static ray => ray.Way)];

    /// <param name="reach">Distance in metres beyond which surfaces no longer darken each other.</param>
    /// <param name="hasGround">Whether the ground at y = 0 darkens the model too.</param>
    public static void Bake(List<Vertex> triangles, float reach, bool hasGround, float strength = 1)
    {
        var corners = CollectionsMarshal.AsSpan(triangles);
        var places = new Dictionary<(int, int, int, int), int>();
        var which = new int[corners.Length];
        var first = new List<Vertex>();
        for (var i = 0; i < corners.Length; i++)
        {
            ref var place = ref CollectionsMarshal.GetValueRefOrAddDefault(places, KeyOf(corners[i]), out var isKnown);
            if (!isKnown)
            {
                place = first.Count;
                first.Add(corners[i]);
            }
            which[i] = place;
        }
        var tree = new TriangleTree(corners);
        var light = new byte[first.Count];
        Workers.Each(light.Length, i =>
        {
            var shade = strength * 1.15f * BlockedShare(tree, first[i], reach, hasGround);
            light[i] = (byte)(255 * Math.Clamp(1 - shade, 0.12f, 1));
        });
        for (var i = 0; i < corners.Length; i++) corners[i].Ambient = light[which[i]];
    }

    /// <summary>
    /// Returns the same key for vertices at the same position with similar normals. They share their light, which avoids seams.
    /// </summary>
    private static (int, int, int, int) KeyOf(in Vertex corner) =>
        ((int)MathF.Round(corner.Position.X * 50), (int)MathF.Round(corner.Position.Y * 50), (int)MathF.Round(corner.Position.Z * 50),
            (corner.NormalX / 12) << 16 ^ (corner.NormalY / 12) << 8 ^ (corner.NormalZ / 12));

    [MethodImpl(MethodImplOptions.AggressiveOptimization)] // fully optimised at once, because every bake calls this thousands of times
    private static float BlockedShare(TriangleTree tree, in Vertex corner, float reach, bool hasGround)
    {
        var normal = Vector3.Normalize(corner.Normal);
        var (across, along) = MeshBuilder.Perpendiculars(normal);
        var from = corner.Position + normal * 0.02f;
        Span<float> x = stackalloc float[RayCount], y = stackalloc float[RayCount], z = stackalloc float[RayCount];
        Span<float> limits = stackalloc float[RayCount];
        for (var i = 0; i < RayCount; i++)
        {
            var ray = across * _directions[i].X + along * _directions[i].Y + normal * _directions[i].Z;
            (x[i], y[i], z[i]) = (ray.X, ray.Y, ray.Z);
            limits[i] = hasGround && ray.Y < -0.01f
                ? MathF.Min(reach, MathF.Max(from.Y, 0) / -ray.Y)
                : reach;
        }
        var blocked = 0f;
        for (var i = 0; i < RayCount; i += Vector<float>.Count)
        {
            var hits = tree.Nearest(from, new(x[i..]), new(y[i..]), new(z[i..]), new(limits[i..]));
            blocked += Vector.Sum(Vector<float>.One - hits / reach);
        }
        return blocked / RayCount;
    }
}

/// <summary>A bounding volume hierarchy that tests several rays at once against a list of triangles.</summary>
internal sealed class TriangleTree
{
    private const int LeafSize = 6;

    private readonly record struct Branch(Vector3 Min, Vector3 Max, int RightChild, int FirstTriangle, int Count);

    private readonly Branch[] _branches;
    private readonly (Vector3 Corner, Vector3 Edge1, Vector3 Edge2)[] _triangles;

    /// <param name="corners">Three vertices for each triangle.</param>
    public TriangleTree(ReadOnlySpan<Vertex> corners)
    {
        _triangles = new (Vector3, Vector3, Vector3)[corners.Length / 3];
        var centres = new Vector3[_triangles.Length];
        for (var i = 0; i < _triangles.Length; i++)
        {
            var (a, b, c) = (corners[i * 3].Position, corners[i * 3 + 1].Position, corners[i * 3 + 2].Position);
            _triangles[i] = (a, b - a, c - a);
            centres[i] = (a + b + c) / 3;
        }
        List<Branch> branches = [];
        if (_triangles.Length > 0) Build(branches, centres, 0, _triangles.Length);
        _branches = [.. branches];
    }

    private void Build(List<Branch> branches, Vector3[] centres, int first, int count)
    {
        var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        for (var i = first; i < first + count; i++)
        {
            var (a, edge1, edge2) = _triangles[i];
            low = Vector3.Min(low, Vector3.Min(a, Vector3.Min(a + edge1, a + edge2)));
            high = Vector3.Max(high, Vector3.Max(a, Vector3.Max(a + edge1, a + edge2)));
        }
        var here = branches.Count;
        branches.Add(new(low, high, -1, first, count));
        if (count <= LeafSize) return;
        var size = high - low;
        var axis = size.X > size.Y && size.X > size.Z ? 0 : size.Y > size.Z ? 1 : 2;
        Array.Sort(centres, _triangles, first, count, Comparer<Vector3>.Create((a, b) => a[axis].CompareTo(b[axis])));
        Build(branches, centres, first, count / 2);
        var right = branches.Count;
        Build(branches, centres, first + count / 2, count - count / 2);
        branches[here] = branches[here] with { RightChild = right, Count = 0 };
    }

    /// <summary>
    /// Returns the distance to the nearest triangle for each of several rays from one point, or the ray's limit if it hits none.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Vector<float> Nearest(Vector3 from, Vector<float> x, Vector<float> y, Vector<float> z, Vector<float> limits)
    {
        if (_triangles.Length == 0) return limits;
        var (perX, perY, perZ) = (Vector<float>.One / x, Vector<float>.One / y, Vector<float>.One / z);
        Span<int> waiting = stackalloc int[64];
        var count = 1; // starts with the root node
        while (count > 0)
        {
            var here = waiting[--count];
            ref readonly var branch = ref _branches[here];
            var (low, high) = (branch.Min - from, branch.Max - from);
            var (lowX, lowY, lowZ) = (perX * low.X, perY * low.Y, perZ * low.Z);
            var (highX, highY, highZ) = (perX * high.X, perY * high.Y, perZ * high.Z);
            var enter = Vector.Max(Vector.Min(lowX, highX), Vector.Min(lowY, highY));
            enter = Vector.Max(enter, Vector.Max(Vector.Min(lowZ, highZ), Vector<float>.Zero));
            var leave = Vector.Min(Vector.Max(lowX, highX), Vector.Max(lowY, highY));
            leave = Vector.Min(leave, Vector.Min(Vector.Max(lowZ, highZ), limits));
            if (!Vector.LessThanOrEqualAny(enter, leave)) continue;
            if (branch.Count == 0)
            {
                waiting[count++] = branch.RightChild;
                waiting[count++] = here + 1; // the left child follows its parent
                continue;
            }
            for (var i = branch.FirstTriangle; i < branch.FirstTriangle + branch.Count; i++)
            {
                var (corner, edge1, edge2) = _triangles[i];
                // The Möller-Trumbore test, written out by axis to test several rays at once. Terms that don't depend on the ray are only
                // calculated once for all of them.
                var way = from - corner;
                var turned = Vector3.Cross(way, edge1);
                var (acrossX, acrossY, acrossZ) = (y * edge2.Z - z * edge2.Y, z * edge2.X - x * edge2.Z, x * edge2.Y - y * edge2.X);
                var size = acrossX * edge1.X + acrossY * edge1.Y + acrossZ * edge1.Z;
                var share = Vector<float>.One / size; // infinite for a ray parallel to the triangle, which counts as a miss
                var u = (acrossX * way.X + acrossY * way.Y + acrossZ * way.Z) * share;
                var v = (x * turned.X + y * turned.Y + z * turned.Z) * share;
                var distance = share * Vector3.Dot(edge2, turned);
                var isInside = Vector.GreaterThanOrEqual(Vector.Min(u, v), Vector<float>.Zero)
                    & Vector.LessThanOrEqual(u + v, Vector<float>.One);
                var isAhead = Vector.GreaterThan(distance, _minDistance) & Vector.GreaterThan(Vector.Abs(size), _minDeterminant);
                limits = Vector.ConditionalSelect(isInside & isAhead, Vector.Min(limits, distance), limits);
            }
        }
        return limits;
    }

    private static readonly Vector<float> _minDistance = new(1e-4f), _minDeterminant = new(1e-8f);
}
