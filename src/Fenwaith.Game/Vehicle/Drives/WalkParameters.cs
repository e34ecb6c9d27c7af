namespace Fenwaith.Game;

/// <summary>
/// The drive of robots with legs. A robot takes a last step before it stops. It can't turn on the spot, only while walking.
/// </summary>
public sealed class WalkParameters : TrackStrafeController
{
    public const int WALK_FORWARD = 1, WALK_BACKWARD = -1, WALK_IDLE = 0;
    public const string ANIMATOR_WALKING_PROPERTY = "walking";

    private const float animationSpeedMin = 0.5f, MinEdgeDepth = 1;

    private int LastWalk;

    /// <summary>Speed in km/h below which the robot stops. It takes its last step at this speed.</summary>
    public float FirstStepSpeed { get; set; } = 10;

    /// <summary>
    /// Speed of the walking animation, in cycles per second for each km/h. One cycle is two steps. Other clients receive the robot's speed
    /// in cycles per second.
    /// </summary>
    public float FootSlideCompensation { get; set; } = 0.05f;
    public Animator animator { get; set; } = new();

    protected override float SpeedWhileTurning => strafeSpeed;

    private int WalkAnimation
    {
        get => animator.GetParameter(ANIMATOR_WALKING_PROPERTY);
        set => animator.Set(ANIMATOR_WALKING_PROPERTY, value);
    }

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
        if (!animator.IsChanging && (isDigital ? accel : stickDeflection) == 0) SlowDown(DeccelerationSpeed);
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

    /// <summary>Updates speed and animation for the next step, including the last one before the robot stops.</summary>
    public override void UpdateWheelsVisualOnly(float deltaTime, float currSpeed, float currAccel)
    {
        var isDigital = JoyType == JoyTypeEnum.Digital;
        if (!animator.IsChanging)
        {
            LastWalk = WalkAnimation;
            if (LastWalk == WALK_IDLE) currSpeed = 0;
        }
        if (!isDigital) currAccel = MathF.Abs(currAccel);

        if (currAccel == 0)
        {
            if (MathF.Abs(currSpeed) < FirstStepSpeed)
            {
                WalkAnimation = WALK_IDLE;
                var lastStepSpeed = LastWalk == WALK_BACKWARD ? -FirstStepSpeed : FirstStepSpeed;
                currSpeed = animator.IsChanging ? lastStepSpeed : 0;
            }
        }
        else if (WalkAnimation != WALK_IDLE)
        {
            var minSpeed = isDigital ? -maxReverseSpeed : 0;
            currSpeed = Math.Clamp(currSpeed + AccelerationSpeed * Clock.Delta * currAccel, minSpeed, MaxSpeed);
            if (currSpeed != 0) WalkAnimation = MathF.Sign(currSpeed);
        }
        else if (currAccel * currSpeed >= 0) WalkAnimation = MathF.Sign(currAccel);

        SetAnimationSpeed(currSpeed);
        if (tankController is not { IsLocal: true }) return;
        if (!IsStrafe || StrafeInput == StrafeDirection.None) speed = currSpeed;
    }

    /// <summary>Animates a robot that is simulated on another machine.</summary>
    public void UpdateWheelsVisualOnlyNet(float animationSpeed, int animationState)
    {
        if (animationState is WALK_FORWARD or WALK_BACKWARD) speed = animationState * animationSpeed / FootSlideCompensation;
        WalkAnimation = animationState;
        animator.Speed = Math.Max(animationSpeed, animationSpeedMin);
    }

    public void SetAnimationSpeed(float robotSpeed) => animator.Speed = MathF.Abs(robotSpeed) * FootSlideCompensation;

    public override void StopStrafing()
    {
        base.StopStrafing();
        UpdateWheelsVisualOnly(Clock.Delta, currSpeed: 0, currAccel: 0);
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
        rightTrackRpm = WalkAnimation;
        UpdateWheelsVisualOnly(Clock.Delta, speed, accel);
    }
}
