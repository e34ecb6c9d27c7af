namespace Fenwaith.Game;

/// <summary>Marks the four corners of a robot, at which it measures the ground.</summary>
public sealed record RobotBase(Node firstLeft, Node firstRight, Node lastLeft, Node lastRight)
{
    public Node this[int cornerIndex] => cornerIndex switch { 0 => firstLeft, 1 => firstRight, 2 => lastLeft, _ => lastRight };
}

/// <summary>Measures the ground below a robot. Heights and depths are in metres.</summary>
/// <param name="corners">The robot's corners, or null if it has none. Only the ground below its centre is measured then.</param>
/// <param name="body">The robot's own body, which doesn't count as ground.</param>
public sealed class RobotGround(Node robot, RobotBase? corners, Body? body)
{
    public static readonly int GroundLayers = GameLayerUtils.GetRaycastLayerMaskWithWreck();
    public static readonly int SolidLayers = GameLayerUtils.GetTankRaycastLayerMask() & ~Layers.DrawnMeshesFlag;

    /// <summary>Corners that are lower than the highest one by more than this are over an edge.</summary>
    public const float MaxStepHeight = 1;

    private const int CornerCount = 4;
    private const float RayStartHeight = 1.5f, LowRayStartHeight = 0.5f, MaxRayLength = 100;

    /// <summary>
    /// Smallest Y component of a surface's normal at which the surface counts as ground. Steeper surfaces count as walls.
    /// </summary>
    private const float MinGroundNormalY = 0.6f;

    /// <summary>
    /// Smallest Y component of the normal of rock on which a robot can stand. Rock with a slope of 43 degrees or more is too steep.
    /// </summary>
    private const float MinStandingNormalY = 0.73f;

    /// <summary>Speed at which robots slide off steep rock, in metres per second.</summary>
    private const float SlideSpeed = 7;

    /// <summary>Used in place of the height of the ground if a corner of the robot is inside a wall.</summary>
    private const float InsideWallHeight = float.MinValue;

    public static float GetTerrainHeight(Vector3 position) => Terrain.Active?.HeightAt(position) ?? 0;

    /// <summary>
    /// Calculates the normal of the ground between the robot's four corners. If a corner is over an edge, returns the normal of the ground
    /// below the robot's centre instead. Zero if a corner is at a wall.
    /// </summary>
    /// <param name="maxDepth">How far the ground may be below a corner. Beyond that the corner is over an edge.</param>
    public Vector3 GetNormal(Vector3 downDirection, int layerMask, int centreLayerMask, float maxDepth)
    {
        if (corners == null) return default;
        Span<Vector3> cornerPoints = stackalloc Vector3[CornerCount];
        for (var i = 0; i < CornerCount; i++)
        {
            var corner = corners[i].Position;
            cornerPoints[i] = corner with { Y = GetTerrainHeight(corner) };
            if (!FindGroundBelow(corner, RayStartHeight, downDirection, layerMask, out var ground, out var depth)) continue;
            if (depth > maxDepth) return GetNormalBelowCentre(centreLayerMask);
            if (ground.Normal.Y <= MinGroundNormalY) return default; // this corner is at a wall
            cornerPoints[i] = ground.Point;
        }
        var normal = Vector3.Cross(cornerPoints[0] - cornerPoints[3], cornerPoints[1] - cornerPoints[2]);
        if (normal != default) normal = Vector3.Normalize(normal.Y < 0 ? -normal : normal);
        return normal.Y > MinGroundNormalY ? normal : default;
    }

    /// <summary>
    /// Calculates the average height of the ground below the robot's corners, relative to the robot. Corners over an edge or inside a wall
    /// are left out.
    /// </summary>
    public float GetHeightAtCorners(int layerMask, out int standingCornerCount)
    {
        standingCornerCount = 0;
        if (corners == null) return 0;
        Span<float> heights = stackalloc float[CornerCount];
        var maxHeight = InsideWallHeight;
        for (var i = 0; i < CornerCount; i++)
        {
            heights[i] = GetHeightAtCorner(corners[i].Position, layerMask);
            maxHeight = Math.Max(maxHeight, heights[i]);
        }
        if (maxHeight == InsideWallHeight) return Math.Max(GetTerrainHeight(robot.Position) - robot.Position.Y, 0);
        var heightSum = 0f;
        foreach (var height in heights)
        {
            if (height <= maxHeight - MaxStepHeight) continue;
            heightSum += height;
            standingCornerCount++;
        }
        return heightSum / standingCornerCount;
    }

