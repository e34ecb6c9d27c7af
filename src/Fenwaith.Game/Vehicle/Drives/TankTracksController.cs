namespace Fenwaith.Game;

/// <summary>
/// A tracked drive with a row of wheels on each side. The wheels push the vehicle forwards, and the hull is turned directly. In car mode,
/// the front wheels steer instead.
/// </summary>
public partial class TankTracksController : TrackController
{
    private const float TorqueFactor = 2.2f; // for motor and brakes. Lets the vehicle climb edges
    private const float StartOffset = 0.01f; // in metres, along the map's Z axis
    private const float KmhPerMetrePerSecond = 3.6f, SecondsPerMinute = 60;

    private TankTrack _leftTrack = null!, _rightTrack = null!; // created with the component
    private TrackMotor _motor = null!; // created with the component, and again when the top speed is known
    private TrackSpeeds _speeds;
    private Wheel _templateWheel = new(); // the wheel whose settings all road wheels share
    private CarSteering? _carSteering; // null unless the drive is in car mode

    public bool IsCar { get; set; } // whether the front wheels steer, and not the tracks

    /// <summary>How fast the front wheels steer in car mode, in degrees per second.</summary>
    public float CarSteerSpeed { get; set; } = 100;

    /// <summary>Largest angle of the front wheels in car mode, in degrees.</summary>
    public float CarSteerMaxAngle { get; set; } = 20;

    /// <summary>Node with the wheel whose settings all road wheels share. The node itself stays switched off.</summary>
    public Node? WheelTemplate { get; set; }

    /// <summary>Node that marks the centre of mass. Null to let the physics engine calculate it.</summary>
    public Node? CentreOfMass { get; set; }
    public TrackMotorSettings MotorSettings { get; set; } = new();
    public WheelHeights WheelHeights { get; set; } = new(Wheel: 0.4f, Bone: 0.4f, Droop: 0.05f);
    public WheelsAxisSettings WheelAxes { get; set; } = WheelsAxisSettings.Default;
    public TrackParts LeftParts { get; set; } = new();
    public TrackParts RightParts { get; set; } = new();
    public TrackTextureDirectionSettings TextureDirection { get; set; } = new();

    /// <summary>How far the track's texture scrolls in one revolution of the wheels, in texture lengths.</summary>
    public float TextureLengthsPerRevolution { get; set; } = 1.1111f;

    /// <summary>Speed of the physics body in any direction, in km/h.</summary>
    public float CurrentSpeed => (rigidbody?.Velocity.Length() ?? 0) * KmhPerMetrePerSecond;

    public override DriveAnimation Animation => _speeds.ToAnimation();
    public override bool IsInputMirroredInReverse => true;

    protected Body? rigidbody { get; private set; }

    /// <summary>The steered wheels of a half-track. Null for other vehicles.</summary>
    private PlayerFirstWheelController? FrontAxle { get; set; }

    public override void OnCreated()
    {
        rigidbody = Node.Get<Body>();
        FrontAxle = Node.Get<PlayerFirstWheelController>();
        _templateWheel = WheelTemplate?.Get<Wheel>() ?? _templateWheel;
        Brake = TorqueFactor;
        var builder = new TankTrackBuilder(Node, WheelTemplate, _templateWheel, WheelHeights, WheelAxes);
        _leftTrack = builder.Build(LeftParts, TextureDirection);
        _rightTrack = builder.Build(RightParts, TextureDirection);
        _motor = CreateMotor(torqueCurveStretch: 1);
        if (IsCar)
            _carSteering = new(_leftTrack.RoadWheels[0], _rightTrack.RoadWheels[0], CarSteerSpeed, CarSteerMaxAngle);
        Node.Position += new Vector3(0, 0, StartOffset);
    }

    public override void SetUp(VehicleController vehicle, int maxSpeed, int maxReverseSpeed, bool isBot)
    {
        base.SetUp(vehicle, maxSpeed, maxReverseSpeed, isBot);
        var originalMaxSpeed = Tanks.Get(vehicle.TankId).StartSettings.MaxSpeed;
        _motor = CreateMotor(torqueCurveStretch: Math.Max((float)maxSpeed / originalMaxSpeed, 1));
        if (rigidbody != null && CentreOfMass != null) rigidbody.CentreOfMass = CentreOfMass.LocalPosition;
    }

