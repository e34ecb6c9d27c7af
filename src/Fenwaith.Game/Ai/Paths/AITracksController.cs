namespace Fenwaith.Game;

/// <summary>
/// Drives a bot's vehicle along its path, ignoring heights. Direct orders from <see cref="AIController"/> take precedence.
/// </summary>
public sealed partial class AITracksController : Component
{
    /// <summary>Distance from the next point of the path at which the vehicle slows down, in metres.</summary>
    private const float BrakeDistance = 5;

    /// <summary>The vehicle moves forward only while the desired direction is within this angle of its heading, in radians.</summary>
    private const float AngleToMove = 20 * MathF.PI / 180;

    /// <summary>The vehicle steers until the desired direction is within this angle of its heading, in radians.</summary>
    private const float AngleThreshold = 1 * MathF.PI / 180;
    private const float ReverseThrottle = -0.8f;

    /// <summary>
    /// Angle in radians beyond which the vehicle keeps turning the same way, because a direction almost straight behind it can flip between
    /// left and right.
    /// </summary>
    private const float KeepTurningAngle = 140 * MathF.PI / 180;

    private TrackController? tracksController;
    private VehicleController? _vehicle;
    private Body? _body;
    private float _lastSteerSign;

    // Direct orders, which override the path. If several are set, the first one in this list applies.
    public bool Stop { get; set; }
    public bool MoveBack { get; set; }
    public bool RotateLeft { get; set; }
    public bool RotateRight { get; set; }

    /// <summary>The direction in which to drive around obstacles. Null to drive straight to the next point of the path.</summary>
    public Vector2? DesiredDirection { get; set; }

    /// <summary>Whether the vehicle is reversing because it has to go back and has no room to turn.</summary>
    public bool IsReversing { get; set; }

    internal PathFollower Path { get; } = new();

    public void SetUp(TrackController trackController)
    {
        tracksController = trackController;
        _vehicle = Node.Get<VehicleController>();
        _body = Node.Get<Body>();
    }

    public void FollowNewPath(IReadOnlyList<Vector3> newPath)
    {
        Path.Start(newPath);
        Stop = MoveBack = RotateLeft = RotateRight = false;
    }

    public override void OnPhysicsStep()
    {
        if (tracksController is not { } trackController || _body == null || _vehicle is not { IsDestroyed: false, IsLocal: true }) return;
        if (trackController.IsStopped) trackController.Drive(default);
        else if (Stop) Order(trackController, brake: 1, accel: 0, steer: 0);
        else if (MoveBack) Order(trackController, brake: 0, ReverseThrottle, steer: 0);
        else if (RotateLeft) Order(trackController, brake: 0, accel: 0, steer: -1);
        else if (RotateRight) Order(trackController, brake: 0, accel: 0, steer: 1);
        else FollowPath(trackController);
    }

    private static void Order(TrackController trackController, float brake, float accel, float steer)
    {
        trackController.Brake = brake;
        trackController.Input = new(accel, steer);
        trackController.Drive(trackController.Input);
    }

    private void FollowPath(TrackController trackController)
    {
        var (accel, steer) = (0f, 0f);
        var position = Horizontal.Get(Node.Position);
        if (Path.TryAdvance(position, out var targetPoint, out _))
        {
            var distance = Vector2.Distance(targetPoint, position);
            var direction = DesiredDirection ?? targetPoint - position;
            var (right, forward) = (Horizontal.Get(Node.Right), Horizontal.Get(Node.Forward));
            var angle = MathF.Atan2(Vector2.Dot(direction, right), Vector2.Dot(direction, forward));
            var deviation = MathF.Abs(angle);
            if (deviation < AngleToMove && IsSlowEnough(trackController, distance)) accel = 1;
            if (deviation > AngleThreshold)
                steer = deviation > KeepTurningAngle && _lastSteerSign != 0 ? _lastSteerSign : trackController.GetSteeringFor(angle);
            _lastSteerSign = MathF.Sign(steer);
            if (trackController.IsSteeringInverted) steer = -steer; // the vehicle is rolling backwards down a slope
            if (IsReversing) (accel, steer) = (ReverseThrottle, 0);
        }
        Order(trackController, brake: 1, accel, steer);
    }

    /// <summary>Whether the vehicle is slow enough to stop at the next point of its path.</summary>
    private bool IsSlowEnough(TrackController trackController, float distance) =>
        distance > BrakeDistance || _vehicle!.CurrentSpeed <= distance * trackController.MaxSpeed / BrakeDistance;
}
