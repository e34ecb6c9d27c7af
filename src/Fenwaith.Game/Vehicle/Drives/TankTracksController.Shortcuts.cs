namespace Fenwaith.Game;

// Older names for the drive's settings and parts. New code uses these directly.
public partial class TankTracksController
{
    public Node? wheelCollider => WheelTemplate;
    public bool autoCOM => CentreOfMass == null;
    public Node? COM => CentreOfMass;
    public VAconfig accelerationConfiguration => MotorSettings.Driving;
    public HAconfig rotationOnStayConfiguration => MotorSettings.TurningOnSpot;
    public HAconfig rotationOnAccelerationConfiguration => MotorSettings.TurningWhileDriving;
    public Curve rotationDamper => MotorSettings.HullDamper;
    public float sidewaysFrictionExtremumFactor => MotorSettings.PeakGripInTurns;
    public float sidewaysFrictionAsymptoteFactor => MotorSettings.TailGripInTurns;
    public float wheelsOffset => WheelHeights.Wheel;
    public float bonesOffset => WheelHeights.Bone;
    public float noGroundedColOffset => WheelHeights.Droop;
    public float trackTextureSpeed => TextureLengthsPerRevolution;
    public WheelsAxisSettings wheelsAndBonesAxisSettings => WheelAxes;
    public TrackTextureDirectionSettings trackTextireAnimationSettings => TextureDirection;
    public Node? leftTrack => LeftParts.Track;
    public Node? rightTrack => RightParts.Track;
    public IReadOnlyList<Node> leftTrackUpperWheels => LeftParts.ReturnRollers;
    public IReadOnlyList<Node> leftTrackWheels => LeftParts.RoadWheels;
    public IReadOnlyList<Node> leftTrackBones => LeftParts.Bones;
    public IReadOnlyList<Node> rightTrackUpperWheels => RightParts.ReturnRollers;
    public IReadOnlyList<Node> rightTrackWheels => RightParts.RoadWheels;
    public IReadOnlyList<Node> rightTrackBones => RightParts.Bones;
    public bool isLeftTrackGrounded() => _leftTrack.IsGrounded();
    public bool isRightTrackGrounded() => _rightTrack.IsGrounded();
    public int ResolveMaxSpeedByAccelerationCurve() => _motor.FindTopSpeed();
    public static float RPMtoKMPH(float radius, float rpm) => TrackMotor.GetKmh(radius, rpm);
}
