namespace Fenwaith.Game;

// Animates the visible parts: the wheels turn and follow the ground, and the tracks move.
public partial class TankTracksController
{
    /// <summary>
    /// Highest track speed that a network message can hold, in revolutions per minute. Above it, the tracks of a remote vehicle are
    /// animated according to the vehicle's speed.
    /// </summary>
    private const float MaxSentRpm = 327;

    /// <summary>Metres between a wheel and the point where it touches the ground.</summary>
    public float wheelsOffset { get; set; } = 0.4f;

    /// <summary>Metres between a bone of the track and the point where its wheel touches the ground.</summary>
    public float bonesOffset { get; set; } = 0.4f;

    /// <summary>Metres by which a wheel hangs down when it is in the air.</summary>
    public float noGroundedColOffset { get; set; } = 0.05f;

    /// <summary>How far the track's texture scrolls in one revolution of the wheels, in texture lengths.</summary>
    public float trackTextureSpeed { get; set; } = 1.1111f;

    /// <inheritdoc cref="TankTrack.HiddenLinkScale"/>
    public static Vector3 HiddenLinkScale => TankTrack.HiddenLinkScale;

    // Tracks without a texture have several copies of their links, one for each step of the animation.
    public IReadOnlyList<Node> LeftTrackLinks { get; set; } = [];
    public IReadOnlyList<Node> RightTrackLinks { get; set; } = [];

    public WheelsAxisSettings wheelsAndBonesAxisSettings { get; set; } = WheelsAxisSettings.Default;
    public TrackTextureDirectionSettings trackTextireAnimationSettings { get; set; } = new();

    public Node? leftTrack { get; set; }
    public Node? rightTrack { get; set; }
    public IReadOnlyList<Node> leftTrackUpperWheels { get; set; } = [];
    public IReadOnlyList<Node> leftTrackWheels { get; set; } = [];
    public IReadOnlyList<Node> leftTrackBones { get; set; } = [];
    public IReadOnlyList<Node> rightTrackUpperWheels { get; set; } = [];
    public IReadOnlyList<Node> rightTrackWheels { get; set; } = [];
    public IReadOnlyList<Node> rightTrackBones { get; set; } = [];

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
        Run(_leftTrack, deltaTime, leftTrackRpm);
        Run(_rightTrack, deltaTime, rightTrackRpm);
        FrontAxle?.RotateCarFrontWheels(accelG, steerG);
    }

    private void CreateTracks()
    {
        _leftTrack = CreateTrack(leftTrack, leftTrackWheels, leftTrackBones, leftTrackUpperWheels, LeftTrackLinks);
        _rightTrack = CreateTrack(rightTrack, rightTrackWheels, rightTrackBones, rightTrackUpperWheels, RightTrackLinks);
    }

    private TankTrack CreateTrack(Node? track, IReadOnlyList<Node> wheels, IReadOnlyList<Node> bones,
        IReadOnlyList<Node> upperWheels, IReadOnlyList<Node> links)
    {
        var texture = new TrackTexture(track, trackTextireAnimationSettings);
        return new(SetupWheels(wheels, bones), [.. upperWheels.Select(WheelData.CreateUpperWheel)], texture, links);
    }

    private WheelDataExt[] SetupWheels(IReadOnlyList<Node> wheels, IReadOnlyList<Node> bones) =>
        [.. wheels.Select((wheel, index) => SetupWheels(wheel, index < bones.Count ? bones[index] : null))];

    private WheelDataExt SetupWheels(Node wheel, Node? bone)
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

    public override void OnFrame()
    {
        if (!IsAnimatedEachFrame) return;
        Run(_leftTrack, Clock.Delta, leftTrackRpm);
        Run(_rightTrack, Clock.Delta, rightTrackRpm);
    }

    private void PlaceOnGround(TankTrack track) => track.PlaceOnGround(Node.Up, wheelsOffset, bonesOffset, noGroundedColOffset);

    private void Run(TankTrack track, float deltaTime, float rpm)
    {
        var rotation = deltaTime * rpm * 6; // degrees
        track.SpinRoadWheels(rotation);
        if (IsCar) track.RoadWheels[0].wheelTransform.LocalAngles += new Vector3(0, _carWheelSteerAngle, 0);
        else track.Move(deltaTime * rpm * trackTextureSpeed / 60);
        if (IsCar && tankController is not { IsLocal: false }) return;
        track.SpinUpperWheels(rotation);
    }
}
