namespace Fenwaith.Game;

/// <summary>Finds places on the map where a vehicle can arrive: dry, open ground that vehicles can reach. Lengths are in metres.</summary>
/// <param name="pad">Position of the teleport.</param>
/// <param name="minDistance">Shortest distance from the teleport to a destination.</param>
internal sealed class TeleportDestinations(Terrain terrain, Pathfinder pathfinder, Vector3 pad, float minDistance)
{
    /// <summary>From the border of the map. With a much larger one, all vehicles would arrive in the middle of the fight.</summary>
    private const float BorderWidth = 70;

    /// <summary>Radius of the free space that a destination needs.</summary>
    private const float ClearRadius = 4.5f;

    /// <summary>Height of the free space that a destination needs. This rules out positions below bridges and trees.</summary>
    private const float ClearHeight = 200;
    private const int MaxTries = 100;

    private static readonly int _obstacleLayers = ~(1 << Layers.GetNumber("Terrain"));

    private readonly List<Collider> _nearbyColliders = [];

    /// <summary>Returns a random destination, or null if none was found.</summary>
    /// <param name="dropHeight">Height above the ground at which the vehicle arrives.</param>
    public Vector3? FindRandom(float dropHeight)
    {
        for (var i = 0; i < MaxTries; i++)
        {
            var x = Dice.NextFloat(BorderWidth, terrain.Width - BorderWidth);
            var z = Dice.NextFloat(BorderWidth, terrain.Length - BorderWidth);
            var candidate = new Vector3(x, 0, z);
            var position = pathfinder.FindSafeGround(candidate with { Y = terrain.HeightAt(candidate) });
            var isFarEnough = Vector3.Distance(position, pad) > minDistance;
            if (isFarEnough && IsFree(position, dropHeight) && IsReachable(position)) return position;
        }
        return null;
    }

    /// <summary>Whether there is a path to the position that avoids lava. Otherwise a vehicle would be trapped there.</summary>
    private bool IsReachable(Vector3 position)
    {
        var path = pathfinder.FindPath(pad, position);
        foreach (var waypoint in path)
            if (pathfinder.IsLava(waypoint)) return false;
        return path.Count > 1;
    }

    private bool IsFree(Vector3 position, float dropHeight)
    {
        _nearbyColliders.Clear();
        Rays.OverlapSphere(position + Vector3.UnitY * (ClearRadius + dropHeight), ClearRadius, _obstacleLayers, _nearbyColliders);
        if (_nearbyColliders.Count > 0) return false;
        return IsOpenAbove(position) && IsOpenAbove(position + new Vector3(1, 0, 1)) && IsOpenAbove(position + new Vector3(-1, 0, -1));
    }

    private static bool IsOpenAbove(Vector3 position) =>
        !Rays.Raycast(position + Vector3.UnitY, Vector3.UnitY, ClearHeight, Layers.DefaultMask, out _);
}
