using System.Runtime.InteropServices;

namespace Fenwaith.Content;

/// <summary>
/// Triangles between numbered points. Each triangle has three corners with consecutive indices, counter-clockwise from above. All corners
/// at the same point form a linked list, so that the triangles around a point are found quickly.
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

    /// <summary>Returns the first corner at a point, or <see cref="None"/>.</summary>
    public int GetFirstCornerAt(int point) => _firstCorners[point];

    /// <summary>Returns the next corner at the same point, or <see cref="None"/>.</summary>
    public int GetNextCornerAtPoint(int corner) => _nextCorners[corner];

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
        for (var corner = triangle * 3; corner < triangle * 3 + 3; corner++)
        {
            ref var link = ref _firstCorners[_points[corner]];
            while (link != corner) link = ref CollectionsMarshal.AsSpan(_nextCorners)[link];
            link = _nextCorners[corner];
        }
        for (var corner = triangle * 3; corner < triangle * 3 + 3; corner++) _points[corner] = None;
    }

    /// <summary>Moves all corners at a point to another one.</summary>
    public void MoveCorners(int fromPoint, int toPoint)
    {
        for (int corner = _firstCorners[fromPoint], nextCorner; corner != None; corner = nextCorner)
        {
            nextCorner = _nextCorners[corner];
            _points[corner] = toPoint;
            _nextCorners[corner] = _firstCorners[toPoint];
            _firstCorners[toPoint] = corner;
        }
    }
}
