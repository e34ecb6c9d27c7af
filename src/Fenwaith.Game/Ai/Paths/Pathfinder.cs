namespace Fenwaith.Game;

/// <summary>
/// Finds paths across the map, around rocks and steep slopes. It divides the map into squares, and checks only once whether vehicles can
/// drive on a square. Paths lead out of lava, but into it only if there is no other way.
/// </summary>
public sealed partial class Pathfinder
{
    private const int SquaresPerSide = 100, SquareCount = SquaresPerSide * SquaresPerSide, SquaresSurveyedPerFrame = 150;
    private const float MinNormalY = 0.82f, BorderMetres = 12, ClearanceRadius = 3.6f;
    private const float NearWallCost = 1.5f, OccupiedCost = 8, LavaCost = 200, BlockedCost = 400;

    /// <summary>Slope above which a step uphill costs <see cref="SteepClimbCost"/> for a vehicle that is stuck on a slope.</summary>
    private const float MaxEscapeSlope = 0.4f;

    /// <summary>
    /// Cost of a steep step uphill for a vehicle that is stuck on a slope. It should leave the slope downwards, because it may be unable to
    /// reach free ground above.
    /// </summary>
    private const float SteepClimbCost = 1500;

    /// <summary>
    /// A vehicle that can reach fewer squares than this is trapped, for example between rocks after a jump. It may then cross blocked
    /// squares to get out.
    /// </summary>
    private const int MinReachableSquares = 100;

    /// <summary>Ground less than this many metres above lava counts as lava, because vehicles soon slide in.</summary>
    private const float LavaMargin = 2.4f;

    /// <summary>Maximum height that a vehicle climbs to get out of lava, in metres.</summary>
    private const float MaxLavaExitClimb = 6;

    private enum Ground : byte { Unknown, Free, Lava, Blocked }

    private readonly Ground[] _groundTypes = new Ground[SquareCount];
    private readonly float[] _costs = new float[SquareCount];
    private readonly int[] _previousSquares = new int[SquareCount], _lastSearchNumbers = new int[SquareCount];
    private readonly PriorityQueue<int, float> _openSquares = new(SquareCount);
    private readonly List<Collider> _nearbyColliders = [];
    private readonly List<Vector3> _pathPoints = [];
    private readonly Queue<AIController> _searchQueue = [];

    /// <summary>Layers that can contain obstacles. Lava is on the layer that raycasts ignore.</summary>
    private readonly int _obstacleLayerMask = 1 << GameLayerUtils.GetDefaultLayer() | 1 << GameLayerUtils.GetIgnoreRaycastLayer();
    private int _currentSearchNumber, _reachedSquareCount;

    private static float SquareSize => (Terrain.Active?.Width ?? SquaresPerSide) / SquaresPerSide;

    /// <summary>Classifies all squares of the map in advance, a few per frame, so that path searches don't have to.</summary>
    public IEnumerator<Wait> SurveyMap()
    {
        yield return Wait.ForFrames(2); // wait until the map's colliders exist
        for (var square = 0; square < SquareCount; square++)
        {
            IsFree(square);
            if (square % SquaresSurveyedPerFrame == 0) yield return Wait.ForFrames(1);
        }
    }

    /// <summary>Queues a search for a bot's path. Only one search runs per frame.</summary>
    public void QueueSearch(AIController bot) => _searchQueue.Enqueue(bot);

    public void RunNextSearch()
    {
        if (!_searchQueue.TryDequeue(out var bot) || bot.IsGone) return;
        bot.OnPathComplete(FindPath(bot.Node.Position, bot.pathTo, bot.tankController));
    }

    /// <summary>Finds a path between two positions. It consists of the points to drive to in turn, including the start.</summary>
    /// <param name="vehicle">The vehicle that sets off now. Its path avoids standing vehicles and wrecks where there is room.</param>
    /// <returns>Empty if there is no path. The next search overwrites the list.</returns>
    public IReadOnlyList<Vector3> FindPath(Vector3 from, Vector3 to, VehicleController? vehicle = null)
    {
        _pathPoints.Clear();
        _avoidedObstacleMask = vehicle == null ? 0 : GetAvoidedObstacleMask(vehicle);
        if (Terrain.Active == null) return _pathPoints;
        var startSquare = GetSquareIndex(from);
        var goalSquare = FindNearestFreeSquare(GetSquareIndex(to));
        if (goalSquare < 0 || !Search(startSquare, goalSquare)) return _pathPoints;
        for (var square = goalSquare; square != startSquare; square = _previousSquares[square]) _pathPoints.Add(GetCentre(square));
        _pathPoints.Add(from);
        _pathPoints.Reverse();
        SimplifyPath();
        return _pathPoints;
    }

