namespace Fenwaith.Game;

/// <summary>Finds the point of its path that a vehicle has to steer for. Heights are ignored.</summary>
internal sealed class PathFollower
{
    /// <summary>Distance in metres within which a point of the path counts as reached.</summary>
    private const float CheckRadius = 10;

    /// <summary>A vehicle that has strayed from its path returns to it this many metres ahead of the nearest point.</summary>
    private const float RejoinAheadMetres = 2;

    /// <summary>
    /// Distance from the path beyond which the vehicle steers back to it, in metres. Must exceed CheckRadius, or the vehicle would turn
    /// back at corners.
    /// </summary>
    private const float MaxPathDeviation = 14;

    /// <summary>
    /// Distance from the path within which a vehicle that had strayed is back on it, in metres. Must be well below MaxPathDeviation, or the
    /// same obstacle would immediately push the vehicle off the path again.
    /// </summary>
    private const float RejoinedPathDeviation = 7;

    private bool _isOffPath;

    /// <summary>The rest of the path, beginning with the last point that the vehicle has passed.</summary>
    public List<Vector3> Points { get; } = [];

    public bool IsFinished => Points.Count < 2;

    public void Start(IReadOnlyList<Vector3> newPath)
    {
        Points.Clear();
        Points.AddRange(newPath);
        _isOffPath = false;
    }

    /// <summary>Removes the points that the vehicle has passed, and finds the point to steer for.</summary>
    /// <param name="pathDirection">Direction of the path beside the vehicle.</param>
    /// <returns>False at the end of the path.</returns>
    public bool TryAdvance(Vector2 position, out Vector2 targetPoint, out Vector2 pathDirection)
    {
        while (!IsFinished)
        {
            var nextPoint = Horizontal.Get(Points[1]);
            if (Vector2.DistanceSquared(nextPoint, position) > CheckRadius * CheckRadius)
            {
                var side = GetClosestPoint(position, Horizontal.Get(Points[0]), nextPoint, out var closestPoint, out pathDirection);
                var isPastSegment = side == 1;
                if (!isPastSegment) _isOffPath = IsOffPath(position - closestPoint, pathDirection);
                if (!HasPassedNextPoint(position, isPastSegment))
                {
                    targetPoint = _isOffPath && !isPastSegment ? ChooseRejoinPoint(closestPoint, pathDirection) : nextPoint;
                    return true;
                }
            }
            Points.RemoveAt(0);
            _isOffPath = false;
        }
        targetPoint = pathDirection = default;
        return false;
    }

    /// <summary>Whether the vehicle has strayed from its path, or hasn't returned to it yet.</summary>
    private bool IsOffPath(Vector2 offset, Vector2 pathDirection) =>
        GetDistanceFromLine(offset, pathDirection) >= (_isOffPath ? RejoinedPathDeviation : MaxPathDeviation);

    /// <summary>Whether the vehicle is past the next point of the path, or already beside the part that follows it.</summary>
    private bool HasPassedNextPoint(Vector2 position, bool isPastSegment)
    {
        var isLastSegment = Points.Count < 3;
        if (isLastSegment || isPastSegment) return !isLastSegment;
        if (_isOffPath) return false;
        var nextPoint = Horizontal.Get(Points[1]);
        var nextDirection = Normalize(Horizontal.Get(Points[2]) - nextPoint);
        return GetDistanceFromLine(position - nextPoint, nextDirection) < CheckRadius;
    }

    /// <summary>Where a vehicle that has strayed returns to its path: a little ahead, but not beyond the next point.</summary>
    private Vector2 ChooseRejoinPoint(Vector2 closestPoint, Vector2 pathDirection)
    {
        var (from, to) = (Horizontal.Get(Points[0]), Horizontal.Get(Points[1]));
        var rejoinPoint = closestPoint + pathDirection * RejoinAheadMetres;
        return Vector2.DistanceSquared(rejoinPoint, from) <= Vector2.DistanceSquared(to, from) ? rejoinPoint : to;
    }

    /// <summary>Finds the point of a line segment that is closest to a position.</summary>
    /// <returns>-1 if the position is before the start of the segment, 0 if it is beside the segment, 1 if it is at the end or past
    /// it.</returns>
    public static int GetClosestPoint(Vector2 pos, Vector2 segPoint1, Vector2 segPoint2, out Vector2 outPoint, out Vector2 outDir)
    {
        outDir = segPoint2 - segPoint1;
        outPoint = segPoint1;
        var length = outDir.Length();
        if (length < 0.001f) return -1;
        outDir /= length;
        var distanceAlong = Vector2.Dot(pos - segPoint1, outDir);
        if (distanceAlong < 0) return -1;
        outPoint = distanceAlong < length ? segPoint1 + outDir * distanceAlong : segPoint2;
        return distanceAlong < length ? 0 : 1;
    }

    /// <summary>Distance of a point from a line through the origin, in metres.</summary>
    private static float GetDistanceFromLine(Vector2 point, Vector2 direction) =>
        (point - direction * Vector2.Dot(point, direction)).Length();

    private static Vector2 Normalize(Vector2 vector) => vector.LengthSquared() < 1e-6f ? default : Vector2.Normalize(vector);
}
