namespace Fenwaith.Game;

/// <summary>
/// The drive of flying vehicles. The vehicle hovers at a fixed height above the ground or an object below it, and banks into turns. It
/// ignores trees and pillars that vehicles can knock over.
/// </summary>
public sealed class FlightParameters : RobotParameters
{
    /// <summary>Maximum speed at which the vehicle climbs or sinks to its hover height, in metres per second.</summary>
    private const float MaxLiftSpeed = 12;
    private const float RecoilImpulse = 100000, SmallTurnDegrees = 10;

    private readonly HoverHeight _hoverHeight = new();

    /// <summary>Bank angle in degrees. Negative is to the right.</summary>
    private float actualStrafe;

    /// <summary>
    /// Velocity of the wind, in metres per second. The drive adds it to its own movement, because moving the vehicle's node from outside
    /// would undo a bot's last step.
    /// </summary>
    public Vector3 WindVelocity { get; set; }

    public override void OnStarted() => speed = 0;

    public override void OnFrame()
    {
        IsStrafe = false;
        if (!IsPlayerDriving || joyManager is not { } input) return;
        ReadControls(input);
        if (IsInReverse) steerG = -steerG;
        UpdateWheels(accelG, steerG);
    }

    /// <summary>
    /// Updates the drive for one step. For a remote vehicle, it only updates height, bank angle and engines, because the network moves and
    /// turns the vehicle.
    /// </summary>
    public override void UpdateWheels(float accel, float steer)
    {
        if (IsStopped)
        {
            speed = 0; // physics makes the wreck fall
            return;
        }
        if (IsBattleOver) (accel, steer) = (0, 0);
        var isDigital = JoyType == JoyTypeEnum.Digital;
        if (HullFollowing.Direction != 0) steer = HullFollowing.Direction;
        if (isDigital) accel = MathF.Sign(accel);

        Engines.SetDust(accel != 0 || steer != 0 || speed != 0);
        if (isDigital) BankVehicle(speed > 0 ? MathF.Sign(steer) : -MathF.Sign(steer));
        Engines.Animate(accel, steer);

        var heightError = HeightFromGround - (_hoverHeight.Measure(Node.Position, rigidbody) ?? HeightFromGround);
        var maxLift = MaxLiftSpeed * Clock.Delta;
        var heightChange = Math.Clamp(heightError, -maxLift, maxLift);
        // slows down until the vehicle has reached the right height
        if (heightChange != heightError) accel *= maxLift / MathF.Abs(heightError);
        Node.Rotation = Rotations.FromAngles(new(0, Node.Angles.Y, actualStrafe));
        ChangeSpeed(accel, steer, isDigital);

        var canMove = tankController is { IsLocal: true } && StrafeInput == StrafeDirection.None;
        // In front of a cliff, climb before moving forwards, to avoid hitting the rock. Above another vehicle, keep moving, so that the
        // other vehicle can't drive out from underneath.
        var speedFactor = heightChange < heightError && !_hoverHeight.IsAboveVehicle ? heightChange / heightError : 1;
        var movement = canMove ? (Node.Forward * (speed * speedFactor * MetresPerSecondPerKmh) + WindVelocity) * Clock.Delta : default;
        Node.Position += new Vector3(0, heightChange, 0) + movement;
        if (!canMove) return;
        if (isDigital) TurnRobot(steer * TurnRate * Clock.Delta);
        else ApplyStickInput(accel, steer);
    }

    public override void OnTouched(in Contact contact)
    {
        if (tankController is { IsDestroyed: false }) HandleCollision(contact, RecoilImpulse);
    }

    /// <summary>
    /// Finds the shorter direction in which to turn from one heading to another: 1 for right, -1 for left, 0 if both are equally long.
    /// </summary>
    public static int GetRotateDirection(Quaternion from, Quaternion to)
    {
        var degreesToRight = ((int)Rotations.ToAngles(to).Y - (int)Rotations.ToAngles(from).Y + 360) % 360;
        return degreesToRight switch { 0 or 180 => 0, < 180 => 1, _ => -1 };
    }

    public void LeftStrafe() => actualStrafe = Math.Max(-MaxBankDegrees, actualStrafe - MaxBankStep);
    public void RightStrafe() => actualStrafe = Math.Min(MaxBankDegrees, actualStrafe + MaxBankStep);
    public void ReturnStrafe() => actualStrafe -= Math.Clamp(actualStrafe, -MaxBankStep, MaxBankStep);

    private float MaxBankStep => strafeSpeedAngle * Clock.Delta;
    private float MaxBankDegrees => MathF.Abs(maxStrafeAngle * speed / Math.Max(maxSpeed, 1));

    private void BankVehicle(int side)
    {
        if (side > 0) LeftStrafe();
        else if (side < 0) RightStrafe();
        else ReturnStrafe();
    }

    private void ChangeSpeed(float accel, float steer, bool isDigital)
    {
        var throttle = isDigital ? accel : Math.Min(MathF.Abs(accel) + MathF.Abs(steer), 1);
        var minSpeed = isDigital ? -maxReverseSpeed : 0;
        if (throttle == 0) SlowDown(DeccelerationSpeed / 2);
        else speed = Math.Clamp(speed + throttle * AccelerationSpeed * Clock.Delta, minSpeed, MaxSpeed);
    }

    private void ApplyStickInput(float accel, float steer)
    {
        var (oldYaw, targetRotation) = (Node.Angles.Y, Node.Rotation);
        if (steer != 0 || accel != 0)
        {
            var camera = HullFollowing is { HasFullThrottle: true, IsPlayerSteering: false } ? Scenes.MainCamera : null;
            targetRotation = camera?.Node.Rotation ?? GetStickHeading(steer, accel);
            TurnTowards(targetRotation, TurnRate);
        }
        var isSmallTurn = Angles.ToAbsolute(Rotations.ToAngles(targetRotation).Y - Node.Angles.Y) < SmallTurnDegrees;
        BankVehicle(speed == 0 || isSmallTurn ? 0 : GetRotateDirection(Node.Rotation, targetRotation));
        var isTurretFree = tankController is { Stats.TurretYawRange: null };
        if (isTurretFree && (HullFollowing.HasFullThrottle || HullFollowing.IsPlayerSteering)) KeepTurretAim(Node.Angles.Y - oldYaw);
    }

    /// <summary>Lets a freely turning turret keep its aim while the body turns below it.</summary>
    private void KeepTurretAim(float yawChange)
    {
        if (tankController?.Joints.Turret is { } turret) turret.LocalAngles -= new Vector3(0, yawChange, 0);
    }
}