    /// <summary>Measures the height of the ground below the robot's centre, relative to the robot.</summary>
    public float GetHeightAtCentre(int layerMask)
    {
        if (FindGroundBelow(robot.Position, RayStartHeight, -robot.Up, layerMask, out _, out var depth)) return -depth;
        return GetTerrainHeight(robot.Position) - robot.Position.Y;
    }

    /// <summary>
    /// Removes the part of a step that leads up steep rock. A robot that stands on such rock slides down.
    /// </summary>
    /// <param name="drivingDirection">1 if the robot drives forwards, -1 if it drives backwards.</param>
    /// <param name="isBlocked">Whether the step leads straight into the rock.</param>
    public Vector3 AvoidSteepRock(Vector3 step, int drivingDirection, out bool isBlocked)
    {
        isBlocked = false;
        var position = robot.Position;
        if (corners == null || Terrain.Active is not { } terrain) return step;
        var frontPosition = position + robot.Forward * (drivingDirection * Vector3.Distance(position, corners.firstLeft.Position));
        if (IsSlippery(terrain, frontPosition, out var downDirection) && Vector3.Dot(step, downDirection) is < 0 and var uphillPart)
        {
            isBlocked = uphillPart < -WallBrake.GlancingAngleSine * step.Length();
            step -= downDirection * uphillPart;
        }
        return IsSlippery(terrain, position, out downDirection) ? step + downDirection * (SlideSpeed * Clock.Delta) : step;
    }

    /// <summary>Whether the terrain at a position is rock that is too steep to stand on.</summary>
    /// <param name="downDirection">The horizontal direction away from the rock.</param>
    private bool IsSlippery(Terrain terrain, Vector3 position, out Vector3 downDirection)
    {
        var normal = terrain.NormalAt(position);
        downDirection = normal.Y < MinStandingNormalY && !IsAboveTerrain(terrain, position)
            ? Vector3.Normalize(normal with { Y = 0 })
            : default;
        return downDirection != default;
    }

    /// <summary>Finds the first solid object below a point that isn't part of the robot.</summary>
    /// <param name="startHeight">Height above the point at which the ray starts.</param>
    /// <param name="depth">Distance from the point down to the object.</param>
    public bool FindGroundBelow(Vector3 point, float startHeight, Vector3 downDirection, int layerMask, out Hit ground, out float depth)
    {
        foreach (var hit in Rays.RaycastAll(point - downDirection * startHeight, downDirection, MaxRayLength, layerMask))
        {
            if (hit.Collider.IsVolume || (hit.Collider.Body is { } hitBody && hitBody == body)) continue;
            ground = hit;
            depth = hit.Distance - startHeight;
            return true;
        }
        (ground, depth) = (default, 0);
        return false;
    }

    private Vector3 GetNormalBelowCentre(int layerMask)
    {
        var hasGround = FindGroundBelow(robot.Position, RayStartHeight, -robot.Up, layerMask, out var ground, out _);
        return hasGround && ground.Normal.Y > MinGroundNormalY ? ground.Normal : default;
    }

    private float GetHeightAtCorner(Vector3 corner, int layerMask)
    {
        if (FindGroundBelow(corner, LowRayStartHeight, -robot.Up, layerMask, out var ground, out var depth))
            return ground.Normal.Y > MinGroundNormalY ? -depth : InsideWallHeight;
        // the corner is below the terrain or inside a rock face
        var isInRock = Terrain.Active is { } terrain && terrain.NormalAt(corner).Y < MinStandingNormalY;
        return isInRock ? InsideWallHeight : GetTerrainHeight(corner) - corner.Y;
    }

    /// <summary>
    /// Whether the robot is above the terrain, on a bridge or at the edge of a drop, so that steep rock below it doesn't matter.
    /// </summary>
    private bool IsAboveTerrain(Terrain terrain, Vector3 position)
    {
        if (position.Y > terrain.HeightAt(position) + MaxStepHeight) return true;
        return FindGroundBelow(position, LowRayStartHeight, -Vector3.UnitY, SolidLayers, out var ground, out _)
            && ground.Collider is not Terrain;
    }
}
