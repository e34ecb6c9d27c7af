namespace Fenwaith.Game;

/// <summary>Knows on which squares of the map there are vehicles and wrecks. These report when they have moved.</summary>
public sealed class ObstacleMap
{
    private const int MaxObstacles = 32; // a set of them is a bit mask, in which each has the bit of its index
    private const float ObstacleMargin = 0.8f; // around a vehicle's bounding box, in metres
    private const float MaxObstacleKmh = 6; // faster vehicles will be gone when the bot arrives

    private readonly AIDynamicAstarObstacle?[] _obstacles = new AIDynamicAstarObstacle?[MaxObstacles];
    private readonly uint[] _obstacleMasks = new uint[MapSquares.Count]; // the obstacles on each square

    public void Add(AIDynamicAstarObstacle obstacle)
    {
        var freeIndex = Array.IndexOf(_obstacles, null);
        if (freeIndex >= 0) _obstacles[freeIndex] = obstacle;
        else Log.Error("Too many vehicles: bots don't drive around " + obstacle.Vehicle.NickName);
    }

    public void Remove(AIDynamicAstarObstacle obstacle)
    {
        var index = Array.IndexOf(_obstacles, obstacle);
        if (index < 0) return;
        _obstacles[index] = null;
        Refresh(obstacle.Bounds);
    }

    /// <summary>Recalculates what is on the squares of a box. Called for the old and the new box of an obstacle that has moved.</summary>
    public void Refresh(BoundingBox bounds)
    {
        var (minX, maxX, minZ, maxZ) = GetSquares(bounds);
        for (var z = minZ; z <= maxZ; z++)
            for (var x = minX; x <= maxX; x++) _obstacleMasks[z * MapSquares.PerSide + x] = GetObstacleMask(x, z);
    }

    private uint GetObstacleMask(int x, int z)
    {
        var obstacleMask = 0u;
        for (var i = 0; i < _obstacles.Length; i++)
        {
            if (_obstacles[i] is not { } obstacle) continue;
            var (minX, maxX, minZ, maxZ) = GetSquares(obstacle.Bounds);
            if (x >= minX && x <= maxX && z >= minZ && z <= maxZ) obstacleMask |= 1u << i;
        }
        return obstacleMask;
    }

    /// <summary>Finds the vehicles that another vehicle's path has to avoid, because they stand still or are slow.</summary>
    /// <param name="ownVehicle">The vehicle for which the path is. Without one, the path doesn't avoid any vehicles.</param>
    public uint GetSlowVehicleMask(VehicleController? ownVehicle)
    {
        if (ownVehicle == null) return 0;
        var vehicleMask = 0u;
        for (var i = 0; i < _obstacles.Length; i++)
        {
            var vehicle = _obstacles[i]?.Vehicle;
            if (vehicle != ownVehicle && vehicle is { CurrentSpeed: < MaxObstacleKmh }) vehicleMask |= 1u << i;
        }
        return vehicleMask;
    }

    /// <summary>Whether one of the vehicles in the mask is on the square.</summary>
    public bool IsOccupied(int square, uint vehicleMask) => (_obstacleMasks[square] & vehicleMask) != 0;

    private static (int MinX, int MaxX, int MinZ, int MaxZ) GetSquares(BoundingBox bounds)
    {
        var margin = new Vector3(ObstacleMargin);
        var (minX, minZ) = MapSquares.GetCoordinates(MapSquares.GetIndex(bounds.Min - margin));
        var (maxX, maxZ) = MapSquares.GetCoordinates(MapSquares.GetIndex(bounds.Max + margin));
        return (minX, maxX, minZ, maxZ);
    }
}
