namespace Fenwaith.Game;

/// <summary>
/// Finds paths across the map, around rocks and steep slopes. It divides the map into squares, and checks only once whether vehicles can
/// drive on a square. Paths lead out of lava, but into it only if there is no other way.
/// </summary>
public sealed partial class Pathfinder
{
    private const int SquaresPerSide = 100, SquareCount = SquaresPerSide * SquaresPerSide, SquaresPerFrame = 150;
    private const float SteepestNormalY = 0.82f, Border = 12, ClearMetres = 3.6f;
    private const float NearWallCost = 1.5f, OccupiedCost = 8, LavaCost = 200, BlockedCost = 400;

    /// <summary>Slope above which a step uphill costs <see cref="ClimbCost"/> for a vehicle that is stuck on a slope.</summary>
    private const float SteepestAstray = 0.4f;

    /// <summary>
    /// Cost of a steep step uphill for a vehicle that is stuck on a slope. It should leave the slope downwards, because it may be unable to
    /// reach free ground above.
    /// </summary>
    private const float ClimbCost = 1500;

    /// <summary>
    /// A vehicle that can reach fewer squares than this is trapped, for example between rocks after a jump. It may then cross blocked
    /// squares to get out.
    /// </summary>
    private const int LargestPocket = 100;

    /// <summary>Ground less than this many metres above lava counts as lava, because vehicles soon slide in.</summary>
    private const float LavaMargin = 2.4f;

    /// <summary>Maximum height that a vehicle climbs to get out of lava, in metres.</summary>
    private const float HighestBank = 6;

    private enum Ground : byte { Unknown, Free, Lava, Blocked }

    private readonly Ground[] _ground = new Ground[SquareCount];
    private readonly float[] _cost = new float[SquareCount];
    private readonly int[] _cameFrom = new int[SquareCount], _foundInSearch = new int[SquareCount];
    private readonly PriorityQueue<int, float> _open = new(SquareCount);
    private readonly List<Collider> _nearbyColliders = [];
    private readonly List<Vector3> _corners = [];
    private readonly Queue<AIController> _searchQueue = [];

    /// <summary>Layers that can contain obstacles. Lava is on the layer that raycasts ignore.</summary>
    private readonly int _mask = 1 << GameLayerUtils.GetDefaultLayer() | 1 << GameLayerUtils.GetIgnoreRaycastLayer();
    private int _searchNumber, _reachedCount;

    private static float SquareMetres => (Terrain.Active?.Width ?? SquaresPerSide) / SquaresPerSide;

