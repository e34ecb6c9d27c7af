namespace Fenwaith.Game;

/// <summary>
/// A drive on sprung wheels, two per axle. If one axle steers opposite to the front axle, the vehicle steers by the angle of its wheels.
/// Otherwise it steers by different torques on its two sides, like a tracked vehicle. Both kinds can turn on the spot. The public
/// properties tune the vehicle. Torques are in newton metres for the whole vehicle unless stated otherwise.
/// </summary>
public partial class PlayerWheelsController : TrackController
{
    private const float FullMotorPower = 5000, MaxRpm = 6500, AirborneTorqueFraction = 0.1f, StartTorqueFactor = 2;
    private const float SnapDegrees = 0.1f, KmhPerMetrePerSecond = 3.6f;

    /// <summary>Speed in km/h below which steering gradually changes from driving a bend to turning on the spot.</summary>
    private const float MaxPivotSpeed = 12;

    /// <summary>Fraction of the brake torque that applies while the vehicle steers without throttle.</summary>
    private const float SteeringBrakeFraction = 0.4f;

    /// <summary>Fraction of the brake torque that applies while the throttle is against the current movement.</summary>
    private const float ReversingBrakeFraction = 0.5f;

    /// <summary>
    /// Keeps the vehicle from rolling down a slope while it turns on the spot. For each km/h, this fraction of the brake torque is applied.
    /// Bots don't use it, because rolling away frees them when they are stuck.
    /// </summary>
    private const float HoldingBrakeFraction = 0.5f;

    /// <summary>Largest sideways acceleration in a bend, in m/s².</summary>
    private const float MaxSideAcceleration = 10.5f;

    /// <summary>
    /// Below this speed in km/h, the throttle decides whether the vehicle counts as reversing. Above it, the actual movement does.
    /// </summary>
    private const float MaxStandingKmh = 2;

    private Body? _body;

    /// <summary>Motor power as a function of the revolutions per minute.</summary>
    public Curve power1 { get; set; } = new((0, 5000), (8000, 0));
    public float torque { get; set; } = 3500;

    /// <summary>Brake torque of each wheel when the vehicle gets no input.</summary>
    public float brakeTorque { get; set; } = 2000;

    /// <summary>Revolutions per minute of the idling motor.</summary>
    public float idleRPM { get; set; } = 500;

    /// <summary>Largest increase in the motor's speed within a second, in revolutions per minute.</summary>
    public float maxRPMIncrease { get; set; } = 500;

    /// <summary>Largest decrease in the motor's speed within a second, in revolutions per minute.</summary>
    public float maxRPMDecrease { get; set; } = 1000;

    /// <summary>Largest steering angle, in degrees.</summary>
    public float maxSteerAngle { get; set; } = 15;

    /// <summary>How quickly the wheels turn into a bend. Higher is faster.</summary>
    public float CarSteerSpeed { get; set; } = 10;

    /// <summary>How quickly the wheels straighten. Higher is faster.</summary>
    public float wheelReturn { get; set; } = 1;

    /// <summary>Turning speed at full steering, in degrees per second. Fast vehicles turn more slowly, so that they hardly skid.</summary>
    public float TurnSpeed { get; set; } = 55;

    /// <summary>Fraction of the sideways grip that remains while turning on the spot.</summary>
    public float PivotGrip { get; set; } = 0.3f;

    /// <summary>Dust behind the vehicle.</summary>
    public Emitter? dusttrail { get; set; }

    /// <summary>Revolutions per minute of the simulated motor.</summary>
    public float MotorRPM { get; private set; }

    public static bool MotorRunning => true;

    /// <summary>Metres driven forwards, minus those driven backwards.</summary>
    public float TotalDistance { get; private set; }

    public float CurrentSpeed => (_body?.Velocity.Length() ?? 0) * KmhPerMetrePerSecond;
    public override bool IsSteeringInverted => IsRotateAxles && ForwardSpeed < -MaxStandingKmh;