    /// <summary>
    /// Whether a vehicle can fight at this position. Squares next to lava are excluded, because a vehicle in a fight is soon pushed into
    /// the lava.
    /// </summary>
    public bool IsFree(Vector3 position) => GetSquareIndex(position) is var square && IsFree(square) && !IsBesideLava(square);
    public bool IsLava(Vector3 position) => IsLava(GetSquareIndex(position));

    /// <summary>The nearest drivable ground that isn't on top of a cliff. Returns the given position if there is none.</summary>
    public Vector3 FindSafeGround(Vector3 position)
    {
        var square = FindNearestFreeSquare(GetSquareIndex(position), position.Y + MaxLavaExitClimb);
        return square < 0 ? position : GetCentre(square);
    }

    private bool Search(int startSquare, int goalSquare)
    {
        if (Search(startSquare, goalSquare, isTrapped: false)) return true;
        return _reachedSquareCount < MinReachableSquares && Search(startSquare, goalSquare, isTrapped: true);
    }

    private bool Search(int startSquare, int goalSquare, bool isTrapped)
    {
        _currentSearchNumber++;
        _reachedSquareCount = 0;
        _openSquares.Clear();
        _costs[startSquare] = 0;
        _previousSquares[startSquare] = startSquare;
        _lastSearchNumbers[startSquare] = _currentSearchNumber;
        _openSquares.Enqueue(startSquare, 0);
        while (_openSquares.TryDequeue(out var square, out _))
        {
            if (square == goalSquare) return true;
            _reachedSquareCount++;
            var (x, z) = (square % SquaresPerSide, square / SquaresPerSide);
            // A vehicle that was pushed onto a slope or against a rock may cross blocked squares to get away.
            var canCrossBlocked = IsBlocked(square) || (isTrapped && _costs[square] < BlockedCost);
            for (var dz = -1; dz <= 1; dz++)
                for (var dx = -1; dx <= 1; dx++)
                {
                    if ((dx == 0 && dz == 0) || x + dx is < 0 or >= SquaresPerSide || z + dz is < 0 or >= SquaresPerSide) continue;
                    var neighbour = square + dz * SquaresPerSide + dx;
                    var isDiagonal = dx != 0 && dz != 0;
                    if (!canCrossBlocked && IsBlocked(neighbour)) continue;
                    if (!canCrossBlocked && isDiagonal && (IsBlocked(square + dx) || IsBlocked(square + dz * SquaresPerSide))) continue;
                    var isSteepClimb = canCrossBlocked && GetCentre(neighbour).Y > GetCentre(square).Y + MaxEscapeSlope * SquareSize;
                    var cost = _costs[square] + (isDiagonal ? MathF.Sqrt(2) : 1) * GetCost(neighbour) + (isSteepClimb ? SteepClimbCost : 0);
                    if (_lastSearchNumbers[neighbour] == _currentSearchNumber && _costs[neighbour] <= cost) continue;
                    _costs[neighbour] = cost;
                    _previousSquares[neighbour] = square;
                    _lastSearchNumbers[neighbour] = _currentSearchNumber;
                    var remainingDistance =
                        Vector2.Distance(new(x + dx, z + dz), new(goalSquare % SquaresPerSide, goalSquare / SquaresPerSide));
                    _openSquares.Enqueue(neighbour, cost + remainingDistance);
                }
        }
        return false;
    }

    /// <summary>Removes every point of the path that can be bypassed in a straight line.</summary>
    private void SimplifyPath()
    {
        for (var i = 0; i + 2 < _pathPoints.Count;)
            if (IsStraightPathClear(_pathPoints[i], _pathPoints[i + 2])) _pathPoints.RemoveAt(i + 1);
            else i++;
    }

    private bool IsStraightPathClear(Vector3 from, Vector3 to)
    {
        var stepCount = (int)(Vector3.Distance(from, to) / (SquareSize / 2)) + 1;
        for (var i = 1; i < stepCount; i++)
        {
            var square = GetSquareIndex(Vector3.Lerp(from, to, (float)i / stepCount));
            if (!IsFree(square) || IsOccupied(square) || IsBesideLava(square)) return false;
        }
        return true;
    }

