namespace Fenwaith.Game;

/// <summary>The side to which the player lets a robot strafe.</summary>
public enum StrafeDirection { None = 0, Left = -1, Right = 1 }

/// <summary>The sideways movement of a robot: it first turns to the side, and then drives or walks.</summary>
public sealed class Strafing
{
    private const float FullTurnDegrees = 90;
    private const float AccelerationFactor = 4; // a strafe builds up speed faster than other movements

    private float _turnedDegrees; // how far the robot has turned, positive to the right

    public float Speed { get; set; } = 45; // in km/h
    public float TurnSpeed { get; set; } = 30; // in degrees per second, before the robot moves sideways

    /// <summary>If not, the robot already moves at full speed while it turns to the side.</summary>
    public bool CanTurnOnSpot { get; set; } = true;

    public StrafeDirection HeldDirection { get; set; } // the strafe key or button that the player holds
    public bool IsHeld => HeldDirection != StrafeDirection.None;

    /// <summary>Whether the last movement was a strafe. Throttle and steering end it, even if the player still holds the key.</summary>
    public bool IsActive { get; private set; }

    /// <summary>Whether the robot is moving sideways, so that throttle and steering have no effect.</summary>
    public bool IsMoving => IsActive && IsHeld;

    /// <summary>Returns the direction of the strafe keys. If both are down, the one that was pressed last counts.</summary>
    public StrafeDirection ReadKeys()
    {
        var (isLeft, isRight) = (Controls.IsDown(Key.Q), Controls.IsDown(Key.E));
        if (!isLeft && !isRight) return StrafeDirection.None;
        if (!isLeft || Controls.WentDown(Key.E)) return StrafeDirection.Right;
        if (!isRight || Controls.WentDown(Key.Q)) return StrafeDirection.Left;
        return HeldDirection;
    }

    public void Begin() => IsActive = true;

    public void End()
    {
        IsActive = false;
        _turnedDegrees = 0;
    }

    /// <summary>
    /// Turns a robot to the side for one step or, once it has turned, moves it there. If the robot already faces the
    /// other side, it reverses instead of turning again.
    /// </summary>
    /// <param name="side">Where the robot should get: 1 is right, -1 is left.</param>
    /// <param name="acceleration">The robot's usual acceleration, in km/h per second.</param>
    /// <returns>How fast the robot turns, in degrees per second, positive to the right.</returns>
    public float Move(RobotMotion motion, RobotFooting footing, int side, float acceleration)
    {
        var strafeAcceleration = AccelerationFactor * acceleration;
        var hasTurned = MathF.Abs(_turnedDegrees) >= FullTurnDegrees;
        if (hasTurned)
        {
            var directionToRight = MathF.Sign(_turnedDegrees); // -1 if the robot has to reverse to get to the right
            // The speed builds up from 0 again after each collision, so that walls stop the robot.
            motion.ApproachSpeed(Speed * side * directionToRight, strafeAcceleration);
            footing.Move();
            return 0;
        }

        motion.ApproachSpeed(CanTurnOnSpot ? 0 : Speed, strafeAcceleration);
        if (motion.Speed != 0) footing.Move();

        var turnSpeed = side * TurnSpeed;
        var degrees = turnSpeed * Clock.Delta;
        motion.Turn(degrees);
        _turnedDegrees += degrees;
        return turnSpeed;
    }
}
