namespace Fenwaith.Game;

/// <summary>Finds paths around rocks, steep slopes, standing vehicles and, if possible, lava.</summary>
public sealed class Pathfinder
{
    // Costs of driving across a square. A free one costs 1, so paths avoid the others if the detour is short.
    private const float NearWallCost = 1.5f, AvoidedCost = 8, LavaCost = 200;
    private const float MaxLavaExitClimb = 6; // how far up a vehicle climbs to get out of lava, in metres

    private readonly GroundMap _ground = new();
    private readonly PathSearch _search;
    private readonly List<Vector3> _pathPoints = [];
    private readonly Queue<AIController> _searchQueue = [];
    private uint _avoidedVehicleMask; // the vehicles that the current path leads around. See ObstacleMap

    public Pathfinder() => _search = new(_ground, GetCost);

    public ObstacleMap Obstacles { get; } = new(); // the vehicles and wrecks that paths avoid

    /// <summary>Checks all squares of the map in advance, a few per frame, so that path searches don't have to.</summary>
    public IEnumerator<Wait> SurveyMap() => _ground.Survey();

    /// <summary>Queues a search for a bot's path. Only one search runs per frame.</summary>
    public void QueueSearch(AIController bot) => _searchQueue.Enqueue(bot);

    public void RunNextSearch()
    {
        if (!_searchQueue.TryDequeue(out var bot) || bot.IsGone) return;
        bot.Driver.OnPathFound(FindPath(bot.Node.Position, bot.Driver.Destination, bot.Vehicle));
    }

    /// <summary>Finds a path between two positions. It consists of the points to drive to in turn, including the start.</summary>
    /// <param name="vehicle">The vehicle that sets off now. Its path avoids standing vehicles and wrecks where there is room.</param>
    /// <returns>Empty if there is no path. The next search overwrites the list.</returns>
    public IReadOnlyList<Vector3> FindPath(Vector3 from, Vector3 to, VehicleController? vehicle = null)
    {
        _pathPoints.Clear();
        _avoidedVehicleMask = Obstacles.GetSlowVehicleMask(vehicle);
        if (Terrain.Active == null) return _pathPoints;

        var startSquare = MapSquares.GetIndex(from);
        if (_ground.FindNearestFreeSquare(MapSquares.GetIndex(to)) is not { } goalSquare) return _pathPoints;
        if (!_search.TryFind(startSquare, goalSquare)) return _pathPoints;

        // Collects the squares from the goal back to the start.
        for (var square = goalSquare; square != startSquare; square = _search.GetPrevious(square))
            _pathPoints.Add(MapSquares.GetCentre(square));
        _pathPoints.Add(from);
        _pathPoints.Reverse();
        SimplifyPath();
        return _pathPoints;
    }

    /// <summary>Whether a vehicle can fight at this position. Next to lava, it would soon be pushed in.</summary>
    public bool IsFree(Vector3 position)
    {
        var square = MapSquares.GetIndex(position);
        return _ground.IsFree(square) && !_ground.IsBesideLava(square);
    }

    public bool IsLava(Vector3 position) => _ground.IsLava(MapSquares.GetIndex(position));

    /// <summary>The nearest drivable ground that a vehicle in lava can climb to. Returns the given position if there is none.</summary>
    public Vector3 FindSafeGround(Vector3 position)
    {
        var safeSquare = _ground.FindNearestFreeSquare(MapSquares.GetIndex(position), position.Y + MaxLavaExitClimb);
        return safeSquare is { } square ? MapSquares.GetCentre(square) : position;
    }

    /// <summary>Removes every point of the path that can be bypassed in a straight line.</summary>
    private void SimplifyPath()
    {
        var middle = 1;
        while (middle + 1 < _pathPoints.Count)
        {
            if (IsStraightPathClear(_pathPoints[middle - 1], _pathPoints[middle + 1])) _pathPoints.RemoveAt(middle);
            else middle++;
        }
    }

    private bool IsStraightPathClear(Vector3 from, Vector3 to)
    {
        var stepCount = (int)(Vector3.Distance(from, to) / (MapSquares.Size / 2)) + 1;
        for (var i = 1; i < stepCount; i++)
        {
            var square = MapSquares.GetIndex(Vector3.Lerp(from, to, (float)i / stepCount));
            if (!_ground.IsFree(square) || MustAvoid(square)) return false;
        }
        return true;
    }

    private float GetCost(int square)
    {
        if (_ground.IsBlocked(square)) return PathSearch.BlockedCost;
        if (_ground.IsLava(square)) return LavaCost;
        if (MustAvoid(square)) return AvoidedCost;
        return _ground.IsBesideWall(square) ? NearWallCost : 1;
    }

    /// <summary>Whether a path should lead around a square although the ground is free.</summary>
    private bool MustAvoid(int square) =>
        Obstacles.IsOccupied(square, _avoidedVehicleMask) || _ground.IsBesideLava(square);
}
