namespace Fenwaith.Engine;

/// <summary>Geometry in two dimensions.</summary>
public static class Geometry2D
{
    /// <summary>The 2D cross product: twice the signed area of the triangle between two vectors.</summary>
    public static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    /// <summary>Finds the convex hull in counter-clockwise order, and returns its number of points.</summary>
    /// <param name="points">Are sorted.</param>
    /// <param name="hull">Receives the result. Twice the number of points is always enough space.</param>
    public static int FindConvexHull(Span<Vector2> points, Span<Vector2> hull)
    {
        if (points.Length < 3) return 0;
        points.Sort(static (a, b) => a.X != b.X ? a.X.CompareTo(b.X) : a.Y.CompareTo(b.Y));
        var count = 0;
        for (var pass = 0; pass < 2; pass++) // the lower half from left to right, then the upper half back
        {
            var firstIndex = count;
            for (var i = 0; i < points.Length; i++)
            {
                var point = points[pass == 0 ? i : points.Length - 1 - i];
                // Drop points at which the outline wouldn't turn left.
                while (count >= firstIndex + 2 && GetTurn(hull[count - 2], hull[count - 1], point) <= 0) count--;
                hull[count++] = point;
            }
            count--; // the last point of each half of the hull is also the first point of the other half
        }
        return count;
    }

    /// <summary>Positive if the way from a over b to c turns left, and negative if it turns right.</summary>
    private static float GetTurn(Vector2 a, Vector2 b, Vector2 c) => Cross(b - a, c - a);

    /// <summary>Returns evenly spaced points along a closed outline.</summary>
    public static Vector2[] ResampleOutline(ReadOnlySpan<Vector2> outline, int count)
    {
        var length = 0f;
        for (var i = 0; i < outline.Length; i++) length += GetSideLength(outline, i);
        var result = new Vector2[count];
        var (index, passedLength, sideLength) = (0, 0f, GetSideLength(outline, 0));
        for (var i = 0; i < count; i++)
        {
            var targetLength = length * i / count;
            while (passedLength + sideLength < targetLength)
            {
                passedLength += sideLength;
                index++;
                sideLength = GetSideLength(outline, index);
            }
            var (start, end) = (outline[index % outline.Length], outline[(index + 1) % outline.Length]);
            result[i] = Vector2.Lerp(start, end, (targetLength - passedLength) / sideLength);
        }
        return result;
    }

    private static float GetSideLength(ReadOnlySpan<Vector2> outline, int index) =>
        Vector2.Distance(outline[index % outline.Length], outline[(index + 1) % outline.Length]);

    /// <summary>Returns a smaller outline, whose edges are inside the original ones by the given depth.</summary>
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
