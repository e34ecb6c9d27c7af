namespace Fenwaith.Content;

/// <summary>
/// The triangles of a mesh that is being simplified by merging its points. The triangles around a point are found
/// quickly, because all corners at the same point form a linked list. Points, triangles and corners are numbered: the
/// corners of triangle t are 3t, 3t + 1 and 3t + 2, counter-clockwise from above.
/// </summary>
internal sealed class TriangleCorners(int pointCount)
{
    private const int NoCorner = -1;
    private const int NoPoint = -1; // takes the place of a removed corner's point

    private readonly List<int> _points = []; // the point of each corner
    // For each point, the start of its list.
    private readonly int[] _firstCorners = [.. Enumerable.Repeat(NoCorner, pointCount)];
    // For each corner, the next one in the list of its point.
    private readonly List<int> _nextCornersAtPoint = [];

    /// <summary>Number of triangles, including removed ones.</summary>
    public int TriangleCount => _points.Count / 3;

    public static int GetTriangle(int corner) => corner / 3;
    public static int GetFirstCorner(int triangle) => triangle * 3;
    public bool IsRemoved(int triangle) => _points[GetFirstCorner(triangle)] == NoPoint;

    public int GetPoint(int corner) => _points[corner];

    /// <summary>Returns the point of the next corner of the same triangle, whose corners form a circle.</summary>
    public int GetNextPoint(int corner) => _points[corner % 3 == 2 ? corner - 2 : corner + 1];

    public int GetPreviousPoint(int corner) => _points[corner % 3 == 0 ? corner + 2 : corner - 1];

    /// <summary>Returns the corners at a point. A loop over them may remove the triangle of the current corner.</summary>
    public CornerList GetCornersAt(int point) => new(_nextCornersAtPoint, _firstCorners[point]);

    public void AddTriangle(int a, int b, int c)
    {
        foreach (var point in (ReadOnlySpan<int>)[a, b, c])
        {
            _nextCornersAtPoint.Add(_firstCorners[point]);
            _firstCorners[point] = _points.Count;
            _points.Add(point);
        }
    }

    public void RemoveTriangle(int triangle)
    {
        var firstCorner = GetFirstCorner(triangle);
        for (var corner = firstCorner; corner < firstCorner + 3; corner++) Unlink(corner);
        for (var corner = firstCorner; corner < firstCorner + 3; corner++) _points[corner] = NoPoint;
    }

    private void Unlink(int corner)
    {
        var point = _points[corner];
        if (_firstCorners[point] == corner)
        {
            _firstCorners[point] = _nextCornersAtPoint[corner];
            return;
        }
        var previousCorner = _firstCorners[point];
        while (_nextCornersAtPoint[previousCorner] != corner) previousCorner = _nextCornersAtPoint[previousCorner];
        _nextCornersAtPoint[previousCorner] = _nextCornersAtPoint[corner];
    }

    /// <summary>Moves all corners at one point to another one, so that the first point is no longer used.</summary>
    public void MoveCorners(int fromPoint, int toPoint)
    {
        var corner = _firstCorners[fromPoint];
        _firstCorners[fromPoint] = NoCorner;
        while (corner != NoCorner)
        {
            var nextCorner = _nextCornersAtPoint[corner];
            _points[corner] = toPoint;
            _nextCornersAtPoint[corner] = _firstCorners[toPoint];
            _firstCorners[toPoint] = corner;
            corner = nextCorner;
        }
    }

    /// <summary>The corners at one point. It is its own enumerator, so that loops make no garbage.</summary>
    public struct CornerList(List<int> nextCornersAtPoint, int firstCorner)
    {
        public int Current { get; private set; } = NoCorner;

        public readonly CornerList GetEnumerator() => this;

        public bool MoveNext()
        {
            Current = Current == NoCorner ? firstCorner : nextCornersAtPoint[Current];
            return Current != NoCorner;
        }
    }
}
