namespace Fenwaith.Game;

// Measures the ground below a robot, and lets the robot follow it.
public abstract partial class TrackStrafeController
{
    private const int CornerCount = 4;
    private const float EyeHeight = 1.5f, KneeHeight = 0.5f, MaxRayLength = 100;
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

    /// <summary>Value that replaces the height of the ground below a corner of the robot if the corner is inside a wall.</summary>
    private const float InWall = float.MinValue;

    protected static readonly int GroundLayers = GameLayerUtils.GetRaycastLayerMaskWithWreck();
    protected static readonly int SolidLayers = GameLayerUtils.GetTankRaycastLayerMask() & ~Layers.DrawnMeshes;

    public static float GetTerrainHeight(Vector3 position) => Terrain.Active?.HeightAt(position) ?? 0;

    /// <summary>Tilts the robot a little further towards the ground's normal. Does nothing if the normal is zero.</summary>
    public void UpdateNormal(Vector3 averageNormal)
    {
        if (averageNormal.LengthSquared() < 1e-6f) return;
        var up = Node.Up;
        var wanted = Quaternion.Normalize(Rotations.Between(up, averageNormal) * Node.Rotation);
        var step = Rotations.DegreesBetween(averageNormal, up) * Clock.Delta / verticalCompensationTime;
        Node.Rotation = Rotations.RotateTowards(Node.Rotation, wanted, step);
    }

    /// <summary>
    /// Calculates the normal of the ground between the robot's four corners. If a corner is over an edge, returns the normal of the ground
    /// below the robot's centre instead.
    /// </summary>
    /// <param name="edge">How far the ground may be below a corner, in metres. Beyond that the corner is over an edge.</param>
    protected Vector3 GetGroundNormal(Vector3 down, int mask, int middleMask, float edge)
    {
        if (robotBase == null) return default;
        Span<Vector3> points = stackalloc Vector3[CornerCount];
        for (var i = 0; i < CornerCount; i++)
        {
            var corner = robotBase[i].Position;
            points[i] = corner with { Y = GetTerrainHeight(corner) };
            if (!FindGroundBelow(corner, EyeHeight, down, mask, out var ground, out var depth)) continue;
            if (depth > edge) return GetNormalBelowCentre(middleMask);
            if (ground.Normal.Y <= MinGroundNormalY) return default; // this corner is at a wall
            points[i] = ground.Point;
        }
        var normal = Vector3.Cross(points[0] - points[3], points[1] - points[2]);
        if (normal != default) normal = Vector3.Normalize(normal.Y < 0 ? -normal : normal);
        return normal.Y > MinGroundNormalY ? normal : default;
    }

    private Vector3 GetNormalBelowCentre(int mask)
    {
        var isFound = FindGroundBelow(Node.Position, EyeHeight, -Node.Up, mask, out var ground, out _);
        return isFound && ground.Normal.Y > MinGroundNormalY ? ground.Normal : default;
    }

    /// <summary>Applies small changes of the ground's normal immediately, and larger changes, such as at a kerb, gradually.</summary>
    protected Vector3 SmoothNormal(Vector3 normal)
    {
        var hasBoth = lastAverageNormal != default && normal != default;
        var steps = Math.Max(1, Clock.Delta / Clock.StepLength); // a long frame counts as several physics steps
        if (hasBoth && Rotations.DegreesBetween(normal, lastAverageNormal) > maxDeltaAngleAverageNormal * steps)
            normal = Vector3.Normalize(Rotations.RotateTowards(lastAverageNormal, normal, NormalTurnStep * steps));
        return lastAverageNormal = normal;
    }

    /// <summary>
    /// Calculates the average height of the ground below the robot's corners, in metres above the robot. Corners over an edge or inside a
    /// wall are left out.
    /// </summary>
    protected float HeightAtCorners(int mask, out int standing)
    {
        standing = 0;
        if (robotBase == null) return 0;
        Span<float> heights = stackalloc float[CornerCount];
        var highest = InWall;
        for (var i = 0; i < CornerCount; i++)
        {
            heights[i] = HeightAtCorner(robotBase[i].Position, mask);
            highest = Math.Max(highest, heights[i]);
        }
        if (highest == InWall) return Math.Max(GetTerrainHeight(Node.Position) - Node.Position.Y, 0);
        var sum = 0f;
        foreach (var height in heights)
        {
            if (height <= highest - MaxStepHeight) continue;
            sum += height;
            standing++;
        }
        return sum / standing;
    }

