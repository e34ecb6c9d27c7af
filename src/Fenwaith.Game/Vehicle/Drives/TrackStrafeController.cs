namespace Fenwaith.Game;

/// <summary>
/// Base class for ground robots. They drive, climb slopes up to a limit, lean with the ground, and turn sideways in order to strafe.
/// Subclasses decide how to measure the ground and which parts to animate.
/// </summary>
public abstract partial class TrackStrafeController : RobotParameters
{
    private const float FullStrafeAngle = 90, RecoilImpulse = 1000, StrafeAccelerationFactor = 4;

    private RobotGround? _ground;

    /// <summary>Slope in degrees at which full throttle no longer moves the robot uphill.</summary>
    public float climbing { get; set; } = 45;
    public RobotBase? robotBase { get; set; }

    /// <summary>Adapts the robot's height and tilt to the ground.</summary>
    public RobotSuspension Suspension { get; } = new();

    /// <summary>Degrees that the body has turned for the current strafe, positive to the right.</summary>
    protected float actualStrafe { get; set; }

    protected RobotGround Ground => _ground ??= new(Node, robotBase, rigidbody);

    /// <summary>Speed in km/h at which the robot keeps walking while it turns sideways. 0 if it stands still.</summary>
    protected virtual float SpeedWhileTurning => 0;

    public override void OnTouched(in Contact contact) => HandleCollision(contact, RecoilImpulse);

    public override void UpdateWheels(float accel, float steer)
    {
        if (IsBattleOver) (accel, steer) = (0, 0);
        var isDigital = JoyType == JoyTypeEnum.Digital;
        if (isDigital && steer == 0) steer = HullFollowing.Direction;
        var throttle = isDigital ? MathF.Sign(accel) : accel;
        if (steer != 0 || throttle != 0) EndStrafe();
        else if (IsStrafe && StrafeInput != StrafeDirection.None) return;

        if (throttle > 0) Engines.SetDust(isEmitting: true);
        Engines.Animate(throttle, steer);
        throttle = ReduceThrottleOnSlope(throttle);
        var normal = UpdateWheelsPositionRotation(steer, throttle);
        if (isDigital) Drive(throttle, steer);
        else DriveWithStick(throttle, steer);
        UpdateNormal(normal);
    }

    public override void StopAsap()
    {
        base.StopAsap();
        speed = 0;
        // lowers the wreck to the ground, because it could otherwise hang in the air
        var dropHeight = Math.Min(Ground.GetHeightAtCorners(RobotGround.GroundLayers, out _), 0);
        Node.Position += new Vector3(0, dropHeight, 0);
    }

    /// <summary>Measures the ground and animates the drive.</summary>
    /// <param name="steer">Turning speed as a fraction of the full speed, positive to the right.</param>
    /// <returns>The normal of the ground below the robot.</returns>
    public virtual Vector3 UpdateWheelsPositionRotation(float steer, float accel) => Vector3.UnitY;

    /// <summary>Calculates the vertical movement of this step, which keeps the robot on the ground.</summary>
    public virtual Vector3 GetDynamicHeight() => default;

    /// <summary>Tilts the robot a little further towards the ground's normal.</summary>
    public void UpdateNormal(Vector3 averageNormal) => Suspension.Tilt(Node, averageNormal);

    /// <summary>Strafes according to the player's keys or buttons. Throttle and steering take precedence.</summary>
    protected void UpdateStrafing(JoyManager input)
    {
        if (IsBattleOver)
        {
            if (StrafeInput != StrafeDirection.None) StopStrafing(); // the end of the battle counts as releasing the strafe key
        }
        else if (AppManager.UseKeyboardAndMouse) ReadStrafeKeys();
        if (input.Steer != 0 || input.Accel != 0) EndStrafe();
        else if (StrafeInput != StrafeDirection.None) StartStrafe(StrafeInput);
    }

    protected void EndStrafe()
    {
        IsStrafe = false;
        actualStrafe = 0;
    }

    protected void Move(float kmh)
    {
        var step = Node.Forward * (Clock.Delta * kmh * MetresPerSecondPerKmh);
        step = Ground.AvoidSteepRock(step, MathF.Sign(speed), out var isBlocked);
        if (isBlocked) speed = 0;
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
    protected virtual void Strafe(int side)
    {
        if (MathF.Abs(actualStrafe) < FullStrafeAngle)
        {
            speed = GetStrafeSpeed(SpeedWhileTurning);
            if (speed != 0) Move(speed);
            var yawChange = side * strafeSpeedAngle * Clock.Delta;
            TurnRobot(yawChange);
            actualStrafe += yawChange;
            UpdateNormal(UpdateWheelsPositionRotation(side * strafeSpeedAngle / Math.Max(VehicleRotationSpeed, 1), 0));
            return;
        }
        speed = GetStrafeSpeed(strafeSpeed * side * MathF.Sign(actualStrafe));
        Move(speed);
        UpdateNormal(UpdateWheelsPositionRotation(0, 0));
    }

    private void StartStrafe(StrafeDirection direction)
    {
        if (tankController is not { isMine: true }) return;
        IsStrafe = true;
        Strafe((int)direction);
    }

    /// <summary>
    /// Reads the strafe keys. If both are down, the one that was pressed last counts. Once it is released, the other one counts again.
    /// </summary>
    private void ReadStrafeKeys()
    {
        var (isLeft, isRight) = (Controls.IsDown(Key.Q), Controls.IsDown(Key.E));
        if (Controls.WentDown(Key.Q) || (isLeft && !isRight)) StrafeInput = StrafeDirection.Left;
        if (Controls.WentDown(Key.E) || (isRight && !isLeft)) StrafeInput = StrafeDirection.Right;
        if (isLeft || isRight || StrafeInput == StrafeDirection.None) return;
        if (IsStrafe) StopStrafing();
        StrafeInput = StrafeDirection.None;
    }

    private void Drive(float throttle, float steer)
    {
        if (throttle == 0) SlowDown(DeccelerationSpeed);
        else speed = Math.Clamp(speed + throttle * AccelerationSpeed * Clock.Delta, -maxReverseSpeed, MaxSpeed);
        Move(speed);
        TurnRobot(steer * VehicleRotationSpeed * Clock.Delta);
    }

    /// <summary>Drives where an analog stick points. The robot turns round instead of driving backwards.</summary>
    private void DriveWithStick(float throttle, float steer)
    {
        var stickDeflection = MathF.Abs(throttle) + MathF.Abs(steer);
        if (stickDeflection == 0) SlowDown(DeccelerationSpeed / 2);
        else speed = Math.Clamp(speed + AccelerationSpeed * Clock.Delta * Math.Min(stickDeflection, 1), 0, MaxSpeed);
        Move(speed);
        if (steer != 0 || throttle != 0) TurnTowards(GetStickHeading(steer, throttle), VehicleRotationSpeed);
    }

    /// <summary>
    /// Calculates the speed for this step of a strafe. The speed builds up from 0 again after each collision, so that walls stop the robot.
    /// </summary>
    private float GetStrafeSpeed(float targetSpeed)
    {
        var maxChange = StrafeAccelerationFactor * AccelerationSpeed * Clock.Delta;
        return speed + Math.Clamp(targetSpeed - speed, -maxChange, maxChange);
    }
}
