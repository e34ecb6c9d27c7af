namespace Fenwaith.Game;

// Keeps track of the squares that vehicles and wrecks occupy. They report when they have moved, so a path search only has to look up
// whether a square is occupied.
public sealed partial class Pathfinder
{
    /// <summary>Margin around a vehicle's bounding box, in metres.</summary>
    private const float ObstacleMargin = 0.8f;

    /// <summary>Vehicles faster than this (in km/h) don't count as obstacles, because they will be gone when the bot arrives.</summary>
    private const float MaxObstacleKmh = 6;

    /// <summary>
    /// All obstacles. An obstacle's index is also its bit number in bit masks. 32 are enough, because a battle never has more vehicles.
    /// </summary>
    private readonly AIDynamicAstarObstacle?[] _obstacles = new AIDynamicAstarObstacle?[32];

    /// <summary>For each square, the bit mask of the obstacles on it.</summary>
    private readonly uint[] _obstacleMasks = new uint[SquareCount];

    /// <summary>Bit mask of the obstacles that the current search avoids.</summary>
    private uint _avoidedObstacleMask;

    public void Add(AIDynamicAstarObstacle obstacle)
    {
        var freeIndex = Array.IndexOf(_obstacles, null);
        if (freeIndex >= 0) _obstacles[freeIndex] = obstacle;
    }

    public void RemoveObstacle(AIDynamicAstarObstacle obstacle)
    {
        var index = Array.IndexOf(_obstacles, obstacle);
        if (index < 0) return;
        _obstacles[index] = null;
        Update(obstacle.prevBounds);
    }

    /// <summary>Recalculates which obstacles are on the squares that a bounding box covers.</summary>
    public void Update((Vector3 Min, Vector3 Max) bounds)
    {
        var (minX, maxX, minZ, maxZ) = GetSquares(bounds);
        for (var z = minZ; z <= maxZ; z++)
            for (var x = minX; x <= maxX; x++) _obstacleMasks[z * SquaresPerSide + x] = GetObstacleMask(x, z);
    }

    private uint GetObstacleMask(int x, int z)
    {
        var obstacleMask = 0u;
        for (var i = 0; i < _obstacles.Length; i++)
        {
            if (_obstacles[i] is not { } obstacle) continue;
            var (minX, maxX, minZ, maxZ) = GetSquares(obstacle.prevBounds);
            if (x >= minX && x <= maxX && z >= minZ && z <= maxZ) obstacleMask |= 1u << i;
        }
        return obstacleMask;
    }

    /// <summary>Bit mask of all vehicles that stand still or are slow, except the one that needs a path.</summary>
    private uint GetAvoidedObstacleMask(VehicleController ownVehicle)
    {
        var obstacleMask = 0u;
        for (var i = 0; i < _obstacles.Length; i++)
            if (_obstacles[i]?.Vehicle is { CurrentSpeed: < MaxObstacleKmh } vehicle && vehicle != ownVehicle) obstacleMask |= 1u << i;
        return obstacleMask;
    }

    private bool IsOccupied(int square) => (_obstacleMasks[square] & _avoidedObstacleMask) != 0;

    private static (int MinX, int MaxX, int MinZ, int MaxZ) GetSquares((Vector3 Min, Vector3 Max) bounds)
    {
        var margin = new Vector3(ObstacleMargin);
        var (firstSquare, lastSquare) = (GetSquareIndex(bounds.Min - margin), GetSquareIndex(bounds.Max + margin));
        return (firstSquare % SquaresPerSide, lastSquare % SquaresPerSide, firstSquare / SquaresPerSide, lastSquare / SquaresPerSide);
    }
}
