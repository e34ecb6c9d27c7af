namespace Fenwaith.Game;

/// <summary>
/// Finds paths across the map, around rocks, steep slopes and standing vehicles. Paths lead out of lava, but into it only if there is no
/// other way.
/// </summary>
public sealed class Pathfinder
{
    // Costs of driving across a square. That of a free square without neighbouring obstacles is 1.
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

    /// <summary>Maximum height that a vehicle climbs to get out of lava, in metres.</summary>
    private const float MaxLavaExitClimb = 6;

    private readonly GroundMap _ground = new();
    private readonly float[] _costs = new float[MapSquares.Count];
    private readonly int[] _previousSquares = new int[MapSquares.Count], _lastSearchNumbers = new int[MapSquares.Count];
    private readonly PriorityQueue<int, float> _openSquares = new(MapSquares.Count);
    private readonly List<Vector3> _pathPoints = [];
    private readonly Queue<AIController> _searchQueue = [];
    private int _currentSearchNumber, _reachedSquareCount;

    /// <summary>The vehicles and wrecks that paths avoid.</summary>
    public ObstacleMap Obstacles { get; } = new();

    /// <summary>Checks all squares of the map in advance, a few per frame, so that path searches don't have to.</summary>
    public IEnumerator<Wait> SurveyMap() => _ground.Survey();

    /// <summary>Queues a search for a bot's path. Only one search runs per frame.</summary>
    public void QueueSearch(AIController bot) => _searchQueue.Enqueue(bot);

    public void RunNextSearch()
    {
        if (!_searchQueue.TryDequeue(out var bot) || bot.IsGone) return;
        bot.Driver.OnPathFound(FindPath(bot.Node.Position, bot.Driver.Destination, bot.tankController));
    }

    /// <summary>Finds a path between two positions. It consists of the points to drive to in turn, including the start.</summary>
    /// <param name="vehicle">The vehicle that sets off now. Its path avoids standing vehicles and wrecks where there is room.</param>
    /// <returns>Empty if there is no path. The next search overwrites the list.</returns>
    public IReadOnlyList<Vector3> FindPath(Vector3 from, Vector3 to, VehicleController? vehicle = null)
    {
        _pathPoints.Clear();
        Obstacles.BeginSearch(vehicle);
        if (Terrain.Active == null) return _pathPoints;
        var startSquare = MapSquares.GetIndex(from);
        var goalSquare = _ground.FindNearestFreeSquare(MapSquares.GetIndex(to));
        if (goalSquare < 0 || !Search(startSquare, goalSquare)) return _pathPoints;
        for (var square = goalSquare; square != startSquare; square = _previousSquares[square])
            _pathPoints.Add(MapSquares.GetCentre(square));
        _pathPoints.Add(from);
        _pathPoints.Reverse();
        SimplifyPath();
        return _pathPoints;
    }

    /// <summary>
    /// Whether a vehicle can fight at this position. Squares next to lava are excluded, because a vehicle in a fight is soon pushed into
    /// the lava.
    /// </summary>
    public bool IsFree(Vector3 position)
    {
        var square = MapSquares.GetIndex(position);
        return _ground.IsFree(square) && !_ground.IsBesideLava(square);
    }

    public bool IsLava(Vector3 position) => _ground.IsLava(MapSquares.GetIndex(position));

    /// <summary>The nearest drivable ground that isn't on top of a cliff. Returns the given position if there is none.</summary>
    public Vector3 FindSafeGround(Vector3 position)
    {
        var square = _ground.FindNearestFreeSquare(MapSquares.GetIndex(position), position.Y + MaxLavaExitClimb);
        return square < 0 ? position : MapSquares.GetCentre(square);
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
            // A vehicle that was pushed onto a slope or against a rock may cross blocked squares to get away.
            var canCrossBlocked = _ground.IsBlocked(square) || (isTrapped && _costs[square] < BlockedCost);
            for (var dz = -1; dz <= 1; dz++)
                for (var dx = -1; dx <= 1; dx++)
                    if (dx != 0 || dz != 0) CheckNeighbour(square, dx, dz, goalSquare, canCrossBlocked);
        }
        return false;
    }

    /// <summary>Queues a neighbour of a square, if the way across that square is the cheapest one to the neighbour so far.</summary>
    private void CheckNeighbour(int square, int dx, int dz, int goalSquare, bool canCrossBlocked)
    {
        var (x, z) = MapSquares.GetCoordinates(square);
        (x, z) = (x + dx, z + dz);
        if (x is < 0 or >= MapSquares.PerSide || z is < 0 or >= MapSquares.PerSide) return;
        var neighbour = z * MapSquares.PerSide + x;
        if (!canCrossBlocked && IsStepBlocked(square, dx, dz)) return;
        var isSteepClimb = canCrossBlocked && IsSteepClimb(square, neighbour);
        var distance = dx != 0 && dz != 0 ? MathF.Sqrt(2) : 1;
        var cost = _costs[square] + distance * GetCost(neighbour) + (isSteepClimb ? SteepClimbCost : 0);
        if (_lastSearchNumbers[neighbour] == _currentSearchNumber && _costs[neighbour] <= cost) return;
        _costs[neighbour] = cost;
        _previousSquares[neighbour] = square;
        _lastSearchNumbers[neighbour] = _currentSearchNumber;
        var (goalX, goalZ) = MapSquares.GetCoordinates(goalSquare);
        _openSquares.Enqueue(neighbour, cost + Vector2.Distance(new(x, z), new(goalX, goalZ)));
    }

    /// <summary>Whether a step to a neighbouring square is blocked. A diagonal step also touches the two squares beside it.</summary>
    private bool IsStepBlocked(int square, int dx, int dz)
    {
        var (squareBeside, squareAhead) = (square + dx, square + dz * MapSquares.PerSide);
        if (_ground.IsBlocked(squareAhead + dx)) return true;
        return dx != 0 && dz != 0 && (_ground.IsBlocked(squareBeside) || _ground.IsBlocked(squareAhead));
    }

    private static bool IsSteepClimb(int square, int neighbour) =>
        MapSquares.GetCentre(neighbour).Y > MapSquares.GetCentre(square).Y + MaxEscapeSlope * MapSquares.Size;

    /// <summary>Removes every point of the path that can be bypassed in a straight line.</summary>
    private void SimplifyPath()
    {
        for (var i = 0; i + 2 < _pathPoints.Count;)
            if (IsStraightPathClear(_pathPoints[i], _pathPoints[i + 2])) _pathPoints.RemoveAt(i + 1);
            else i++;
    }

    private bool IsStraightPathClear(Vector3 from, Vector3 to)
    {
        var stepCount = (int)(Vector3.Distance(from, to) / (MapSquares.Size / 2)) + 1;
        for (var i = 1; i < stepCount; i++)
        {
            var square = MapSquares.GetIndex(Vector3.Lerp(from, to, (float)i / stepCount));
            if (!_ground.IsFree(square) || Obstacles.IsOccupied(square) || _ground.IsBesideLava(square)) return false;
        }
        return true;
    }

    private float GetCost(int square)
    {
        if (_ground.IsBlocked(square)) return BlockedCost;
        if (_ground.IsLava(square)) return LavaCost;
        if (Obstacles.IsOccupied(square) || _ground.IsBesideLava(square)) return OccupiedCost;
        return _ground.IsBesideWall(square) ? NearWallCost : 1;
    }
}
