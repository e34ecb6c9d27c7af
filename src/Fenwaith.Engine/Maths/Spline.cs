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
        var t = progress * lastIndex - startIndex;
        Vector3 a = GetControlPoint(startIndex - 1), b = GetControlPoint(startIndex),
            c = GetControlPoint(startIndex + 1), d = GetControlPoint(startIndex + 2);
        return (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * (t * t) + (3 * b - a - 3 * c + d) * (t * t * t)) / 2;
    }

    /// <summary>Returns a control point. Beyond both ends of the curve, control points are extrapolated in a straight line.</summary>
    private Vector3 GetControlPoint(int index) =>
        index < 0 ? 2 * points[0] - points[1] : index >= points.Count ? 2 * points[^1] - points[^2] : points[index];
}
