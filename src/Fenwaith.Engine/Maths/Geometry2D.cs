namespace Fenwaith.Engine;

/// <summary>Geometry in two dimensions.</summary>
public static class Geometry2D
{
    /// <summary>The 2D cross product: twice the signed area of the triangle between two vectors.</summary>
    public static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    /// <summary>Finds the convex hull in counter-clockwise order, and returns its number of points. Sorts the input.</summary>
    public static int FindConvexHull(Span<Vector2> points, Span<Vector2> hull)
    {
        if (points.Length < 3) return 0;
        points.Sort(static (a, b) => a.X != b.X ? a.X.CompareTo(b.X) : a.Y.CompareTo(b.Y));
        var count = 0;
        for (var pass = 0; pass < 2; pass++)
        {
            var firstIndex = count;
            for (var i = 0; i < points.Length; i++)
            {
                var point = points[pass == 0 ? i : points.Length - 1 - i];
                while (count >= firstIndex + 2 && Cross(hull[count - 1] - hull[count - 2], point - hull[count - 2]) <= 0) count--;
                hull[count++] = point;
            }
            count--; // the last point of each half of the hull is also the first point of the other half
        }
        return count;
    }

    /// <summary>Returns evenly spaced points along a closed outline.</summary>
    public static Vector2[] ResampleOutline(ReadOnlySpan<Vector2> outline, int count)
    {
        var length = 0f;
        for (var i = 0; i < outline.Length; i++) length += Vector2.Distance(outline[i], outline[(i + 1) % outline.Length]);
        var result = new Vector2[count];
        var (index, passedLength, segmentLength) = (0, 0f, Vector2.Distance(outline[0], outline[1]));
        for (var i = 0; i < count; i++)
        {
            var targetLength = length * i / count;
            while (passedLength + segmentLength < targetLength)
            {
                passedLength += segmentLength;
                index++;
                segmentLength = Vector2.Distance(outline[index % outline.Length], outline[(index + 1) % outline.Length]);
            }
            result[i] = Vector2.Lerp(outline[index % outline.Length], outline[(index + 1) % outline.Length],
                (targetLength - passedLength) / segmentLength);
        }
        return result;
    }

    /// <summary>Moves all edges of an outline inwards. So each corner moves along its mitre, and farther the sharper it is.</summary>
    internal static Vector2[] GetInsetOutline(Vector2[] points, float depth)
    {
        const float minMitreFactor = 0.4f; // keeps very sharp corners from moving too far
        var doubleArea = 0f;
        for (var i = 0; i < points.Length; i++) doubleArea += Cross(points[i], points[(i + 1) % points.Length]);
        var direction = MathF.Sign(doubleArea); // negative if the points run clockwise
        var result = new Vector2[points.Length];
        for (var i = 0; i < points.Length; i++)
        {
            var previousEdge = Vector2.Normalize(points[i] - points[(i + points.Length - 1) % points.Length]);
            var nextEdge = Vector2.Normalize(points[(i + 1) % points.Length] - points[i]);
            var previousNormal = new Vector2(-previousEdge.Y, previousEdge.X) * direction;
            var nextNormal = new Vector2(-nextEdge.Y, nextEdge.X) * direction;
            var mitre = Vector2.Normalize(previousNormal + nextNormal); // bisects the corner
            result[i] = points[i] + mitre * depth / MathF.Max(Vector2.Dot(mitre, previousNormal), minMitreFactor);
        }
        return result;
    }
}
