namespace Fenwaith.Game;

// The settings with which a vehicle's template tunes its drive.
public partial class TankTracksController
{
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

    /// <summary>Metres between a wheel and the point where it touches the ground.</summary>
    public float wheelsOffset { get; set; } = 0.4f;

    /// <summary>Metres between a bone of the track and the point where its wheel touches the ground.</summary>
    public float bonesOffset { get; set; } = 0.4f;

    /// <summary>Metres by which a wheel hangs down when it is in the air.</summary>
    public float noGroundedColOffset { get; set; } = 0.05f;

    /// <summary>How far the track's texture scrolls in one revolution of the wheels, in texture lengths.</summary>
    public float trackTextureSpeed { get; set; } = 1.1111f;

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

    // Tracks without a texture have several copies of their links, one for each step of the animation.
    public IReadOnlyList<Node> LeftTrackLinks { get; set; } = [];
    public IReadOnlyList<Node> RightTrackLinks { get; set; } = [];

    private TrackParts LeftParts => new(leftTrack, leftTrackWheels, leftTrackBones, leftTrackUpperWheels, LeftTrackLinks);
    private TrackParts RightParts => new(rightTrack, rightTrackWheels, rightTrackBones, rightTrackUpperWheels, RightTrackLinks);
}
