namespace Fenwaith.Game;

/// <summary>Knows on which squares of the map vehicles can drive. Each square is checked only once.</summary>
internal sealed class GroundMap
{
    private const int SquaresSurveyedPerFrame = 150;
    private const float MinNormalY = 0.82f; // ground whose normal has a lower Y than this is too steep to drive on
    private const float BorderMetres = 12; // vehicles stay this far from the edges of the map
    private const float ClearanceMetres = 3.6f; // obstacles this close block a square
    private const float MinObstacleHeight = 0.5f; // lower ones don't block it
    private const float LavaMarginMetres = 2.4f; // vehicles on ground this close above lava soon slide in

    /// <summary>From a square to its neighbours. Wrong at the edges of the map, but the ground there is blocked anyway.</summary>
    private static readonly int[] _neighbourOffsets = [-1, 1, -MapSquares.PerSide, MapSquares.PerSide];

    private readonly GroundType[] _groundTypes = new GroundType[MapSquares.Count];
    private readonly List<Collider> _nearbyColliders = [];

    /// <summary>The layers of obstacles and of lava, which is on the layer that raycasts ignore.</summary>
    private readonly int _obstacleLayerMask = 1 << GameLayers.Default | 1 << GameLayers.IgnoreRaycast;

    private enum GroundType : byte { Unknown, Free, Lava, Blocked }

    /// <summary>Classifies all squares of the map in advance, a few per frame, so that path searches don't have to.</summary>
    public IEnumerator<Wait> Survey()
    {
        yield return Wait.ForFrames(2); // wait until the map's colliders exist
        for (var square = 0; square < MapSquares.Count; square++)
        {
            GetOrClassifyGround(square);
            if (square % SquaresSurveyedPerFrame == 0) yield return Wait.ForFrames(1);
        }
    }

    /// <summary>Whether lava is next to the square. A vehicle that fights there is soon pushed in, or slides in.</summary>
    public bool IsBesideLava(int square)
    {
        foreach (var offset in _neighbourOffsets)
            if (IsLava(square + offset)) return true;
        return false;
    }

    /// <summary>Whether a wall, or other ground that isn't free, is next to the square.</summary>
    public bool IsBesideWall(int square)
    {
        foreach (var offset in _neighbourOffsets)
            if (!IsFree(square + offset)) return true;
        return false;
    }

    public bool IsFree(int square) => GetOrClassifyGround(square) == GroundType.Free;
    public bool IsLava(int square) => GetOrClassifyGround(square) == GroundType.Lava;
    public bool IsBlocked(int square) => GetOrClassifyGround(square) == GroundType.Blocked;

    /// <summary>The free square nearest to another one. Null if there is none nearby.</summary>
    /// <param name="maxHeight">Height in metres above which squares don't count, because the vehicle can't climb there.</param>
    public int? FindNearestFreeSquare(int square, float maxHeight = float.PositiveInfinity)
    {
        const int maxRadius = 8;
        var (centreX, centreZ) = MapSquares.GetCoordinates(square);
        for (var radius = 0; radius <= maxRadius; radius++)
            for (var dz = -radius; dz <= radius; dz++)
                for (var dx = -radius; dx <= radius; dx++)
                {
                    var isOnEdge = Math.Max(Math.Abs(dx), Math.Abs(dz)) == radius;
                    if (!isOnEdge) continue; // already checked with a smaller radius

                    var (x, z) = (centreX + dx, centreZ + dz);
                    if (x is < 0 or >= MapSquares.PerSide || z is < 0 or >= MapSquares.PerSide) continue;
                    var candidate = z * MapSquares.PerSide + x;
                    if (IsFree(candidate) && MapSquares.GetCentre(candidate).Y <= maxHeight) return candidate;
                }
        return null;
    }

    private GroundType GetOrClassifyGround(int square)
    {
        if (square is < 0 or >= MapSquares.Count) return GroundType.Blocked;
        if (_groundTypes[square] == GroundType.Unknown)
            _groundTypes[square] = ClassifyGround(MapSquares.GetCentre(square));
        return _groundTypes[square];
    }

    private GroundType ClassifyGround(Vector3 position)
    {
        if (Terrain.Active is not { } terrain) return GroundType.Blocked;
        if (position.X < BorderMetres || position.X > terrain.Width - BorderMetres) return GroundType.Blocked;
        if (position.Z < BorderMetres || position.Z > terrain.Length - BorderMetres) return GroundType.Blocked;

        var (isSteep, minHeight) = MeasureGround(terrain, position);
        if (isSteep) return GroundType.Blocked;

        _nearbyColliders.Clear();
        var centre = position + Vector3.UnitY * (MinObstacleHeight + ClearanceMetres);
        Rays.OverlapSphere(centre, ClearanceMetres, _obstacleLayerMask, _nearbyColliders);
        if (_nearbyColliders.Exists(IsFixedObstacle)) return GroundType.Blocked;

        if (Liquid.Instance is { IsLava: true } liquid && minHeight < liquid.Level + LavaMarginMetres)
            return GroundType.Lava;
        return _nearbyColliders.Exists(IsDamagingVolume) ? GroundType.Lava : GroundType.Free;
    }

    private static bool IsFixedObstacle(Collider collider) => !collider.IsVolume && collider.Body == null;
    private static bool IsDamagingVolume(Collider collider) =>
        collider.IsVolume && collider.Node.Get<DamageController>() != null;

    /// <summary>Measures slope and height at five points, because the centre could miss a wall between two squares.</summary>
    private static (bool IsSteep, float MinHeight) MeasureGround(Terrain terrain, Vector3 position)
    {
        const float offsetFraction = 0.4f; // from the centre, as a fraction of the square's size
        var offset = MapSquares.Size * offsetFraction;
        var isSteep = false;
        var minHeight = position.Y;

        foreach (var direction in new[] { Vector3.Zero, Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ })
        {
            var point = position + direction * offset;
            isSteep |= terrain.NormalAt(point).Y < MinNormalY;
            minHeight = MathF.Min(minHeight, terrain.HeightAt(point));
        }
        return (isSteep, minHeight);
    }
}

/// <summary>Divides the map into squares, on which bots plan their paths. A square is identified by its index.</summary>
internal static class MapSquares
{
    public const int PerSide = 100, Count = PerSide * PerSide;

    public static float Size => (Terrain.Active?.Width ?? PerSide) / PerSide;

    public static int GetIndex(Vector3 position)
    {
        var x = Math.Clamp((int)(position.X / Size), 0, PerSide - 1);
        var z = Math.Clamp((int)(position.Z / Size), 0, PerSide - 1);
        return z * PerSide + x;
    }

    public static (int X, int Z) GetCoordinates(int square) => (square % PerSide, square / PerSide);

    public static Vector3 GetCentre(int square)
    {
        var (x, z) = GetCoordinates(square);
        var position = new Vector3((x + 0.5f) * Size, 0, (z + 0.5f) * Size);
        return position with { Y = Terrain.Active!.HeightAt(position) };
    }
}
