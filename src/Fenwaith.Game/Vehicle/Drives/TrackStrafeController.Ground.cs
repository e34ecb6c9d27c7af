namespace Fenwaith.Game;

// Measures the ground below a robot, and lets the robot follow it.
public abstract partial class TrackStrafeController
{
    private const int CornerCount = 4;
    private const float RayStartHeight = 1.5f, LowRayStartHeight = 0.5f, MaxRayLength = 100;
    private const float NormalTurnStep = 0.01f, FallSpeed = 20, MaxStepHeight = 1;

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

    protected static readonly int GroundLayers = GameLayerUtils.GetRaycastLayerMaskWithWreck();
    protected static readonly int SolidLayers = GameLayerUtils.GetTankRaycastLayerMask() & ~Layers.DrawnMeshesFlag;

    public static float GetTerrainHeight(Vector3 position) => Terrain.Active?.HeightAt(position) ?? 0;

    /// <summary>Tilts the robot a little further towards the ground's normal. Does nothing if the normal is zero.</summary>
    public void UpdateNormal(Vector3 averageNormal)
    {
        if (averageNormal.LengthSquared() < 1e-6f) return;
        var up = Node.Up;
        var targetRotation = Quaternion.Normalize(Rotations.FromTo(up, averageNormal) * Node.Rotation);
        var maxDegrees = Rotations.DegreesBetween(averageNormal, up) * Clock.Delta / verticalCompensationTime;
        Node.Rotation = Rotations.RotateTowards(Node.Rotation, targetRotation, maxDegrees);
    }

    /// <summary>
    /// Calculates the normal of the ground between the robot's four corners. If a corner is over an edge, returns the normal of the ground
    /// below the robot's centre instead.
    /// </summary>
    /// <param name="maxDepth">How far the ground may be below a corner, in metres. Beyond that the corner is over an edge.</param>
    protected Vector3 GetGroundNormal(Vector3 downDirection, int layerMask, int centreLayerMask, float maxDepth)
    {
        if (robotBase == null) return default;
        Span<Vector3> cornerPoints = stackalloc Vector3[CornerCount];
        for (var i = 0; i < CornerCount; i++)
        {
            var corner = robotBase[i].Position;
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

    private Vector3 GetNormalBelowCentre(int layerMask)
    {
        var hasGround = FindGroundBelow(Node.Position, RayStartHeight, -Node.Up, layerMask, out var ground, out _);
        return hasGround && ground.Normal.Y > MinGroundNormalY ? ground.Normal : default;
    }

    /// <summary>Applies small changes of the ground's normal immediately, and larger changes, such as at a kerb, gradually.</summary>
    protected Vector3 SmoothNormal(Vector3 normal)
    {
        var canCompareNormals = lastAverageNormal != default && normal != default;
        var stepCount = Math.Max(1, Clock.Delta / Clock.StepLength); // a long frame counts as several physics steps
        if (canCompareNormals && Rotations.DegreesBetween(normal, lastAverageNormal) > maxDeltaAngleAverageNormal * stepCount)
            normal = Vector3.Normalize(Rotations.RotateTowards(lastAverageNormal, normal, NormalTurnStep * stepCount));
        return lastAverageNormal = normal;
    }

    /// <summary>
    /// Calculates the average height of the ground below the robot's corners, in metres above the robot. Corners over an edge or inside a
    /// wall are left out.
    /// </summary>
    protected float GetHeightAtCorners(int layerMask, out int standingCornerCount)
    {
        standingCornerCount = 0;
        if (robotBase == null) return 0;
        Span<float> heights = stackalloc float[CornerCount];
        var maxHeight = InsideWallHeight;
        for (var i = 0; i < CornerCount; i++)
        {
            heights[i] = GetHeightAtCorner(robotBase[i].Position, layerMask);
            maxHeight = Math.Max(maxHeight, heights[i]);
        }
        if (maxHeight == InsideWallHeight) return Math.Max(GetTerrainHeight(Node.Position) - Node.Position.Y, 0);
        var heightSum = 0f;
        foreach (var height in heights)
        {
            if (height <= maxHeight - MaxStepHeight) continue;
            heightSum += height;
            standingCornerCount++;
        }
        return heightSum / standingCornerCount;
    }

    private float GetHeightAtCorner(Vector3 corner, int layerMask)
    {
        if (FindGroundBelow(corner, LowRayStartHeight, -Node.Up, layerMask, out var ground, out var depth))
            return ground.Normal.Y > MinGroundNormalY ? -depth : InsideWallHeight;
        // the corner is below the terrain or inside a rock face
        var isInRock = Terrain.Active is { } terrain && terrain.NormalAt(corner).Y < MinStandingNormalY;
        return isInRock ? InsideWallHeight : GetTerrainHeight(corner) - corner.Y;
    }

    /// <summary>Measures the height of the ground below the robot's centre, in metres above the robot.</summary>
    protected float GetHeightAtCentre(int layerMask)
    {
        if (FindGroundBelow(Node.Position, RayStartHeight, -Node.Up, layerMask, out _, out var depth)) return -depth;
        return GetTerrainHeight(Node.Position) - Node.Position.Y;
    }

    /// <summary>Calculates the vertical movement of one step towards the ground. The robot falls if the ground is far below.</summary>
    protected Vector3 GetStepToGround(float height)
    {
        var step = height < -MaxStepHeight ? -FallSpeed * Clock.Delta : Clock.Delta * height / verticalCompensationTime;
        return new(0, MathF.Abs(step) < MathF.Abs(height) ? step : height, 0);
    }

    /// <summary>Removes the part of a step that leads up steep rock, and lets a robot that stands on such rock slide down.</summary>
    private Vector3 SlideOffSteepRock(Vector3 step)
    {
        var position = Node.Position;
        if (robotBase == null || Terrain.Active is not { } terrain) return step;
        var frontPosition = position + Node.Forward * (MathF.Sign(speed) * Vector3.Distance(position, robotBase.firstLeft.Position));
        if (IsSlippery(terrain, frontPosition, out var downDirection) && Vector3.Dot(step, downDirection) is < 0 and var uphillPart)
        {
            if (uphillPart < -GlancingAngleSine * step.Length()) speed = 0;
            step -= downDirection * uphillPart;
        }
        return IsSlippery(terrain, position, out downDirection) ? step + downDirection * (SlideSpeed * Clock.Delta) : step;
    }

    /// <param name="downDirection">The horizontal direction away from the rock.</param>
    private bool IsSlippery(Terrain terrain, Vector3 position, out Vector3 downDirection)
    {
        var normal = terrain.NormalAt(position);
        downDirection = normal.Y < MinStandingNormalY && !IsAboveTerrain(terrain, position)
            ? Vector3.Normalize(normal with { Y = 0 })
            : default;
        return downDirection != default;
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

    /// <summary>Finds the first solid object below a point that isn't part of the robot.</summary>
    /// <param name="startHeight">Height above the point at which the ray starts, in metres.</param>
    /// <param name="depth">Distance from the point down to the object, in metres.</param>
    protected bool FindGroundBelow(Vector3 point, float startHeight, Vector3 downDirection, int layerMask, out Hit ground, out float depth)
    {
        foreach (var hit in Rays.RaycastAll(point - downDirection * startHeight, downDirection, MaxRayLength, layerMask))
        {
            if (hit.Collider.IsVolume || hit.Collider.Body is { } body && body == rigidbody) continue;
            ground = hit;
            depth = hit.Distance - startHeight;
            return true;
        }
        (ground, depth) = (default, 0);
        return false;
    }
}
