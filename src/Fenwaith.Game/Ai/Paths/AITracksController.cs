namespace Fenwaith.Game;

/// <summary>What a bot's vehicle can do for a moment instead of following its path.</summary>
public enum Manoeuvre { None, StandStill, Reverse, TurnLeft, TurnRight }

/// <summary>Drives a bot's vehicle along its path, unless the bot has stopped or is manoeuvring. Heights are ignored.</summary>
public sealed partial class AITracksController : Component
{
    private const float BrakeMetres = 5; // distance from the next point of the path at which the vehicle slows down
    private const float ReverseThrottle = -0.8f;

    // Angles between the vehicle and the direction in which it wants to drive, in radians
    private const float MaxDrivingAngle = 20 * MathF.PI / 180; // beyond it, the vehicle turns on the spot
    private const float SteeringTolerance = 1 * MathF.PI / 180; // within it, the vehicle drives straight ahead
    private const float KeepTurningAngle = 140 * MathF.PI / 180; // beyond it, the vehicle keeps turning the same way

    private TrackController? _drive;
    private VehicleController? _vehicle;
    private float _lastTurn; // direction of the last steering: 1 for right, -1 for left, 0 for none

    /// <summary>Whether the bot has stopped. It then ignores both its path and any manoeuvre.</summary>
    public bool IsStopped { get; set; }
    public Manoeuvre Manoeuvre { get; set; }

    /// <summary>The direction in which to drive around obstacles. Null to drive straight to the next point of the path.</summary>
    public Vector2? DesiredDirection { get; set; }

    /// <summary>Whether the vehicle follows its path in reverse, because it has to go back and has no room to turn.</summary>
    public bool IsReversing { get; set; }

    internal PathFollower Path { get; } = new();

    public void SetUp(TrackController drive)
    {
        _drive = drive;
        _vehicle = Node.Get<VehicleController>();
    }

    public void FollowNewPath(IReadOnlyList<Vector3> newPath)
    {
        Path.Start(newPath);
        IsStopped = false;
        Manoeuvre = Manoeuvre.None;
    }

    public override void OnPhysicsStep()
    {
        if (_drive is not { } drive || _vehicle is not { IsDestroyed: false, IsLocal: true } vehicle) return;
        if (drive.IsShutDown)
        {
            drive.Drive(default);
            return;
        }

        var isManoeuvring = !IsStopped && Manoeuvre is (Manoeuvre.Reverse or Manoeuvre.TurnLeft or Manoeuvre.TurnRight);
        drive.Brake = isManoeuvring ? 0 : 1; // a factor for the brakes, which are off during a manoeuvre
        drive.Input = IsStopped ? default : ChooseInput(drive, vehicle);
        drive.Drive(drive.Input);
    }

    private DriveInput ChooseInput(TrackController drive, VehicleController vehicle) => Manoeuvre switch
    {
        Manoeuvre.StandStill => default,
        Manoeuvre.Reverse => new(ReverseThrottle, Steering: 0),
        Manoeuvre.TurnLeft => new(Throttle: 0, Steering: -1),
        Manoeuvre.TurnRight => new(Throttle: 0, Steering: 1),
        _ => FollowPath(drive, vehicle),
    };

    private DriveInput FollowPath(TrackController drive, VehicleController vehicle)
    {
        var position = Horizontal.Get(Node.Position);
        if (!Path.TryAdvance(position, out var nextPoint)) return default;

        var angle = GetAngleTo(DesiredDirection ?? nextPoint - position);
        var steering = ChooseSteering(drive, angle);
        _lastTurn = MathF.Sign(steering);
        if (IsReversing) return new(ReverseThrottle, Steering: 0);

        var distance = Vector2.Distance(nextPoint, position);
        var safeSpeed = distance * drive.MaxSpeed / BrakeMetres;
        var canStopInTime = distance > BrakeMetres || vehicle.CurrentSpeed <= safeSpeed;
        var isFacingDirection = MathF.Abs(angle) < MaxDrivingAngle;
        var throttle = isFacingDirection && canStopInTime ? 1 : 0;
        return new(throttle, drive.TurnsAgainstSteering ? -steering : steering);
    }

    /// <summary>Returns the angle by which the vehicle has to turn to a direction, in radians. Positive is to the right.</summary>
    private float GetAngleTo(Vector2 direction)
    {
        var (right, forward) = (Horizontal.Get(Node.Right), Horizontal.Get(Node.Forward));
        return MathF.Atan2(Vector2.Dot(direction, right), Vector2.Dot(direction, forward));
    }

    private float ChooseSteering(TrackController drive, float angle)
    {
        if (MathF.Abs(angle) > KeepTurningAngle && _lastTurn != 0) return _lastTurn;
        return MathF.Abs(angle) > SteeringTolerance ? drive.GetSteeringFor(angle) : 0;
    }
}
