using System.Runtime.InteropServices;

namespace Fenwaith.Content;

/// <summary>
/// A square piece of ground whose triangles can be simplified, with the method of Garland and Heckbert. Points are merged into their
/// neighbours one by one, always the one that changes the shape least, so cliffs and the edges of roads remain, while level land is reduced
/// to a few large triangles. Points on the border always remain, so that neighbouring pieces fit together at any level of detail.
/// </summary>
internal sealed class GroundSimplifier(int pointsPerSide, Vector3[] points, Vector3[] normals)
{
    /// <summary>The neighbour that a point can be merged into with the smallest error, and that error.</summary>
    private readonly record struct MergeTarget(int Point, float Error)
    {
        /// <summary>For points that have to stay, or are already gone. The infinite error keeps them from being chosen.</summary>
        public static readonly MergeTarget None = new(Point: -1, float.PositiveInfinity);
    }

    private readonly TriangleCorners _corners = new(points.Length);
    private readonly List<Color> _triangleColors = [];

    /// <summary>For each point, the planes of its triangles and colour borders. Moving the point away from them is an error.</summary>
    private readonly ErrorQuadric[] _quadrics = new ErrorQuadric[points.Length];

    /// <summary>The best neighbour for each point. Empty until the ground is simplified for the first time.</summary>
    private MergeTarget[] _mergeTargets = [];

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
        for (var triangle = 0; triangle < _corners.TriangleCount; triangle++)
        {
            if (_corners.IsRemoved(triangle)) continue;
            var firstCorner = TriangleCorners.GetFirstCorner(triangle);
            mesh.Paint = _triangleColors[triangle];
            mesh.AddTriangle(GetPosition(firstCorner), GetPosition(firstCorner + 1), GetPosition(firstCorner + 2));
            var vertices = CollectionsMarshal.AsSpan(mesh.Vertices)[^3..];
            for (var i = 0; i < 3; i++)
            {
                var smoothNormal = normals[_corners.GetPoint(firstCorner + i)];
                vertices[i].Normal = Vector3.Normalize(Vector3.Lerp(vertices[i].Normal, smoothNormal, smoothness));
            }
        }
        return mesh.ToMesh();

        Vector3 GetPosition(int corner) => points[_corners.GetPoint(corner)];
    }

    /// <summary>Merges points as long as the error stays small enough.</summary>
    /// <param name="maxError">Largest error to accept: square metres of surface, times the square of the metres by which they move.</param>
    public void Simplify(float maxError)
    {
        if (_mergeTargets.Length == 0) _mergeTargets = FindMergeTargets();
        while (true)
        {
            var point = FindPointWithSmallestError();
            if (_mergeTargets[point].Error > maxError) return;
            MergePoint(point);
        }
    }

    private int FindPointWithSmallestError()
    {
        var (targets, bestPoint) = (_mergeTargets, 0);
        for (var i = 1; i < targets.Length; i++)
            if (targets[i].Error < targets[bestPoint].Error) bestPoint = i;
        return bestPoint;
    }

    private MergeTarget[] FindMergeTargets()
    {
        for (var triangle = 0; triangle < _corners.TriangleCount; triangle++)
        {
            var firstCorner = TriangleCorners.GetFirstCorner(triangle);
            AddSurfaceError(firstCorner);
            for (var i = 0; i < 3; i++) AddColorError(firstCorner + i);
        }
        return [.. Enumerable.Range(0, points.Length).Select(FindMergeTarget)];
    }

    private void AddSurfaceError(int firstCorner)
    {
        var (a, b, c) = (_corners.GetPoint(firstCorner), _corners.GetPoint(firstCorner + 1), _corners.GetPoint(firstCorner + 2));
        var areaVector = GetAreaVector(a, b, c);
        var quadric = ErrorQuadric.FromPlane(GetLocalPosition(a), areaVector, weight: areaVector.Length() / 2);
        _quadrics[a] += quadric;
        _quadrics[b] += quadric;
        _quadrics[c] += quadric;
    }

    /// <summary>Adds the error of moving the line between two colours, if the edge that begins at a corner is part of it.</summary>
    private void AddColorError(int corner)
    {
        var contrast = GetColorContrast(corner);
        if (contrast == 0) return;
        var (start, end) = (_corners.GetPoint(corner), _corners.GetNextPoint(corner));
        var edgeVector = points[end] - points[start];
        var planeNormal = Vector3.Cross(edgeVector, GetAreaVector(start, end, _corners.GetPreviousPoint(corner)));
        // as much as a square on the edge, depending on the contrast
        var weight = contrast * edgeVector.LengthSquared();
        var edgeQuadric = ErrorQuadric.FromPlane(GetLocalPosition(start), planeNormal, weight);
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
            var colorA = _triangleColors[TriangleCorners.GetTriangle(corner)];
            var colorB = _triangleColors[TriangleCorners.GetTriangle(other)];
            return new Vector3(colorA.R - colorB.R, colorA.G - colorB.G, colorA.B - colorB.B).LengthSquared();
        }
        return 0;
    }

    /// <summary>Returns a point relative to the centre of this piece, because squared map coordinates would be too inexact.</summary>
    private Vector3 GetLocalPosition(int point) => points[point] - points[points.Length / 2];

    private MergeTarget FindMergeTarget(int point)
    {
        var target = MergeTarget.None;
        var (x, z) = (point % pointsPerSide, point / pointsPerSide);
        var isOnBorder = x == 0 || z == 0 || x == pointsPerSide - 1 || z == pointsPerSide - 1;
        if (isOnBorder) return target;
        foreach (var corner in _corners.GetCornersAt(point))
        {
            var neighbour = _corners.GetNextPoint(corner);
            var error = ErrorQuadric.GetMergeError(_quadrics[point], _quadrics[neighbour], GetLocalPosition(neighbour));
            if (error < target.Error && CanMoveTo(point, neighbour)) target = new(neighbour, error);
        }
        return target;
    }

    /// <summary>Whether all triangles around a point would still face up if it moved to a neighbour's position.</summary>
    private bool CanMoveTo(int point, int neighbour)
    {
        const float minDoubleArea = 0.5f; // twice the area of a triangle in square metres, seen from above
        foreach (var corner in _corners.GetCornersAt(point))
        {
            var (b, c) = (_corners.GetNextPoint(corner), _corners.GetPreviousPoint(corner));
            var disappears = b == neighbour || c == neighbour;
            if (!disappears && GetAreaVector(neighbour, b, c).Y < minDoubleArea) return false;
        }
        return true;
    }

    private void MergePoint(int point)
    {
        var neighbour = _mergeTargets[point].Point;
        foreach (var corner in _corners.GetCornersAt(point))
            if (_corners.GetNextPoint(corner) == neighbour || _corners.GetPreviousPoint(corner) == neighbour)
                _corners.RemoveTriangle(TriangleCorners.GetTriangle(corner));
        _corners.MoveCorners(point, neighbour);
        _quadrics[neighbour] += _quadrics[point];
        _mergeTargets[point] = MergeTarget.None;
        _mergeTargets[neighbour] = FindMergeTarget(neighbour);
        foreach (var corner in _corners.GetCornersAt(neighbour))
        {
            var otherPoint = _corners.GetNextPoint(corner);
            _mergeTargets[otherPoint] = FindMergeTarget(otherPoint);
        }
    }

    /// <summary>Returns a vector that points up from a triangle. Its length is twice the triangle's area.</summary>
    private Vector3 GetAreaVector(int a, int b, int c) => Vector3.Cross(points[c] - points[a], points[b] - points[a]);
}
