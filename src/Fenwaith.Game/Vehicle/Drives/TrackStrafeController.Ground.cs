namespace Fenwaith.Game;

// How robots measure the ground and follow it.
public abstract partial class TrackStrafeController
{
    private const int Corners = 4;
    private const float EyeHeight = 1.5f, KneeHeight = 0.5f, Reach = 100, SlowTurn = 0.01f, Fall = 20, SameStep = 1;

    /// <summary>Y component of a normal. Steeper surfaces count as walls.</summary>
    private const float Steepest = 0.6f;

    /// <summary>
    /// Y component of the normal of rock that is too steep to stand on (43 degrees or more), and the speed at which robots slide off it, in
    /// metres per second.
    /// </summary>
    private const float Slippery = 0.73f, Sliding = 7;

    /// <summary>Stands for the height of the ground at a corner that is inside a wall.</summary>
    private const float InWall = float.MinValue;

    protected static readonly int Ground = GameLayerUtils.GetRaycastLayerMaskWithWreck();
    protected static readonly int Things = GameLayerUtils.GetTankRaycastLayerMask() & ~Layers.AsDrawn;

    public static float GetTerrainHeight(Vector3 position) => Terrain.Active?.HeightAt(position) ?? 0;

    /// <summary>Tilts the robot a little further towards the ground's normal. Does nothing if that is zero.</summary>
    public void UpdateNormal(Vector3 averageNormal)
    {
        if (averageNormal.LengthSquared() < 1e-6f) return;
        var up = Node.Up;
        var wanted = Quaternion.Normalize(Turns.Between(up, averageNormal) * Node.Rotation);
        var step = Turns.Degrees(averageNormal, up) * Clock.Delta / verticalCompensationTime;
        Node.Rotation = Turns.Towards(Node.Rotation, wanted, step);
    }

    /// <summary>The normal of the ground between the four corners. If one of them is over an edge, the normal below the centre.</summary>
    /// <param name="edge">How far the ground may be below a corner, in metres. Beyond that the corner is over an edge.</param>
    protected Vector3 NormalAcross(Vector3 down, int mask, int middleMask, float edge)
    {
        if (robotBase == null) return default;
        Span<Vector3> points = stackalloc Vector3[Corners];
        for (var i = 0; i < Corners; i++)
        {
            var corner = robotBase[i].Position;
            points[i] = corner with { Y = GetTerrainHeight(corner) };
            if (!Below(corner, EyeHeight, down, mask, out var ground, out var depth)) continue;
            if (depth > edge) return NormalAtMiddle(middleMask);
            if (ground.Normal.Y <= Steepest) return default; // there is a wall in front of it
            points[i] = ground.Point;
        }
        var normal = Vector3.Cross(points[0] - points[3], points[1] - points[2]);
        if (normal != default) normal = Vector3.Normalize(normal.Y < 0 ? -normal : normal);
        return normal.Y > Steepest ? normal : default;
    }

    private Vector3 NormalAtMiddle(int mask)
    {
        var isFound = Below(Node.Position, EyeHeight, -Node.Up, mask, out var ground, out _);
        return isFound && ground.Normal.Y > Steepest ? ground.Normal : default;
    }

    /// <summary>Applies small changes of the normal at once, and larger ones, as at a kerb, gradually.</summary>
    protected Vector3 Smooth(Vector3 normal)
    {
        var hasBoth = lastAverageNormal != default && normal != default;
        var steps = Math.Max(1, Clock.Delta / Clock.StepLength); // so that a long frame does as much as several short ones
        if (hasBoth && Turns.Degrees(normal, lastAverageNormal) > maxDeltaAngleAverageNormal * steps)
            normal = Vector3.Normalize(Turns.Towards(lastAverageNormal, normal, SlowTurn * steps));
        return lastAverageNormal = normal;
    }

    /// <summary>
    /// Height of the ground below the corners, in metres above the robot. Corners over an edge or inside a wall are left out.
    /// </summary>
    protected float HeightAtCorners(int mask, out int standing)
    {
        standing = 0;
        if (robotBase == null) return 0;
        Span<float> heights = stackalloc float[Corners];
        var highest = InWall;
        for (var i = 0; i < Corners; i++)
        {
            heights[i] = HeightAtCorner(robotBase[i].Position, mask);
            highest = Math.Max(highest, heights[i]);
        }
        if (highest == InWall) return Math.Max(GetTerrainHeight(Node.Position) - Node.Position.Y, 0);
        var sum = 0f;
        foreach (var height in heights)
        {
            if (height <= highest - SameStep) continue;
            sum += height;
            standing++;
        }
        return sum / standing;
    }

    private float HeightAtCorner(Vector3 corner, int mask)
    {
        if (Below(corner, KneeHeight, -Node.Up, mask, out var ground, out var depth))
            return ground.Normal.Y > Steepest ? -depth : InWall;
        // the corner is below the terrain or inside a rock face
        var isInRock = Terrain.Active is { } land && land.NormalAt(corner).Y < Slippery;
        return isInRock ? InWall : GetTerrainHeight(corner) - corner.Y;
    }

    /// <summary>Height of the ground below the robot's centre, in metres above the robot.</summary>
    protected float HeightAtMiddle(int mask)
    {
        if (Below(Node.Position, EyeHeight, -Node.Up, mask, out _, out var depth)) return -depth;
        return GetTerrainHeight(Node.Position) - Node.Position.Y;
    }

    /// <summary>The vertical movement of one step towards the ground. High above it, the robot falls.</summary>
    protected Vector3 StepTo(float height)
    {
        var step = height < -SameStep ? -Fall * Clock.Delta : Clock.Delta * height / verticalCompensationTime;
        return new(0, MathF.Abs(step) < MathF.Abs(height) ? step : height, 0);
    }

    /// <summary>Removes the part of a step that leads up steep rock, and lets a robot that stands on such rock slide down.</summary>
    private Vector3 KeepOffRock(Vector3 step)
    {
        var place = Node.Position;
        if (robotBase == null || Terrain.Active is not { } land) return step;
        var toe = place + Node.Forward * (MathF.Sign(speed) * Vector3.Distance(place, robotBase.firstLeft.Position));
        if (IsSlippery(land, toe, out var down) && Vector3.Dot(step, down) is < 0 and var climb)
        {
            if (climb < -Glancing * step.Length()) speed = 0;
            step -= down * climb;
        }
        return IsSlippery(land, place, out down) ? step + down * (Sliding * Clock.Delta) : step;
    }

    /// <param name="down">The horizontal direction away from the rock.</param>
    private bool IsSlippery(Terrain land, Vector3 place, out Vector3 down)
    {
        var normal = land.NormalAt(place);
        down = normal.Y < Slippery && !IsOver(land, place) ? Vector3.Normalize(normal with { Y = 0 }) : default;
        return down != default;
    }

    /// <summary>
    /// Whether the robot is above the terrain, on a bridge or at the edge of a drop, so that steep rock below it doesn't matter.
    /// </summary>
    private bool IsOver(Terrain land, Vector3 place)
    {
        if (place.Y > land.HeightAt(place) + SameStep) return true;
        return Below(place, KneeHeight, -Vector3.UnitY, Things, out var floor, out _) && floor.Collider is not Terrain;
    }

    /// <summary>Finds the first solid object below a point that isn't part of the robot.</summary>
    /// <param name="above">Metres above the point at which the ray starts.</param>
    /// <param name="depth">Metres from the point down to the object.</param>
    protected bool Below(Vector3 point, float above, Vector3 down, int mask, out Hit ground, out float depth)
    {
        foreach (var hit in Rays.All(point - down * above, down, Reach, mask))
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
