namespace Fenwaith.Content;

/// <summary>One of the points at which an outline is divided into pieces.</summary>
/// <param name="OutwardDirection">Direction away from the prop. At a corner, it is halfway between those of the two edges.</param>
/// <param name="EdgeNormal">Direction away from the edge on which the next point lies.</param>
/// <param name="HalfwayToNext">The position halfway to the next point.</param>
internal readonly record struct OutlinePoint(Vector2 Position, Vector2 OutwardDirection, Vector2 EdgeNormal, Vector2 HalfwayToNext);

/// <summary>
/// The outline of a prop at ground level, seen from above. Sand and stones are placed along it. It is the smallest
/// convex shape around all of the prop's walls. Recesses lie inside it, so at some points of it there is no wall.
/// </summary>
internal sealed class PropOutline
{
    private readonly List<GroundCut> _cuts;
    private readonly Vector2[] _corners; // counter-clockwise
    private readonly Vector2 _centre; // of a circle around all corners; comparing with it first is faster
    private readonly float _radius; // of the same circle

    /// <param name="cuts">All lines along which the prop's walls meet the ground.</param>
    public PropOutline(string propName, List<GroundCut> cuts)
    {
        PropName = propName;
        _cuts = cuts;
        Vector2[] points = [.. cuts.SelectMany(static cut => new[] { cut.Start, cut.End })];
        var hull = new Vector2[2 * points.Length + 2]; // FindConvexHull needs this much space
        _corners = hull[..Geometry2D.FindConvexHull(points, hull)];
        foreach (var corner in _corners) _centre += corner / _corners.Length;
        foreach (var corner in _corners) _radius = MathF.Max(_radius, Vector2.Distance(_centre, corner));
        Circumference = _corners.Select((corner, i) => Vector2.Distance(corner, GetCorner(i + 1))).Sum();
    }

    public string PropName { get; }
    public float Circumference { get; }

    public bool Contains(Vector2 point)
    {
        if (Vector2.DistanceSquared(point, _centre) >= _radius * _radius) return false;
        for (var i = 0; i < _corners.Length; i++)
        {
            var previousCorner = GetCorner(i - 1);
            if (Geometry2D.Cross(_corners[i] - previousCorner, point - previousCorner) < 0) return false;
        }
        return true;
    }

    /// <summary>Divides the outline into pieces, and returns the points where they begin.</summary>
    /// <param name="maxLength">Maximum length of a piece in metres.</param>
    public IEnumerable<OutlinePoint> Divide(float maxLength)
    {
        for (var i = 0; i < _corners.Length; i++)
        {
            var (start, end) = (_corners[i], GetCorner(i + 1));
            var edgeNormal = GetNormal(start, end);
            var cornerDirection = Vector2.Normalize(GetNormal(GetCorner(i - 1), start) + edgeNormal);
            var pieceCount = (int)MathF.Ceiling(Vector2.Distance(start, end) / maxLength);
            for (var piece = 0; piece < pieceCount; piece++)
            {
                var position = Vector2.Lerp(start, end, (float)piece / pieceCount);
                var halfwayToNext = Vector2.Lerp(start, end, (piece + 0.5f) / pieceCount);
                yield return new(position, OutwardDirection: piece == 0 ? cornerDirection : edgeNormal, edgeNormal, halfwayToNext);
            }
        }
    }

    /// <summary>Returns a corner by its index. The index after the last corner is the first one again.</summary>
    private Vector2 GetCorner(int i) => _corners[(i + _corners.Length) % _corners.Length];

    private static Vector2 GetNormal(Vector2 edgeStart, Vector2 edgeEnd)
    {
        var edge = edgeEnd - edgeStart;
        return Vector2.Normalize(new(edge.Z, -edge.X));
    }

    /// <summary>Returns the nearest point of the prop's walls and their lean there. Null if none is near.</summary>
    public (Vector2 Position, float Lean)? FindWallPoint(Vector2 position, float maxDistance)
    {
        var minDistance = maxDistance;
        (Vector2, float)? wallPoint = null;
        foreach (var cut in _cuts)
        {
            var edge = cut.End - cut.Start;
            var fraction = Math.Clamp(Vector2.Dot(position - cut.Start, edge) / MathF.Max(edge.LengthSquared(), 1e-6f), 0, 1);
            var point = cut.Start + edge * fraction;
            var distance = Vector2.Distance(point, position);
            if (distance < minDistance) (minDistance, wallPoint) = (distance, (point, cut.WallLean));
        }
        return wallPoint;
    }
}
