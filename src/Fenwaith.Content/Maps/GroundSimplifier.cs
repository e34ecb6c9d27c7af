using System.Runtime.InteropServices;

namespace Fenwaith.Content;

/// <summary>
/// A square piece of ground whose triangles can be simplified. Points are removed one by one, always the one that changes the shape least,
/// so cliffs and the edges of roads remain, while level land is reduced to a few large triangles. Points on the border always remain, so
/// that neighbouring pieces fit together at any level of detail.
/// </summary>
/// <param name="pointsPerSide">Number of points along each side.</param>
/// <param name="points">The points, row by row.</param>
/// <param name="normals">Smooth normals at the points.</param>
internal sealed class GroundSimplifier(int pointsPerSide, Vector3[] points, Vector3[] normals)
{
    /// <summary>The neighbour that a point can be merged into with the smallest error, and that error.</summary>
    private readonly record struct MergeTarget(int Point, float Error)
    {
        public static readonly MergeTarget None = new(TriangleCorners.None, float.PositiveInfinity);
    }

    private readonly TriangleCorners _corners = new(points.Length);
    private readonly List<Color> _triangleColors = [];

    /// <summary>The error quadric of each point (Garland and Heckbert), which gives the error of moving the point elsewhere.</summary>
    private readonly Matrix4x4[] _quadrics = new Matrix4x4[points.Length];

    /// <summary>The best neighbour for each point. Null until the ground is simplified for the first time.</summary>
    private MergeTarget[]? _mergeTargets;

    public void AddTriangle(int a, int b, int c, GroundColoring getColor)
    {
        var (centre, normal) = ((points[a] + points[b] + points[c]) / 3, Vector3.Normalize(GetAreaVector(a, b, c)));
        _triangleColors.Add(getColor(centre, normal));
        _corners.AddTriangle(a, b, c);
    }

    /// <summary>Builds the mesh. Its shading is between flat and smooth, so that facets are visible but don't flicker.</summary>
    public Mesh ToMesh()
    {
        const float smoothness = 0.45f;
        var mesh = new MeshBuilder();
        for (var corner = 0; corner < _corners.Count; corner += 3)
        {
            if (_corners.GetPoint(corner) == TriangleCorners.None) continue;
            mesh.Paint = _triangleColors[corner / 3];
            mesh.AddTriangle(GetPosition(corner), GetPosition(corner + 1), GetPosition(corner + 2));
            var vertices = CollectionsMarshal.AsSpan(mesh.Vertices)[^3..];
            for (var i = 0; i < 3; i++)
            {
                var smoothNormal = normals[_corners.GetPoint(corner + i)];
                vertices[i].Normal = Vector3.Normalize(Vector3.Lerp(vertices[i].Normal, smoothNormal, smoothness));
            }
        }
        return mesh.ToMesh();

        Vector3 GetPosition(int corner) => points[_corners.GetPoint(corner)];
    }

    /// <summary>Removes points as long as the error stays small enough.</summary>
    /// <param name="maxError">Largest error to accept: square metres, times the square of the metres by which they move.</param>
    public void Simplify(float maxError)
    {
        var targets = _mergeTargets ??= FindMergeTargets();
        while (true)
        {
            var bestPoint = 0;
            for (var i = 1; i < targets.Length; i++)
                if (targets[i].Error < targets[bestPoint].Error) bestPoint = i;
            if (targets[bestPoint].Error > maxError) return;
            RemovePoint(bestPoint, targets);
        }
    }

    private MergeTarget[] FindMergeTargets()
    {
        for (var corner = 0; corner < _corners.Count; corner++) AddErrors(corner);
        return [.. Enumerable.Range(0, points.Length).Select(FindMergeTarget)];
    }

