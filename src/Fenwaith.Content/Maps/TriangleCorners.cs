namespace Fenwaith.Content;

/// <summary>
/// Triangles between numbered points. The corners of triangle t are 3t to 3t + 2, counter-clockwise from above. All corners at the same point
/// form a linked list, so that the triangles around a point are found quickly.
/// </summary>
internal sealed class TriangleCorners(int pointCount)
{
    /// <summary>The end of a list of corners, or the point of a removed corner.</summary>
    public const int None = -1;

    /// <summary>The point of each corner.</summary>
    private readonly List<int> _points = [];

    /// <summary>For each point, the first corner of its list.</summary>
    private readonly int[] _firstCorners = [.. Enumerable.Repeat(None, pointCount)];

    /// <summary>For each corner, the next one in the list of its point.</summary>
    private readonly List<int> _nextCorners = [];

    /// <summary>Number of corners, including those of removed triangles.</summary>
    public int Count => _points.Count;

    /// <summary>Returns the point of a corner, or <see cref="None"/> if its triangle has been removed.</summary>
    public int GetPoint(int corner) => _points[corner];

    /// <summary>Returns the point of the next corner of the same triangle.</summary>
    public int GetNextPoint(int corner) => _points[corner % 3 == 2 ? corner - 2 : corner + 1];

    /// <summary>Returns the point of the previous corner of the same triangle.</summary>
    public int GetPreviousPoint(int corner) => _points[corner % 3 == 0 ? corner + 2 : corner - 1];

    /// <summary>Returns the corners at a point. Their triangles may be removed during the loop.</summary>
    public CornerList GetCornersAt(int point) => new(_nextCorners, _firstCorners[point]);

    public void AddTriangle(int a, int b, int c)
    {
        foreach (var point in (ReadOnlySpan<int>)[a, b, c])
        {
            _nextCorners.Add(_firstCorners[point]);
            _firstCorners[point] = _points.Count;
            _points.Add(point);
        }
    }

    public void RemoveTriangle(int triangle)
    {
        var firstCorner = triangle * 3;
        for (var corner = firstCorner; corner < firstCorner + 3; corner++) Unlink(corner);
        for (var corner = firstCorner; corner < firstCorner + 3; corner++) _points[corner] = None;
    }

    /// <summary>Removes a corner from the list of its point.</summary>
    private void Unlink(int corner)
    {
        var point = _points[corner];
        if (_firstCorners[point] == corner)
        {
            _firstCorners[point] = _nextCorners[corner];
            return;
        }
        var previousCorner = _firstCorners[point];
        while (_nextCorners[previousCorner] != corner) previousCorner = _nextCorners[previousCorner];
        _nextCorners[previousCorner] = _nextCorners[corner];
    }

    /// <summary>Moves all corners at a point to another one.</summary>
    public void MoveCorners(int fromPoint, int toPoint)
    {
        var corner = _firstCorners[fromPoint];
        while (corner != None)
        {
            var nextCorner = _nextCorners[corner];
            _points[corner] = toPoint;
            _nextCorners[corner] = _firstCorners[toPoint];
            _firstCorners[toPoint] = corner;
            corner = nextCorner;
        }
    }

    /// <summary>The corners at one point, for use in a foreach loop.</summary>
    public struct CornerList(List<int> nextCorners, int firstCorner)
    {
        public int Current { get; private set; } = None;

        public readonly CornerList GetEnumerator() => this;

        public bool MoveNext()
        {
            Current = Current == None ? firstCorner : nextCorners[Current];
            return Current != None;
        }
    }
}
