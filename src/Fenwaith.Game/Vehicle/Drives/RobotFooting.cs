namespace Fenwaith.Game;

/// <summary>Keeps a robot on the ground. While it moves, it rises, sinks and leans with the ground, and doesn't climb steep rock.</summary>
/// <param name="rock">Null if the robot has no corners. It then climbs any rock.</param>
public sealed class RobotFooting(Node robot, RobotMotion motion, RobotSuspension suspension, IGroundSensor sensor, SteepRock? rock)
{
    /// <summary>Moves the robot for one step at its current speed.</summary>
    public void Move()
    {
        var step = robot.Forward * (Clock.Delta * motion.Speed * RobotMotion.MetresPerSecondPerKmh);
        if (rock != null)
        {
            step = rock.LimitStep(step, MathF.Sign(motion.Speed), out var isBlocked) + rock.GetSlide();
            if (isBlocked) motion.Speed = 0;
        }
        robot.Position += step + GetStepToGround();
    }

    /// <summary>Calculates how far the robot rises or sinks in this step.</summary>
    public Vector3 GetStepToGround()
    {
        var (height, isOnOneCorner) = sensor.MeasureHeight();
        motion.IsOnOneCorner = isOnOneCorner;
        return suspension.GetStepToGround(height);
    }

    /// <returns>The normal of the ground with which the robot should lean, or null if it is unknown.</returns>
    public Vector3? MeasureNormal()
    {
        var normal = suspension.SmoothNormal(sensor.MeasureNormal());
        return motion.IsOnOneCorner ? Vector3.UnitY : normal;
    }

    /// <summary>Leans the robot a little further towards the ground's normal, if it is known.</summary>
    public void Lean(Vector3? groundNormal) => suspension.Tilt(robot, groundNormal);
}
