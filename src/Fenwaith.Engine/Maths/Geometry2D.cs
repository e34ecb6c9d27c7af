namespace Fenwaith.Engine;

/// <summary>Geometry in two dimensions.</summary>
public static class Geometry2D
{
    /// <summary>The 2D cross product: twice the signed area of the triangle between two vectors.</summary>
    public static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    /// <summary>
    /// Finds the convex hull of the given points in counter-clockwise order, and returns its number of points. Sorts the input.
    /// </summary>
    public static int ConvexHull(Span<Vector2> points, Span<Vector2> hull)
    {
        if (points.Length < 3) return 0;
        points.Sort(static (a, b) => a.X != b.X ? a.X.CompareTo(b.X) : a.Y.CompareTo(b.Y));
        var count = 0;
        for (var pass = 0; pass < 2; pass++)
        {
            var first = count;
            for (var i = 0; i < points.Length; i++)
            {
                var point = points[pass == 0 ? i : points.Length - 1 - i];
                while (count >= first + 2 && Cross(hull[count - 1] - hull[count - 2], point - hull[count - 2]) <= 0) count--;
                hull[count++] = point;
            }
            count--; // the last point of one half of the hull is the first point of the other half
        }
        return count;
    }

    /// <summary>Returns evenly spaced points along a closed outline.</summary>
    public static Vector2[] Resample(ReadOnlySpan<Vector2> line, int count)
    {
        var length = 0f;
        for (var i = 0; i < line.Length; i++) length += Vector2.Distance(line[i], line[(i + 1) % line.Length]);
        var result = new Vector2[count];
        var (at, done, step) = (0, 0f, Vector2.Distance(line[0], line[1]));
        for (var i = 0; i < count; i++)
        {
            var wanted = length * i / count;
            while (done + step < wanted)
            {
                done += step;
                at++;
                step = Vector2.Distance(line[at % line.Length], line[(at + 1) % line.Length]);
            }
            result[i] = Vector2.Lerp(line[at % line.Length], line[(at + 1) % line.Length],
                (wanted - done) / step);
        }
        return result;
    }
}
