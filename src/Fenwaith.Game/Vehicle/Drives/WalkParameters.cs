namespace Fenwaith.Game;

/// <summary>
/// The drive of robots with legs. A robot takes a last step before it stops. It can't turn on the spot, only while walking.
/// </summary>
public sealed class WalkParameters : TrackStrafeController
{
    public const int WALK_FORWARD = 1, WALK_BACKWARD = -1, WALK_IDLE = 0;
    public const string ANIMATOR_WALKING_PROPERTY = "walking";

    private const float animationSpeedMin = 0.5f, MinEdgeDepth = 1;

    /// <summary>The animation that other clients show.</summary>
    private WalkingMotion _sentMotion;

    public Gait Gait { get; } = new();

    /// <summary>Speed of the walking animation, in cycles per second for each km/h. One cycle is two steps.</summary>
    public float FootSlideCompensation { get; set; } = 0.05f;

    // Shortcuts to the gait
    public Animator animator { get => Gait.Animator; set => Gait.Animator = value; }
    public float FirstStepSpeed { get => Gait.FirstStepSpeed; set => Gait.FirstStepSpeed = value; }

    public override DriveAnimation Animation => _sentMotion.ToAnimation();
    protected override float SpeedWhileTurning => strafeSpeed;

    public override void OnStarted()
    {
        if (Node.Get<VehicleController>() == null) Log.Error("Missing VehicleController");
    }

    public override void OnFrame()
    {
        if (ActiveControls is not { } controls) return;
        UpdateStrafing(controls);
        ReadInput(controls);
        UpdateWheels(Input.Throttle, Input.Steering);
    }

    public override void UpdateWheels(float accel, float steer)
    {
        if (Strafing.IsMoving) return;
        if (IsBattleOver) (accel, steer) = (0, 0);
        var normal = UpdateWheelsPositionRotation(steer, accel);
        if (HasAnalogStick) WalkWithStick(accel, steer);
        else Walk(MathF.Sign(accel), steer);
        Suspension.Tilt(Node, normal);
    }

    public override Vector3 UpdateWheelsPositionRotation(float steer, float accel) =>
        Suspension.SmoothNormal(Ground.GetNormal(-Vector3.UnitY, RobotGround.GroundLayers, RobotGround.SolidLayers, MinEdgeDepth));

    public override Vector3 GetDynamicHeight() => Suspension.GetStepToGround(Ground.GetHeightAtCorners(RobotGround.SolidLayers, out _));

    public override void AnimateRemoteVehicle(DriveAnimation received)
    {
        _sentMotion = new(received);
        UpdateWheelsVisualOnlyNet(_sentMotion.CyclesPerSecond, _sentMotion.Direction);
    }

    /// <summary>Animates a robot that is simulated on another machine.</summary>
    public void UpdateWheelsVisualOnlyNet(float animationSpeed, int animationState)
    {
        if (animationState is WALK_FORWARD or WALK_BACKWARD) Speed = animationState * animationSpeed / FootSlideCompensation;
        Gait.Direction = animationState;
        animator.Speed = Math.Max(animationSpeed, animationSpeedMin);
    }

    public void SetAnimationSpeed(float robotSpeed) => animator.Speed = MathF.Abs(robotSpeed) * FootSlideCompensation;

    public override void StopStrafing()
    {
        base.StopStrafing();
        UpdateGait(throttle: 0);
    }

    protected override void StrafeTo(int side)
    {
        base.StrafeTo(side);
        var direction = MathF.Sign(Speed);
        TakeStep(HasAnalogStick ? Math.Abs(direction) : direction);
    }

    /// <summary>Walks with digital input: full throttle, no throttle or full reverse.</summary>
    private void Walk(float throttle, float steer)
    {
        if (throttle == 0 && steer != 0)
        {
            Speed = MaxSpeed / 2; // has to walk in order to turn
            throttle = 1;
        }
        TakeDrivenStep(ReduceThrottleOnSlope(throttle));
        if (Speed < 0) steer = -steer;
        Move(Speed);
        TurnRobot(steer * TurnRate * Clock.Delta);
    }

    /// <summary>Walks where an analog stick points. The robot turns round instead of walking backwards.</summary>
    private void WalkWithStick(float accel, float steer)
    {
        var stick = new AnalogStick(ReduceThrottleOnSlope(accel), steer);
        TakeDrivenStep(stick.Deflection);
        if (Speed < 0) stick = stick with { Steering = -steer }; // still takes the last step of a strafe backwards
        Move(Speed);
        TurnTowards(stick, TurnRate);
    }

    private void TakeDrivenStep(float throttle)
    {
        if (throttle == 0 && !Gait.IsInStep) SlowDown(DeccelerationSpeed);
        TakeStep(throttle);
    }

    private void TakeStep(float throttle)
    {
        _sentMotion = new(animator.Speed, Gait.Direction);
        UpdateGait(throttle);
    }

    private void UpdateGait(float throttle)
    {
        var newSpeed = Gait.Update(Speed, throttle, AccelerationSpeed, MinSpeed, MaxSpeed);
        SetAnimationSpeed(newSpeed);
        if (Vehicle is { IsLocal: true } && !Strafing.IsMoving) Speed = newSpeed; // strafing has a speed of its own
    }
}
