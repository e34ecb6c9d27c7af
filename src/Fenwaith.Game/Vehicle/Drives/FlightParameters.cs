namespace Fenwaith.Game;

/// <summary>
/// The drive of flying vehicles. The vehicle hovers at a fixed height above the ground or an object below it, and banks into turns. It
/// ignores trees and pillars that vehicles can knock over.
/// </summary>
public sealed partial class FlightParameters : RobotParameters
{
    private const float RecoilImpulse = 100000; // pushes the vehicle back if it flies into something, in newton seconds
    private const float SmallTurnDegrees = 10; // the vehicle doesn't bank if it has to turn by less than this

    private readonly HeightMeter _heightMeter = new();

    public float HoverHeight { get; set; } = 3; // in metres
    public Banking Banking { get; } = new();

    /// <summary>In metres per second. Part of the drive's movement, because moving the node would undo a bot's last step.</summary>
    public Vector3 WindVelocity { get; set; }

    public override void OnFrame()
    {
        if (ActiveControls is not { } controls) return;
        ReadInput(controls, isMirroredInReverse: true);
        Drive(Input);
    }

    /// <summary>Flies for one step. For remote vehicles, this only updates height, bank and engines.</summary>
    public override void Drive(DriveInput input)
    {
        if (IsShutDown)
        {
            Motion.Speed = 0; // physics makes the wreck fall
            return;
        }

        var (throttle, steering) = IsBattleOver ? default : input; // with an analog stick, this is its position
        if (HullFollowing.Direction != 0) steering = HullFollowing.Direction; // the hull turns after the turret
        if (!HasAnalogStick)
        {
            throttle = MathF.Sign(throttle); // full throttle or none
            var steeredSide = MathF.Sign(steering);
            Bank(Speed > 0 ? steeredSide : -steeredSide); // in reverse, the centre of the bend is on the other side
        }

        Engines.SetDust(throttle != 0 || steering != 0 || Speed != 0);
        Engines.Animate(throttle, steering);
        Node.Rotation = Rotations.FromAngles(new(0, Node.Angles.Y, Banking.Roll));

        var lift = _heightMeter.MeasureLift(Node.Position, Motion.Body, HoverHeight);
        throttle *= lift.Fraction; // slows down until the vehicle has reached the right height

        if (Vehicle is not { IsLocal: true }) HoverRemotely(throttle, lift);
        else if (HasAnalogStick) FlyWithStick(new AnalogStick(throttle, steering), lift);
        else FlyWithKeys(throttle, steering, lift);
    }

    public override void OnTouched(in Contact contact)
    {
        if (Vehicle is { IsDestroyed: false }) HandleCollision(contact, RecoilImpulse);
    }

    private void HoverRemotely(float throttle, Lift lift)
    {
        ChangeSpeed(throttle);
        Node.Position += new Vector3(0, lift.Metres, 0);
    }

    private void FlyWithKeys(float throttle, float steering, Lift lift)
    {
        ChangeSpeed(throttle);
        Node.Position += new Vector3(0, lift.Metres, 0) + GetHorizontalStep(lift);
        Motion.Turn(steering * CurrentTurnSpeed * Clock.Delta);
    }

    private void FlyWithStick(AnalogStick stick, Lift lift)
    {
        ChangeSpeed(stick.Deflection);
        Node.Position += new Vector3(0, lift.Metres, 0) + GetHorizontalStep(lift);
        TurnWithStick(stick);
    }

    private void Bank(int side) => Banking.Update(side, Speed, MaxSpeed);

    private void ChangeSpeed(float throttle)
    {
        if (throttle == 0) Motion.SlowDown(Deceleration / 2);
        else Motion.ChangeSpeed(throttle * Acceleration * Clock.Delta, MinSpeed, MaxSpeed);
    }

    /// <summary>Calculates how far the vehicle flies in this step.</summary>
    private Vector3 GetHorizontalStep(Lift lift)
    {
        // In front of a cliff, climb before moving forwards, to avoid hitting the rock. Above another vehicle, keep moving, so that the
        // other vehicle can't drive out from underneath.
        var speedFactor = _heightMeter.IsAboveVehicle || lift.Metres <= 0 ? 1 : lift.Fraction;
        return (Node.Forward * (Speed * speedFactor * RobotMotion.MetresPerSecondPerKmh) + WindVelocity) * Clock.Delta;
    }

    /// <summary>Turns to where the stick points, and banks into the turn.</summary>
    private void TurnWithStick(AnalogStick stick)
    {
        var oldYaw = Node.Angles.Y;
        var targetRotation = Node.Rotation;
        if (!stick.IsCentred)
        {
            var isFlyingAhead = HullFollowing is { HasFullThrottle: true, IsPlayerSteering: false };
            targetRotation = isFlyingAhead ? CameraRotation : stick.GetHeading(CameraRotation);
            Motion.TurnTowards(targetRotation, CurrentTurnSpeed);
        }

        var isSmallTurn = Angles.ToAbsolute(Rotations.ToAngles(targetRotation).Y - Node.Angles.Y) < SmallTurnDegrees;
        Bank(Speed == 0 || isSmallTurn ? 0 : Banking.GetTurnSide(Node.Rotation, targetRotation));

        var isTurretFree = Vehicle is { Stats.TurretYawRange: null };
        var isSteering = HullFollowing.HasFullThrottle || HullFollowing.IsPlayerSteering;
        if (isTurretFree && isSteering) KeepTurretAim(yawChange: Node.Angles.Y - oldYaw);
    }

    /// <summary>Lets a freely turning turret keep its aim while the body turns below it.</summary>
    private void KeepTurretAim(float yawChange)
    {
        if (Vehicle?.Joints.Turret is { } turret) turret.LocalAngles -= new Vector3(0, yawChange, 0);
    }
}
