namespace Fenwaith.Game;

/// <summary>
/// A tracked drive with a row of wheels on each side. A separate torque turns the hull. In car mode, the front wheels steer instead.
/// </summary>
public partial class TankTracksController : TrackController
{
    private const float FastSteeringFactor = 0.7f, OverSpeedBrakeFactor = 1.5f, DefaultStepSeconds = 0.02f;

    /// <summary>Speed in km/h above which the vehicle steers less.</summary>
    private const float LowerSteerOverSpeedKmh = 40;

    /// <summary>The motor is cut if the vehicle exceeds its top speed by more than this, in km/h.</summary>
    private const float OverMaxSpeedToleranceKmh = 4;

    /// <summary>Slope in degrees above which the throttle is reduced.</summary>
    private const float AngleToSlowDown = 28;

    /// <summary>Slope in degrees at which the throttle no longer has any effect.</summary>
    private const float MaxAngleToRide = 50;

    /// <summary>
    /// Factor for throttle and brakes. Together with a high grip along the track, it lets the vehicle climb edges without jumping.
    /// </summary>
    private const float TorqueFactor = 2.2f;

    /// <summary>
    /// Highest track speed that a network message can hold, in revolutions per minute. Above it, the tracks of a remote vehicle are
    /// animated according to the vehicle's speed.
    /// </summary>
    private const float MaxSentRpm = 327;
    private static readonly FrictionCurve _forwardFriction = new(2.5f, 10000, 3, 9000, 1);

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

    public override bool MirrorsSteeringInReverse => true;

