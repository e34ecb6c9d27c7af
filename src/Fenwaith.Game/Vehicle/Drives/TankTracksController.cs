namespace Fenwaith.Game;

/// <summary>
/// A tracked drive with a row of wheels on each side. A separate torque turns the hull. In car mode, the front wheels steer instead.
/// </summary>
public partial class TankTracksController : TrackController
{
    /// <summary>
    /// Factor for throttle and brakes. Together with a high grip along the track, it lets the vehicle climb edges without jumping.
    /// </summary>
    private const float TorqueFactor = 2.2f;

    private TankTrack _leftTrack = TankTrack.CreateEmpty(), _rightTrack = TankTrack.CreateEmpty();
    private TrackSpeeds _speeds;

    /// <summary>Null unless the drive is in car mode.</summary>
    private CarSteering? _carSteering;

    /// <summary>The wheel whose settings all road wheels share.</summary>
    private Wheel _templateWheel = new();

    /// <summary>Current speed in km/h.</summary>
    public float CurrentSpeed => (rigidbody?.Velocity.Length() ?? 0) * 3.6f;

    public override DriveAnimation Animation => _speeds.ToAnimation();
    public override bool MirrorsSteeringInReverse => true;

    protected Body? rigidbody { get; private set; }
    protected PlayerFirstWheelController? FrontAxle { get; private set; }
    private TrackMotor Motor { get => field ??= CreateMotor(torqueCurveStretch: 1); set; }

    public bool isLeftTrackGrounded() => _leftTrack.IsGrounded();
    public bool isRightTrackGrounded() => _rightTrack.IsGrounded();

    public override void OnCreated()
    {
        rigidbody = Node.Get<Body>();
        FrontAxle = Node.Get<PlayerFirstWheelController>();
        _templateWheel = wheelCollider?.Get<Wheel>() ?? _templateWheel;
        Brake = TorqueFactor;
        var builder = new TankTrackBuilder(Node, wheelCollider, _templateWheel, wheelsAndBonesAxisSettings);
        _leftTrack = builder.Build(LeftParts, trackTextireAnimationSettings);
        _rightTrack = builder.Build(RightParts, trackTextireAnimationSettings);
        if (IsCar) _carSteering = new(_leftTrack.RoadWheels[0], _rightTrack.RoadWheels[0], CarSteerSpeed, CarSteerMaxAngle);
        Node.Position += new Vector3(0, 0, 0.01f);
    }

    public override void SetUp(VehicleController tankController, int maxSpeed, int maxReverseSpeed, bool isAI)
    {
        base.SetUp(tankController, maxSpeed, maxReverseSpeed, isAI);
        Motor = CreateMotor(Math.Max((float)maxSpeed / Tanks.Get(tankController.TankId).StartSettings.MaxSpeed, 1));
        if (!autoCOM && rigidbody != null && COM != null) rigidbody.CentreOfMass = COM.LocalPosition;
    }

    public override void OnFrame()
    {
        if (IsAnimatedEachFrame) AnimateTracks(_speeds, Clock.Delta);
    }

    public override void UpdateWheels(float accel, float steer)
    {
        FrontAxle?.RotateCarFrontWheels(accel, steer);
        _speeds = new(_leftTrack.GetAverageRpm(), _rightTrack.GetAverageRpm());
        var turningForce = DriveTrack(_leftTrack, accel, steer) + DriveTrack(_rightTrack, accel, -steer);
        if (_carSteering != null) _carSteering.Steer(accel, steer);
        else if (steer != 0 && isLeftTrackGrounded() && isRightTrackGrounded())
        {
            rigidbody?.AddAngularAcceleration(new(0, steer * turningForce.rotationForce, turningForce.rotationDamper * -steer));
        }
    }

    public override void AnimateRemoteVehicle(DriveAnimation received)
    {
        _speeds = new(Animation.MoveTowards(received));
        Animate(Animation, Clock.Delta);
    }

    public override void Animate(DriveAnimation animation, float seconds)
    {
        PlaceOnGround(_leftTrack);
        PlaceOnGround(_rightTrack);
        var vehicleRpm = (Vehicle?.CurrentSpeed ?? 0) / RPMtoKMPH(_templateWheel.Radius, rpm: 1);
        AnimateTracks(new TrackSpeeds(animation).RestoreLimited(vehicleRpm), seconds);
        FrontAxle?.RotateCarFrontWheels(Input.Throttle, Input.Steering);
    }

    public override void StopAsap()
    {
        base.StopAsap();
        // A destroyed bot's AI no longer drives, so nothing else would release the throttle.
        if (Vehicle is { IsLocal: true }) UpdateWheels(accel: 0, steer: 0);
    }

    public static float RPMtoKMPH(float radius, float rpm) => radius * MathF.Tau * rpm * 0.06f;

    /// <summary>The highest speed in whole km/h at which the motor still accelerates.</summary>
    public int ResolveMaxSpeedByAccelerationCurve() => Motor.FindTopSpeed();

    private TrackMotor CreateMotor(float torqueCurveStretch)
    {
        var grip = _templateWheel.SideFriction;
        var turningGrip = grip with
        {
            PeakForce = grip.PeakForce * sidewaysFrictionExtremumFactor,
            TailForce = grip.TailForce * sidewaysFrictionAsymptoteFactor,
        };
        var settings = new TrackMotorSettings(
            accelerationConfiguration, rotationOnStayConfiguration, rotationOnAccelerationConfiguration, rotationDamper,
            grip, turningGrip, WheelCount: _leftTrack.RoadWheels.Length + _rightTrack.RoadWheels.Length);
        return new(settings, MaxSpeed, torqueCurveStretch);
    }

    private void PlaceOnGround(TankTrack track) => track.PlaceOnGround(Node.Up, wheelsOffset, bonesOffset, noGroundedColOffset);

    private void AnimateTracks(TrackSpeeds speeds, float seconds)
    {
        AnimateTrack(_leftTrack, seconds, speeds.LeftRpm);
        AnimateTrack(_rightTrack, seconds, speeds.RightRpm);
        _carSteering?.TurnVisibleWheels();
    }

    private void AnimateTrack(TankTrack track, float seconds, float rpm)
    {
        var rotation = seconds * rpm * WheelData.DegreesPerSecondPerRpm;
        track.SpinRoadWheels(rotation);
        track.SpinUpperWheels(rotation);
        if (!IsCar) track.Move(seconds * rpm * trackTextureSpeed / 60);
    }

    /// <summary>Puts the wheels of one track on the ground, and applies their motors and brakes.</summary>
    /// <param name="steer">How much this track should turn the hull, positive to go faster than the other one.</param>
    private RFRD DriveTrack(TankTrack track, float accel, float steer)
    {
        PlaceOnGround(track);
        var turningForce = new RFRD();
        var pitch = Vehicle?.Tilt.Pitch ?? 0;
        foreach (var wheel in track.RoadWheels)
            turningForce += Motor.DriveWheel(wheel.col, TorqueFactor * accel, steer, pitch, Brake);
        return turningForce;
    }
}