    /// <summary>
    /// Adds the errors of moving the points of a triangle, and of the edge that begins at a corner. They grow with the change to the
    /// surface, and to the lines between different colours.
    /// </summary>
    private void AddErrors(int corner)
    {
        var (start, end, oppositePoint) = (_corners.GetPoint(corner), _corners.GetNextPoint(corner), _corners.GetPreviousPoint(corner));
        var normal = GetAreaVector(start, end, oppositePoint);
        if (corner % 3 == 0) // once for each triangle
        {
            var triangleQuadric = GetPlaneQuadric(start, normal, weight: normal.Length() / 2);
            _quadrics[start] += triangleQuadric;
            _quadrics[end] += triangleQuadric;
            _quadrics[oppositePoint] += triangleQuadric;
        }
        var contrast = GetColorContrast(corner);
        if (contrast == 0) return;
        var edgeVector = points[end] - points[start];
        var edgeQuadric = GetPlaneQuadric(start, Vector3.Cross(edgeVector, normal), weight: contrast * edgeVector.LengthSquared());
        _quadrics[start] += edgeQuadric;
        _quadrics[end] += edgeQuadric;
    }

    /// <summary>Returns the squared difference between the colours on both sides of the edge that begins at a corner.</summary>
    private float GetColorContrast(int corner)
    {
        var (start, end) = (_corners.GetPoint(corner), _corners.GetNextPoint(corner));
        foreach (var other in _corners.GetCornersAt(end))
        {
            if (_corners.GetNextPoint(other) != start) continue;
            var (colorA, colorB) = (_triangleColors[corner / 3], _triangleColors[other / 3]);
            return new Vector3(colorA.R - colorB.R, colorA.G - colorB.G, colorA.B - colorB.B).LengthSquared();
        }
        return 0;
    }

    private Matrix4x4 GetPlaneQuadric(int point, Vector3 normal, float weight)
    {
        normal = Vector3.Normalize(normal);
        var plane = new Vector4(normal, -Vector3.Dot(normal, GetLocalPosition(point)));
        var weightedPlane = plane * weight;
        return Matrix4x4.Create(plane * weightedPlane.X, plane * weightedPlane.Y, plane * weightedPlane.Z, plane * weightedPlane.W);
    }

    /// <summary>Returns a point relative to the centre of this piece, because squared map coordinates would be too inexact.</summary>
    private Vector3 GetLocalPosition(int point) => points[point] - points[points.Length / 2];

    private MergeTarget FindMergeTarget(int point)
    {
        var target = MergeTarget.None;
        var (x, z) = (point % pointsPerSide, point / pointsPerSide);
        if (x == 0 || z == 0 || x == pointsPerSide - 1 || z == pointsPerSide - 1) return target;
        foreach (var corner in _corners.GetCornersAt(point))
        {
            var neighbour = _corners.GetNextPoint(corner);
            var position = new Vector4(GetLocalPosition(neighbour), 1);
            var error = Vector4.Dot(Vector4.Transform(position, _quadrics[point]) + Vector4.Transform(position, _quadrics[neighbour]),
                position);
            if (error < target.Error && CanMoveTo(point, neighbour)) target = new(neighbour, error);
        }
        return target;
    }

    /// <summary>Whether all triangles around a point would still face up if it moved to a neighbour's position.</summary>
    private bool CanMoveTo(int point, int neighbour)
    {
        const float minUpwardArea = 0.5f; // twice the area in square metres, seen from above
        foreach (var corner in _corners.GetCornersAt(point))
        {
            var (b, c) = (_corners.GetNextPoint(corner), _corners.GetPreviousPoint(corner));
            if (b != neighbour && c != neighbour && GetAreaVector(neighbour, b, c).Y < minUpwardArea) return false;
        }
        return true;
    }

    /// <summary>Merges a point into its best neighbour.</summary>
    private void RemovePoint(int point, MergeTarget[] targets)
    {
        var neighbour = targets[point].Point;
        foreach (var corner in _corners.GetCornersAt(point))
            if (_corners.GetNextPoint(corner) == neighbour || _corners.GetPreviousPoint(corner) == neighbour)
                _corners.RemoveTriangle(corner / 3);
        _corners.MoveCorners(point, neighbour);
        _quadrics[neighbour] += _quadrics[point];
        targets[point] = MergeTarget.None;
        targets[neighbour] = FindMergeTarget(neighbour);
        foreach (var corner in _corners.GetCornersAt(neighbour))
        {
            var otherPoint = _corners.GetNextPoint(corner);
            targets[otherPoint] = FindMergeTarget(otherPoint);
        }
    }

    /// <summary>Returns a vector that points up from a triangle. Its length is twice the triangle's area.</summary>
    private Vector3 GetAreaVector(int a, int b, int c) => Vector3.Cross(points[c] - points[a], points[b] - points[a]);
}
