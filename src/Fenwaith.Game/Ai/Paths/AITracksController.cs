namespace Fenwaith.Game;

/// <summary>
/// Drives a bot's vehicle: a plain order of its brain comes first, then the points of its way. Heights don't matter here.
/// </summary>
public sealed class AITracksController : Component
{
    /// <summary>Metres.</summary>
    private const float CheckRadius = 10, BrakeDistance = 5, ReturnAhead = 2;

    /// <summary>
    /// Metres from a leg at which it goes back to it. Farther than the corner from which it set out, or it would turn back there.
    /// </summary>
    private const float FarAstray = 14;

    /// <summary>Metres from the leg at which it then heads on, well inside, or what drove it off would do so again at once.</summary>
    private const float NearAgain = 7;

    /// <summary>Radians: it drives only where it roughly looks, and holds its course within a degree.</summary>
    private const float AngleToMove = 20 * MathF.PI / 180, AngleThreshold = 1 * MathF.PI / 180;
    private const float ReverseThrottle = -0.8f;

    /// <summary>Radians: what lies right behind is now on its left, now on its right, and it keeps turning as it began.</summary>
    private const float AngleToHold = 140 * MathF.PI / 180;

    private TrackController? tracksController;
    private VehicleController? _vehicle;
    private Body? _body;
    private float _turn;
    private bool _isAstray;

    // Orders, the first one set counts
    public bool Stop { get; set; }
    public bool MoveBack { get; set; }
    public bool RotateLeft { get; set; }
    public bool RotateRight { get; set; }

    /// <summary>Where it drives instead of straight to the next point of its way, past what stands before it.</summary>
    public Vector2? Course { get; set; }

    /// <summary>Its course lies behind it, and it has no room to turn.</summary>
    public bool IsBackingOut { get; set; }

    /// <summary>What is left of the way; the first point lies behind.</summary>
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
        Stop = MoveBack = RotateLeft = RotateRight = _isAstray = false;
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
        else Follow(drive);
    }

    private static void Order(TrackController drive, float brake, float accel, float steer)
    {
        drive.Brake = brake;
        drive.accelG = accel;
        drive.steerG = steer;
        drive.UpdateWheels(accel, steer);
    }

    private void Follow(TrackController drive)
    {
        var (accel, steer) = (0f, 0f);
        var place = Flat(Node.Position);
        if (GetPathTarget(place, out var target, out _))
        {
            var distance = Vector2.Distance(target, place);
            var way = Course ?? target - place;
            var angle = MathF.Atan2(Vector2.Dot(way, Flat(Node.Right)), Vector2.Dot(way, Flat(Node.Forward)));
            var deviation = MathF.Abs(angle);
            if (deviation < AngleToMove && IsSlowEnough(drive, distance)) accel = 1;
            if (deviation > AngleThreshold) steer = deviation > AngleToHold && _turn != 0 ? _turn : drive.SteeringFor(angle);
            _turn = MathF.Sign(steer);
            if (drive.TurnsTheOtherWay) steer = -steer; // it has begun to roll down a slope
            if (IsBackingOut) (accel, steer) = (ReverseThrottle, 0);
        }
        Order(drive, brake: 1, accel, steer);
    }

    /// <summary>To come to a stand at the next point.</summary>
    private bool IsSlowEnough(TrackController drive, float distance) =>
        distance > BrakeDistance || _vehicle!.CurrentSpeed <= distance * drive.MaxSpeed / BrakeDistance;

    /// <summary>Where to steer now. Points that were passed are dropped.</summary>
    /// <returns>False at the end of the way.</returns>
    public bool GetPathTarget(Vector2 currentPos, out Vector2 targetPoint, out Vector2 targetDir)
    {
        while (path.Count >= 2)
        {
            var (from, to) = (Flat(path[0]), Flat(path[1]));
            if (Vector2.DistanceSquared(to, currentPos) > CheckRadius * CheckRadius)
            {
                var side = GetClosestPoint(currentPos, from, to, out var closest, out targetDir);
                targetPoint = to;
                if (side < 1)
                {
                    _isAstray = Aside(currentPos - closest, targetDir) >= (_isAstray ? NearAgain : FarAstray);
                    if (_isAstray)
                    {
                        var ahead = closest + targetDir * ReturnAhead;
                        if (Vector2.DistanceSquared(ahead, from) <= Vector2.DistanceSquared(to, from)) targetPoint = ahead;
                        return true;
                    }
                    if (path.Count < 3 || Aside(currentPos - to, Unit(Flat(path[2]) - to)) >= CheckRadius) return true;
                }
                else if (path.Count < 3) return true;
            }
            path.RemoveAt(0);
            _isAstray = false;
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

    /// <summary>Metres from a line through the origin.</summary>
    private static float Aside(Vector2 from, Vector2 direction) => (from - direction * Vector2.Dot(from, direction)).Length();
    private static Vector2 Unit(Vector2 way) => way.LengthSquared() < 1e-6f ? default : Vector2.Normalize(way);
    private static Vector2 Flat(Vector3 point) => new(point.X, point.Z);
}
