namespace Fenwaith.Game;

/// <summary>
/// A drive on sprung wheels, two per axle. If one axle steers opposite to the front axle, the vehicle steers by the angle of its wheels.
/// Otherwise it steers by different torques on its two sides, like a tracked vehicle. Both kinds can turn on the spot.
/// </summary>
public partial class PlayerWheelsController : TrackController
{
    private const float AirborneTorqueFraction = 0.1f, StartTorqueFactor = 2, KmhPerMetrePerSecond = 3.6f;
    private const float MinDustSpeed = 8;

    private Body? _body;
    private CarWheels? _wheels;
    private TrackTexture _leftTexture = new(track: null), _rightTexture = new(track: null);
    private TrackSpeeds _trackSpeeds;
    private Vector3 _lastPosition;

    /// <summary>Measured speed in km/h, never negative.</summary>
    private float _kmh;

    public CarMotor Motor { get; } = new();
    public WheelSteering Steering { get; } = new();

    /// <summary>Metres driven forwards, minus those driven backwards.</summary>
    public float TotalDistance { get; private set; }

    public float CurrentSpeed => (_body?.Velocity.Length() ?? 0) * KmhPerMetrePerSecond;
    public override float speed => _kmh;
    public override bool IsSteeringInverted => _wheels is { CanSteer: true } && ForwardSpeed < -CarMovement.MaxStandingKmh;

    private float ForwardSpeed => _body == null ? 0 : Vector3.Dot(_body.Velocity, Node.Forward) * KmhPerMetrePerSecond;

    public override void OnCreated()
    {
        _body = Node.Get<Body>();
        if (_body != null && COM != null) _body.CentreOfMass = COM.LocalPosition;
        var settings = new CarWheelSettings(wheelWeight, wheelRadius, suspensionDistance, springs, dampers, fwdStiffness, swyStiffness);
        _wheels = new(Node, _body?.Mass ?? 0, VehicleAxles, settings, maxSteerAngle);
        _leftTexture = new(leftTrack);
        _rightTexture = new(rightTrack);
        _lastPosition = Node.Position;
    }

    public override void OnPhysicsStep()
    {
        // Only the player's own vehicle reads the input. Bots have their own controls, and the network moves remote vehicles.
        if (PlayerInput == null) return;
        var isDriving = !IsStopped && Battle is { PlayerControls.AreEnabled: true };
        Input = isDriving ? new(PlayerInput.Accel, PlayerInput.Steer) : default;
        UpdateWheels(Input.Throttle, Input.Steering);
    }

    public override void OnFrame()
    {
        if (!IsAnimatedEachFrame || _wheels == null) return;
        foreach (var wheel in _wheels.OnGround) wheel.Roll(wheel.col.Rpm);
        AnimateTracks(_wheels);
    }

    public override void UpdateWheels(float accel, float steer)
    {
        if (_wheels == null) return;
        if (Vehicle is { IsLocal: false })
        {
            AnimateRemoteVehicle(_wheels, steer);
            UpdateDust(_wheels, accel);
            return;
        }
        if (IsBattleOver) (accel, steer) = (0, 0);
        _wheels.PlaceOnGround();
        _trackSpeeds = new(_wheels.GetAverageRpm(isLeft: true), _wheels.GetAverageRpm(isLeft: false));
        Drive(_wheels, accel, steer);
        UpdateDust(_wheels, accel);
        _kmh = CurrentSpeed;
    }

    public override void StopStrafing() => _kmh = 0;

    public override void StopAsap()
    {
        base.StopAsap();
        dusttrail?.IsEmitting = false;
        if (Vehicle is { IsLocal: true }) UpdateWheels(accel: 0, steer: 0);
    }

    /// <summary>Switches the physics wheels off. Called when a robot is destroyed, because its wreck doesn't move.</summary>
    public void DisableWheelColliders() => _wheels?.Disable();

