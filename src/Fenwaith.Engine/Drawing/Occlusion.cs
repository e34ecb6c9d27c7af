using System.Runtime.InteropServices;

namespace Fenwaith.Engine;

/// <summary>
/// Soft shade where surfaces meet, worked out once for each model: every corner looks out with a few rays and gets darker the
/// more of the model and of the ground it sees. It costs nothing while drawing.
/// </summary>
public static class Occlusion
{
    private const int Rays = 40;

    /// <summary>Evenly spread over the hemisphere around z, more of them near it.</summary>
    private static readonly Vector3[] _directions = [.. Enumerable.Range(0, Rays).Select(static i =>
    {
        float share = (i + 0.5f) / Rays, angle = i * 2.399963f, flat = MathF.Sqrt(share);
        return new Vector3(flat * MathF.Cos(angle), flat * MathF.Sin(angle), MathF.Sqrt(1 - share));
    })];

    /// <param name="reach">Metres at which a surface no longer darkens another.</param>
    /// <param name="hasGround">Whether the plane y = 0 darkens too.</param>
    public static void Bake(List<Corner> triangles, float reach, bool hasGround, float strength = 1)
    {
        var corners = CollectionsMarshal.AsSpan(triangles);
        var places = new Dictionary<(int, int, int, int), int>();
        var which = new int[corners.Length];
        var first = new List<Corner>();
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
        Workers.Each(light.Length, i => light[i] = (byte)(255 * Math.Clamp(1 - strength * 1.15f * Blocked(tree, first[i], reach, hasGround), 0.12f, 1)));
        for (var i = 0; i < corners.Length; i++) corners[i].Ambient = light[which[i]];
    }

    /// <summary>Corners at one place that look about the same way share their light, so that no seams show.</summary>
    private static (int, int, int, int) KeyOf(in Corner corner) =>
        ((int)MathF.Round(corner.Position.X * 50), (int)MathF.Round(corner.Position.Y * 50), (int)MathF.Round(corner.Position.Z * 50),
            (corner.NormalX / 12) << 16 ^ (corner.NormalY / 12) << 8 ^ (corner.NormalZ / 12));

    private static float Blocked(TriangleTree tree, in Corner corner, float reach, bool hasGround)
    {
        var normal = Vector3.Normalize(corner.Normal);
        var (across, along) = MeshBuilder.Across(normal);
        var from = corner.Position + normal * 0.02f;
        var blocked = 0f;
        foreach (var direction in _directions)
        {
            var ray = across * direction.X + along * direction.Y + normal * direction.Z;
            var ground = hasGround && ray.Y < -0.01f ? MathF.Max(from.Y, 0) / -ray.Y : reach;
            var hit = tree.Nearest(from, ray, MathF.Min(reach, ground));
            if (hit < reach) blocked += 1 - hit / reach;
        }
        return blocked / Rays;
    }
}

/// <summary>Rays against a list of triangles.</summary>
internal sealed class TriangleTree
{
    private const int LeafSize = 6;

    private readonly record struct Branch(Vector3 Low, Vector3 High, int Right, int First, int Count);

    private readonly Branch[] _branches;
    private readonly (Vector3 Corner, Vector3 Edge1, Vector3 Edge2)[] _triangles;

    /// <param name="corners">Three for each triangle.</param>
    public TriangleTree(ReadOnlySpan<Corner> corners)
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
        branches[here] = branches[here] with { Right = right, Count = 0 };
    }

    /// <summary>Distance to the nearest triangle along the ray, or the limit.</summary>
    public float Nearest(Vector3 from, Vector3 direction, float limit)
    {
        if (_triangles.Length == 0) return limit;
        var inverse = Vector3.One / direction;
        Span<int> waiting = stackalloc int[64];
        var count = 1; // the first branch
        while (count > 0)
        {
            var here = waiting[--count];
            ref readonly var branch = ref _branches[here];
            var (a, b) = ((branch.Low - from) * inverse, (branch.High - from) * inverse);
            var (near, far) = (Vector3.Min(a, b), Vector3.Max(a, b));
            var enter = MathF.Max(MathF.Max(near.X, near.Y), MathF.Max(near.Z, 0));
            var leave = MathF.Min(MathF.Min(far.X, far.Y), MathF.Min(far.Z, limit));
            if (!(enter <= leave)) continue;
            if (branch.Count == 0)
            {
                waiting[count++] = branch.Right;
                waiting[count++] = here + 1; // the left one follows its parent
                continue;
            }
            for (var i = branch.First; i < branch.First + branch.Count; i++) limit = MathF.Min(limit, Hit(in _triangles[i], from, direction));
        }
        return limit;
    }

    private static float Hit(in (Vector3 Corner, Vector3 Edge1, Vector3 Edge2) triangle, Vector3 from, Vector3 direction)
    {
        var (corner, edge1, edge2) = triangle;
        var across = Vector3.Cross(direction, edge2);
        var size = Vector3.Dot(edge1, across);
        if (MathF.Abs(size) < 1e-8f) return float.PositiveInfinity;
        var way = from - corner;
        var u = Vector3.Dot(way, across) / size;
        if (u is < 0 or > 1) return float.PositiveInfinity;
        var turned = Vector3.Cross(way, edge1);
        var v = Vector3.Dot(direction, turned) / size;
        if (v < 0 || u + v > 1) return float.PositiveInfinity;
        var distance = Vector3.Dot(edge2, turned) / size;
        return distance > 1e-4f ? distance : float.PositiveInfinity;
    }
}