    protected Body? rigidbody { get; private set; }
    protected PlayerFirstWheelController? FrontAxle { get; private set; }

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
        _leftTrack = CreateTrack(leftTrack, leftTrackWheels, leftTrackBones, leftTrackUpperWheels, LeftTrackLinks);
        _rightTrack = CreateTrack(rightTrack, rightTrackWheels, rightTrackBones, rightTrackUpperWheels, RightTrackLinks);
        Node.Position += new Vector3(0, 0, 0.01f);
    }

    public override void SetUp(VehicleController tankController, int maxSpeed, int maxReverseSpeed, bool isAI)
    {
        base.SetUp(tankController, maxSpeed, maxReverseSpeed, isAI);
        _torqueCurveStretch = Math.Max((float)maxSpeed / Tanks.Get(tankController.TankId).StartSettings.MaxSpeed, 1);
        if (!autoCOM && rigidbody != null && COM != null) rigidbody.CentreOfMass = COM.LocalPosition;
    }

    public override void OnFrame()
    {
        if (!IsAnimatedEachFrame) return;
        AnimateTrack(_leftTrack, Clock.Delta, leftTrackRpm);
        AnimateTrack(_rightTrack, Clock.Delta, rightTrackRpm);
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

    public override void UpdateWheelsVisualOnly(float deltaTime, float leftTrackRpm, float rightTrackRpm)
    {
        var highestRpm = MathF.Max(MathF.Abs(leftTrackRpm), MathF.Abs(rightTrackRpm));
        if (highestRpm >= MaxSentRpm)
        {
            var actualRpm = (tankController?.CurrentSpeed ?? 0) / RPMtoKMPH(_templateWheel.Radius, rpm: 1);
            var rpmFactor = MathF.Max(actualRpm / highestRpm, 1);
            leftTrackRpm *= rpmFactor;
            rightTrackRpm *= rpmFactor;
        }
        PlaceOnGround(_leftTrack);
        PlaceOnGround(_rightTrack);
        AnimateTrack(_leftTrack, deltaTime, leftTrackRpm);
        AnimateTrack(_rightTrack, deltaTime, rightTrackRpm);
        FrontAxle?.RotateCarFrontWheels(accelG, steerG);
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

    private TankTrack CreateTrack(Node? track, IReadOnlyList<Node> wheels, IReadOnlyList<Node> bones,
        IReadOnlyList<Node> upperWheels, IReadOnlyList<Node> links)
    {
        WheelDataExt[] roadWheels = [.. wheels.Select((wheel, index) => CreateWheel(wheel, bones.ElementAtOrDefault(index)))];
        return new(roadWheels, [.. upperWheels.Select(WheelData.CreateUpperWheel)], new(track, trackTextireAnimationSettings), links);
    }

    private WheelDataExt CreateWheel(Node wheel, Node? bone)
    {
        var template = _templateWheel;
        var collider = new Wheel
        {
            Mass = template.Mass, Centre = template.Centre, Radius = template.Radius, SuspensionLength = template.SuspensionLength,
            Spring = template.Spring, Damper = template.Damper, TargetPosition = template.TargetPosition,
            ForwardFriction = _forwardFriction, SideFriction = template.SideFriction,
        };
        var name = $"{wheelCollider?.Name}.{wheel.Name}";
        var (tag, layer) = (wheelCollider?.Tag ?? "", wheelCollider?.Layer ?? 0);
        Node.Add(new Node(name, position: Node.ToLocal(wheel.Position), tag: tag, layer: layer) { collider });
        return new()
        {
            wheelTransform = wheel, wheelStartPos = wheel.LocalPosition, wheelRotationAngles = wheel.LocalAngles,
            boneTransform = bone, boneStartPos = bone?.LocalPosition ?? default,
            Axes = wheelsAndBonesAxisSettings,
            col = collider,
        };
    }

    private void PlaceOnGround(TankTrack track) => track.PlaceOnGround(Node.Up, wheelsOffset, bonesOffset, noGroundedColOffset);

    private void AnimateTrack(TankTrack track, float deltaTime, float rpm)
    {
        var rotation = deltaTime * rpm * WheelData.DegreesPerSecondPerRpm;
        track.SpinRoadWheels(rotation);
        if (IsCar) track.RoadWheels[0].wheelTransform.LocalAngles += new Vector3(0, _carWheelSteerAngle, 0);
        else track.Move(deltaTime * rpm * trackTextureSpeed / 60);
        if (IsCar && tankController is not { IsLocal: false }) return;
        track.SpinUpperWheels(rotation);
    }

    /// <summary>Puts the wheels of one track on the ground, and applies their motors and brakes.</summary>
    /// <param name="steer">How much this track should turn the hull, positive to go faster than the other one.</param>
    private RFRD DriveTrack(TankTrack track, float accel, float steer)
    {
        PlaceOnGround(track);
        var turningForce = new RFRD();
        foreach (var wheel in track.RoadWheels) turningForce += DriveWheel(wheel.col, TorqueFactor * accel, steer);
        return turningForce;
    }

    /// <summary>Applies the motor, the brake and the grip of one wheel.</summary>
    /// <returns>How much the wheel turns the hull.</returns>
    private RFRD DriveWheel(Wheel wheel, float accel, float steer)
    {
        var kmh = MathF.Abs(RPMtoKMPH(wheel.Radius, wheel.Rpm));
        var isTooFast = kmh > maxSpeed + OverMaxSpeedToleranceKmh;
        if (isTooFast) accel = 0;
        if (kmh > LowerSteerOverSpeedKmh) steer *= FastSteeringFactor;
        var isTurning = steer != 0 && wheel.IsOnGround(out _);
        var turningCurves = accel == 0 ? rotationOnStayConfiguration : rotationOnAccelerationConfiguration;

        // Use the original throttle here, not the one reduced on a slope. Otherwise a vehicle that can't climb any further would roll back
        // without braking.
        var isSlowingDown = accel == 0 ? steer == 0 : accel * wheel.Rpm < 0;
        var brake = 0f;
        if (isSlowingDown) brake = accelerationConfiguration.brake.Evaluate(kmh);
        else if (steer != 0) brake = turningCurves.brake.Evaluate(kmh);

        var motorTorque = 0f;
        if (accel != 0) motorTorque = GetMotorTorque(kmh) * ReduceThrottleOnSlope(accel);
        else if (steer != 0 && !isTurning) motorTorque = GetMotorTorque(kmh) * steer;

        wheel.MotorTorque = motorTorque;
        wheel.BrakeTorque = brake * Brake * (isTooFast ? OverSpeedBrakeFactor : 1);
        wheel.SideFriction = isTurning ? GetTurningGrip() : _templateWheel.SideFriction;
        if (!isTurning) return default;
        var wheelCount = _leftTrack.RoadWheels.Length + _rightTrack.RoadWheels.Length;
        return new(turningCurves.rotateSpeed.Evaluate(kmh) / wheelCount, rotationDamper.Evaluate(kmh) / wheelCount);
    }

    /// <summary>Returns the sideways grip of the wheels while the vehicle turns.</summary>
    private FrictionCurve GetTurningGrip()
    {
        var grip = _templateWheel.SideFriction;
        return grip with
        {
            PeakForce = grip.PeakForce * sidewaysFrictionExtremumFactor,
            TailForce = grip.TailForce * sidewaysFrictionAsymptoteFactor,
        };
    }

    /// <summary>Torque of the motor at full throttle.</summary>
    private float GetMotorTorque(float kmh) => accelerationConfiguration.acceleration.Evaluate(kmh / _torqueCurveStretch);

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
