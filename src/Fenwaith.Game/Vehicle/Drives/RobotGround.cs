namespace Fenwaith.Game;

/// <summary>Measures the ground below a robot. Heights and depths are in metres.</summary>
/// <param name="robotBase">The robot's corners, or null if it has none. Only the ground below its centre is measured then.</param>
public sealed class RobotGround(Node robot, RobotBase? robotBase, GroundProbe probe)
{
    /// <summary>The terrain and solid objects, but no trees or wrecks.</summary>
    public static readonly int GroundLayers = GameLayers.GroundMask;

    /// <summary>The terrain and all solid objects, including trees and wrecks.</summary>
    public static readonly int SolidLayers = GameLayers.VehicleMask & ~Layers.DrawnMeshesFlag;

    /// <summary>Corners that are lower than the highest one by more than this are over an edge.</summary>
    public const float MaxStepHeight = 1;

    private const int CornerCount = 4;
    private const float RayStartHeight = 1.5f; // metres above the robot, to also find ground that is higher than the robot
    public const float LowRayStartHeight = 0.5f; // used where an object just above the robot must not count as ground

    private readonly ImmutableArray<Node> _corners = robotBase?.Corners ?? [];

    public GroundProbe Probe => probe;

    public static float GetTerrainHeight(Vector3 position) => Terrain.Active?.HeightAt(position) ?? 0;

    /// <summary>
    /// Calculates the normal of the ground between the robot's four corners. If a corner is over an edge, returns the normal of the ground
    /// below the robot's centre instead. Null if a corner is at a wall, if the ground is too steep, or if the robot has no corners.
    /// </summary>
    /// <param name="cornerLayers">What counts as ground below the corners.</param>
    /// <param name="centreLayers">What counts as ground below the centre.</param>
    /// <param name="maxDepth">How far the ground may be below a corner. Beyond that the corner is over an edge.</param>
    public Vector3? GetNormal(Vector3 downDirection, int cornerLayers, int centreLayers, float maxDepth)
    {
        if (_corners.IsEmpty) return null;
        Span<Vector3> groundPoints = stackalloc Vector3[CornerCount]; // front left, front right, back left, back right
        for (var i = 0; i < CornerCount; i++)
        {
            var corner = _corners[i].Position;
            if (probe.Find(corner, RayStartHeight, downDirection, cornerLayers) is not { } ground)
            {
                groundPoints[i] = corner with { Y = GetTerrainHeight(corner) }; // the corner is below the terrain
                continue;
            }

            if (ground.Depth > maxDepth) return GetNormalBelowCentre(centreLayers);
            if (ground.IsWall) return null;
            groundPoints[i] = ground.Point;
        }
        return GetNormalBetween(groundPoints);
    }

    /// <summary>
    /// Measures how high the ground is relative to the robot's corners, on average. Corners over an edge or inside a
    /// wall don't count. 0 without corners.
    /// </summary>
    public GroundHeight GetHeightAtCorners(int layerMask)
    {
        if (_corners.IsEmpty) return default;
        Span<float> heights = stackalloc float[CornerCount];
        var (heightCount, maxHeight) = (0, float.NegativeInfinity);
        foreach (var corner in _corners)
        {
            if (GetHeightAtCorner(corner.Position, layerMask) is not { } height) continue;
            heights[heightCount++] = height;
            maxHeight = Math.Max(maxHeight, height);
        }

        var areAllInsideWalls = heightCount == 0;
        if (areAllInsideWalls) return new(Math.Max(GetTerrainHeight(robot.Position) - robot.Position.Y, 0));

        return GetAverageHeight(heights[..heightCount], maxHeight);
    }

    /// <summary>Measures the height of the ground below the robot's centre, relative to the robot.</summary>
    public float GetHeightAtCentre(int layerMask)
    {
        if (probe.Find(robot.Position, RayStartHeight, -robot.Up, layerMask) is { } ground) return -ground.Depth;
        return GetTerrainHeight(robot.Position) - robot.Position.Y;
    }

    /// <summary>Calculates the normal of the ground between the four points. Null if the ground is too steep.</summary>
    private static Vector3? GetNormalBetween(ReadOnlySpan<Vector3> groundPoints)
    {
        var backRightToFrontLeft = groundPoints[0] - groundPoints[3];
        var backLeftToFrontRight = groundPoints[1] - groundPoints[2];
        var normal = Vector3.Cross(backRightToFrontLeft, backLeftToFrontRight);
        if (normal == default) return null;
        var upwardNormal = Vector3.Normalize(normal.Y < 0 ? -normal : normal);
        return upwardNormal.Y > GroundBelow.MinNormalY ? upwardNormal : null;
    }

    private Vector3? GetNormalBelowCentre(int layerMask)
    {
        var ground = probe.Find(robot.Position, RayStartHeight, -robot.Up, layerMask);
        return ground is { IsWall: false } ? ground.Value.Normal : null;
    }

    /// <summary>Measures the height of the ground relative to a corner. Null if the corner is inside a wall.</summary>
    private float? GetHeightAtCorner(Vector3 corner, int layerMask)
    {
        if (probe.Find(corner, LowRayStartHeight, -robot.Up, layerMask) is { } ground)
            return ground.IsWall ? null : -ground.Depth;

        // Nothing is below the corner, so it is under the terrain or inside a rock face.
        var isInRock = Terrain.Active is { } terrain && SteepRock.IsTooSteep(terrain.NormalAt(corner));
        return isInRock ? null : GetTerrainHeight(corner) - corner.Y;
    }

    /// <summary>Averages the heights below the corners that the robot stands on, and not those over an edge.</summary>
    private static GroundHeight GetAverageHeight(ReadOnlySpan<float> heights, float maxHeight)
    {
        var (heightSum, standingCornerCount) = (0f, 0);
        foreach (var height in heights)
        {
            var isOverEdge = height <= maxHeight - MaxStepHeight;
            if (isOverEdge) continue;
            heightSum += height;
            standingCornerCount++;
        }
        return new(heightSum / standingCornerCount, IsOnOneCorner: standingCornerCount == 1);
    }
}
