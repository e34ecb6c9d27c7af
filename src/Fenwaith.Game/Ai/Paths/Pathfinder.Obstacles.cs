namespace Fenwaith.Game;

// Keeps track of the squares that vehicles and wrecks occupy. They report when they have moved, so a path search only has to look up
// whether a square is occupied.
public sealed partial class Pathfinder
{
    /// <summary>Margin around a vehicle's bounding box, in metres.</summary>
    private const float ClearanceMetres = 0.8f;

    /// <summary>Vehicles faster than this (in km/h) don't count as obstacles, because they will be gone when the bot arrives.</summary>
    private const float LeavingKmh = 6;

    /// <summary>
    /// All obstacles. An obstacle's index is also its bit number in bit masks. That allows 32 obstacles, and a battle never has more
    /// vehicles.
    /// </summary>
    private readonly AIDynamicAstarObstacle?[] _obstacles = new AIDynamicAstarObstacle?[32];

    /// <summary>For each square, the bit mask of the obstacles on it.</summary>
    private readonly uint[] _occupants = new uint[SquareCount];

    /// <summary>Bit mask of the obstacles that the current search avoids.</summary>
    private uint _avoidedObstacles;

    public void Add(AIDynamicAstarObstacle obstacle)
    {
        var free = Array.IndexOf(_obstacles, null);
        if (free >= 0) _obstacles[free] = obstacle;
    }

    public void Remove(AIDynamicAstarObstacle obstacle)
    {
        var place = Array.IndexOf(_obstacles, obstacle);
        if (place < 0) return;
        _obstacles[place] = null;
        Update(obstacle.prevBounds);
    }

    /// <summary>Recalculates which obstacles are on the squares that a bounding box covers.</summary>
    public void Update((Vector3 Low, Vector3 High) box)
    {
        var (left, right, near, far) = SquaresOf(box);
        for (var z = near; z <= far; z++)
            for (var x = left; x <= right; x++) _occupants[z * SquaresPerSide + x] = FindOccupants(x, z);
    }

    private uint FindOccupants(int x, int z)
    {
        var who = 0u;
        for (var i = 0; i < _obstacles.Length; i++)
        {
            if (_obstacles[i] is not { } obstacle) continue;
            var (left, right, near, far) = SquaresOf(obstacle.prevBounds);
            if (x >= left && x <= right && z >= near && z <= far) who |= 1u << i;
        }
        return who;
    }

    /// <summary>Bit mask of all vehicles that stand still or are slow, except the one that needs a path.</summary>
    private uint FindObstaclesFor(VehicleController driver)
    {
        var who = 0u;
        for (var i = 0; i < _obstacles.Length; i++)
            if (_obstacles[i]?.Vehicle is { CurrentSpeed: < LeavingKmh } vehicle && vehicle != driver) who |= 1u << i;
        return who;
    }

    private bool IsOccupied(int square) => (_occupants[square] & _avoidedObstacles) != 0;

    private static (int Left, int Right, int Near, int Far) SquaresOf((Vector3 Low, Vector3 High) box)
    {
        var margin = new Vector3(ClearanceMetres);
        var (first, last) = (SquareAt(box.Low - margin), SquareAt(box.High + margin));
        return (first % SquaresPerSide, last % SquaresPerSide, first / SquaresPerSide, last / SquaresPerSide);
    }
}
