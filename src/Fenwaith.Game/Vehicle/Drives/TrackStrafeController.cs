namespace Fenwaith.Game;

/// <summary>
/// Base class for ground robots. They drive, climb slopes up to a limit, lean with the ground, and turn sideways in order to strafe.
/// Subclasses decide how to measure the ground and which parts to animate.
/// </summary>
public abstract class TrackStrafeController : RobotParameters
{
    private const float FullStrafeAngle = 90, RecoilImpulse = 1000, StrafeAccelerationFactor = 4;
    private const float NormalTurnStep = 0.01f, FallSpeed = 20;

    /// <summary>Speed at which robots slide off steep rock, in metres per second.</summary>
    private const float SlideSpeed = 7;

    private RobotGround? _ground;

    /// <summary>Slope in degrees at which full throttle no longer moves the robot uphill.</summary>
    public float climbing { get; set; } = 45;

    /// <summary>Time over which height and tilt adapt to the ground, in seconds.</summary>
    public float verticalCompensationTime { get; set; } = 50;
    public RobotBase? robotBase { get; set; }

    /// <summary>Degrees that the body has turned for the current strafe, positive to the right.</summary>
    protected float actualStrafe { get; set; }

    /// <summary>The last measured normal of the ground.</summary>
    protected Vector3 lastAverageNormal { get; set; }

    /// <summary>Degrees by which the normal of the ground may change at once.</summary>
    protected float maxDeltaAngleAverageNormal { get; set; } = 20;

    protected RobotGround Ground => _ground ??= new(Node, robotBase, rigidbody);

    /// <summary>Speed in km/h at which the robot keeps walking while it turns sideways. 0 if it stands still.</summary>
    protected virtual float SpeedWhileTurning => 0;

    public override void MoveLeft()
    {
        if (tankController is not { isMine: true }) return;
        IsStrafe = true;
        RightStrafe();
    }

    public override void MoveRight()
    {
        if (tankController is not { isMine: true }) return;
        IsStrafe = true;
        LeftStrafe();
    }

    /// <summary>
    /// Strafes to the right for one step, despite the name. The robot turns to the right first. If it has already turned to the left, it
    /// goes backwards instead.
    /// </summary>
    public void LeftStrafe() => Strafe(1);

    /// <summary>Strafes to the left for one step, despite the name.</summary>
    public void RightStrafe() => Strafe(-1);

    public override void OnTouched(in Contact contact)
    {
        if (!IsHullHittingObject(contact)) return;
        if (contact.IsFirst) rigidbody?.AddImpulse(contact.Normal * RecoilImpulse);
        SlowDownOnContact(contact);
    }

