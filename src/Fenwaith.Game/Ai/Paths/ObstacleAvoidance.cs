namespace Fenwaith.Game;

/// <summary>
/// Detects obstacles ahead of a bot's vehicle, and finds the smallest detour. Paths already lead around rocks and lava, but vehicles cut
/// their corners, and paths don't take moving vehicles into account.
/// </summary>
public sealed class ObstacleAvoidance
{
    /// <summary>
    /// Distance from its centre up to which a slow vehicle looks for obstacles, in metres. Fast vehicles look farther ahead.
    /// </summary>
    private const float LookAheadMetres = 9;

    /// <summary>A vehicle looks farther ahead by the distance that it drives in this many seconds.</summary>
    private const float LookAheadSeconds = 0.5f;

    /// <summary>Metres between two points that are checked for obstacles.</summary>
    private const float CheckStepMetres = 2.5f;

    /// <summary>
    /// Radius of the spheres that detect obstacles, as a fraction of half the hull's width. Three of them side by side are a little wider
    /// than the hull.
    /// </summary>
    private const float SphereRadiusFraction = 0.62f;

    /// <summary>Distance between two of the spheres that detect obstacles, as a fraction of half the hull's width.</summary>
    private const float SphereSpacingFraction = 0.55f;

    /// <summary>
    /// A ground vehicle more than this many metres above the ground doesn't follow the terrain, because it is on a bridge.
    /// </summary>
    private const float MaxHeightOnGround = 1.5f;

    /// <summary>
    /// A flying vehicle more than this many metres above the ground doesn't follow the terrain, because it is flying over a cliff.
    /// </summary>
    private const float MaxHeightInFlight = 5;

    /// <summary>Slopes whose normal has a lower Y than this are too steep to drive up.</summary>
    private const float MinNormalY = 0.86f;

    /// <summary>Steep ground that rises less than this many metres above the vehicle is no obstacle.</summary>
    private const float MaxRiseMetres = 1;

    /// <summary>Weight of the free distance ahead when the bot chooses a direction. A turn by 180 degrees costs 1.</summary>
    private const float FreeDistanceWeight = 2.5f;

    /// <summary>Weight of keeping the previous direction. A bot that keeps changing direction gets nowhere.</summary>
    private const float LastDirectionWeight = 0.6f;

    private const float MpsToKmh = 3.6f;
    private const int DirectionCount = 8;

    /// <summary>All layers that stop a vehicle's hull, including those that shots pass through.</summary>
    private static readonly int _obstacleLayerMask = ~(1 << GameLayerUtils.GetWheelColliderLayer());
    private readonly List<Collider> _nearbyColliders = [];
    private readonly VehicleController _vehicle;
    private readonly bool _isFlying;

    /// <summary>Half the width of the vehicle's hull, in metres.</summary>
    private readonly float _halfWidth = 1.7f;

    /// <summary>Height of the underside of the vehicle's hull, in metres. Lower obstacles pass below it.</summary>
    private readonly float _undersideHeight = 0.6f;

    /// <summary>The last direction in which the vehicle drove around an obstacle. Zero while nothing is in its way.</summary>
    private Vector2 _lastDetourDirection;

    /// <summary>Position and direction in which the vehicle got stuck on an obstacle that this class didn't detect.</summary>
    private Vector2 _blockedPosition, _blockedDirection;
    private double _blockedEndTime;

    public ObstacleAvoidance(VehicleController vehicle)
    {
        _vehicle = vehicle;
        _isFlying = vehicle.ParametersController is FlightParameters;
        if (vehicle.Node.Find(vehicle.TankClashColliderName) is not { } hull || hull.Get<Collider>() is not { } hullCollider) return;
        _halfWidth = hullCollider.Shape.Size.X / 2;
        _undersideHeight = hull.LocalPosition.Y - hullCollider.Shape.Size.Y / 2;
    }

    /// <summary>Finds the direction in which to drive around obstacles to a destination at the given offset.</summary>
    public Vector2 FindFreeDirection(Vector2 offset)
    {
        var distance = offset.Length();
        if (distance < 0.1f) return offset;
        var maxDistance = MathF.Min(distance + _halfWidth, LookAheadMetres + _vehicle.CurrentSpeed / MpsToKmh * LookAheadSeconds);
        var straightDirection = offset / distance;
        if (GetFreeDistance(straightDirection, maxDistance) >= maxDistance)
        {
            _lastDetourDirection = default;
            return straightDirection;
        }
        var (bestDirection, bestScore) = (default(Vector2), float.NegativeInfinity);
        for (var i = 0; i <= DirectionCount; i++)
        {
            var turnFraction = (float)i / DirectionCount;
            // Wider turns can't get a higher score than the best direction so far.
            if (FreeDistanceWeight + LastDirectionWeight - turnFraction <= bestScore) break;
            foreach (var sign in (ReadOnlySpan<int>)[1, -1])
            {
                var direction = Vector2.Transform(straightDirection, Matrix3x2.CreateRotation(-turnFraction * sign * MathF.PI));
                var score = GetFreeDistance(direction, maxDistance) / maxDistance * FreeDistanceWeight - turnFraction
                    + Vector2.Dot(direction, _lastDetourDirection) * LastDirectionWeight;
                if (score > bestScore) (bestDirection, bestScore) = (direction, score);
            }
        }
        return _lastDetourDirection = bestDirection;
    }

