namespace Fenwaith.Game;

/// <summary>
/// A drive on sprung wheels, two per axle, for players and bots. If one axle steers opposite to the front axle, the vehicle steers by the
/// angle of its wheels. Otherwise it steers by different torques on its two sides, like a tracked vehicle. Both kinds can turn on the spot.
/// </summary>
public partial class PlayerWheelsController : TrackController
{
    private const float KmhPerMetrePerSecond = 3.6f, SecondsPerMinute = 60;
    private const float MinDustKmh = 8; // speed above which the wheels raise dust

    private Body? _body;
    private CarWheels _wheels = null!; // created with the component, like the animation
    private CarAnimation _animation = null!;
    private Vector3 _lastPosition;
    private float _lastKmh; // speed in any direction, measured at the end of the last step

    public CarMotor Motor { get; } = new();
    public WheelSteering Steering { get; } = new();
    public IReadOnlyList<CarAxle> Axles { get; set; } = [];

    public CarWheelSettings WheelSettings { get; set; } =
        new(Mass: 60, Radius: 0.4f, SuspensionLength: 0.3f, Spring: 25000, Damper: 2500, ForwardGrip: 0.15f, SideGrip: 0.3f);

    public float MaxSteerDegrees { get; set; } = 15;

    /// <summary>Fraction of the sideways grip that remains while turning on the spot.</summary>
    public float PivotGrip { get; set; } = 0.3f;

    public float BrakeTorque { get; set; } = 2000; // of each wheel when the vehicle gets no input
    public Node? CentreOfMass { get; set; }
    public Emitter? Dust { get; set; }
    public Node? LeftTrack { get; set; }
    public Node? RightTrack { get; set; }

    /// <summary>How far the texture of a track scrolls in one revolution of the wheels, in texture lengths.</summary>
    public float TextureLengthsPerRevolution { get; set; } = 1;

    public float TotalDistance { get; private set; } // metres driven forwards, minus those driven backwards

    /// <summary>Speed of the physics body in any direction, in km/h.</summary>
    public float CurrentSpeed => (_body?.Velocity.Length() ?? 0) * KmhPerMetrePerSecond;
    public override float Speed => _lastKmh;
    public override bool TurnsAgainstSteering => _wheels.AreSteered && ForwardKmh < -CarMovement.MaxStandingKmh;

    /// <summary>Speed of the physics body along the vehicle's axis. Negative in reverse.</summary>
    private float ForwardKmh => _body == null ? 0 : Vector3.Dot(_body.Velocity, Node.Forward) * KmhPerMetrePerSecond;

    public override void OnCreated()
    {
        _body = Node.Get<Body>();
        if (_body != null && CentreOfMass != null) _body.CentreOfMass = CentreOfMass.LocalPosition;
        var builder = new CarWheelBuilder(Node, _body?.Mass ?? 0, Axles, WheelSettings, MaxSteerDegrees);
        _wheels = builder.BuildWheels();
        var leftTrack = builder.BuildTrack(LeftTrack, isLeft: true, TextureLengthsPerRevolution);
        var rightTrack = builder.BuildTrack(RightTrack, isLeft: false, TextureLengthsPerRevolution);
        _animation = new(_wheels, leftTrack, rightTrack);
        _lastPosition = Node.Position;
    }

    public override void OnPhysicsStep()
    {
        // Only the player's own vehicle reads the input. Bots have their own controls, and the network moves remote vehicles.
        if (PlayerInput == null) return;
        var isDriving = !IsShutDown && Battle is { PlayerControls.AreEnabled: true };
        Input = isDriving ? new(PlayerInput.Throttle, PlayerInput.Steering) : default;
        Drive(Input);
    }

    public override void OnFrame()
    {
        if (IsAnimatedEachFrame) _animation.FollowPhysics();
    }

    public override void Drive(DriveInput input)
    {
        if (IsBattleOver) input = default;
        _wheels.PlaceOnGround();
        _animation.MeasureTrackSpeeds();
        var movement = new CarMovement(input, ForwardKmh, _wheels.AreSteered);
        TotalDistance += movement.ForwardKmh / KmhPerMetrePerSecond * Clock.Delta;
        ApplyTorques(movement);
        ApplyGrip(movement);
        if (_wheels.AreSteered) Steer(movement);
        UpdateDust(input.Throttle);
        _lastKmh = CurrentSpeed;
    }

    /// <summary>The network moves a remote vehicle, so its wheels turn as fast as the ground passes below them.</summary>
    public override void AnimateRemoteVehicle(DriveAnimation received)
    {
        if (Clock.Delta > 0) RollOverGround();
        UpdateDust(Input.Throttle);
    }

    public override void Halt() => _lastKmh = 0;

    public override void ShutDown()
    {
        base.ShutDown();
        Dust?.IsEmitting = false;
        if (Vehicle is { IsLocal: true }) Drive(default);
    }

    /// <summary>Called when a robot is destroyed, because its wreck doesn't move.</summary>
    public void DisableWheelColliders() => _wheels.DisablePhysics();

    private void ApplyTorques(CarMovement movement)
    {
        var isAtTopSpeed = movement.IsAtTopSpeed(MaxSpeed, MaxReverseSpeed);
        var transmission = new CarTransmission(Motor, _wheels, movement, isAtTopSpeed, isAtRest: _lastKmh == 0);
        transmission.Apply(BrakeTorque, Brake, canHoldOnSlope: !IsBot); // bots free themselves by rolling away
    }

    /// <summary>Reduces the sideways grip while the vehicle turns on the spot.</summary>
    private void ApplyGrip(CarMovement movement)
    {
        var grip = WheelSettings.SideGrip * float.Lerp(1, PivotGrip, movement.PivotFraction);
        foreach (var wheel in _wheels.All)
            wheel.Physics.SideFriction = wheel.Physics.SideFriction with { Stiffness = grip };
    }

    /// <summary>Turns the wheels, and helps them to turn the hull.</summary>
    private void Steer(CarMovement movement)
    {
        var steering = movement.Input.Steering;
        Steering.TurnWheels(_wheels, steering, _lastKmh);
        if (steering != 0 && _body != null && _wheels.IsAnyGrounded())
            Steering.TurnHull(_body, direction: movement.IsReversing ? -steering : steering, _lastKmh);
    }

    /// <summary>Rolls and steers the wheels according to how far the vehicle has moved since the last frame.</summary>
    private void RollOverGround()
    {
        var distance = Vector3.Dot(Node.Position - _lastPosition, Node.Forward);
        _lastPosition = Node.Position;
        var metresPerSecond = distance / Clock.Delta;
        _lastKmh = MathF.Abs(metresPerSecond) * KmhPerMetrePerSecond;
        var wheelCircumference = MathF.Tau * WheelSettings.Radius;
        var rpm = metresPerSecond / wheelCircumference * SecondsPerMinute;
        if (_wheels.AreSteered) Steering.TurnWheels(_wheels, Input.Steering, _lastKmh);
        _animation.Roll(rpm);
    }

    private void UpdateDust(float throttle)
    {
        var isDriving = !IsShutDown && throttle != 0 && _lastKmh > MinDustKmh;
        Dust?.IsEmitting = isDriving && _wheels.All[^1].IsGrounded; // the last wheel is at the back
    }
}
