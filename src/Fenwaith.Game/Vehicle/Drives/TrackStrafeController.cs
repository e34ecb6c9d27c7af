namespace Fenwaith.Game;

/// <summary>
/// Base of the drives of robots on wheels, on a ball or on legs. It keeps the robot on the ground, and lets the player strafe. Subclasses
/// drive forwards and backwards, measure the ground below what carries the robot, and animate that.
/// </summary>
public abstract partial class TrackStrafeController : RobotParameters
{
    private const float RecoilImpulse = 1000;

    /// <summary>Slope in degrees at which full throttle no longer moves the robot uphill.</summary>
    public float MaxSlope { get; set; } = 45;

    /// <summary>The robot's corners. They must be set before the robot first moves.</summary>
    public RobotBase? Corners { get; set; }
    public RobotSuspension Suspension { get; } = new();
    public override Strafing Strafing { get; } = new();

    protected RobotFooting Footing =>
        field ??= new(Node, Motion, Suspension, CreateGroundSensor(), SteepRock.Create(Node, Corners, Ground.Probe));
    protected RobotGround Ground => field ??= new(Node, Corners, new GroundProbe(Motion.Body));

    /// <summary>Called when the player releases the strafe key or button. Only a robot that is strafing stops.</summary>
    public void ReleaseStrafe()
    {
        if (Strafing.IsActive) Halt();
        else Strafing.HeldDirection = StrafeDirection.None;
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

    protected abstract IGroundSensor CreateGroundSensor();

    /// <summary>Animates what carries the robot while it strafes.</summary>
    /// <param name="steering">Turning speed as a fraction of the full speed, positive to the right.</param>
    protected abstract void AnimateStrafe(float steering);

    /// <summary>Strafes according to the player's keys or buttons. Throttle and steering take precedence.</summary>
    protected void UpdateStrafing(DrivingInput controls)
    {
        if (IsBattleOver)
        {
            if (Strafing.IsHeld) Halt(); // counts as releasing the strafe key
        }
        else if (!SystemUtils.IsMobilePlatform) ReadStrafeKeys(); // touch screens have buttons instead

        if (controls.Steering != 0 || controls.Throttle != 0) Strafing.End();
        else if (Strafing.IsHeld) Strafe(Strafing.HeldDirection);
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

    /// <summary>Turns the robot to where the stick points. While the stick is centred, the robot keeps its heading.</summary>
    protected void TurnWithStick(AnalogStick stick, float turnSpeed)
    {
        if (!stick.IsCentred) Motion.TurnTowards(stick.GetHeading(CameraRotation), turnSpeed);
    }

    private void ReadStrafeKeys()
    {
        var direction = Strafing.ReadKeys();
        if (direction != StrafeDirection.None) Strafing.HeldDirection = direction;
        else if (Strafing.IsHeld) ReleaseStrafe();
    }

    /// <summary>Strafes for one step, if this is the player's own robot.</summary>
    private void Strafe(StrafeDirection direction)
    {
        if (Vehicle is not { IsMine: true }) return;
        Strafing.Begin();
        StrafeTo((int)direction);
    }

    /// <summary>Strafes for one step: to the right (1) or to the left (-1).</summary>
    private void StrafeTo(int side)
    {
        var turnSpeed = Strafing.Move(Motion, Footing, side, Acceleration);
        Footing.Lean(Footing.MeasureNormal());
        AnimateStrafe(steering: turnSpeed / Math.Max(TurnSpeed, 1));
    }
}
