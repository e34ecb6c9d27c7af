namespace Fenwaith.Game;

/// <summary>
/// A tracked drive with a row of wheels on each side. A separate torque turns the hull. In car mode, the front wheels steer instead. The
/// public properties tune the vehicle.
/// </summary>
public partial class TankTracksController : TrackController
{
    private const float LowerSteerOverSpeedKmh = 40, OverMaxSpeedToleranceKmh = 4, MaxAngleToRide = 50, AngleToSlowDown = 28;
    private const float FastSteeringFactor = 0.7f, OverSpeedBrakeFactor = 1.5f, DefaultStepSeconds = 0.02f;

    /// <summary>
    /// Factor for throttle and brakes. Together with a high grip along the track, it lets the vehicle climb edges without jumping.
    /// </summary>
    private const float TorqueFactor = 2.2f;
    private static readonly FrictionCurve _forwardFriction = new(2.5f, 10000, 3, 9000, 1);

    public bool IsCar { get; set; }

    /// <summary>How fast the front wheels steer in car mode, in degrees per second.</summary>
    public float CarSteerSpeed { get; set; } = 100;

    /// <summary>Largest angle of the front wheels in car mode, in degrees.</summary>
    public float CarSteerMaxAngle { get; set; } = 20;

    /// <summary>Node that holds the physics settings shared by all road wheels. The node itself stays switched off.</summary>
    public Node? wheelCollider { get; set; }

    /// <summary>Whether the physics engine calculates the centre of mass. If not, it is at <see cref="COM"/>.</summary>
    public bool autoCOM { get; set; } = true;
    public Node? COM { get; set; }

    public VAconfig accelerationConfiguration { get; set; } = new();
    public HAconfig rotationOnStayConfiguration { get; set; } = new();
    public HAconfig rotationOnAccelerationConfiguration { get; set; } = new();
    public Curve rotationDamper { get; set; } = new((0, 0), (80, 20));

    /// <summary>Fraction of the sideways grip that wheels keep in a turn, at the peak of the grip curve.</summary>
    public float sidewaysFrictionExtremumFactor { get; set; } = 0.1f;

    /// <summary>Fraction of the sideways grip that wheels keep in a turn, beyond the peak of the grip curve.</summary>
    public float sidewaysFrictionAsymptoteFactor { get; set; } = 0.08f;

    protected Body? rigidbody { get; private set; }
    protected PlayerFirstWheelController? FrontAxle { get; private set; }

    private Wheel _templateWheel = new();
    private TankTrack _leftTrack = new([], [], new(track: null), []), _rightTrack = new([], [], new(track: null), []);
    private float _physicsSpeedFactor = 1, _carWheelSteerAngle;

    /// <summary>
    /// How far upgrades and boosters stretch the motor's torque curve towards higher speeds, so that the vehicle reaches its new top speed
    /// quickly.
    /// </summary>
    private float _torqueCurveStretch = 1;

    /// <summary>Current speed in km/h.</summary>
    public float CurrentSpeed => (rigidbody?.Velocity.Length() ?? 0) * 3.6f;

    public bool isLeftTrackGrounded() => _leftTrack.IsGrounded();
    public bool isRightTrackGrounded() => _rightTrack.IsGrounded();

    public override void OnCreated()
    {
        IsStopped = false;
        rigidbody = Node.Get<Body>();
        FrontAxle = Node.Get<PlayerFirstWheelController>();
        if (Clock.StepLength > DefaultStepSeconds + 1e-4f) _physicsSpeedFactor = DefaultStepSeconds / (Clock.StepLength * 1.333f);
        _templateWheel = wheelCollider?.Get<Wheel>() ?? _templateWheel;
        Brake = TorqueFactor;
        CreateTracks();
        Node.Position += new Vector3(0, 0, 0.01f);
    }

    public override void SetUp(VehicleController tankController, int maxSpeed, int maxReverseSpeed, bool isAI)
    {
        base.SetUp(tankController, maxSpeed, maxReverseSpeed, isAI);
        _torqueCurveStretch = Math.Max((float)maxSpeed / TankManager.Instance.GetTank(tankController.TankId).StartSettings.MaxSpeed, 1);
        if (!autoCOM && rigidbody != null && COM != null) rigidbody.CentreOfMass = COM.LocalPosition;
    }

    public override void UpdateWheels(float accel, float steer)
    {
        FrontAxle?.RotateCarFrontWheels(accel, steer);
        leftTrackRpm = _leftTrack.GetAverageRpm();
        var leftForce = DriveTrack(_leftTrack, accel, steer);
        rightTrackRpm = _rightTrack.GetAverageRpm();
        var turningForce = leftForce + DriveTrack(_rightTrack, accel, -steer);
        if (IsCar) RotateCarFrontWheels(accel, steer);
        else if (steer != 0 && isLeftTrackGrounded() && isRightTrackGrounded())
        {
            rigidbody?.AddAngularAcceleration(
                new(0, steer * turningForce.rotationForce * _physicsSpeedFactor, turningForce.rotationDamper * -steer));
        }
    }

