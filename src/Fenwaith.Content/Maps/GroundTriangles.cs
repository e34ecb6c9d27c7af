using System.Runtime.InteropServices;

namespace Fenwaith.Content;

/// <summary>The triangles of a piece of ground, each in one colour. Their corners are points, which have numbers.</summary>
/// <param name="normals">The normals of the smooth ground at each point.</param>
internal sealed class GroundTriangles(Vector3[] points, Vector3[] normals)
{
    private readonly List<Color> _colors = [];

    public Vector3[] Points { get; } = points;
    public TriangleCorners Corners { get; } = new(points.Length);

    public void AddTriangle(int a, int b, int c, GroundColoring getColor)
    {
        var (centre, normal) = ((Points[a] + Points[b] + Points[c]) / 3, Vector3.Normalize(GetAreaVector(a, b, c)));
        _colors.Add(getColor(centre, normal));
        Corners.AddTriangle(a, b, c);
    }

    /// <summary>Returns the squared difference between the colours on both sides of the edge that begins at a corner.</summary>
    public float GetColorContrast(int corner)
    {
        var (start, end) = (Corners.GetPoint(corner), Corners.GetNextPoint(corner));
        foreach (var other in Corners.GetCornersAt(end))
        {
            if (Corners.GetNextPoint(other) != start) continue;
            var colorA = _colors[TriangleCorners.GetTriangle(corner)];
            var colorB = _colors[TriangleCorners.GetTriangle(other)];
            return new Vector3(colorA.R - colorB.R, colorA.G - colorB.G, colorA.B - colorB.B).LengthSquared();
        }
        return 0;
    }

    /// <summary>Returns a vector that points up from a triangle. Its length is twice the triangle's area.</summary>
    public Vector3 GetAreaVector(int a, int b, int c) => Vector3.Cross(Points[c] - Points[a], Points[b] - Points[a]);

    /// <summary>Builds the mesh, with shading between flat and smooth: facets are visible, but don't flicker.</summary>
    public Mesh ToMesh()
    {
        const float smoothness = 0.45f;
        var mesh = new MeshBuilder();
        for (var triangle = 0; triangle < Corners.TriangleCount; triangle++)
        {
            if (Corners.IsRemoved(triangle)) continue;
            var firstCorner = TriangleCorners.GetFirstCorner(triangle);
            mesh.Paint = _colors[triangle];
            mesh.AddTriangle(GetPosition(firstCorner), GetPosition(firstCorner + 1), GetPosition(firstCorner + 2));
            var vertices = CollectionsMarshal.AsSpan(mesh.Vertices)[^3..];
            for (var i = 0; i < 3; i++)
            {
                var smoothNormal = normals[Corners.GetPoint(firstCorner + i)];
                vertices[i].Normal = Vector3.Normalize(Vector3.Lerp(vertices[i].Normal, smoothNormal, smoothness));
            }
        }
        return mesh.ToMesh();

        Vector3 GetPosition(int corner) => Points[Corners.GetPoint(corner)];
    }
}
