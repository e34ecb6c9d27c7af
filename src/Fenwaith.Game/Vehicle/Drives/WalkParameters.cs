namespace Fenwaith.Game;

/// <summary>
/// The drive of robots with legs. They take a last step before they stop, and can only turn while walking. The <see cref="Gait"/> animates
/// the legs, which determine how fast the robot walks.
/// </summary>
public sealed partial class WalkParameters : TrackStrafeController
{
    private WalkingMotion _sharedMotion; // sent to other clients or, for a remote robot, received from its owner

    public WalkParameters() => Strafing.CanTurnOnSpot = false;

    public Gait Gait { get; } = new();
    public override DriveAnimation Animation => _sharedMotion.ToAnimation();

    public override void OnStarted()
    {
        if (Node.Get<VehicleController>() == null) Log.Error("Missing VehicleController");
    }

    public override void OnFrame()
    {
        if (ActiveControls is not { } controls) return;
        UpdateStrafing(controls);
        ReadInput(controls, isMirroredInReverse: false); // Drive mirrors it while the legs walk backwards
        Drive(Input);
    }

    public override void Drive(DriveInput input)
    {
        if (Strafing.IsMoving) return; // the strafe has already moved the robot
        var (throttle, steering) = IsBattleOver ? default : input;

        var groundNormal = Footing.MeasureNormal();
        if (HasAnalogStick) WalkWithStick(new(ReduceThrottleOnSlope(throttle), steering));
        else WalkWithKeys(MathF.Sign(throttle), steering);
        Footing.Lean(groundNormal);
    }

    public override void AnimateRemoteVehicle(DriveAnimation received)
    {
        _sharedMotion = new(received);
        if (_sharedMotion.Direction != 0) Motion.Speed = Gait.GetSpeed(_sharedMotion);
        Gait.Show(_sharedMotion);
    }

    public override void Halt()
    {
        base.Halt();
        MoveLegs(throttle: 0);
    }

    protected override IGroundSensor CreateGroundSensor() => new LegSensor(Ground);

    protected override void AnimateStrafe(float steering)
    {
        var direction = MathF.Sign(Speed);
        MoveLegs(HasAnalogStick ? Math.Abs(direction) : direction); // the throttle of a stick is never negative
    }

    private void WalkWithKeys(float throttle, float steering)
    {
        var mustWalkToTurn = throttle == 0 && steering != 0; // robots with legs can't turn on the spot
        if (mustWalkToTurn)
        {
            throttle = 1;
            Motion.Speed = MaxSpeed / 2; // set again in each frame, so that the robot doesn't accelerate any further
        }
        Walk(ReduceThrottleOnSlope(throttle));
        var isWalkingBackwards = Speed < 0; // read here, because rock can stop the robot when it moves
        Footing.Move();
        Motion.Turn((isWalkingBackwards ? -steering : steering) * CurrentTurnSpeed * Clock.Delta);
    }

    /// <summary>Walks where an analog stick points. The robot turns round instead of walking backwards.</summary>
    private void WalkWithStick(AnalogStick stick)
    {
        Walk(stick.Deflection);
        var isWalkingBackwards = Speed < 0; // for the last step of a strafe
        Footing.Move();
        TurnWithStick(isWalkingBackwards ? stick with { Steering = -stick.Steering } : stick, CurrentTurnSpeed);
    }

    /// <summary>Updates the legs and the speed. Without throttle, the robot slows down between two steps.</summary>
    private void Walk(float throttle)
    {
        if (throttle == 0 && !Gait.IsInStep) Motion.SlowDown(Deceleration);
        MoveLegs(throttle);
    }

    /// <summary>Updates the legs and, unless the robot is strafing, its speed. Other clients get the motion up to now.</summary>
    private void MoveLegs(float throttle)
    {
        _sharedMotion = Gait.CurrentMotion;
        var newSpeed = Gait.Update(Speed, throttle, Acceleration, MinSpeed, MaxSpeed);
        if (Vehicle is { IsLocal: true } && !Strafing.IsMoving) Motion.Speed = newSpeed;
    }
}
