namespace Fenwaith.Game;

/// <summary>Finds the point of its path that a vehicle has to steer for. Heights are ignored.</summary>
internal sealed class PathFollower
{
    // In metres
    private const float ReachedRadius = 10; // a point of the path counts as reached within this distance
    private const float StrayedDeviation = 14; // from the path. With less, vehicles would turn back at corners
    private const float RejoinedDeviation = 7; // with more, an obstacle would soon push a vehicle off again
    private const float RejoinAheadMetres = 2; // where a vehicle returns, from the nearest point of the path

    private bool _isOffPath; // whether the vehicle has strayed from its path and hasn't returned to it yet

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
    /// <returns>False at the end of the path.</returns>
    public bool TryAdvance(Vector2 position, out Vector2 targetPoint)
    {
        while (!IsFinished)
        {
            var segment = new PathSegment(Horizontal.Get(Points[0]), Horizontal.Get(Points[1]));
            var isCompleted = Vector2.DistanceSquared(segment.End, position) <= ReachedRadius * ReachedRadius;
            if (!isCompleted)
            {
                UpdateDeviation(segment, position);
                isCompleted = CanSkipToNextSegment(segment, position);
            }
            if (!isCompleted)
            {
                var mustRejoin = _isOffPath && !segment.IsPassedAt(position);
                targetPoint = mustRejoin ? ChooseRejoinPoint(segment, position) : segment.End;
                return true;
            }

            // Continues with the next segment.
            Points.RemoveAt(0);
            _isOffPath = false;
        }
        targetPoint = default;
        return false;
    }

    /// <summary>Notices when the vehicle strays from its path, or returns to it.</summary>
    private void UpdateDeviation(PathSegment segment, Vector2 position)
    {
        if (segment.IsPassedAt(position)) return;
        var deviation = GetDistanceFromLine(position - segment.GetClosestPoint(position), segment.Direction);
        var maxDeviation = _isOffPath ? RejoinedDeviation : StrayedDeviation;
        _isOffPath = deviation >= maxDeviation;
    }

    /// <summary>Whether the vehicle is past the first segment of the path, or already beside the second one.</summary>
    private bool CanSkipToNextSegment(PathSegment segment, Vector2 position)
    {
        var isLastSegment = Points.Count < 3;
        if (isLastSegment) return false; // the vehicle has to reach the end of its path
        if (segment.IsPassedAt(position)) return true;
        if (_isOffPath) return false;
        var nextSegment = new PathSegment(segment.End, Horizontal.Get(Points[2]));
        return GetDistanceFromLine(position - nextSegment.Start, nextSegment.Direction) < ReachedRadius;
    }

    /// <summary>Where a vehicle that has strayed returns to its path: a little ahead, but not beyond the end of the segment.</summary>
    private static Vector2 ChooseRejoinPoint(PathSegment segment, Vector2 position)
    {
        var rejoinPoint = segment.GetClosestPoint(position) + segment.Direction * RejoinAheadMetres;
        var squaredLength = Vector2.DistanceSquared(segment.End, segment.Start);
        var isBeyondEnd = Vector2.DistanceSquared(rejoinPoint, segment.Start) > squaredLength;
        return isBeyondEnd ? segment.End : rejoinPoint;
    }

    /// <summary>Distance of a point from a line through the origin, in metres.</summary>
    private static float GetDistanceFromLine(Vector2 point, Vector2 direction) =>
        (point - direction * Vector2.Dot(point, direction)).Length();
}

/// <summary>A straight part of a path, seen from above.</summary>
internal readonly struct PathSegment
{
    private readonly float _length;

    public PathSegment(Vector2 start, Vector2 end)
    {
        (Start, End) = (start, end);
        _length = (end - start).Length();
        Direction = _length < 0.001f ? default : (end - start) / _length;
    }

    public Vector2 Start { get; }
    public Vector2 End { get; }
    public Vector2 Direction { get; } // unit vector from the start to the end. Zero if they are the same

    public bool IsPassedAt(Vector2 position) => Direction != default && GetDistanceAlong(position) >= _length;

    public Vector2 GetClosestPoint(Vector2 position)
    {
        var distanceAlong = GetDistanceAlong(position);
        if (distanceAlong <= 0) return Start;
        return distanceAlong < _length ? Start + Direction * distanceAlong : End;
    }

    private float GetDistanceAlong(Vector2 position) => Vector2.Dot(position - Start, Direction);
}