    private float ForwardSpeed => _body == null ? 0 : Vector3.Dot(_body.Velocity, Node.Forward) * KmhPerMetrePerSecond;

    public override void OnCreated()
    {
        _body = Node.Get<Body>();
        SetUpWheels();
    }

    public override void OnPhysicsStep()
    {
        // Only the player's own vehicle reads the input. Bots have their own controls, and the network moves remote vehicles.
        if (!isSetupReady || isAI || tankController is not { isMine: true }) return;
        var isDriving = !IsStopped && joyManager != null && gameManager?.PlayerControls.AreEnabled == true;
        (accelG, steerG) = isDriving ? (joyManager!.Accel, joyManager.Steer) : (0, 0);
        UpdateWheels(accelG, steerG);
    }

    public override void UpdateWheels(float accel, float steer)
    {
        if (tankController is { IsLocal: false })
        {
            AnimateRemoteVehicle(steer);
            UpdateDust(accel);
            return;
        }
        if (gameManager is { IsGameOver: true }) (accel, steer) = (0, 0);
        PlaceWheelsOnGround();
        DriveWheels(accel, steer);
        UpdateDust(accel);
        speed = CurrentSpeed;
    }

    public override void StopAsap()
    {
        base.StopAsap();
        if (dusttrail != null) dusttrail.IsEmitting = false;
        if (tankController is { IsLocal: true }) UpdateWheels(accel: 0, steer: 0);
    }

    private void DriveWheels(float accel, float steer)
    {
        var forwardSpeed = ForwardSpeed;
        TotalDistance += forwardSpeed / KmhPerMetrePerSecond * Clock.Delta;
        var throttleTorque = accel * MathF.Abs(accel) * UpdateMotor() / Math.Max(_drivenWheelCount, 1);
        var turnTorque = torque / Math.Max(_drivenWheelCount, 1) * steer * (accel < 0 ? -1 : 1) * (speed == 0 ? StartTorqueFactor : 1);
        var pivotFraction = IsRotateAxles && steer != 0 ? Math.Clamp(1 - MathF.Abs(forwardSpeed) / MaxPivotSpeed, 0, 1) : 0;
        var brake = brakeTorque * Brake * GetBrakeFraction(accel, steer, forwardSpeed, pivotFraction);
        var holdingTorque = accel == 0 && !isAI ? Math.Clamp(-forwardSpeed * HoldingBrakeFraction, -1, 1) * pivotFraction * brakeTorque : 0;
        var sideGrip = _sideGrip with { Stiffness = swyStiffness * float.Lerp(1, PivotGrip, pivotFraction) };
        var isAtTopSpeed = accel * forwardSpeed > 0 && MathF.Abs(forwardSpeed) >= (accel > 0 ? maxSpeed : maxReverseSpeed);
        var isOnGround = false;
        foreach (var wheel in _wheels)
        {
            var isGrounded = wheel.col.IsOnGround(out _);
            isOnGround |= isGrounded;
            var wheelTorque = GetWheelTorque(wheel, isGrounded, accel, throttleTorque, turnTorque, isAtTopSpeed);
            if (isGrounded) wheelTorque += holdingTorque;
            wheel.col.MotorTorque = wheelTorque;
            wheel.col.BrakeTorque = brake;
            wheel.col.SideFriction = sideGrip;
            if (IsRotateAxles) wheel.col.SteeringAngle = GetSteerAngle(wheel, steer);
        }
        if (IsRotateAxles && steer != 0 && isOnGround) SteerHull(accel, steer, forwardSpeed);
    }

