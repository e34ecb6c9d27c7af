namespace Fenwaith.Game;

/// <summary>Finds the smallest detour around obstacles that a bot's path doesn't avoid, such as moving vehicles.</summary>
internal sealed class ObstacleAvoidance(VehicleController vehicle, ObstacleSensor sensor)
{
    // How far ahead of its centre a vehicle looks for obstacles: this many metres, and as far as it drives in this many seconds
    private const float LookAheadMetres = 9, LookAheadSeconds = 0.5f;

    // The weights in the score of a direction, from which a turn by 180 degrees subtracts 1
    private const float FreeDistanceWeight = 2.5f;
    private const float LastDirectionWeight = 0.6f; // keeps the bot from changing its mind all the time

    private const float KmhPerMetrePerSecond = 3.6f;
    private const int StepsPerHalfTurn = 8; // the bot considers this many different detours to each side

    private Vector2 _lastDetourDirection; // zero while nothing is in the vehicle's way
    private BlockedWay? _blockedWay;

    private Vector2 Position => Horizontal.Get(vehicle.Node.Position);

    /// <summary>Chooses the direction in which to drive around obstacles to a destination at the given offset.</summary>
    public Vector2 ChooseDirection(Vector2 offset)
    {
        var distance = offset.Length();
        if (distance < 0.1f) return offset;
        var lookAheadDistance = LookAheadMetres + vehicle.CurrentSpeed / KmhPerMetrePerSecond * LookAheadSeconds;
        var maxDistance = MathF.Min(distance + sensor.HalfWidth, lookAheadDistance);

        var straightDirection = offset / distance;
        if (GetFreeDistance(straightDirection, maxDistance) >= maxDistance)
        {
            _lastDetourDirection = default;
            return straightDirection;
        }
        _lastDetourDirection = FindBestDetour(straightDirection, maxDistance);
        return _lastDetourDirection;
    }

    /// <summary>Whether the vehicle should reverse, because it has to go back and has room there, but none to turn around.</summary>
    public bool MustReverse(Vector2 direction)
    {
        const float maxCosine = -0.3f; // directions more than 107 degrees from straight ahead lead back
        const float requiredDistance = 4.5f; // metres needed on both sides to turn around
        var forward = Vector2.Normalize(Horizontal.Get(vehicle.Node.Forward));
        if (Vector2.Dot(forward, direction) > maxCosine) return false;

        var right = new Vector2(forward.Y, -forward.X);
        var hasWallBeside = GetFreeDistance(right, requiredDistance) < requiredDistance
            || GetFreeDistance(-right, requiredDistance) < requiredDistance;
        return hasWallBeside && GetFreeDistance(-forward, LookAheadMetres) >= LookAheadMetres;
    }

    /// <summary>Treats a direction as blocked for ten seconds, while the vehicle is near its current position.</summary>
    public void MarkDirectionBlocked(Vector2 direction)
    {
        const float blockedSeconds = 10;
        _blockedWay = new(Position, Vector2.Normalize(direction), Clock.Now + blockedSeconds);
        _lastDetourDirection = default;
    }

    /// <summary>Metres that the vehicle can drive in a direction, up to a given distance. 0 where it has got stuck before.</summary>
    public float GetFreeDistance(Vector2 direction, float maxDistance) =>
        IsDirectionBlocked(direction) ? 0 : sensor.GetFreeDistance(direction, maxDistance);

    /// <summary>Compares turns to both sides, from none at all up to half a turn.</summary>
    private Vector2 FindBestDetour(Vector2 straightDirection, float maxDistance)
    {
        var (bestDirection, bestScore) = (default(Vector2), float.NegativeInfinity);
        for (var i = 0; i <= StepsPerHalfTurn; i++)
        {
            var turnFraction = (float)i / StepsPerHalfTurn;
            var maxScore = FreeDistanceWeight + LastDirectionWeight - turnFraction;
            if (maxScore <= bestScore) break; // this turn and all wider ones can't be better
            foreach (var side in (ReadOnlySpan<int>)[1, -1]) // right and left
            {
                var radians = -turnFraction * side * MathF.PI;
                var direction = Vector2.Transform(straightDirection, Matrix3x2.CreateRotation(radians));
                var score = RateDirection(direction, turnFraction, maxDistance);
                if (score > bestScore) (bestDirection, bestScore) = (direction, score);
            }
        }
        return bestDirection;
    }

    /// <summary>A direction is better the farther the vehicle can drive in it, and the less it has to turn.</summary>
    private float RateDirection(Vector2 direction, float turnFraction, float maxDistance) =>
        GetFreeDistance(direction, maxDistance) / maxDistance * FreeDistanceWeight - turnFraction
            + Vector2.Dot(direction, _lastDetourDirection) * LastDirectionWeight;

    private bool IsDirectionBlocked(Vector2 direction)
    {
        const float blockedRadius = 9; // in metres
        const float minCosine = 0.75f; // directions within 41 degrees of the blocked one are blocked too
        if (_blockedWay is not { } way || Clock.Now >= way.EndTime) return false;
        if (Vector2.Distance(Position, way.Position) >= blockedRadius) return false;
        return Vector2.Dot(direction, way.Direction) > minCosine;
    }

    /// <summary>Where the vehicle got stuck on an obstacle the sensor didn't detect, and in which direction.</summary>
    private readonly record struct BlockedWay(Vector2 Position, Vector2 Direction, double EndTime);
}
