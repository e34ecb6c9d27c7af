namespace Fenwaith.Game;

/// <summary>
/// The drive of robots with legs. A robot takes a last step before it stops. It can't turn on the spot, only while walking.
/// </summary>
public sealed class WalkParameters : TrackStrafeController
{
    public const int WALK_FORWARD = 1, WALK_BACKWARD = -1, WALK_IDLE = 0;
    public const string ANIMATOR_WALKING_PROPERTY = "walking";

    private const float animationSpeedMin = 0.5f, MinEdgeDepth = 1;

    public Gait Gait { get; } = new();

    /// <summary>
    /// Speed of the walking animation, in cycles per second for each km/h. One cycle is two steps. Other clients receive the robot's speed
    /// in cycles per second.
    /// </summary>
    public float FootSlideCompensation { get; set; } = 0.05f;

    // Shortcuts to the gait
    public Animator animator { get => Gait.Animator; set => Gait.Animator = value; }
    public float FirstStepSpeed { get => Gait.FirstStepSpeed; set => Gait.FirstStepSpeed = value; }

    protected override float SpeedWhileTurning => strafeSpeed;

    public override void OnStarted()
    {
        speed = 0;
        if (Node.Get<VehicleController>() == null) Log.Error("Missing VehicleController");
    }

    public override void OnFrame()
    {
        if (!IsPlayerDriving) return;
        UpdateStrafing(joyManager!);
        ReadControls(joyManager!);
        UpdateWheels(accelG, steerG);
    }

    public override void UpdateWheels(float accel, float steer)
    {
        if (IsBattleOver) (accel, steer) = (0, 0);
        var isDigital = JoyType == JoyTypeEnum.Digital;
        if (isDigital) accel = MathF.Sign(accel);
        if (IsStrafe && StrafeInput != StrafeDirection.None) return;
        if (isDigital && steer != 0 && accel == 0)
        {
            speed = MaxSpeed / 2;
            accel = 1;
        }
        accel = ReduceThrottleOnSlope(accel);
        var stickDeflection = MathF.Abs(accel) + MathF.Abs(steer);
        if (!Gait.IsInStep && (isDigital ? accel : stickDeflection) == 0) SlowDown(DeccelerationSpeed);
        TakeStep(isDigital ? accel : Math.Min(stickDeflection, 1));

        var normal = UpdateWheelsPositionRotation(steer, accel);
        var steering = speed < 0 ? -steer : steer;
        Move(speed);
        if (isDigital) TurnRobot(steering * TurnRate * Clock.Delta);
        else if (steering != 0 || accel != 0) TurnTowards(GetStickHeading(steering, accel), TurnRate);
        UpdateNormal(normal);
    }

    public override Vector3 UpdateWheelsPositionRotation(float steer, float accel) =>
        Suspension.SmoothNormal(Ground.GetNormal(-Vector3.UnitY, RobotGround.GroundLayers, RobotGround.SolidLayers, MinEdgeDepth));

    public override Vector3 GetDynamicHeight() => Suspension.GetStepToGround(Ground.GetHeightAtCorners(RobotGround.SolidLayers, out _));

    /// <summary>Animates a robot that is simulated on another machine.</summary>
    public void UpdateWheelsVisualOnlyNet(float animationSpeed, int animationState)
    {
        if (animationState is WALK_FORWARD or WALK_BACKWARD) speed = animationState * animationSpeed / FootSlideCompensation;
        Gait.Direction = animationState;
        animator.Speed = Math.Max(animationSpeed, animationSpeedMin);
    }

    public void SetAnimationSpeed(float robotSpeed) => animator.Speed = MathF.Abs(robotSpeed) * FootSlideCompensation;

    public override void StopStrafing()
    {
        base.StopStrafing();
        UpdateGait(currentSpeed: 0, accel: 0);
    }

    protected override void Strafe(int side)
    {
        base.Strafe(side);
        TakeStep(MathF.Sign(speed));
    }

    /// <summary>Records the current animation for the other clients, then takes the next step.</summary>
    private void TakeStep(float accel)
    {
        leftTrackRpm = animator.Speed;
        rightTrackRpm = Gait.Direction;
        UpdateGait(speed, accel);
    }

    private void UpdateGait(float currentSpeed, float accel)
    {
        var isDigital = JoyType == JoyTypeEnum.Digital;
        var (throttle, minSpeed) = isDigital ? (accel, -maxReverseSpeed) : (MathF.Abs(accel), 0);
        var newSpeed = Gait.Update(currentSpeed, throttle, AccelerationSpeed, minSpeed, MaxSpeed);
        SetAnimationSpeed(newSpeed);
        var isStrafing = IsStrafe && StrafeInput != StrafeDirection.None; // strafing has a speed of its own
        if (tankController is { IsLocal: true } && !isStrafing) speed = newSpeed;
    }
}
