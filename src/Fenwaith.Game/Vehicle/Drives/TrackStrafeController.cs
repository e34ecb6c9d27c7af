namespace Fenwaith.Game;

/// <summary>
/// Base class for ground robots. They drive, climb slopes up to a limit, lean with the ground, and turn sideways in order to strafe.
/// Subclasses decide how to measure the ground and which parts to animate.
/// </summary>
public abstract partial class TrackStrafeController : RobotParameters
{
    private const float RecoilImpulse = 1000, StrafeAccelerationFactor = 4;

    /// <summary>Slope in degrees at which full throttle no longer moves the robot uphill.</summary>
    public float climbing { get; set; } = 45;
    public RobotBase? robotBase { get; set; }

    /// <summary>Adapts the robot's height and tilt to the ground.</summary>
    public RobotSuspension Suspension { get; } = new();
    public override Strafing Strafing { get; } = new();

    protected RobotGround Ground => field ??= new(Node, robotBase, Hull.Physics);

    /// <summary>Speed in km/h at which the robot keeps walking while it turns sideways. 0 if it stands still.</summary>
    protected virtual float SpeedWhileTurning => 0;

    public override void OnTouched(in Contact contact) => HandleCollision(contact, RecoilImpulse);

    public override void UpdateWheels(float accel, float steer)
    {
        if (IsBattleOver) (accel, steer) = (0, 0);
        if (!HasAnalogStick && steer == 0) steer = HullFollowing.Direction;
        var throttle = HasAnalogStick ? accel : MathF.Sign(accel);
        if (steer != 0 || throttle != 0) Strafing.End();
        else if (Strafing.IsMoving) return;

        if (throttle > 0) Engines.SetDust(isEmitting: true);
        Engines.Animate(throttle, steer);
        throttle = ReduceThrottleOnSlope(throttle);
        var normal = UpdateWheelsPositionRotation(steer, throttle);
        if (HasAnalogStick) DriveWithStick(new(throttle, steer));
        else Drive(throttle, steer);
        Suspension.Tilt(Node, normal);
    }

    public override void StopStrafing()
    {
        base.StopStrafing();
        Strafing.HeldDirection = StrafeDirection.None;
    }

    public override void StopAsap()
    {
        base.StopAsap();
        Speed = 0;
        // lowers the wreck to the ground, because it could otherwise hang in the air
        var dropHeight = Math.Min(Ground.GetHeightAtCorners(RobotGround.GroundLayers, out _), 0);
        Node.Position += new Vector3(0, dropHeight, 0);
    }

    /// <summary>
    /// Called when the player releases the strafe key or button. The speed of a robot that isn't strafing doesn't change.
    /// </summary>
    public void ReleaseStrafe()
    {
        if (Strafing.IsActive) StopStrafing();
        Strafing.HeldDirection = StrafeDirection.None;
    }

    /// <summary>Measures the ground and animates the drive.</summary>
    /// <param name="steer">Turning speed as a fraction of the full speed, positive to the right.</param>
    /// <returns>The normal of the ground below the robot.</returns>
    public virtual Vector3 UpdateWheelsPositionRotation(float steer, float accel) => Vector3.UnitY;

    /// <summary>Calculates the vertical movement of this step, which keeps the robot on the ground.</summary>
    public virtual Vector3 GetDynamicHeight() => default;

    /// <summary>Strafes according to the player's keys or buttons. Throttle and steering take precedence.</summary>
    protected void UpdateStrafing(JoyManager controls)
    {
        if (IsBattleOver)
        {
            if (Strafing.HeldDirection != StrafeDirection.None) StopStrafing(); // counts as releasing the strafe key
        }
        else if (AppManager.UseKeyboardAndMouse) ReadStrafeKeys();
        if (controls.Steer != 0 || controls.Accel != 0) Strafing.End();
        else if (Strafing.HeldDirection != StrafeDirection.None) Strafe(Strafing.HeldDirection);
    }

