namespace Fenwaith.Content;

/// <summary>
/// Simplifies the triangles of a square piece of ground with the method of Garland and Heckbert. Points are merged into their
/// neighbours one by one, always the one that changes the shape least, so cliffs and the edges of roads remain, while level land is reduced
/// to a few large triangles. Points on the border always remain, so that neighbouring pieces fit together at any level of detail.
/// </summary>
internal sealed class GroundSimplifier(int pointsPerSide, GroundTriangles triangles)
{
    /// <summary>The neighbour that a point can be merged into with the smallest error, and that error.</summary>
    private readonly record struct MergeTarget(int Point, float Error)
    {
        /// <summary>For points that have to stay or are gone. With an infinite error, they are never chosen.</summary>
        public static readonly MergeTarget None = new(Point: -1, float.PositiveInfinity);
    }

    private readonly Vector3[] _points = triangles.Points;
    private readonly TriangleCorners _corners = triangles.Corners;

    /// <summary>For each point, the planes of its triangles and colour borders, on which it should stay.</summary>
    private readonly ErrorQuadric[] _quadrics = new ErrorQuadric[triangles.Points.Length];

    /// <summary>The best neighbour for each point. Empty until the ground is simplified for the first time.</summary>
    private MergeTarget[] _mergeTargets = [];

    /// <summary>Merges points as long as the error stays small enough.</summary>
    /// <param name="maxError">Largest error to accept: square metres of surface, times the square of the metres by which they move.</param>
    public void Simplify(float maxError)
    {
        if (_mergeTargets.Length == 0)
        {
            ComputeQuadrics();
            _mergeTargets = [.. Enumerable.Range(0, _points.Length).Select(FindMergeTarget)];
        }
        while (true)
        {
            var point = FindPointWithSmallestError();
            if (_mergeTargets[point].Error > maxError) return;
            MergePoint(point);
        }
    }

    private void ComputeQuadrics()
    {
        for (var triangle = 0; triangle < _corners.TriangleCount; triangle++)
        {
            var firstCorner = TriangleCorners.GetFirstCorner(triangle);
            AddSurfaceError(firstCorner);
            for (var i = 0; i < 3; i++) AddColorError(firstCorner + i);
        }
    }

    /// <summary>Adds the error of moving the corners of a triangle away from its plane.</summary>
    private void AddSurfaceError(int firstCorner)
    {
        var (a, b, c) = (_corners.GetPoint(firstCorner), _corners.GetPoint(firstCorner + 1), _corners.GetPoint(firstCorner + 2));
        var areaVector = triangles.GetAreaVector(a, b, c);
        var quadric = ErrorQuadric.FromPlane(GetLocalPosition(a), areaVector, weight: areaVector.Length() / 2);
        _quadrics[a] += quadric;
        _quadrics[b] += quadric;
        _quadrics[c] += quadric;
    }

    /// <summary>Adds the error of moving an edge between two colours. Other edges have none.</summary>
    private void AddColorError(int corner)
    {
        var contrast = triangles.GetColorContrast(corner);
        if (contrast == 0) return;
        var (start, end) = (_corners.GetPoint(corner), _corners.GetNextPoint(corner));
        var edgeVector = _points[end] - _points[start];
        var planeNormal = Vector3.Cross(edgeVector, triangles.GetAreaVector(start, end, _corners.GetPreviousPoint(corner)));
        // as much as a square on the edge, depending on the contrast
        var weight = contrast * edgeVector.LengthSquared();
        var edgeQuadric = ErrorQuadric.FromPlane(GetLocalPosition(start), planeNormal, weight);
        _quadrics[start] += edgeQuadric;
        _quadrics[end] += edgeQuadric;
    }

    /// <summary>Returns a point relative to the centre, because squared map coordinates are too inexact.</summary>
    private Vector3 GetLocalPosition(int point) => _points[point] - _points[_points.Length / 2];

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
            if (!disappears && triangles.GetAreaVector(neighbour, b, c).Y < minDoubleArea) return false;
        }
        return true;
    }

    private int FindPointWithSmallestError()
    {
        var (targets, bestPoint) = (_mergeTargets, 0);
        for (var i = 1; i < targets.Length; i++)
            if (targets[i].Error < targets[bestPoint].Error) bestPoint = i;
        return bestPoint;
    }

    /// <summary>Merges a point into its best neighbour. The triangles between them disappear.</summary>
    private void MergePoint(int point)
    {
        var neighbour = _mergeTargets[point].Point;
        foreach (var corner in _corners.GetCornersAt(point))
            if (_corners.GetNextPoint(corner) == neighbour || _corners.GetPreviousPoint(corner) == neighbour)
                _corners.RemoveTriangle(TriangleCorners.GetTriangle(corner));
        _corners.MoveCorners(point, neighbour);
        _quadrics[neighbour] += _quadrics[point];

        // the merge changes the errors of the neighbour and of all points around it
        _mergeTargets[point] = MergeTarget.None;
        _mergeTargets[neighbour] = FindMergeTarget(neighbour);
        foreach (var corner in _corners.GetCornersAt(neighbour))
        {
            var otherPoint = _corners.GetNextPoint(corner);
            _mergeTargets[otherPoint] = FindMergeTarget(otherPoint);
        }
    }
}
