using System.Runtime.InteropServices;

namespace Fenwaith.Engine;

/// <summary>A vertex as it is sent to the graphics card. Light and shadow that never change are baked into it.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
public record struct Vertex
{
    public Vector3 Position;
    public sbyte NormalX, NormalY, NormalZ;

    /// <summary>1 for parts that are too thin to cast a shadow, such as an antenna; otherwise 0.</summary>
    public sbyte Thin;
    public byte Red, Green, Blue;

    /// <summary>
    /// How much the vertex keeps its own colour: 255 keeps it, and 0 tints it with the material's colour, for lamps and smoke.
    /// </summary>
    public byte Untinted;

    /// <summary>Index of the node in <see cref="Model.Joints"/> that moves the vertex. Its position is relative to that node.</summary>
    public byte Joint;

    /// <summary>Baked light from the sky; 255 means that nothing blocks it.</summary>
    public byte Ambient;

    /// <summary>Baked light from the sun; 255 means that nothing blocks it.</summary>
    public byte Sun;

    /// <summary>How much the surface glows: 0 is only lit by the scene, and 255 shines by itself.</summary>
    public byte Glow;

    public Vector3 Normal
    {
        readonly get => new(NormalX / 127f, NormalY / 127f, NormalZ / 127f);
        set => (NormalX, NormalY, NormalZ) = ((sbyte)(value.X * 127), (sbyte)(value.Y * 127), (sbyte)(value.Z * 127));
    }

    public Color Color
    {
        readonly get => new(Red / 255f, Green / 255f, Blue / 255f);
        set => (Red, Green, Blue) = (ToByte(value.R), ToByte(value.G), ToByte(value.B));
    }

    internal static byte ToByte(float share) => (byte)(Math.Clamp(share, 0, 1) * 255 + 0.5f);
}

/// <summary>Triangles in game coordinates, counter-clockwise as seen from outside.</summary>
public sealed class Mesh(Vertex[] corners, int[] indices)
{
    private (Vector3, Vector3)? _boundingBox;
    private Vector3[]? _convexHullPoints;

    public Vertex[] Vertices { get; } = corners;
    public int[] Indices { get; } = indices;

    /// <summary>Texture coordinates of each vertex from 0 to 1, or null if the mesh has no texture.</summary>
    public Vector2[]? TextureCoordinates { get; init; }

    /// <summary>Bounding box of all vertices, calculated as if all joints were at the origin.</summary>
    public (Vector3 Low, Vector3 High) BoundingBox => _boundingBox ??= FindBoundingBox();

    /// <summary>
    /// The mesh turned inside out, for drawing its outline. Vertices at the same position are merged, so that no gaps open when they are
    /// pushed outwards.
    /// </summary>
    internal Mesh OutlineMesh => field ??= BuildOutlineMesh();

    /// <summary>A few vertices that approximate the convex hull.</summary>
    internal Vector3[] ConvexHullPoints => _convexHullPoints ??= FindConvexHullPoints();

    internal int Version { get; private set; }

    /// <summary>
    /// Marks the mesh to be sent to the graphics card again. Call this after changing the arrays, whose length must stay the same.
    /// </summary>
    public void MarkChanged()
    {
        Version++;
        (_boundingBox, _convexHullPoints) = (null, null);
    }

    /// <summary>Finds the nearest triangle that a ray hits from the front.</summary>
    /// <param name="lambda">Distance of the hit, as a multiple of the direction's length.</param>
    public bool Raycast(Vector3 origin, Vector3 direction, out Vector3 normal, out float lambda)
    {
        (normal, lambda) = (Vector3.UnitY, float.MaxValue);
        for (var i = 0; i + 2 < Indices.Length; i += 3)
        {
            var a = Vertices[Indices[i]].Position;
            var (ab, ac) = (Vertices[Indices[i + 1]].Position - a, Vertices[Indices[i + 2]].Position - a);
            var aside = Vector3.Cross(direction, ac);
            var slope = Vector3.Dot(ab, aside);
            if (slope >= 0) continue; // the triangle is seen from behind
            var from = origin - a;
            var alongAb = Vector3.Dot(from, aside) / slope;
            if (alongAb is < 0 or > 1) continue;
            var over = Vector3.Cross(from, ab);
            var alongAc = Vector3.Dot(direction, over) / slope;
            if (alongAc < 0 || alongAb + alongAc > 1) continue;
            var at = Vector3.Dot(ac, over) / slope;
            if (at >= 0 && at < lambda) (normal, lambda) = (Vector3.Cross(ac, ab), at);
        }
        return lambda < float.MaxValue;
    }

    private (Vector3, Vector3) FindBoundingBox()
    {
        if (Vertices.Length == 0) return default;
        var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (ref readonly var corner in Vertices.AsSpan())
            (low, high) = (Vector3.Min(low, corner.Position), Vector3.Max(high, corner.Position));
        return (low, high);
    }

    /// <summary>Evenly spread directions. The vertex that is farthest out in each of them is part of the approximate convex hull.</summary>
    private static readonly ImmutableArray<Vector3> Directions = [.. Enumerable.Range(0, 256).Select(static i =>
    {
        float y = 1 - (i + 0.5f) / 128, angle = i * 2.399963f, flat = MathF.Sqrt(1 - y * y);
        return new Vector3(flat * MathF.Cos(angle), y, flat * MathF.Sin(angle));
    })];

    private Vector3[] FindConvexHullPoints()
    {
        if (Vertices.Length == 0) return [Vector3.Zero];
        const int few = 24;
        Vector3[] places = [.. Vertices.Select(static corner => corner.Position).Distinct()];
        if (places.Length <= few) return places; // a simple mesh keeps its exact shape

        List<Vector3> found = [];
        var (low, high) = BoundingBox;
        var size = Vector3.Max(high - low, new(0.001f)); // scales the directions; otherwise, a long wall would lose its corners
        foreach (var ball in Directions)
        {
            var way = ball / size;
            var (farthest, best) = (float.MinValue, Vector3.Zero);
            foreach (var place in places)
            {
                var distance = Vector3.Dot(place, way);
                if (distance > farthest) (farthest, best) = (distance, place);
            }
            if (!found.Contains(best)) found.Add(best);
        }
        return [.. found];
    }

    private Mesh BuildOutlineMesh()
    {
        var places = new Dictionary<(Vector3, byte), int>();
        var (corners, normals, order) = (new List<Vertex>(), new List<Vector3>(), new int[Indices.Length]);
        for (var i = 0; i < order.Length; i++)
        {
            ref readonly var corner = ref Vertices[Indices[i]];
            var key = (Rounded(corner.Position), corner.Joint);
            if (!places.TryGetValue(key, out var place))
            {
                places[key] = place = corners.Count;
                corners.Add(corner);
                normals.Add(default);
            }
            normals[place] += corner.Normal;
            order[i - i % 3 + 2 - i % 3] = place;
        }
        for (var i = 0; i < corners.Count; i++)
            if (normals[i].LengthSquared() > 1e-6f) corners[i] = corners[i] with { Normal = Vector3.Normalize(normals[i]) };
        return new([.. corners], order);

        static Vector3 Rounded(Vector3 at) => new(MathF.Round(at.X, 3), MathF.Round(at.Y, 3), MathF.Round(at.Z, 3));
    }
}
