namespace Fenwaith.Game;

/// <summary>
/// Drives a bot's vehicle along its path, ignoring heights. Direct orders from <see cref="AIController"/> take precedence.
/// </summary>
public sealed class AITracksController : Component
{
    /// <summary>
    /// Metres. A point of the path counts as reached within CheckRadius, and the vehicle slows down within BrakeDistance of it. After
    /// straying from the path, the vehicle rejoins it ReturnAhead metres past the nearest point.
    /// </summary>
    private const float CheckRadius = 10, BrakeDistance = 5, ReturnAhead = 2;

    /// <summary>
    /// Distance from the current leg of the path at which the vehicle steers back to it, in metres. Must exceed CheckRadius, or the vehicle
    /// would turn back at the corner where the leg begins.
    /// </summary>
    private const float OffPathMetres = 14;

    /// <summary>
    /// Distance from the leg at which the vehicle heads for the next point again, in metres. Must be well below OffPathMetres, or the same
    /// obstacle would immediately push the vehicle off course again.
    /// </summary>
    private const float BackOnPathMetres = 7;

    /// <summary>
    /// Radians. The vehicle moves forward only while it faces its course within AngleToMove, and steers until it does so within
    /// AngleThreshold.
    /// </summary>
    private const float AngleToMove = 20 * MathF.PI / 180, AngleThreshold = 1 * MathF.PI / 180;
    private const float ReverseThrottle = -0.8f;

    /// <summary>
    /// Radians. A course almost straight behind the vehicle can flip between left and right, so beyond this angle the vehicle keeps turning
    /// the same way.
    /// </summary>
    private const float AngleToHold = 140 * MathF.PI / 180;

    private TrackController? tracksController;
    private VehicleController? _vehicle;
    private Body? _body;
    private float _lastSteer;
    private bool _isOffPath;

    // Direct orders. If several are set, the first one in this list applies.
    public bool Stop { get; set; }
    public bool MoveBack { get; set; }
    public bool RotateLeft { get; set; }
    public bool RotateRight { get; set; }

    /// <summary>The direction to drive in to get around obstacles. Null to drive straight to the next point of the path.</summary>
    public Vector2? Course { get; set; }

    /// <summary>Whether the vehicle reverses because its course lies behind it and it has no room to turn.</summary>
    public bool IsBackingOut { get; set; }

    /// <summary>The rest of the path. The vehicle has already passed the first point.</summary>
    public List<Vector3> path { get; } = [];
    public bool HasReachedPathTarget => path.Count < 2;

    public void SetUp(TrackController tracksCtrlr)
    {
        tracksController = tracksCtrlr;
        _vehicle = Node.Get<VehicleController>();
        _body = Node.Get<Body>();
    }

    public void FollowNewPath(IReadOnlyList<Vector3> newPath)
    {
        path.Clear();
        path.AddRange(newPath);
        Stop = MoveBack = RotateLeft = RotateRight = _isOffPath = false;
    }

    public void ClearPath() => path.Clear();

    public override void PhysicsStep()
    {
        if (tracksController is not { } drive || _body == null || _vehicle is not { IsDestroyed: false, IsLocal: true }) return;
        if (drive.IsStopped) drive.UpdateWheels(accel: 0, steer: 0);
        else if (Stop) Order(drive, brake: 1, accel: 0, steer: 0);
        else if (MoveBack) Order(drive, brake: 0, ReverseThrottle, steer: 0);
        else if (RotateLeft) Order(drive, brake: 0, accel: 0, steer: -1);
        else if (RotateRight) Order(drive, brake: 0, accel: 0, steer: 1);
        else FollowPath(drive);
    }

    private static void Order(TrackController drive, float brake, float accel, float steer)
    {
        drive.Brake = brake;
        drive.accelG = accel;
        drive.steerG = steer;
        drive.UpdateWheels(accel, steer);
    }

    private void FollowPath(TrackController drive)
    {
        var (accel, steer) = (0f, 0f);
        var place = ToHorizontal(Node.Position);
        if (GetPathTarget(place, out var target, out _))
        {
            var distance = Vector2.Distance(target, place);
            var way = Course ?? target - place;
            var angle = MathF.Atan2(Vector2.Dot(way, ToHorizontal(Node.Right)), Vector2.Dot(way, ToHorizontal(Node.Forward)));
            var deviation = MathF.Abs(angle);
            if (deviation < AngleToMove && IsSlowEnough(drive, distance)) accel = 1;
            if (deviation > AngleThreshold) steer = deviation > AngleToHold && _lastSteer != 0 ? _lastSteer : drive.GetSteeringFor(angle);
            _lastSteer = MathF.Sign(steer);
            if (drive.IsSteeringInverted) steer = -steer; // the vehicle is rolling backwards down a slope
            if (IsBackingOut) (accel, steer) = (ReverseThrottle, 0);
        }
        Order(drive, brake: 1, accel, steer);
    }

    /// <summary>Whether the vehicle is slow enough to stop at the next point.</summary>
    private bool IsSlowEnough(TrackController drive, float distance) =>
        distance > BrakeDistance || _vehicle!.CurrentSpeed <= distance * drive.MaxSpeed / BrakeDistance;

    /// <summary>Finds the point to steer for, and removes the points that the vehicle has passed.</summary>
    /// <returns>False at the end of the path.</returns>
    public bool GetPathTarget(Vector2 currentPos, out Vector2 targetPoint, out Vector2 targetDir)
    {
        while (path.Count >= 2)
        {
            var (from, to) = (ToHorizontal(path[0]), ToHorizontal(path[1]));
            if (Vector2.DistanceSquared(to, currentPos) > CheckRadius * CheckRadius)
            {
                var side = GetClosestPoint(currentPos, from, to, out var closest, out targetDir);
                targetPoint = to;
                if (side < 1)
                {
                    _isOffPath = DistanceFromLine(currentPos - closest, targetDir) >= (_isOffPath ? BackOnPathMetres : OffPathMetres);
                    if (_isOffPath)
                    {
                        var ahead = closest + targetDir * ReturnAhead;
                        if (Vector2.DistanceSquared(ahead, from) <= Vector2.DistanceSquared(to, from)) targetPoint = ahead;
                        return true;
                    }
                    if (path.Count < 3 || DistanceFromLine(currentPos - to, Normalize(ToHorizontal(path[2]) - to)) >= CheckRadius) return true;
                }
                else if (path.Count < 3) return true;
            }
            path.RemoveAt(0);
            _isOffPath = false;
        }
        targetPoint = targetDir = default;
        return false;
    }

    /// <returns>-1 before the leg's start, 0 beside the leg, 1 at its end or beyond.</returns>
    public static int GetClosestPoint(Vector2 pos, Vector2 segPoint1, Vector2 segPoint2, out Vector2 outPoint, out Vector2 outDir)
    {
        outDir = segPoint2 - segPoint1;
        outPoint = segPoint1;
        var length = outDir.Length();
        if (length < 0.001f) return -1;
        outDir /= length;
        var along = Vector2.Dot(pos - segPoint1, outDir);
        if (along < 0) return -1;
        outPoint = along < length ? segPoint1 + outDir * along : segPoint2;
        return along < length ? 0 : 1;
    }

    /// <summary>Distance in metres from a line through the origin.</summary>
    private static float DistanceFromLine(Vector2 from, Vector2 direction) => (from - direction * Vector2.Dot(from, direction)).Length();
    private static Vector2 Normalize(Vector2 way) => way.LengthSquared() < 1e-6f ? default : Vector2.Normalize(way);
    private static Vector2 ToHorizontal(Vector3 point) => new(point.X, point.Z);
}
