namespace Fenwaith.Engine;

/// <summary>The surface of a model: triangles that are counter-clockwise as seen from outside.</summary>
/// <remarks>Positions are in game coordinates, which are left-handed.</remarks>
public sealed class Mesh(Vertex[] vertices, int[] indices)
{
    // Calculated when they are first needed, and again after a change.
    private (Vector3 Min, Vector3 Max)? _boundingBox;
    private Vector3[]? _convexHullPoints;

    public Vertex[] Vertices { get; } = vertices;
    public int[] Indices { get; } = indices;

    /// <summary>Texture coordinates of each vertex from 0 to 1, or null if the mesh has no texture.</summary>
    public Vector2[]? TextureCoordinates { get; init; }

    /// <summary>Bounding box of all vertices, calculated as if all joints were at the origin.</summary>
    public (Vector3 Min, Vector3 Max) BoundingBox => _boundingBox ??= FindBoundingBox();

    /// <summary>The mesh turned inside out, for drawing its outline. Only for meshes that don't change.</summary>
    internal Mesh OutlineMesh => field ??= MeshOutline.Build(this);
    internal Vector3[] ConvexHullPoints => _convexHullPoints ??= ConvexHull.FindPoints(this);

    /// <summary>Increases with each change, so that the platform sends the mesh to the graphics card again.</summary>
    internal int Version { get; private set; }

    /// <summary>Builds a mesh in which equal vertices are stored only once.</summary>
    /// <param name="triangles">Three vertices for each triangle.</param>
    public static Mesh FromTriangles(ReadOnlySpan<Vertex> triangles)
    {
        var vertices = new List<Vertex>(triangles.Length / 2);
        var indices = UniqueVertices.Find(triangles, static vertex => vertex, vertices);
        return new Mesh([.. vertices], indices);
    }

    /// <summary>Call this after changing the arrays, whose length must stay the same.</summary>
    public void MarkChanged()
    {
        Version++;
        _boundingBox = null;
        _convexHullPoints = null;
    }

    /// <summary>Finds the nearest triangle that a ray hits from the front, with the Möller-Trumbore test.</summary>
    /// <param name="normal">Direction out of the triangle. Its length isn't 1.</param>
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
            var isSeenFromBehind = determinant >= 0;
            if (isSeenFromBehind) continue;
            // The hit is at a + u * ab + v * ac, which is inside the triangle if u, v and the rest are from 0 to 1.
            var offset = origin - a;
            var u = Vector3.Dot(offset, perpendicular) / determinant;
            if (u is < 0 or > 1) continue;
            var cross = Vector3.Cross(offset, ab);
            var v = Vector3.Dot(direction, cross) / determinant;
            if (v < 0 || u + v > 1) continue;
            var factor = Vector3.Dot(ac, cross) / determinant;
            if (factor >= 0 && factor < distanceFactor) (normal, distanceFactor) = (Vector3.Cross(ac, ab), factor);
        }
        return distanceFactor < float.MaxValue;
    }

    private (Vector3 Min, Vector3 Max) FindBoundingBox()
    {
        if (Vertices.Length == 0) return default;
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (ref readonly var vertex in Vertices.AsSpan())
            (min, max) = (Vector3.Min(min, vertex.Position), Vector3.Max(max, vertex.Position));
        return (min, max);
    }
}