    private int FindNearestFreeSquare(int square, float maxHeight = float.PositiveInfinity)
    {
        const int maxRadius = 8;
        for (var radius = 0; radius <= maxRadius; radius++)
            for (var dz = -radius; dz <= radius; dz++)
                for (var dx = -radius; dx <= radius; dx += Math.Abs(dz) == radius ? 1 : Math.Max(2 * radius, 1))
                {
                    var (x, z) = (square % SquaresPerSide + dx, square / SquaresPerSide + dz);
                    if (x is < 0 or >= SquaresPerSide || z is < 0 or >= SquaresPerSide) continue;
                    var candidate = z * SquaresPerSide + x;
                    if (IsFree(candidate) && GetCentre(candidate).Y <= maxHeight) return candidate;
                }
        return -1;
    }

    private float GetCost(int square) => GetGround(square) switch
    {
        Ground.Blocked => BlockedCost,
        Ground.Lava => LavaCost,
        _ when IsOccupied(square) || IsBesideLava(square) => OccupiedCost,
        _ when IsBesideWall(square) => NearWallCost,
        _ => 1,
    };

    /// <summary>
    /// Whether lava is next to the square. A vehicle that fights on such a square is soon pushed into the lava, or slides in.
    /// </summary>
    private bool IsBesideLava(int square) =>
        IsLava(square - 1) || IsLava(square + 1) || IsLava(square - SquaresPerSide) || IsLava(square + SquaresPerSide);

    private bool IsBesideWall(int square) =>
        !IsFree(square - 1) || !IsFree(square + 1) || !IsFree(square - SquaresPerSide) || !IsFree(square + SquaresPerSide);

    private bool IsFree(int square) => GetGround(square) == Ground.Free;
    private bool IsLava(int square) => GetGround(square) == Ground.Lava;
    private bool IsBlocked(int square) => GetGround(square) == Ground.Blocked;

    private Ground GetGround(int square)
    {
        if (square is < 0 or >= SquareCount) return Ground.Blocked;
        if (_groundTypes[square] == Ground.Unknown) _groundTypes[square] = ClassifyGround(GetCentre(square));
        return _groundTypes[square];
    }

    private Ground ClassifyGround(Vector3 position)
    {
        if (Terrain.Active is not { } terrain) return Ground.Blocked;
        if (position.X < BorderMetres || position.X > terrain.Width - BorderMetres) return Ground.Blocked;
        if (position.Z < BorderMetres || position.Z > terrain.Length - BorderMetres) return Ground.Blocked;
        var (isSteep, minHeight) = MeasureGround(terrain, position);
        if (isSteep) return Ground.Blocked;
        _nearbyColliders.Clear();
        Rays.OverlapSphere(position + Vector3.UnitY * (ClearanceRadius + 0.5f), ClearanceRadius, _obstacleLayerMask, _nearbyColliders);
        if (_nearbyColliders.Exists(static collider => !collider.IsVolume && collider.Body == null)) return Ground.Blocked;
        if (Liquid.Instance is { IsLava: true } liquid && minHeight < liquid.Level + LavaMargin) return Ground.Lava;
        var isInLavaVolume = _nearbyColliders.Exists(static collider => collider.IsVolume && collider.Node.Get<DamageController>() != null);
        return isInLavaVolume ? Ground.Lava : Ground.Free;
    }

    /// <summary>
    /// Measures slope and height at five points of the square, because its centre alone could miss a wall between two squares.
    /// </summary>
    private static (bool IsSteep, float MinHeight) MeasureGround(Terrain terrain, Vector3 position)
    {
        var offset = SquareSize * 0.4f;
        var isSteep = false;
        var minHeight = position.Y;
        foreach (var direction in new[] { Vector3.Zero, Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ })
        {
            isSteep |= terrain.NormalAt(position + direction * offset).Y < MinNormalY;
            minHeight = MathF.Min(minHeight, terrain.HeightAt(position + direction * offset));
        }
        return (isSteep, minHeight);
    }

    private static int GetSquareIndex(Vector3 position) =>
        Math.Clamp((int)(position.Z / SquareSize), 0, SquaresPerSide - 1) * SquaresPerSide
        + Math.Clamp((int)(position.X / SquareSize), 0, SquaresPerSide - 1);

    private static Vector3 GetCentre(int square)
    {
        var position = new Vector3((square % SquaresPerSide + 0.5f) * SquareSize, 0, (square / SquaresPerSide + 0.5f) * SquareSize);
        return position with { Y = Terrain.Active!.HeightAt(position) };
    }
}
