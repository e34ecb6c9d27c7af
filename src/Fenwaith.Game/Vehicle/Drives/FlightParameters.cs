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

    /// <summary>In degrees. Negative is to the right.</summary>
    private float _bankAngle;

    /// <summary>
    /// Velocity of the wind, in metres per second. The drive adds it to its own movement, because moving the vehicle's node from outside
    /// would undo a bot's last step.
    /// </summary>
    public Vector3 WindVelocity { get; set; }

    private float MaxBankStep => strafeSpeedAngle * Clock.Delta;
    private float MaxBankDegrees => MathF.Abs(maxStrafeAngle * Speed / Math.Max(MaxSpeed, 1));

    public override void OnFrame()
    {
        if (ActiveControls is not { } controls) return;
        ReadInput(controls);
        MirrorSteeringInReverse();
        UpdateWheels(Input.Throttle, Input.Steering);
    }

    /// <summary>
    /// Updates the drive for one step. For a remote vehicle, it only updates height, bank angle and engines, because the network moves and
    /// turns the vehicle.
    /// </summary>
    public override void UpdateWheels(float accel, float steer)
    {
        if (IsStopped)
        {
            Speed = 0; // physics makes the wreck fall
            return;
        }
        if (IsBattleOver) (accel, steer) = (0, 0);
        if (HullFollowing.Direction != 0) steer = HullFollowing.Direction;
        if (!HasAnalogStick) accel = MathF.Sign(accel);

        Engines.SetDust(accel != 0 || steer != 0 || Speed != 0);
        Engines.Animate(accel, steer);
        if (!HasAnalogStick) BankVehicle(Speed > 0 ? MathF.Sign(steer) : -MathF.Sign(steer));
        Node.Rotation = Rotations.FromAngles(new(0, Node.Angles.Y, _bankAngle));

        var lift = MeasureLift();
        accel *= lift.Fraction; // slows down until the vehicle has reached the right height
        ChangeSpeed(accel, steer);
        var isRemote = Vehicle is not { IsLocal: true };
        Node.Position += new Vector3(0, lift.Metres, 0) + (isRemote ? default : GetHorizontalStep(lift));
        if (isRemote) return;
        if (HasAnalogStick) TurnWithStick(new(accel, steer));
        else TurnRobot(steer * TurnRate * Clock.Delta);
    }

    public override void OnTouched(in Contact contact)
    {
        if (Vehicle is { IsDestroyed: false }) HandleCollision(contact, RecoilImpulse);
    }

    /// <summary>
    /// Finds the shorter direction in which to turn from one heading to another: 1 for right, -1 for left, 0 if both are equally long.
    /// </summary>
    public static int GetRotateDirection(Quaternion from, Quaternion to)
    {
        var degreesToRight = ((int)Rotations.ToAngles(to).Y - (int)Rotations.ToAngles(from).Y + 360) % 360;
        return degreesToRight switch { 0 or 180 => 0, < 180 => 1, _ => -1 };
    }

    public void LeftStrafe() => _bankAngle = Math.Max(-MaxBankDegrees, _bankAngle - MaxBankStep);
    public void RightStrafe() => _bankAngle = Math.Min(MaxBankDegrees, _bankAngle + MaxBankStep);
    public void ReturnStrafe() => _bankAngle -= Math.Clamp(_bankAngle, -MaxBankStep, MaxBankStep);

    private void BankVehicle(int side)
    {
        if (side > 0) LeftStrafe();
        else if (side < 0) RightStrafe();
        else ReturnStrafe();
    }

    private Lift MeasureLift()
    {
        var heightError = HeightFromGround - (_hoverHeight.Measure(Node.Position, Hull.Physics) ?? HeightFromGround);
        var maxLift = MaxLiftSpeed * Clock.Delta;
        var metres = Math.Clamp(heightError, -maxLift, maxLift);
        return new(metres, Fraction: metres == heightError ? 1 : metres / heightError);
    }

    private void ChangeSpeed(float accel, float steer)
    {
        var throttle = HasAnalogStick ? new AnalogStick(accel, steer).Deflection : accel;
        if (throttle == 0) SlowDown(DeccelerationSpeed / 2);
        else Speed = Math.Clamp(Speed + throttle * AccelerationSpeed * Clock.Delta, MinSpeed, MaxSpeed);
    }

    /// <summary>Calculates how far the vehicle flies in this step.</summary>
    private Vector3 GetHorizontalStep(Lift lift)
    {
        // In front of a cliff, climb before moving forwards, to avoid hitting the rock. Above another vehicle, keep moving, so that the
        // other vehicle can't drive out from underneath.
        var speedFactor = _hoverHeight.IsAboveVehicle || lift.Metres <= 0 ? 1 : lift.Fraction;
        return (Node.Forward * (Speed * speedFactor * MetresPerSecondPerKmh) + WindVelocity) * Clock.Delta;
    }

    /// <summary>Turns and banks the vehicle in the direction of an analog stick.</summary>
    private void TurnWithStick(AnalogStick stick)
    {
        var (oldYaw, targetRotation) = (Node.Angles.Y, Node.Rotation);
        if (!stick.IsCentred)
        {
            var isFlyingAhead = HullFollowing is { HasFullThrottle: true, IsPlayerSteering: false };
            targetRotation = isFlyingAhead ? CameraRotation : stick.GetHeading(CameraRotation);
            TurnTowards(targetRotation, TurnRate);
        }
        var isSmallTurn = Angles.ToAbsolute(Rotations.ToAngles(targetRotation).Y - Node.Angles.Y) < SmallTurnDegrees;
        BankVehicle(Speed == 0 || isSmallTurn ? 0 : GetRotateDirection(Node.Rotation, targetRotation));
        var isTurretFree = Vehicle is { Stats.TurretYawRange: null };
        if (isTurretFree && (HullFollowing.HasFullThrottle || HullFollowing.IsPlayerSteering)) KeepTurretAim(Node.Angles.Y - oldYaw);
    }

    /// <summary>Lets a freely turning turret keep its aim while the body turns below it.</summary>
    private void KeepTurretAim(float yawChange)
    {
        if (Vehicle?.Joints.Turret is { } turret) turret.LocalAngles -= new Vector3(0, yawChange, 0);
    }

    /// <summary>How far the vehicle climbs or sinks in one step.</summary>
    /// <param name="Fraction">How much of the way to its hover height this is.</param>
    private readonly record struct Lift(float Metres, float Fraction);
}