    public override void StopAsap()
    {
        base.StopAsap();
        // A destroyed bot's AI no longer drives, so nothing else would release the throttle.
        if (tankController is { IsLocal: true }) UpdateWheels(accel: 0, steer: 0);
    }

    public static float RPMtoKMPH(float radius, float rpm) => radius * MathF.Tau * rpm * 0.06f;

    /// <summary>The highest speed in whole km/h at which the motor still accelerates.</summary>
    public int ResolveMaxSpeedByAccelerationCurve()
    {
        const int maxKmh = 200;
        for (var kmh = 1; kmh < maxKmh; kmh++)
            if (GetMotorTorque(kmh) <= 0) return kmh - 1;
        return maxKmh;
    }

    /// <summary>Puts the wheels of one track on the ground, and applies their motors and brakes.</summary>
    /// <param name="steer">How much this track should turn the hull, positive to go faster than the other one.</param>
    private RFRD DriveTrack(TankTrack track, float accel, float steer)
    {
        PlaceOnGround(track);
        var turningForce = new RFRD();
        foreach (var wheel in track.RoadWheels) turningForce += CalculateMotorForce(wheel.col, TorqueFactor * accel, steer);
        return turningForce;
    }

    private RFRD CalculateMotorForce(Wheel wheel, float accel, float steer)
    {
        var speed = MathF.Abs(RPMtoKMPH(wheel.Radius, wheel.Rpm));
        var isTooFast = speed > maxSpeed + OverMaxSpeedToleranceKmh;
        if (isTooFast) accel = 0;
        if (speed > LowerSteerOverSpeedKmh) steer *= FastSteeringFactor;

        var curves = accel == 0 ? rotationOnStayConfiguration : rotationOnAccelerationConfiguration;
        var isTurning = steer != 0 && wheel.IsOnGround(out _);

        var motorTorque = 0f;
        if (accel != 0) motorTorque = GetMotorTorque(speed) * ReduceThrottleOnSlope(accel);
        else if (steer != 0 && !isTurning) motorTorque = GetMotorTorque(speed) * steer;

        // Use the original throttle here, not the one reduced on a slope. Otherwise a vehicle that can't climb any further would roll back
        // without braking.
        var isSlowingDown = accel == 0 ? steer == 0 : accel * wheel.Rpm < 0;
        var brake = 0f;
        if (isSlowingDown) brake = accelerationConfiguration.brake.Evaluate(speed);
        else if (steer != 0) brake = curves.brake.Evaluate(speed);

        var sideGrip = _templateWheel.SideFriction;
        if (isTurning)
        {
            sideGrip = sideGrip with
            {
                PeakForce = sideGrip.PeakForce * sidewaysFrictionExtremumFactor,
                TailForce = sideGrip.TailForce * sidewaysFrictionAsymptoteFactor,
            };
        }

        wheel.MotorTorque = motorTorque;
        wheel.BrakeTorque = brake * Brake * (isTooFast ? OverSpeedBrakeFactor : 1);
        wheel.SideFriction = sideGrip;
        var wheelCount = _leftTrack.RoadWheels.Length + _rightTrack.RoadWheels.Length;
        return isTurning ? new(curves.rotateSpeed.Evaluate(speed) / wheelCount, rotationDamper.Evaluate(speed) / wheelCount) : default;
    }

    /// <summary>Torque of the motor at full throttle.</summary>
    private float GetMotorTorque(float kmh) => accelerationConfiguration.acceleration.Evaluate(kmh / _torqueCurveStretch);

    /// <summary>Reduces the throttle on a steep slope.</summary>
    private float ReduceThrottleOnSlope(float accel)
    {
        var pitch = tankController?.Pitch ?? 0; // positive if the nose points down
        if (MathF.Abs(pitch) < AngleToSlowDown || accel * pitch > 0) return accel;
        return accel * Math.Clamp((MaxAngleToRide - MathF.Abs(pitch)) / (MaxAngleToRide - AngleToSlowDown), 0, 1);
    }

    private void RotateCarFrontWheels(float accel, float steer)
    {
        var (leftWheel, rightWheel) = (_leftTrack.RoadWheels[0].colTransform, _rightTrack.RoadWheels[0].colTransform);
        var angle = Angles.ToSigned(leftWheel.LocalAngles.Y);
        if (steer != 0) angle += Clock.Delta * steer * CarSteerSpeed;
        else
        {
            _carWheelSteerAngle = angle;
            if (accel == 0 || angle == 0) return; // the wheels only straighten while driving
            angle = Smoothing.Lerp(angle, 0, Clock.Delta, precision: 0.1f);
        }
        _carWheelSteerAngle = Angles.Clamp(angle, -CarSteerMaxAngle, CarSteerMaxAngle);
        leftWheel.LocalAngles = leftWheel.LocalAngles with { Y = _carWheelSteerAngle };
        rightWheel.LocalAngles = rightWheel.LocalAngles with { Y = _carWheelSteerAngle };
    }
}
