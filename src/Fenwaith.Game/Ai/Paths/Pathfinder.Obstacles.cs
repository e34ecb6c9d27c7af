namespace Fenwaith.Game;

// Vehicles and wrecks. They report when they have moved, so a search only has to check which of them are in its way.
public sealed partial class Pathfinder
{
    /// <summary>
    /// ClearanceMetres is the margin around a vehicle's bounding box. Vehicles faster than LeavingKmh don't count as obstacles, because
    /// they will be gone when the bot arrives.
    /// </summary>
    private const float ClearanceMetres = 0.8f, LeavingKmh = 6;

    /// <summary>The obstacles by the number of their bit in a uint. A battle never has more than 32 vehicles.</summary>
    private readonly AIDynamicAstarObstacle?[] _obstacles = new AIDynamicAstarObstacle?[32];

    /// <summary>The obstacles on each square, as a combination of their bits.</summary>
    private readonly uint[] _occupants = new uint[SquareCount];

    /// <summary>The obstacles that the current search avoids, as a combination of their bits.</summary>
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

    /// <summary>Recalculates which obstacles are on the squares that a box covers.</summary>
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

    /// <summary>The bits of all standing vehicles except the driver's own.</summary>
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
        var (first, last) = (SquareAt(box.Low - new Vector3(ClearanceMetres)), SquareAt(box.High + new Vector3(ClearanceMetres)));
        return (first % SquaresPerSide, last % SquaresPerSide, first / SquaresPerSide, last / SquaresPerSide);
    }
}
