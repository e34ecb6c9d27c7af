namespace Fenwaith.Game;

/// <summary>Finds the cheapest way between two squares of the map with the A* algorithm. Each search reuses its arrays.</summary>
/// <param name="getCost">The cost of driving across a square: 1 on free ground, and <see cref="BlockedCost"/> on blocked ground.</param>
internal sealed class PathSearch(GroundMap ground, Func<int, float> getCost)
{
    /// <summary>Cost of a square that vehicles can only cross to get away from a slope or a rock.</summary>
    public const float BlockedCost = 400;

    // A vehicle stuck on a slope should rather go down than up, because it may be unable to reach free ground above.
    private const float SteepClimbSlope = 0.4f, SteepClimbCost = 1500;
    private const int MinReachableSquares = 100; // a vehicle with fewer is trapped between rocks

    // The way to each square: its cost, and the square before. Only valid if the current search has reached the square.
    private readonly float[] _costs = new float[MapSquares.Count];
    private readonly int[] _previousSquares = new int[MapSquares.Count];

    /// <summary>The search that last reached each square. This saves clearing the other arrays before each search.</summary>
    private readonly int[] _lastSearchNumbers = new int[MapSquares.Count];
    private readonly PriorityQueue<int, float> _openSquares = new(MapSquares.Count);
    private int _currentSearchNumber, _reachedSquareCount;

    /// <summary>The square before another one on the way that the last search has found. The start has no other one before it.</summary>
    public int GetPrevious(int square) => _previousSquares[square];

    /// <summary>Finds a way, which <see cref="GetPrevious"/> then returns square by square.</summary>
    public bool TryFind(int startSquare, int goalSquare)
    {
        if (Search(startSquare, goalSquare, isTrapped: false)) return true;
        var isTrapped = _reachedSquareCount < MinReachableSquares;
        return isTrapped && Search(startSquare, goalSquare, isTrapped: true);
    }

    private bool Search(int startSquare, int goalSquare, bool isTrapped)
    {
        _currentSearchNumber++;
        _reachedSquareCount = 0;
        _openSquares.Clear();
        RecordWay(startSquare, startSquare, cost: 0);
        _openSquares.Enqueue(startSquare, 0);

        while (_openSquares.TryDequeue(out var square, out _))
        {
            if (square == goalSquare) return true;
            _reachedSquareCount++;
            // A vehicle that was pushed onto a slope or against a rock may cross blocked squares to get away. A trapped one may cross a
            // single blocked square: ways that cost less than BlockedCost haven't crossed any yet.
            var canCrossBlocked = ground.IsBlocked(square) || (isTrapped && _costs[square] < BlockedCost);
            for (var dz = -1; dz <= 1; dz++)
                for (var dx = -1; dx <= 1; dx++)
                    if (dx != 0 || dz != 0) CheckNeighbour(square, dx, dz, goalSquare, canCrossBlocked);
        }
        return false;
    }

    /// <summary>Queues a neighbour of a square, if the way across that square is the cheapest one to the neighbour so far.</summary>
    private void CheckNeighbour(int square, int dx, int dz, int goalSquare, bool canCrossBlocked)
    {
        var (squareX, squareZ) = MapSquares.GetCoordinates(square);
        var (x, z) = (squareX + dx, squareZ + dz);
        if (x is < 0 or >= MapSquares.PerSide || z is < 0 or >= MapSquares.PerSide) return;
        var neighbour = z * MapSquares.PerSide + x;

        if (!canCrossBlocked && IsStepBlocked(square, dx, dz)) return;

        var isSteepClimb = canCrossBlocked && IsSteepClimb(square, neighbour);
        var distance = dx != 0 && dz != 0 ? MathF.Sqrt(2) : 1;
        var cost = _costs[square] + distance * getCost(neighbour) + (isSteepClimb ? SteepClimbCost : 0);
        var wasReachedBefore = _lastSearchNumbers[neighbour] == _currentSearchNumber;
        if (wasReachedBefore && _costs[neighbour] <= cost) return;

        RecordWay(neighbour, square, cost);
        var (goalX, goalZ) = MapSquares.GetCoordinates(goalSquare);
        var minRemainingCost = Vector2.Distance(new(x, z), new(goalX, goalZ));
        _openSquares.Enqueue(neighbour, cost + minRemainingCost);
    }

    private void RecordWay(int square, int previousSquare, float cost)
    {
        _costs[square] = cost;
        _previousSquares[square] = previousSquare;
        _lastSearchNumbers[square] = _currentSearchNumber;
    }

    /// <summary>Whether a step to a neighbouring square is blocked. A diagonal step also touches the two squares beside it.</summary>
    private bool IsStepBlocked(int square, int dx, int dz)
    {
        var (squareBeside, squareAhead) = (square + dx, square + dz * MapSquares.PerSide);
        var neighbour = squareAhead + dx;
        if (ground.IsBlocked(neighbour)) return true;
        var isDiagonal = dx != 0 && dz != 0;
        return isDiagonal && (ground.IsBlocked(squareBeside) || ground.IsBlocked(squareAhead));
    }

    private static bool IsSteepClimb(int square, int neighbour) =>
        MapSquares.GetCentre(neighbour).Y > MapSquares.GetCentre(square).Y + SteepClimbSlope * MapSquares.Size;
}
