namespace Fenwaith.Engine;

/// <summary>A smooth curve through a list of points (a Catmull-Rom spline).</summary>
internal readonly struct Spline(IReadOnlyList<Vector3> points)
{
    /// <param name="progress">0 for the first point, 1 for the last one.</param>
    public Vector3 GetPoint(float progress)
    {
        var lastIndex = points.Count - 1;
        if (lastIndex <= 0) return lastIndex < 0 ? default : points[0];
        var startIndex = Math.Min((int)(progress * lastIndex), lastIndex - 1);
        var t = progress * lastIndex - startIndex; // progress between two points
        // The curve runs from b to c. The points before and after them give it its direction.
        var (a, b) = (GetControlPoint(startIndex - 1), GetControlPoint(startIndex));
        var (c, d) = (GetControlPoint(startIndex + 1), GetControlPoint(startIndex + 2));
        return (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * (t * t) + (3 * b - a - 3 * c + d) * (t * t * t)) / 2;
    }

    /// <summary>Returns a control point. Beyond both ends of the curve, control points are extrapolated in a straight line.</summary>
    private Vector3 GetControlPoint(int index)
    {
        if (index < 0) return 2 * points[0] - points[1];
        return index < points.Count ? points[index] : 2 * points[^1] - points[^2];
    }
}