    /// <summary>Classifies the whole map in advance, some squares per frame, so that path searches don't have to.</summary>
    public IEnumerator<Wait> SurveyMap()
    {
        yield return Wait.Frames(2); // the map's colliders exist by then
        for (var square = 0; square < SquareCount; square++)
        {
            IsFree(square);
            if (square % SquaresPerFrame == 0) yield return Wait.Frames(1);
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
    /// <param name="driver">The vehicle that sets off now. Its path avoids standing vehicles and wrecks where there is room.</param>
    /// <returns>Empty if there is no path. The next search overwrites the list.</returns>
    public IReadOnlyList<Vector3> FindPath(Vector3 from, Vector3 to, VehicleController? driver = null)
    {
        _corners.Clear();
        _avoidedObstacles = driver == null ? 0 : FindObstaclesFor(driver);
        if (Terrain.Active == null) return _corners;
        var start = SquareAt(from);
        var goal = FindNearestFree(SquareAt(to));
        if (goal < 0 || !Search(start, goal)) return _corners;
        for (var square = goal; square != start; square = _cameFrom[square]) _corners.Add(MiddleOf(square));
        _corners.Add(from);
        _corners.Reverse();
        Straighten();
        return _corners;
    }

    /// <summary>Whether a vehicle can fight at this position. That needs more distance from lava than driving past it.</summary>
    public bool IsFree(Vector3 place) => SquareAt(place) is var square && IsFree(square) && !IsBesideLava(square);
    public bool IsLava(Vector3 place) => IsLava(SquareAt(place));

    /// <summary>The nearest drivable ground that isn't on top of a cliff. Returns the given position if there is none.</summary>
    public Vector3 FindSafeGround(Vector3 place)
    {
        var square = FindNearestFree(SquareAt(place), place.Y + HighestBank);
        return square < 0 ? place : MiddleOf(square);
    }

    private bool Search(int start, int goal)
    {
        if (Search(start, goal, isCaught: false)) return true;
        return _reachedCount < LargestPocket && Search(start, goal, isCaught: true);
    }

    private bool Search(int start, int goal, bool isCaught)
    {
        _searchNumber++;
        _reachedCount = 0;
        _open.Clear();
        _cost[start] = 0;
        _cameFrom[start] = start;
        _foundInSearch[start] = _searchNumber;
        _open.Enqueue(start, 0);
        while (_open.TryDequeue(out var square, out _))
        {
            if (square == goal) return true;
            _reachedCount++;
            var (x, z) = (square % SquaresPerSide, square / SquaresPerSide);
            // A vehicle that was pushed onto a slope or against a rock may cross blocked squares to get away.
            var isAstray = IsBlocked(square) || (isCaught && _cost[square] < BlockedCost);
            for (var dz = -1; dz <= 1; dz++)
                for (var dx = -1; dx <= 1; dx++)
                {
                    if ((dx == 0 && dz == 0) || x + dx is < 0 or >= SquaresPerSide || z + dz is < 0 or >= SquaresPerSide) continue;
                    var next = square + dz * SquaresPerSide + dx;
                    var isDiagonal = dx != 0 && dz != 0;
                    if (!isAstray && IsBlocked(next)) continue;
                    if (!isAstray && isDiagonal && (IsBlocked(square + dx) || IsBlocked(square + dz * SquaresPerSide))) continue;
                    var isClimb = isAstray && MiddleOf(next).Y > MiddleOf(square).Y + SteepestAstray * SquareMetres;
                    var cost = _cost[square] + (isDiagonal ? MathF.Sqrt(2) : 1) * CostOf(next) + (isClimb ? ClimbCost : 0);
                    if (_foundInSearch[next] == _searchNumber && _cost[next] <= cost) continue;
                    _cost[next] = cost;
                    _cameFrom[next] = square;
                    _foundInSearch[next] = _searchNumber;
                    var remainingDistance =
                        Vector2.Distance(new(x + dx, z + dz), new(goal % SquaresPerSide, goal / SquaresPerSide));
                    _open.Enqueue(next, cost + remainingDistance);
                }
        }
        return false;
    }

    /// <summary>Removes every point of the path that can be bypassed in a straight line.</summary>
    private void Straighten()
    {
        for (var i = 0; i + 2 < _corners.Count;)
            if (IsClear(_corners[i], _corners[i + 2])) _corners.RemoveAt(i + 1);
            else i++;
    }

    private bool IsClear(Vector3 from, Vector3 to)
    {
        var steps = (int)(Vector3.Distance(from, to) / (SquareMetres / 2)) + 1;
        for (var i = 1; i < steps; i++)
        {
            var square = SquareAt(Vector3.Lerp(from, to, (float)i / steps));
            if (!IsFree(square) || IsOccupied(square) || IsBesideLava(square)) return false;
        }
        return true;
    }

    private int FindNearestFree(int square, float highest = float.PositiveInfinity)
    {
        const int reach = 8;
        for (var ring = 0; ring <= reach; ring++)
            for (var dz = -ring; dz <= ring; dz++)
                for (var dx = -ring; dx <= ring; dx += Math.Abs(dz) == ring ? 1 : Math.Max(2 * ring, 1))
                {
                    var (x, z) = (square % SquaresPerSide + dx, square / SquaresPerSide + dz);
                    if (x is < 0 or >= SquaresPerSide || z is < 0 or >= SquaresPerSide) continue;
                    var found = z * SquaresPerSide + x;
                    if (IsFree(found) && MiddleOf(found).Y <= highest) return found;
                }
        return -1;
    }

    private float CostOf(int square) => GroundAt(square) switch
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

    private bool IsFree(int square) => GroundAt(square) == Ground.Free;
    private bool IsLava(int square) => GroundAt(square) == Ground.Lava;
    private bool IsBlocked(int square) => GroundAt(square) == Ground.Blocked;

    private Ground GroundAt(int square)
    {
        if (square is < 0 or >= SquareCount) return Ground.Blocked;
        if (_ground[square] == Ground.Unknown) _ground[square] = ClassifyGround(MiddleOf(square));
        return _ground[square];
    }

    private Ground ClassifyGround(Vector3 place)
    {
        if (Terrain.Active is not { } ground) return Ground.Blocked;
        if (place.X < Border || place.X > ground.Width - Border) return Ground.Blocked;
        if (place.Z < Border || place.Z > ground.Length - Border) return Ground.Blocked;
        var (isSteep, lowest) = MeasureGround(ground, place);
        if (isSteep) return Ground.Blocked;
        _nearbyColliders.Clear();
        Rays.OverlapSphere(place + Vector3.UnitY * (ClearMetres + 0.5f), ClearMetres, _mask, _nearbyColliders);
        if (_nearbyColliders.Exists(static thing => !thing.IsVolume && thing.Body == null)) return Ground.Blocked;
        if (Liquid.Instance is { IsLava: true } liquid && lowest < liquid.Level + LavaMargin) return Ground.Lava;
        var isHot = _nearbyColliders.Exists(static thing => thing.IsVolume && thing.Node.Get<DamageController>() != null);
        return isHot ? Ground.Lava : Ground.Free;
    }

    /// <summary>
    /// Measures slope and height at five points of the square, because its centre alone could miss a wall between two squares.
    /// </summary>
    private static (bool IsSteep, float Lowest) MeasureGround(Terrain ground, Vector3 place)
    {
        var aside = SquareMetres * 0.4f;
        var isSteep = false;
        var lowest = place.Y;
        foreach (var way in new[] { Vector3.Zero, Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ })
        {
            isSteep |= ground.NormalAt(place + way * aside).Y < SteepestNormalY;
            lowest = MathF.Min(lowest, ground.HeightAt(place + way * aside));
        }
        return (isSteep, lowest);
    }

    private static int SquareAt(Vector3 place) =>
        Math.Clamp((int)(place.Z / SquareMetres), 0, SquaresPerSide - 1) * SquaresPerSide
        + Math.Clamp((int)(place.X / SquareMetres), 0, SquaresPerSide - 1);

    private static Vector3 MiddleOf(int square)
    {
        var place = new Vector3((square % SquaresPerSide + 0.5f) * SquareMetres, 0, (square / SquaresPerSide + 0.5f) * SquareMetres);
        return place with { Y = Terrain.Active!.HeightAt(place) };
    }
}