    public override void UpdateWheels(float accel, float steer)
    {
        if (IsBattleOver) (accel, steer) = (0, 0);
        var joystick = JoyType;
        if (joystick == JoyTypeEnum.Digital && steer == 0) steer = automaticSteer;
        var throttle = joystick == JoyTypeEnum.Digital ? MathF.Sign(accel) : accel;
        if (steer != 0 || throttle != 0) EndStrafe();
        else if (IsStrafe && (LeftStrafing || RightStrafing)) return;

        if (throttle > 0) EnableDusttrailEffect();
        AnimateEngines(throttle, steer);
        throttle = ReduceThrottleOnSlope(throttle);
        var normal = UpdateWheelsPositionRotation(steer, throttle);
        if (joystick == JoyTypeEnum.Digital)
        {
            if (throttle == 0) SlowDown(DeccelerationSpeed);
            else speed = Math.Clamp(speed + throttle * AccelerationSpeed * Clock.Delta, -maxReverseSpeed, MaxSpeed);
            Move(speed);
            TurnRobot(steer * VehicleRotationSpeed * Clock.Delta);
        }
        else
        {
            // with an analog stick, the robot turns round instead of driving backwards
            var stickDeflection = MathF.Abs(throttle) + MathF.Abs(steer);
            if (stickDeflection == 0) SlowDown(DeccelerationSpeed / 2);
            else speed = Math.Clamp(speed + AccelerationSpeed * Clock.Delta * Math.Min(stickDeflection, 1), 0, MaxSpeed);
            Move(speed);
            if (steer != 0 || throttle != 0) TurnTowards(GetStickHeading(steer, throttle), VehicleRotationSpeed);
        }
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

    public static float GetTerrainHeight(Vector3 position) => RobotGround.GetTerrainHeight(position);

    /// <summary>Tilts the robot a little further towards the ground's normal. Does nothing if the normal is zero.</summary>
    public void UpdateNormal(Vector3 averageNormal)
    {
        if (averageNormal.LengthSquared() < 1e-6f) return;
        var up = Node.Up;
        var targetRotation = Quaternion.Normalize(Rotations.FromTo(up, averageNormal) * Node.Rotation);
        var maxDegrees = Rotations.DegreesBetween(averageNormal, up) * Clock.Delta / verticalCompensationTime;
        Node.Rotation = Rotations.RotateTowards(Node.Rotation, targetRotation, maxDegrees);
    }

    /// <summary>Applies small changes of the ground's normal immediately, and larger changes, such as at a kerb, gradually.</summary>
    /// <returns>The normal to apply in this step. The next step starts from it.</returns>
    protected Vector3 SmoothNormal(Vector3 normal)
    {
        var canCompareNormals = lastAverageNormal != default && normal != default;
        var stepCount = Math.Max(1, Clock.Delta / Clock.StepLength); // a long frame counts as several physics steps
        if (canCompareNormals && Rotations.DegreesBetween(normal, lastAverageNormal) > maxDeltaAngleAverageNormal * stepCount)
            normal = Vector3.Normalize(Rotations.RotateTowards(lastAverageNormal, normal, NormalTurnStep * stepCount));
        lastAverageNormal = normal;
        return normal;
    }

    /// <summary>Calculates the vertical movement of one step towards the ground. The robot falls if the ground is far below.</summary>
    /// <param name="height">Height of the ground above the robot, in metres.</param>
    protected Vector3 GetStepToGround(float height)
    {
        var isFalling = height < -RobotGround.MaxStepHeight;
        var step = isFalling ? -FallSpeed * Clock.Delta : Clock.Delta * height / verticalCompensationTime;
        return new(0, MathF.Abs(step) < MathF.Abs(height) ? step : height, 0);
    }

    /// <summary>Strafes according to the player's keys or buttons. Throttle and steering take precedence.</summary>
    protected void UpdateStrafing(JoyManager input)
    {
        if (IsBattleOver)
        {
            if (LeftStrafing || RightStrafing) StopStrafing(); // the end of the battle counts as releasing the strafe key
        }
        else if (AppManager.UseKeyboardAndMouse) ReadStrafeKeys();
        if (input.Steer != 0 || input.Accel != 0) EndStrafe();
        else if (LeftStrafing) MoveLeft();
        else if (RightStrafing) MoveRight();
    }

    /// <summary>
    /// Reads the strafe keys. If both are down, the one that was pressed last counts. Once it is released, the other one counts again.
    /// </summary>
    private void ReadStrafeKeys()
    {
        var (isLeft, isRight) = (Controls.IsDown(Key.Q), Controls.IsDown(Key.E));
        if (Controls.WentDown(Key.Q) || (isLeft && !isRight)) SetLeftStrafing();
        if (Controls.WentDown(Key.E) || (isRight && !isLeft)) SetRightStrafing();
        if (isLeft || isRight || !(LeftStrafing || RightStrafing)) return;
        if (IsStrafe) StopStrafing();
        (LeftStrafing, RightStrafing) = (false, false);
    }

    protected void EndStrafe()
    {
        IsStrafe = false;
        actualStrafe = 0;
    }

    protected void Move(float kmh)
    {
        var step = Node.Forward * (Clock.Delta * kmh * MetresPerSecondPerKmh);
        Node.Position += SlideOffSteepRock(step) + GetDynamicHeight();
    }

    /// <summary>
    /// Removes the part of a step that leads up steep rock, and stops a robot that drives straight into the rock. A robot that stands on
    /// such rock slides down.
    /// </summary>
    private Vector3 SlideOffSteepRock(Vector3 step)
    {
        var position = Node.Position;
        if (robotBase == null || Terrain.Active is not { } terrain) return step;
        var frontPosition = position + Node.Forward * (MathF.Sign(speed) * Vector3.Distance(position, robotBase.firstLeft.Position));
        if (Ground.IsSlippery(terrain, frontPosition, out var downDirection) && Vector3.Dot(step, downDirection) is < 0 and var uphillPart)
        {
            if (uphillPart < -GlancingAngleSine * step.Length()) speed = 0;
            step -= downDirection * uphillPart;
        }
        return Ground.IsSlippery(terrain, position, out downDirection) ? step + downDirection * (SlideSpeed * Clock.Delta) : step;
    }

    /// <summary>Reduces full throttle on an uphill slope. Downhill, the throttle stays unchanged.</summary>
    protected float ReduceThrottleOnSlope(float throttle)
    {
        if (MathF.Abs(throttle) != 1) return throttle;
        var slope = Rotations.DegreesBetween(Node.Forward * throttle, -Vector3.UnitY) - 90;
        return throttle * Math.Clamp(1 - slope / climbing, 0, 1);
    }

    /// <summary>
    /// Calculates the speed for this step of a strafe. The speed builds up from 0 again after each collision, so that walls stop the robot.
    /// </summary>
    private float GetStrafeSpeed(float targetSpeed)
    {
        var maxChange = StrafeAccelerationFactor * AccelerationSpeed * Clock.Delta;
        return speed + Math.Clamp(targetSpeed - speed, -maxChange, maxChange);
    }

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
}