    private void Drive(CarWheels wheels, float accel, float steer)
    {
        var movement = new CarMovement(new(accel, steer), ForwardSpeed, wheels.CanSteer);
        TotalDistance += movement.ForwardKmh / KmhPerMetrePerSecond * Clock.Delta;
        var drivenCount = Math.Max(wheels.DrivenCount, 1);
        var throttleTorque = accel * MathF.Abs(accel) * Motor.Update(wheels.DrivenRpm) / drivenCount;
        var turnTorque = Motor.Torque / drivenCount * steer * (accel < 0 ? -1 : 1) * (_kmh == 0 ? StartTorqueFactor : 1);
        var brake = brakeTorque * Brake * movement.BrakeFraction;
        var holdingTorque = IsBot ? 0 : movement.HoldingFraction * brakeTorque; // bots free themselves by rolling away
        var sideStiffness = swyStiffness * float.Lerp(1, PivotGrip, movement.PivotFraction);
        var isAtTopSpeed = movement.IsAtTopSpeed(MaxSpeed, MaxReverseSpeed);
        var isOnGround = false;
        foreach (var wheel in wheels.OnGround)
        {
            var isGrounded = wheel.col.IsOnGround(out _);
            isOnGround |= isGrounded;
            var wheelTorque = 0f;
            if (wheel.IsDriven && !isAtTopSpeed) wheelTorque = isGrounded ? throttleTorque : throttleTorque * AirborneTorqueFraction;
            if (wheel.IsDriven && isGrounded && !wheels.CanSteer)
                wheelTorque += GetSideTorque(wheel.IsLeft ? turnTorque : -turnTorque, accel, isAtTopSpeed);
            if (isGrounded) wheelTorque += holdingTorque;
            wheel.col.MotorTorque = wheelTorque;
            wheel.col.BrakeTorque = brake;
            wheel.col.SideFriction = wheel.col.SideFriction with { Stiffness = sideStiffness };
            if (wheels.CanSteer) wheel.col.SteeringAngle = Steering.GetWheelAngle(wheel, steer, _kmh);
        }
        // helps the steered wheels to turn the hull
        if (wheels.CanSteer && steer != 0 && isOnGround && _body != null)
            Steering.TurnHull(_body, direction: movement.IsReversing ? -steer : steer, _kmh);
    }

    /// <summary>
    /// Returns the torque with which a wheel turns the vehicle. At top speed, only torque against the direction of travel applies, so that
    /// the vehicle can still slow down.
    /// </summary>
    private static float GetSideTorque(float sideTorque, float accel, bool isAtTopSpeed) =>
        !isAtTopSpeed || sideTorque * accel < 0 ? sideTorque : 0;

    /// <summary>Animates a remote vehicle. The network moves it, so its wheels turn as fast as the ground passes below them.</summary>
    private void AnimateRemoteVehicle(CarWheels wheels, float steer)
    {
        if (Clock.Delta <= 0) return;
        var distance = Vector3.Dot(Node.Position - _lastPosition, Node.Forward);
        _lastPosition = Node.Position;
        var rpm = distance / Clock.Delta / (MathF.Tau * wheelRadius) * 60;
        _kmh = MathF.Abs(distance) / Clock.Delta * KmhPerMetrePerSecond;
        foreach (var wheel in wheels.OnGround)
        {
            if (wheels.CanSteer) wheel.col.SteeringAngle = Steering.GetWheelAngle(wheel, steer, _kmh);
            wheel.Roll(rpm);
        }
        wheels.PlaceOnGround();
        _trackSpeeds = new(rpm, rpm);
        AnimateTracks(wheels);
    }

    private void AnimateTracks(CarWheels wheels)
    {
        wheels.SpinReturnRollers(_trackSpeeds.LeftRpm, _trackSpeeds.RightRpm);
        _leftTexture.Run(_trackSpeeds.LeftRpm * Clock.Delta * trackTextureSpeed / 60);
        _rightTexture.Run(_trackSpeeds.RightRpm * Clock.Delta * trackTextureSpeed / 60);
    }

    private void UpdateDust(CarWheels wheels, float accel)
    {
        var isDriving = !IsStopped && accel != 0 && _kmh > MinDustSpeed;
        dusttrail?.IsEmitting = isDriving && wheels.OnGround[^1].col.IsOnGround(out _);
    }
}

/// <summary>
/// A <see cref="PlayerWheelsController"/> for models that have tracks but should drive like a car. Tanks use a
/// <see cref="PlayerTracksController"/>.
/// </summary>
public sealed class PlayerTrackController : PlayerWheelsController;