    /// <summary>
    /// Calculates the motor torque of a wheel. At top speed, only the throttle in the direction of travel is cut, so that the vehicle can
    /// still slow down.
    /// </summary>
    /// <param name="turnTorque">Torque that turns the vehicle to the right, if it steers like a tracked vehicle.</param>
    private float GetWheelTorque(
        CarWheel wheel, bool isGrounded, float accel, float throttleTorque, float turnTorque, bool isAtTopSpeed)
    {
        if (!wheel.IsDriven) return 0;
        var wheelTorque = 0f;
        if (!isAtTopSpeed) wheelTorque = isGrounded ? throttleTorque : throttleTorque * AirborneTorqueFraction;
        if (IsRotateAxles || !isGrounded) return wheelTorque;
        var sideTorque = wheel.IsLeft ? turnTorque : -turnTorque;
        return !isAtTopSpeed || sideTorque * accel < 0 ? wheelTorque + sideTorque : wheelTorque;
    }

    /// <summary>Helps the steered wheels to turn the hull.</summary>
    private void SteerHull(float accel, float steer, float forwardSpeed)
    {
        if (_body == null) return;
        var isReversing = MathF.Abs(forwardSpeed) < MaxStandingKmh ? accel < 0 : forwardSpeed < 0;
        HullSteering.AccelerateRotation(_body, (isReversing ? -steer : steer) * GetMaxTurnSpeed(speed));
    }

    private float GetBrakeFraction(float accel, float steer, float forwardSpeed, float pivotFraction)
    {
        var isChangingDirection = accel * forwardSpeed < 0 && MathF.Abs(forwardSpeed) > MaxStandingKmh;
        if (isChangingDirection) return ReversingBrakeFraction;
        if (accel != 0 || pivotFraction > 0) return 0;
        if (steer == 0) return 1;
        return IsRotateAxles ? SteeringBrakeFraction : 0;
    }

    /// <summary>Calculates the turning speed at full steering, in degrees per second.</summary>
    private float GetMaxTurnSpeed(float kmh) =>
        Math.Min(TurnSpeed, MaxSideAcceleration * KmhPerMetrePerSecond / Math.Max(kmh, 1) * (180 / MathF.PI));

    /// <summary>Adapts the motor's speed to the speed of the wheels.</summary>
    /// <returns>The motor's torque at full throttle.</returns>
    private float UpdateMotor()
    {
        var rpm = 0f;
        foreach (var wheel in _wheels)
            if (wheel.IsDriven) rpm += wheel.col.Rpm / _drivenWheelCount;
        var minRpm = MotorRPM - Clock.Delta * maxRPMDecrease;
        var maxRpm = MotorRPM + Clock.Delta * maxRPMIncrease;
        MotorRPM = Math.Min(Math.Clamp(MathF.Abs(rpm), minRpm, maxRpm), MaxRpm);
        var power = power1.Evaluate(MotorRPM) * torque / FullMotorPower;
        MotorRPM = Math.Max(MotorRPM, idleRPM);
        return power;
    }

    private float GetSteerAngle(CarWheel wheel, float steer)
    {
        var currentAngle = wheel.col.SteeringAngle;
        if (steer == 0)
        {
            var isMoving = speed > 1; // a vehicle at rest keeps its wheels turned
            return isMoving ? Smoothing.Lerp(currentAngle, 0, Clock.Delta * wheelReturn, SnapDegrees) : currentAngle;
        }
        // The wheels only turn as far as the bend requires at this speed. At a larger angle they would just skid.
        var axleDistance = MathF.Abs(wheel.colTransform.LocalPosition.Z);
        var sideSpeed = GetMaxTurnSpeed(speed) * (MathF.PI / 180) * axleDistance; // metres per second
        var bendAngle = MathF.Atan(sideSpeed * KmhPerMetrePerSecond / Math.Max(speed, 1)) * (180 / MathF.PI);
        var targetAngle = steer * Math.Clamp(wheel.MaxSteerDegrees, -bendAngle, bendAngle);
        return Smoothing.Lerp(currentAngle, targetAngle, Clock.Delta * CarSteerSpeed, SnapDegrees);
    }
}

/// <summary>
/// A <see cref="PlayerWheelsController"/> for models that have tracks but should drive like a car. Tanks use a
/// <see cref="PlayerTracksController"/>.
/// </summary>
public sealed class PlayerTrackController : PlayerWheelsController;