    public override void OnFrame()
    {
        if (IsAnimatedEachFrame) AnimateTracks(_speeds, Clock.Delta);
    }

    public override void Drive(DriveInput input)
    {
        FrontAxle?.Drive(input);
        _speeds = new(_leftTrack.GetAverageRpm(), _rightTrack.GetAverageRpm());
        var (throttle, steering) = input;
        var hullAcceleration =
            DriveTrack(_leftTrack, throttle, steering) + DriveTrack(_rightTrack, throttle, -steering);
        if (_carSteering != null) _carSteering.Steer(input);
        else if (steering != 0 && _leftTrack.IsGrounded() && _rightTrack.IsGrounded())
            TurnHull(steering, hullAcceleration);
    }

    public override void AnimateRemoteVehicle(DriveAnimation received)
    {
        _speeds = new(Animation.MoveTowards(received));
        Animate(Animation, Clock.Delta);
    }

    public override void Animate(DriveAnimation animation, float seconds)
    {
        _leftTrack.PlaceOnGround(Node.Up);
        _rightTrack.PlaceOnGround(Node.Up);
        // Messages limit the speeds of the tracks. The speed of the vehicle shows how fast they really run.
        var vehicleRpm = (Vehicle?.CurrentSpeed ?? 0) / TrackMotor.GetKmh(_templateWheel.Radius, rpm: 1);
        var speeds = new TrackSpeeds(animation).RestoreLimited(vehicleRpm);
        AnimateTracks(speeds, seconds);
        FrontAxle?.Drive(Input);
    }

    public override void ShutDown()
    {
        base.ShutDown();
        // A destroyed bot's AI no longer drives, so nothing else would release the throttle.
        if (Vehicle is { IsLocal: true }) Drive(default);
    }

    /// <summary>Puts the wheels of one track on the ground, and applies their motors and brakes.</summary>
    /// <param name="steering">Positive if this track should run faster than the other one, negative if it should run more slowly.</param>
    /// <returns>The angular acceleration that the track gives the hull at full steering, regardless of the direction.</returns>
    private RFRD DriveTrack(TankTrack track, float throttle, float steering)
    {
        track.PlaceOnGround(Node.Up);
        var hullAcceleration = new RFRD();
        var pitch = Vehicle?.Tilt.Pitch ?? 0;
        foreach (var wheel in track.RoadWheels)
            hullAcceleration += _motor.DriveWheel(wheel.Physics, TorqueFactor * throttle, steering, pitch, Brake);
        return hullAcceleration;
    }

    /// <summary>Turns the hull directly. The roll counteracts its lean to the outer side of the turn.</summary>
    private void TurnHull(float steering, RFRD hullAcceleration) =>
        rigidbody?.AddAngularAcceleration(new(0, steering * hullAcceleration.Yaw, -steering * hullAcceleration.Roll));

    private void AnimateTracks(TrackSpeeds speeds, float seconds)
    {
        AnimateTrack(_leftTrack, speeds.LeftRpm, seconds);
        AnimateTrack(_rightTrack, speeds.RightRpm, seconds);
        _carSteering?.TurnVisibleWheels();
    }

    private void AnimateTrack(TankTrack track, float rpm, float seconds)
    {
        track.SpinWheels(seconds * rpm * WheelData.DegreesPerSecondPerRpm);
        if (!IsCar) track.Run(seconds * rpm * TextureLengthsPerRevolution / SecondsPerMinute);
    }

    private TrackMotor CreateMotor(float torqueCurveStretch)
    {
        var wheelCount = _leftTrack.RoadWheels.Length + _rightTrack.RoadWheels.Length;
        return new(MotorSettings, _templateWheel.SideFriction, wheelCount, MaxSpeed, torqueCurveStretch);
    }
}