    private float HeightAtCorner(Vector3 corner, int mask)
    {
        if (FindGroundBelow(corner, KneeHeight, -Node.Up, mask, out var ground, out var depth))
            return ground.Normal.Y > MinGroundNormalY ? -depth : InWall;
        // the corner is below the terrain or inside a rock face
        var isInRock = Terrain.Active is { } land && land.NormalAt(corner).Y < MinStandingNormalY;
        return isInRock ? InWall : GetTerrainHeight(corner) - corner.Y;
    }

    /// <summary>Measures the height of the ground below the robot's centre, in metres above the robot.</summary>
    protected float HeightAtMiddle(int mask)
    {
        if (FindGroundBelow(Node.Position, EyeHeight, -Node.Up, mask, out _, out var depth)) return -depth;
        return GetTerrainHeight(Node.Position) - Node.Position.Y;
    }

    /// <summary>Calculates the vertical movement of one step towards the ground. The robot falls if the ground is far below.</summary>
    protected Vector3 GetStepTo(float height)
    {
        var step = height < -MaxStepHeight ? -FallSpeed * Clock.Delta : Clock.Delta * height / verticalCompensationTime;
        return new(0, MathF.Abs(step) < MathF.Abs(height) ? step : height, 0);
    }

    /// <summary>Removes the part of a step that leads up steep rock, and lets a robot that stands on such rock slide down.</summary>
    private Vector3 SlideOffSteepRock(Vector3 step)
    {
        var place = Node.Position;
        if (robotBase == null || Terrain.Active is not { } land) return step;
        var toe = place + Node.Forward * (MathF.Sign(speed) * Vector3.Distance(place, robotBase.firstLeft.Position));
        if (IsSlippery(land, toe, out var down) && Vector3.Dot(step, down) is < 0 and var climb)
        {
            if (climb < -GlancingAngleSine * step.Length()) speed = 0;
            step -= down * climb;
        }
        return IsSlippery(land, place, out down) ? step + down * (SlideSpeed * Clock.Delta) : step;
    }

    /// <param name="down">The horizontal direction away from the rock.</param>
    private bool IsSlippery(Terrain land, Vector3 place, out Vector3 down)
    {
        var normal = land.NormalAt(place);
        down = normal.Y < MinStandingNormalY && !IsAboveTerrain(land, place)
            ? Vector3.Normalize(normal with { Y = 0 })
            : default;
        return down != default;
    }

    /// <summary>
    /// Whether the robot is above the terrain, on a bridge or at the edge of a drop, so that steep rock below it doesn't matter.
    /// </summary>
    private bool IsAboveTerrain(Terrain land, Vector3 place)
    {
        if (place.Y > land.HeightAt(place) + MaxStepHeight) return true;
        return FindGroundBelow(place, KneeHeight, -Vector3.UnitY, SolidLayers, out var floor, out _)
            && floor.Collider is not Terrain;
    }

    /// <summary>Finds the first solid object below a point that isn't part of the robot.</summary>
    /// <param name="above">Height above the point at which the ray starts, in metres.</param>
    /// <param name="depth">Distance from the point down to the object, in metres.</param>
    protected bool FindGroundBelow(Vector3 point, float above, Vector3 down, int mask, out Hit ground, out float depth)
    {
        foreach (var hit in Rays.RaycastAll(point - down * above, down, MaxRayLength, mask))
        {
            if (hit.Collider.IsVolume || hit.Collider.Body is { } body && body == rigidbody) continue;
            ground = hit;
            depth = hit.Distance - above;
            return true;
        }
        (ground, depth) = (default, 0);
        return false;
    }
}
