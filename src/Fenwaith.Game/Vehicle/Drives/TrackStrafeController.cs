namespace Fenwaith.Game;

/// <summary>
/// Robots on the ground: they drive, climb within limits, lean with the ground, and strafe by turning aside first. How the
/// ground is felt and what moves on the robot is the matter of each kind.
/// </summary>
public abstract partial class TrackStrafeController : RobotParameters
{
    private const float FullStrafe = 90, Recoil = 1000, StrafeEagerness = 4;

    /// <summary>Degrees of slope at which nothing is left of full throttle.</summary>
    public float climbing { get; set; } = 45;

    /// <summary>Seconds in which height and tilt follow the ground.</summary>
    public float verticalCompensationTime { get; set; } = 50;
    public RobotBase? robotBase { get; set; }

    /// <summary>Degrees that the body has turned for this strafe, to the right positive.</summary>
    protected float actualStrafe { get; set; }

    /// <summary>Normal of the ground as it was last felt, and the degrees by which it may change at once.</summary>
    protected Vector3 lastAverageNormal { get; set; }
    protected float maxDeltaAngleAverageNormal { get; set; } = 20;

    /// <summary>Of a robot that walks while it turns aside.</summary>
    protected virtual float SpeedIntoStrafe => 0;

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

    /// <summary>One step to the right: by a turn to the right, or backward when it stands turned to the left.</summary>
    public void LeftStrafe() => Strafe(1);

    /// <summary>One step to the left.</summary>
    public void RightStrafe() => Strafe(-1);

    public override void Touched(in Contact contact)
    {
        if (!IsHullAgainstThing(contact)) return;
        if (contact.IsFirst) rigidbody?.Kick(contact.Normal * Recoil);
        StopAt(contact);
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
        ShowEngines(throttle, steer);
        throttle = Climbing(throttle);
        var normal = UpdateWheelsPositionRotation(steer, throttle);
        if (joystick == JoyTypeEnum.Digital)
        {
            if (throttle == 0) SlowDown(DeccelerationSpeed);
            else speed = Math.Clamp(speed + throttle * AccelerationSpeed * Clock.Delta, -maxReverseSpeed, MaxSpeed);
            Move(speed);
            Turn(steer * VehicleRotationSpeed * Clock.Delta);
        }
        else
        {
            var push = MathF.Abs(throttle) + MathF.Abs(steer); // never backwards: it turns round instead
            if (push == 0) SlowDown(DeccelerationSpeed / 2);
            else speed = Math.Clamp(speed + AccelerationSpeed * Clock.Delta * Math.Min(push, 1), 0, MaxSpeed);
            Move(speed);
            if (steer != 0 || throttle != 0) TurnTowards(StickHeading(steer, throttle), VehicleRotationSpeed);
        }
        UpdateNormal(normal);
    }

    public override void StopAsap()
    {
        base.StopAsap();
        speed = 0;
        var fall = Math.Min(HeightAtCorners(Ground, out _), 0); // the wreck doesn't hang where the robot fell
        Node.Position += new Vector3(0, fall, 0);
    }

    /// <summary>Feels the ground and moves what is seen of the drive.</summary>
    /// <param name="steer">1 while it turns right at full speed.</param>
    /// <returns>The normal of the ground below.</returns>
    public virtual Vector3 UpdateWheelsPositionRotation(float steer, float accel) => Vector3.UnitY;

    /// <summary>What this move adds to keep the robot at its height.</summary>
    public virtual Vector3 GetDynamicHeight() => default;

    /// <summary>The player's keys or buttons for going aside. Throttle and steering come first: a robot does one thing at a time.</summary>
    protected void ObeyStrafing(JoyManager player)
    {
        if (IsBattleOver)
        {
            if (LeftStrafing || RightStrafing) StopStrafing(); // as if he had let go
        }
        else if (AppManager.UseKeyboardAndMouse) ReadStrafeKeys();
        if (player.Steer != 0 || player.Accel != 0) EndStrafe();
        else if (LeftStrafing) MoveLeft();
        else if (RightStrafing) MoveRight();
    }

    /// <summary>Of two keys the one that was pressed last counts, and after it the other one again.</summary>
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
        var step = Node.Forward * (Clock.Delta * kmh * MetresPerSecond);
        Node.Position += KeepOffRock(step) + GetDynamicHeight();
    }

    /// <summary>What a slope leaves of full throttle; downhill all of it.</summary>
    protected float Climbing(float throttle)
    {
        if (MathF.Abs(throttle) != 1) return throttle;
        var slope = Turns.Degrees(Node.Forward * throttle, -Vector3.UnitY) - 90;
        return throttle * Math.Clamp(1 - slope / climbing, 0, 1);
    }

    /// <summary>Its speed after this step of a strafe. It grows from 0 again after each touch, so that walls hold it.</summary>
    private float TakeUp(float wanted)
    {
        var most = StrafeEagerness * AccelerationSpeed * Clock.Delta;
        return speed + Math.Clamp(wanted - speed, -most, most);
    }

    /// <param name="side">1 to the right, -1 to the left.</param>
    protected virtual void Strafe(int side)
    {
        if (MathF.Abs(actualStrafe) < FullStrafe)
        {
            speed = TakeUp(SpeedIntoStrafe);
            if (speed != 0) Move(speed);
            var turn = side * strafeSpeedAngle * Clock.Delta;
            Turn(turn);
            actualStrafe += turn;
            UpdateNormal(UpdateWheelsPositionRotation(side * strafeSpeedAngle / Math.Max(VehicleRotationSpeed, 1), 0));
            return;
        }
        speed = TakeUp(strafeSpeed * side * MathF.Sign(actualStrafe));
        Move(speed);
        UpdateNormal(UpdateWheelsPositionRotation(0, 0));
    }
}
