namespace Fenwaith.Game;

/// <summary>Adapts a robot's height and tilt to the ground, without jerks.</summary>
public sealed class RobotSuspension
{
    private const float NormalTurnStep = 0.01f; // radians by which the ground's normal turns per step after an abrupt change
    private const float FallSpeed = 20; // speed at which the robot falls if the ground is far below, in metres per second

    /// <summary>Time over which height and tilt adapt to the ground, in seconds.</summary>
    public float AdaptionSeconds { get; set; } = 50;

    /// <summary>Degrees by which the normal of the ground may change at once.</summary>
    public float MaxNormalChange { get; set; } = 20;

    private Vector3? _lastNormal; // the normal of the ground in the last step, or null if it was unknown

    /// <summary>Applies small changes of the ground's normal immediately, and larger changes, such as at a kerb, gradually.</summary>
    /// <returns>The normal to apply in this step. The next step starts from it.</returns>
    public Vector3? SmoothNormal(Vector3? measuredNormal)
    {
        var normal = measuredNormal;
        if (measuredNormal is { } target && _lastNormal is { } last)
        {
            var stepCount = Math.Max(1, Clock.Delta / Clock.StepLength); // a long frame counts as several physics steps
            if (Rotations.DegreesBetween(target, last) > MaxNormalChange * stepCount)
                normal = Vector3.Normalize(Rotations.RotateTowards(last, target, NormalTurnStep * stepCount));
        }
        _lastNormal = normal;
        return normal;
    }

    /// <summary>Tilts the robot a little further towards the ground's normal, if it is known.</summary>
    public void Tilt(Node robot, Vector3? groundNormal)
    {
        if (groundNormal is not { } normal) return;
        var up = robot.Up;
        var targetRotation = Quaternion.Normalize(Rotations.FromTo(up, normal) * robot.Rotation);
        var maxDegrees = Rotations.DegreesBetween(normal, up) * Clock.Delta / AdaptionSeconds;
        robot.Rotation = Rotations.RotateTowards(robot.Rotation, targetRotation, maxDegrees);
    }

    /// <summary>Calculates the vertical movement of one step towards the ground. The robot falls if the ground is far below.</summary>
    /// <param name="height">Height of the ground above the robot, in metres.</param>
    public Vector3 GetStepToGround(float height)
    {
        var isFalling = height < -RobotGround.MaxStepHeight;
        var step = isFalling ? -FallSpeed * Clock.Delta : Clock.Delta * height / AdaptionSeconds;
        return new(0, MathF.Abs(step) < MathF.Abs(height) ? step : height, 0);
    }
}
