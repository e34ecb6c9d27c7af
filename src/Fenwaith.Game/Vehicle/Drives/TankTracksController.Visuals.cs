namespace Fenwaith.Game;

// Animates the visible parts: the wheels turn and follow the ground, and the tracks move.
public partial class TankTracksController
{
    /// <summary>Number of track links that one length of the track's texture shows.</summary>
    private const int LinksPerTexture = 2;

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

    /// <summary>
    /// Scale that hides a track link. Tracks without a texture have several copies of their links, one for each step of the animation, and
    /// show only one copy at a time.
    /// </summary>
    public static Vector3 HiddenLinkScale => new(0.01f);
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

    private WheelData[] _leftUpperWheels = [], _rightUpperWheels = [];
    private TrackTexture _leftTexture = new(track: null), _rightTexture = new(track: null);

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
        PlaceOnGround(_leftWheelData);
        PlaceOnGround(_rightWheelData);
        Run(deltaTime, leftTrackRpm, isLeft: true);
        Run(deltaTime, rightTrackRpm, isLeft: false);
        FrontAxle?.RotateCarFrontWheels(accelG, steerG);
    }

    private void SetupVisuals()
    {
        _leftWheelData = SetupWheels(leftTrackWheels, leftTrackBones);
        _rightWheelData = SetupWheels(rightTrackWheels, rightTrackBones);
        _leftUpperWheels = [.. leftTrackUpperWheels.Select(WheelData.CreateUpperWheel)];
        _rightUpperWheels = [.. rightTrackUpperWheels.Select(WheelData.CreateUpperWheel)];
        _leftTexture = new(leftTrack, trackTextireAnimationSettings);
        _rightTexture = new(rightTrack, trackTextireAnimationSettings);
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
        Run(Clock.Delta, leftTrackRpm, isLeft: true);
        Run(Clock.Delta, rightTrackRpm, isLeft: false);
    }

    private void PlaceOnGround(WheelDataExt[] wheels)
    {
        foreach (var wheel in wheels) wheel.PlaceOnGround(Node.Up, wheelsOffset, bonesOffset, noGroundedColOffset);
    }

    private void Run(float deltaTime, float rpm, bool isLeft)
    {
        var rotation = deltaTime * rpm * 6; // degrees
        var wheels = isLeft ? _leftWheelData : _rightWheelData;
        foreach (var wheel in wheels) wheel.Spin(rotation);
        if (IsCar) wheels[0].wheelTransform.LocalAngles += new Vector3(0, _carWheelSteerAngle, 0);
        else
        {
            var texture = isLeft ? _leftTexture : _rightTexture;
            texture.Run(deltaTime * rpm * trackTextureSpeed / 60);
            ShowLinks(isLeft ? LeftTrackLinks : RightTrackLinks, texture.Offset * LinksPerTexture);
        }
        if (IsCar && tankController is not { IsLocal: false }) return;
        foreach (var wheel in isLeft ? _leftUpperWheels : _rightUpperWheels) wheel.Spin(rotation);
    }

    private static void ShowLinks(IReadOnlyList<Node> links, float textureOffset)
    {
        var visibleIndex = (int)((textureOffset - MathF.Floor(textureOffset)) * links.Count);
        for (var i = 0; i < links.Count; i++)
        {
            var scale = i == visibleIndex ? Vector3.One : HiddenLinkScale;
            if (links[i].LocalScale != scale) links[i].LocalScale = scale;
        }
    }
}
