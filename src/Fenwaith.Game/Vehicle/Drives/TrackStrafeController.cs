namespace Fenwaith.Game;

/// <summary>
/// Base of the drives of robots on wheels, on a ball or on legs. A robot can strafe: it turns sideways first, and then drives. Its
/// <see cref="RobotFooting"/> keeps it on the ground. Subclasses measure the ground below what carries the robot, and animate that.
/// </summary>
public abstract partial class TrackStrafeController : RobotParameters
{
    private const float RecoilImpulse = 1000, StrafeAccelerationFactor = 4;

    /// <summary>Slope in degrees at which full throttle no longer moves the robot uphill.</summary>
    public float MaxSlope { get; set; } = 45;

    public float StrafeSpeed { get; set; } = 45; // in km/h

    /// <summary>How fast the robot turns sideways before it strafes, in degrees per second.</summary>
    public float StrafeTurnSpeed { get; set; } = 30;

    /// <summary>The robot's corners. They must be set before the robot first moves.</summary>
    public RobotBase? Corners { get; set; }
    public RobotSuspension Suspension { get; } = new();
    public override Strafing Strafing { get; } = new();

    protected RobotFooting Footing =>
        field ??= new(Node, Motion, Suspension, CreateGroundSensor(), SteepRock.Create(Node, Corners, Ground));
    protected RobotGround Ground => field ??= new(Node, Corners, Motion.Body);

    /// <summary>Speed at which the robot keeps walking while it turns sideways, in km/h. 0 if it stands still.</summary>
    protected virtual float SpeedWhileTurning => 0;

    protected abstract IGroundSensor CreateGroundSensor();

    /// <summary>Animates wheels and tracks at the robot's current speed.</summary>
    /// <param name="steering">Turning speed as a fraction of the full speed, positive to the right.</param>
    protected virtual void ShowMovement(float steering) { }

    public override void Drive(DriveInput input)
    {
        var (throttle, steering) = IsBattleOver ? default : input; // with an analog stick, this is its position
        if (!HasAnalogStick)
        {
            throttle = MathF.Sign(throttle);
            if (steering == 0) steering = HullFollowing.Direction; // the hull turns after the turret
        }
        if (steering != 0 || throttle != 0) Strafing.End();
        else if (Strafing.IsMoving) return; // StrafeTo has already moved the robot

        if (throttle > 0) Engines.SetDust(isEmitting: true);
        Engines.Animate(throttle, steering);
        throttle = ReduceThrottleOnSlope(throttle);
        var groundNormal = Footing.MeasureNormal(); // also puts wheels on the ground
        ShowMovement(steering); // up to now, before the robot moves on
        if (HasAnalogStick) DriveWithStick(new AnalogStick(throttle, steering));
        else DriveWithKeys(throttle, steering);
        Footing.Lean(groundNormal);
    }

    /// <summary>Reduces full throttle on an uphill slope. Downhill, the throttle stays unchanged.</summary>
    protected float ReduceThrottleOnSlope(float throttle)
    {
        var isFullThrottle = MathF.Abs(throttle) == 1; // only an analog stick gives less
        if (!isFullThrottle) return throttle;
        var drivingDirection = Node.Forward * throttle;
        var slope = Rotations.DegreesBetween(drivingDirection, -Vector3.UnitY) - 90; // in degrees, positive uphill
        return throttle * Math.Clamp(1 - slope / MaxSlope, 0, 1);
    }

    private void DriveWithKeys(float throttle, float steering)
    {
        if (throttle == 0) Motion.SlowDown(Deceleration);
        else Motion.ChangeSpeed(throttle * Acceleration * Clock.Delta, -MaxReverseSpeed, MaxSpeed);
        Footing.Move();
        Motion.Turn(steering * TurnSpeed * Clock.Delta);
    }

