using System.Runtime.InteropServices;

namespace Fenwaith.Engine;

/// <summary>A vertex as it is sent to the graphics card. Light and shadow that never change are baked into it.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
public record struct Vertex
{
    public Vector3 Position;
    public sbyte NormalX, NormalY, NormalZ;

    /// <summary>1 for parts that are too thin to cast a shadow, such as an antenna; otherwise 0.</summary>
    public sbyte ThinFlag;
    public byte Red, Green, Blue;

    /// <summary>How much of its own colour the vertex keeps: 255 for all of it, 0 to use the material's colour instead.</summary>
    public byte OwnColorWeight;

    /// <summary>Index of the node in <see cref="Model.Joints"/> that moves the vertex. Its position is relative to that node.</summary>
    public byte Joint;

    /// <summary>Baked light from the sky; 255 means that nothing blocks it.</summary>
    public byte AmbientLight;

    /// <summary>Baked light from the sun; 255 means that nothing blocks it.</summary>
    public byte SunLight;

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

    internal static byte ToByte(float fraction) => (byte)(Math.Clamp(fraction, 0, 1) * 255 + 0.5f);
}

/// <summary>Triangles in game coordinates, counter-clockwise as seen from outside.</summary>
public sealed class Mesh(Vertex[] vertices, int[] indices)
{
    private (Vector3, Vector3)? _boundingBox;
    private Vector3[]? _convexHullPoints;

    public Vertex[] Vertices { get; } = vertices;
    public int[] Indices { get; } = indices;

    /// <summary>Texture coordinates of each vertex from 0 to 1, or null if the mesh has no texture.</summary>
    public Vector2[]? TextureCoordinates { get; init; }

    /// <summary>Bounding box of all vertices, calculated as if all joints were at the origin.</summary>
    public (Vector3 Min, Vector3 Max) BoundingBox => _boundingBox ??= FindBoundingBox();

    /// <summary>
    /// The mesh turned inside out, for drawing its outline. Vertices at the same position are merged, so that the outline has no gaps.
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
    /// <param name="distanceFactor">Distance of the hit, as a multiple of the direction's length.</param>
    public bool Raycast(Vector3 origin, Vector3 direction, out Vector3 normal, out float distanceFactor)
    {
        (normal, distanceFactor) = (Vector3.UnitY, float.MaxValue);
        for (var i = 0; i + 2 < Indices.Length; i += 3)
        {
            var a = Vertices[Indices[i]].Position;
            var (ab, ac) = (Vertices[Indices[i + 1]].Position - a, Vertices[Indices[i + 2]].Position - a);
            var perpendicular = Vector3.Cross(direction, ac);
            var determinant = Vector3.Dot(ab, perpendicular);
            if (determinant >= 0) continue; // the triangle is seen from behind
            var offset = origin - a;
            var u = Vector3.Dot(offset, perpendicular) / determinant;
            if (u is < 0 or > 1) continue;
            var cross = Vector3.Cross(offset, ab);
            var v = Vector3.Dot(direction, cross) / determinant;
            if (v < 0 || u + v > 1) continue;
            var distance = Vector3.Dot(ac, cross) / determinant;
            if (distance >= 0 && distance < distanceFactor) (normal, distanceFactor) = (Vector3.Cross(ac, ab), distance);
        }
        return distanceFactor < float.MaxValue;
    }

    private (Vector3, Vector3) FindBoundingBox()
    {
        if (Vertices.Length == 0) return default;
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (ref readonly var vertex in Vertices.AsSpan())
            (min, max) = (Vector3.Min(min, vertex.Position), Vector3.Max(max, vertex.Position));
        return (min, max);
    }

    /// <summary>Evenly spread directions. The vertex that is farthest out in each of them is part of the approximate convex hull.</summary>
    private static readonly ImmutableArray<Vector3> Directions = [.. Enumerable.Range(0, 256).Select(static i =>
    {
        float y = 1 - (i + 0.5f) / 128, angle = i * 2.399963f, radius = MathF.Sqrt(1 - y * y);
        return new Vector3(radius * MathF.Cos(angle), y, radius * MathF.Sin(angle));
    })];

    private Vector3[] FindConvexHullPoints()
    {
        if (Vertices.Length == 0) return [Vector3.Zero];
        const int maxExactPoints = 24;
        Vector3[] positions = [.. Vertices.Select(static vertex => vertex.Position).Distinct()];
        if (positions.Length <= maxExactPoints) return positions; // a mesh with few vertices keeps all of them

        List<Vector3> hullPoints = [];
        var (min, max) = BoundingBox;
        var size = Vector3.Max(max - min, new(0.001f)); // search relative to the size, or a long wall would lose its corners
        foreach (var direction in Directions)
        {
            var scaledDirection = direction / size;
            var (maxDistance, farthestPosition) = (float.MinValue, Vector3.Zero);
            foreach (var position in positions)
            {
                var distance = Vector3.Dot(position, scaledDirection);
                if (distance > maxDistance) (maxDistance, farthestPosition) = (distance, position);
            }
            if (!hullPoints.Contains(farthestPosition)) hullPoints.Add(farthestPosition);
        }
        return [.. hullPoints];
    }

    private Mesh BuildOutlineMesh()
    {
        var indicesByKey = new Dictionary<(Vector3, byte), int>();
        var (vertices, normals, indices) = (new List<Vertex>(), new List<Vector3>(), new int[Indices.Length]);
        for (var i = 0; i < indices.Length; i++)
        {
            ref readonly var vertex = ref Vertices[Indices[i]];
            var key = (Round(vertex.Position), vertex.Joint);
            if (!indicesByKey.TryGetValue(key, out var index))
            {
                indicesByKey[key] = index = vertices.Count;
                vertices.Add(vertex);
                normals.Add(default);
            }
            normals[index] += vertex.Normal;
            indices[i - i % 3 + 2 - i % 3] = index;
        }
        for (var i = 0; i < vertices.Count; i++)
            if (normals[i].LengthSquared() > 1e-6f) vertices[i] = vertices[i] with { Normal = Vector3.Normalize(normals[i]) };
        return new([.. vertices], indices);

        static Vector3 Round(Vector3 position) => new(MathF.Round(position.X, 3), MathF.Round(position.Y, 3), MathF.Round(position.Z, 3));
    }
}
