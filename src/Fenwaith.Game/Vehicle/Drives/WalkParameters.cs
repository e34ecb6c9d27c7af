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
        if (!HasAnalogStick)
        {
            accel = MathF.Sign(accel);
            if (steer != 0 && accel == 0)
            {
                Speed = MaxSpeed / 2;
                accel = 1;
            }
        }
        accel = ReduceThrottleOnSlope(accel);
        var throttle = HasAnalogStick ? Math.Min(MathF.Abs(accel) + MathF.Abs(steer), 1) : accel;
        if (throttle == 0 && !Gait.IsInStep) SlowDown(DeccelerationSpeed);
        TakeStep(throttle);

        var normal = UpdateWheelsPositionRotation(steer, accel);
        if (Speed < 0) steer = -steer;
        Move(Speed);
        if (!HasAnalogStick) TurnRobot(steer * TurnRate * Clock.Delta);
        else if (steer != 0 || accel != 0) TurnTowards(GetStickHeading(steer, accel), TurnRate);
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
        TakeStep(MathF.Sign(Speed));
    }

    private void TakeStep(float throttle)
    {
        _sentMotion = new(animator.Speed, Gait.Direction);
        UpdateGait(throttle);
    }

    private void UpdateGait(float throttle)
    {
        var minSpeed = HasAnalogStick ? 0 : -MaxReverseSpeed;
        if (HasAnalogStick) throttle = MathF.Abs(throttle);
        var newSpeed = Gait.Update(Speed, throttle, AccelerationSpeed, minSpeed, MaxSpeed);
        SetAnimationSpeed(newSpeed);
        if (Vehicle is { IsLocal: true } && !Strafing.IsMoving) Speed = newSpeed; // strafing has a speed of its own
    }
}