    protected void Move(float kmh)
    {
        var step = Node.Forward * (Clock.Delta * kmh * MetresPerSecondPerKmh);
        step = Ground.AvoidSteepRock(step, MathF.Sign(Speed), out var isBlocked);
        if (isBlocked) Speed = 0;
        Node.Position += step + GetDynamicHeight();
    }

    /// <summary>Reduces full throttle on an uphill slope. Downhill, the throttle stays unchanged.</summary>
    protected float ReduceThrottleOnSlope(float throttle)
    {
        if (MathF.Abs(throttle) != 1) return throttle;
        var slope = Rotations.DegreesBetween(Node.Forward * throttle, -Vector3.UnitY) - 90;
        return throttle * Math.Clamp(1 - slope / climbing, 0, 1);
    }

    /// <summary>Strafes for one step. The robot turns sideways first. If it already faces the other side, it reverses.</summary>
    /// <param name="side">Direction in which to strafe: 1 for right, -1 for left.</param>
    protected virtual void StrafeTo(int side)
    {
        var steer = 0f;
        if (Strafing.HasTurned)
        {
            Speed = GetStrafeSpeed(strafeSpeed * side * Strafing.DirectionToRight);
            Move(Speed);
        }
        else
        {
            Speed = GetStrafeSpeed(SpeedWhileTurning);
            if (Speed != 0) Move(Speed);
            var yawChange = side * strafeSpeedAngle * Clock.Delta;
            TurnRobot(yawChange);
            Strafing.AddTurn(yawChange);
            steer = side * strafeSpeedAngle / Math.Max(VehicleRotationSpeed, 1);
        }
        Suspension.Tilt(Node, UpdateWheelsPositionRotation(steer, accel: 0));
    }

    private void Strafe(StrafeDirection direction)
    {
        if (Vehicle is not { isMine: true }) return;
        Strafing.Begin();
        StrafeTo((int)direction);
    }

    /// <summary>
    /// Reads the strafe keys. If both are down, the one that was pressed last counts. Once it is released, the other one counts again.
    /// </summary>
    private void ReadStrafeKeys()
    {
        var (isLeft, isRight) = (Controls.IsDown(Key.Q), Controls.IsDown(Key.E));
        if (Controls.WentDown(Key.Q) || (isLeft && !isRight)) Strafing.HeldDirection = StrafeDirection.Left;
        if (Controls.WentDown(Key.E) || (isRight && !isLeft)) Strafing.HeldDirection = StrafeDirection.Right;
        if (!isLeft && !isRight && Strafing.HeldDirection != StrafeDirection.None) ReleaseStrafe();
    }

    private void Drive(float throttle, float steer)
    {
        if (throttle == 0) SlowDown(DeccelerationSpeed);
        else Speed = Math.Clamp(Speed + throttle * AccelerationSpeed * Clock.Delta, -MaxReverseSpeed, MaxSpeed);
        Move(Speed);
        TurnRobot(steer * VehicleRotationSpeed * Clock.Delta);
    }

    /// <summary>Drives where an analog stick points. The robot turns round instead of driving backwards.</summary>
    private void DriveWithStick(AnalogStick stick)
    {
        if (stick.IsCentred) SlowDown(DeccelerationSpeed / 2);
        else Speed = Math.Clamp(Speed + AccelerationSpeed * Clock.Delta * stick.Deflection, MinSpeed, MaxSpeed);
        Move(Speed);
        TurnTowards(stick, VehicleRotationSpeed);
    }

    /// <summary>
    /// Calculates the speed for this step of a strafe. The speed builds up from 0 again after each collision, so that walls stop the robot.
    /// </summary>
    private float GetStrafeSpeed(float targetSpeed)
    {
        var maxChange = StrafeAccelerationFactor * AccelerationSpeed * Clock.Delta;
        return Speed + Math.Clamp(targetSpeed - Speed, -maxChange, maxChange);
    }
}