    /// <summary>
    /// Whether the vehicle should reverse instead of turning around: the desired direction lies behind it, it has no room to turn because
    /// of a wall beside it, and it has room behind it.
    /// </summary>
    public bool MustReverse(Vector2 direction)
    {
        const float maxCosine = -0.3f, requiredDistance = 4.5f;
        var forward = Vector2.Normalize(new(_vehicle.Node.Forward.X, _vehicle.Node.Forward.Z));
        if (Vector2.Dot(forward, direction) > maxCosine) return false;
        var right = new Vector2(forward.Y, -forward.X);
        return (GetFreeDistance(right, requiredDistance) < requiredDistance || GetFreeDistance(-right, requiredDistance) < requiredDistance)
            && GetFreeDistance(-forward, LookAheadMetres) >= LookAheadMetres;
    }

    /// <summary>Treats a direction as blocked for ten seconds, while the vehicle is near its current position.</summary>
    public void MarkDirectionBlocked(Vector2 direction)
    {
        const float blockedSeconds = 10;
        _blockedPosition = Position;
        _blockedDirection = Vector2.Normalize(direction);
        _blockedEndTime = Clock.Now + blockedSeconds;
        _lastDetourDirection = default;
    }

    private Vector2 Position => new(_vehicle.Node.Position.X, _vehicle.Node.Position.Z);

    private bool IsDirectionBlocked(Vector2 direction)
    {
        const float distance = 9, minCosine = 0.75f;
        if (Clock.Now >= _blockedEndTime || Vector2.Distance(Position, _blockedPosition) >= distance) return false;
        return Vector2.Dot(direction, _blockedDirection) > minCosine;
    }

    /// <summary>Metres that the vehicle can drive in a direction without hitting anything, up to a given distance.</summary>
    public float GetFreeDistance(Vector2 direction, float maxDistance)
    {
        if (IsDirectionBlocked(direction)) return 0;
        var position = _vehicle.Node.Position;
        var forward = new Vector3(direction.X, 0, direction.Y);
        var freeDistance = GetDistanceToHazard(position, forward, maxDistance);
        var sideOffset = new Vector3(direction.Y, 0, -direction.X) * (_halfWidth * SphereSpacingFraction);
        var terrainHeight = GetHeightAboveGround(position);
        for (var distance = CheckStepMetres; distance < freeDistance; distance += CheckStepMetres)
        {
            var checkedPosition = position + forward * distance;
            if (terrainHeight is { } heightAboveGround) checkedPosition.Y = Terrain.Active!.HeightAt(checkedPosition) + heightAboveGround;
            checkedPosition.Y += _undersideHeight + _halfWidth * SphereRadiusFraction;
            if (IsOccupied(checkedPosition) || IsOccupied(checkedPosition - sideOffset) || IsOccupied(checkedPosition + sideOffset))
                return distance;
        }
        return freeDistance;
    }

    /// <summary>Height of a position above the ground in metres. Null if the vehicle doesn't follow the terrain there.</summary>
    private float? GetHeightAboveGround(Vector3 position)
    {
        if (Terrain.Active is not { } terrain) return null;
        var heightAboveGround = position.Y - terrain.HeightAt(position);
        return heightAboveGround < (_isFlying ? MaxHeightInFlight : MaxHeightOnGround) ? heightAboveGround : null;
    }

    /// <summary>Whether there is an obstacle at a position. Checks a sphere, because a ray would miss thin tree trunks.</summary>
    private bool IsOccupied(Vector3 position)
    {
        _nearbyColliders.Clear();
        Rays.OverlapSphere(position, _halfWidth * SphereRadiusFraction, _obstacleLayerMask, _nearbyColliders);
        foreach (var collider in _nearbyColliders)
            if (!collider.IsVolume && collider is not Terrain && !_vehicle.IsItMyChild(collider.Node)) return true;
        return false;
    }

    /// <summary>
    /// Distance to the next lava or steep slope, in metres. Ignores lava if the vehicle flies, or if it is already in lava, because its
    /// path then leads it out.
    /// </summary>
    private float GetDistanceToHazard(Vector3 position, Vector3 forward, float maxDistance)
    {
        if (Terrain.Active is not { } terrain || AIManager.Instance?.Pathfinder is not { } pathfinder) return maxDistance;
        var avoidsLava = !_isFlying && !pathfinder.IsLava(position);
        for (var distance = CheckStepMetres; distance < maxDistance; distance += CheckStepMetres)
        {
            var checkedPosition = position + forward * distance;
            var isSteep = terrain.NormalAt(checkedPosition).Y < MinNormalY
                && terrain.HeightAt(checkedPosition) > position.Y + MaxRiseMetres;
            if (isSteep || (avoidsLava && pathfinder.IsLava(checkedPosition))) return distance;
        }
        return maxDistance;
    }
}
