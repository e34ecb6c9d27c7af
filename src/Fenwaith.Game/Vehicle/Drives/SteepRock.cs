namespace Fenwaith.Game;

/// <summary>Keeps a robot off terrain that is too steep for it: the robot can't drive up there, and slides down again.</summary>
public sealed class SteepRock(Node robot, RobotBase robotBase, GroundProbe probe)
{
    private const float MinStandingNormalY = 0.73f; // of the rock's normal, at a slope of 43 degrees
    private const float SlideSpeed = 7; // in metres per second

    /// <returns>Null if the robot has no corners.</returns>
    public static SteepRock? Create(Node robot, RobotBase? robotBase, GroundProbe probe) =>
        robotBase == null ? null : new(robot, robotBase, probe);

    public static bool IsTooSteep(Vector3 normal) => normal.Y < MinStandingNormalY;

    /// <summary>Removes the part of a step that leads up steep rock in front of the robot.</summary>
    /// <param name="drivingDirection">1 if the robot drives forwards, -1 if it drives backwards.</param>
    /// <param name="isBlocked">Whether the step leads straight into the rock.</param>
    public Vector3 LimitStep(Vector3 step, int drivingDirection, out bool isBlocked)
    {
        isBlocked = false;
        var frontDistance = Vector3.Distance(robot.Position, robotBase.FrontLeft.Position);
        var frontPosition = robot.Position + robot.Forward * (drivingDirection * frontDistance);
        if (FindDirectionDown(frontPosition) is not { } downDirection) return step;
        var downhillDistance = Vector3.Dot(step, downDirection);
        if (downhillDistance >= 0) return step;
        isBlocked = downhillDistance < -WallBrake.GlancingAngleSine * step.Length();
        return step - downDirection * downhillDistance;
    }

    /// <summary>Returns how far the robot slides in this step. Zero unless it stands on steep rock.</summary>
    public Vector3 GetSlide() =>
        FindDirectionDown(robot.Position) is { } downDirection ? downDirection * (SlideSpeed * Clock.Delta) : default;

    /// <summary>Returns the horizontal direction away from the rock at a position, or null if the robot can stand there.</summary>
    private Vector3? FindDirectionDown(Vector3 position)
    {
        if (Terrain.Active is not { } terrain) return null;
        var normal = terrain.NormalAt(position);
        if (!IsTooSteep(normal) || IsAboveTerrain(terrain, position)) return null;
        return Vector3.Normalize(normal with { Y = 0 });
    }

    /// <summary>Whether the robot is on a bridge or at the edge of a drop, so that steep rock below it doesn't matter.</summary>
    private bool IsAboveTerrain(Terrain terrain, Vector3 position)
    {
        if (position.Y > terrain.HeightAt(position) + RobotGround.MaxStepHeight) return true;
        return probe.Find(position, RobotGround.LowRayStartHeight, -Vector3.UnitY, RobotGround.SolidLayers) is { Surface: not Terrain };
    }
}
