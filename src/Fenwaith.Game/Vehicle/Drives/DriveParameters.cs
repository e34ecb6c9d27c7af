namespace Fenwaith.Game;

/// <summary>
/// The drive of robots on wheels or tracks. It moves the robot as a whole, and turns the wheels as fast as the ground passes below them.
/// </summary>
public partial class DriveParameters : TrackStrafeController
{
    private const float SecondsPerMinute = 60;

    private RunningGear _gear = null!; // created with the component
    private RollingMotion _rollingMotion; // the movement that wheels and tracks show, and that other clients receive

    public IReadOnlyList<CarAxle> Axles { get; set; } = [];
    public Node? LeftTrack { get; set; }
    public Node? RightTrack { get; set; }

    /// <summary>How far the track's texture scrolls in a minute for each km/h, in texture lengths.</summary>
    public float TrackTextureSpeed { get; set; } = 1;

    public override DriveAnimation Animation => _rollingMotion.ToAnimation();

    public override void OnCreated()
    {
        base.OnCreated();
        _gear = new(Node, Axles, LeftTrack, RightTrack);
    }

    /// <summary>Drives the player's own robot. The AI drives bots in physics steps, in which their wheels would turn jerkily.</summary>
    public override void OnFrame()
    {
        if (IsBot && IsAnimatedEachFrame) TurnWheels(_rollingMotion, Clock.Delta);
        if (ActiveControls is not { } controls) return;
        UpdateStrafing(controls);
        ReadInput(controls, isMirroredInReverse: true);
        Drive(Input);
    }

    public override void Drive(DriveInput input)
    {
        var (throttle, steering) = IsBattleOver ? default : input; // with an analog stick, this is its position
        if (!HasAnalogStick)
        {
            throttle = MathF.Sign(throttle);
            if (steering == 0) steering = HullFollowing.Direction; // the hull turns after the turret
        }
        if (steering != 0 || throttle != 0) Strafing.End();
        else if (Strafing.IsMoving) return; // the strafe has already moved the robot

        if (throttle > 0) Engines.SetDust(isEmitting: true);
        Engines.Animate(throttle, steering);
        throttle = ReduceThrottleOnSlope(throttle);

        var groundNormal = Footing.MeasureNormal(); // also puts wheels on the ground
        ShowMovement(steering); // up to now, before the robot moves on

        if (HasAnalogStick) DriveWithStick(new AnalogStick(throttle, steering));
        else DriveWithKeys(throttle, steering);
        Footing.Lean(groundNormal);
    }

    public override void AnimateRemoteVehicle(DriveAnimation received)
    {
        _rollingMotion = new(Animation.MoveTowards(received));
        Animate(Animation, Clock.Delta);
    }

    public override void Animate(DriveAnimation animation, float seconds)
    {
        var motion = new RollingMotion(animation);
        var isRemote = Vehicle is { IsLocal: false };
        if (isRemote)
        {
            Motion.Speed = motion.Kmh;
            _gear.PlaceOnGround(Ground.Probe);
        }
        TurnWheels(motion, seconds);
    }

    protected override IGroundSensor CreateGroundSensor() => new WheelSensor(Ground, _gear);

    protected override void AnimateStrafe(float steering) => ShowMovement(steering);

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

    /// <summary>Shows the robot's current speed, and its turning speed as a fraction of the full speed.</summary>
    private void ShowMovement(float steering)
    {
        _rollingMotion = new(Speed, steering);
        if (!IsBot) TurnWheels(_rollingMotion, Clock.Delta);
    }

    private void TurnWheels(RollingMotion motion, float seconds)
    {
        Engines.SetDust(motion.IsVisible);
        _gear.RollWheels(motion.Kmh, turnSpeed: motion.Steering * TurnSpeed, seconds);
        var (leftKmh, rightKmh) = motion.GetTrackSpeeds(MaxSpeed);
        _gear.RunTracks(GetTextureLengths(leftKmh), GetTextureLengths(rightKmh));

        float GetTextureLengths(float kmh) => seconds * kmh * TrackTextureSpeed / SecondsPerMinute;
    }
}