    /// <summary>Drives where an analog stick points. The robot turns round instead of driving backwards.</summary>
    private void DriveWithStick(AnalogStick stick)
    {
        if (stick.IsCentred) Motion.SlowDown(Deceleration / 2);
        else Motion.ChangeSpeed(Acceleration * Clock.Delta * stick.Deflection, MinSpeed, MaxSpeed);
        Footing.Move();
        TurnWithStick(stick, TurnSpeed);
    }

    /// <summary>Turns the robot to where the stick points. While the stick is centred, the robot keeps its heading.</summary>
    protected void TurnWithStick(AnalogStick stick, float turnSpeed)
    {
        if (!stick.IsCentred) Motion.TurnTowards(stick.GetHeading(CameraRotation), turnSpeed);
    }

    /// <summary>Strafes according to the player's keys or buttons. Throttle and steering take precedence.</summary>
    protected void UpdateStrafing(DrivingInput controls)
    {
        var isStrafeHeld = Strafing.HeldDirection != StrafeDirection.None;
        if (IsBattleOver && isStrafeHeld) Halt(); // counts as releasing the strafe key
        else if (!IsBattleOver && !SystemUtils.IsMobilePlatform) ReadStrafeKeys();
        if (controls.Steering != 0 || controls.Throttle != 0) Strafing.End();
        else if (Strafing.HeldDirection != StrafeDirection.None) Strafe(Strafing.HeldDirection);
    }

    private void ReadStrafeKeys()
    {
        var direction = Strafing.ReadKeys();
        if (direction != StrafeDirection.None) Strafing.HeldDirection = direction;
        else if (Strafing.HeldDirection != StrafeDirection.None) ReleaseStrafe();
    }

    /// <summary>Called when the player releases the strafe key or button. Only a robot that is strafing stops.</summary>
    public void ReleaseStrafe()
    {
        if (Strafing.IsActive) Halt();
        else Strafing.HeldDirection = StrafeDirection.None;
    }

    /// <summary>Strafes for one step, if this is the player's own robot.</summary>
    private void Strafe(StrafeDirection direction)
    {
        if (Vehicle is not { IsMine: true }) return;
        Strafing.Begin();
        StrafeTo((int)direction);
    }

    /// <summary>Strafes for one step. The robot turns sideways first. If it already faces the other side, it reverses.</summary>
    /// <param name="side">Direction in which to strafe: 1 for right, -1 for left.</param>
    protected virtual void StrafeTo(int side)
    {
        var steering = 0f;
        if (Strafing.HasTurned)
        {
            ApproachSpeed(StrafeSpeed * side * Strafing.DirectionToRight);
            Footing.Move();
        }
        else
        {
            ApproachSpeed(SpeedWhileTurning);
            if (Speed != 0) Footing.Move();
            TurnSideways(degrees: side * StrafeTurnSpeed * Clock.Delta);
            steering = side * StrafeTurnSpeed / Math.Max(TurnSpeed, 1);
        }
        var groundNormal = Footing.MeasureNormal();
        ShowMovement(steering);
        Footing.Lean(groundNormal);
    }

    /// <summary>The speed of a strafe builds up from 0 again after each collision, so that walls stop the robot.</summary>
    private void ApproachSpeed(float targetSpeed)
    {
        var maxChange = StrafeAccelerationFactor * Acceleration * Clock.Delta;
        Motion.Speed += Math.Clamp(targetSpeed - Speed, -maxChange, maxChange);
    }

    private void TurnSideways(float degrees)
    {
        Motion.Turn(degrees);
        Strafing.AddTurn(degrees);
    }

    public override void OnTouched(in Contact contact) => HandleCollision(contact, RecoilImpulse);

    public override void Halt()
    {
        base.Halt();
        Strafing.HeldDirection = StrafeDirection.None;
    }

    public override void ShutDown()
    {
        base.ShutDown();
        Motion.Speed = 0;
        // lowers the wreck to the ground, because it could otherwise hang in the air
        var dropHeight = Math.Min(Ground.GetHeightAtCorners(RobotGround.GroundLayers).Metres, 0);
        Node.Position += new Vector3(0, dropHeight, 0);
    }
}
