namespace Fenwaith.Game;

/// <summary>
/// Drives a bot's vehicle along its path, ignoring heights. Direct orders from <see cref="AIController"/> take precedence.
/// </summary>
public sealed class AITracksController : Component
{
    /// <summary>Distance in metres within which a point of the path counts as reached.</summary>
    private const float CheckRadius = 10;

    /// <summary>Distance from the next point of the path at which the vehicle slows down, in metres.</summary>
    private const float BrakeDistance = 5;

    /// <summary>A vehicle that has strayed from its path returns to it this many metres ahead of the nearest point.</summary>
    private const float RejoinAheadMetres = 2;

    /// <summary>
    /// Distance from the path beyond which the vehicle steers back to it, in metres. Must exceed CheckRadius, or the vehicle would turn
    /// back at corners.
    /// </summary>
    private const float MaxPathDeviation = 14;

    /// <summary>
    /// Distance from the path within which a vehicle that had strayed is back on it, in metres. Must be well below MaxPathDeviation, or the
    /// same obstacle would immediately push the vehicle off the path again.
    /// </summary>
    private const float RejoinedPathDeviation = 7;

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
    private bool _isOffPath;

    // Direct orders, which override the path. If several are set, the first one in this list applies.
    public bool Stop { get; set; }
    public bool MoveBack { get; set; }
    public bool RotateLeft { get; set; }
    public bool RotateRight { get; set; }

    /// <summary>The direction in which to drive around obstacles. Null to drive straight to the next point of the path.</summary>
    public Vector2? DesiredDirection { get; set; }

    /// <summary>Whether the vehicle is reversing because it has to go back and has no room to turn.</summary>
    public bool IsReversing { get; set; }

    /// <summary>The rest of the path, beginning with the last point that the vehicle has passed.</summary>
    public List<Vector3> path { get; } = [];
    public bool HasReachedPathTarget => path.Count < 2;

    public void SetUp(TrackController trackController)
    {
        tracksController = trackController;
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

    public override void OnPhysicsStep()
    {
        if (tracksController is not { } trackController || _body == null || _vehicle is not { IsDestroyed: false, IsLocal: true }) return;
        if (trackController.IsStopped) trackController.UpdateWheels(accel: 0, steer: 0);
        else if (Stop) Order(trackController, brake: 1, accel: 0, steer: 0);
        else if (MoveBack) Order(trackController, brake: 0, ReverseThrottle, steer: 0);
        else if (RotateLeft) Order(trackController, brake: 0, accel: 0, steer: -1);
        else if (RotateRight) Order(trackController, brake: 0, accel: 0, steer: 1);
        else FollowPath(trackController);
    }

    private static void Order(TrackController trackController, float brake, float accel, float steer)
    {
        trackController.Brake = brake;
        trackController.accelG = accel;
        trackController.steerG = steer;
        trackController.UpdateWheels(accel, steer);
    }

    private void FollowPath(TrackController trackController)
    {
        var (accel, steer) = (0f, 0f);
        var position = ToHorizontal(Node.Position);
        if (GetPathTarget(position, out var targetPoint, out _))
        {
            var distance = Vector2.Distance(targetPoint, position);
            var direction = DesiredDirection ?? targetPoint - position;
            var angle = MathF.Atan2(Vector2.Dot(direction, ToHorizontal(Node.Right)), Vector2.Dot(direction, ToHorizontal(Node.Forward)));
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

    /// <summary>Finds the point to steer for, and removes the points of the path that the vehicle has passed.</summary>
    /// <returns>False at the end of the path.</returns>
    public bool GetPathTarget(Vector2 currentPosition, out Vector2 targetPoint, out Vector2 targetDirection)
    {
        while (path.Count >= 2)
        {
            var (from, to) = (ToHorizontal(path[0]), ToHorizontal(path[1]));
            if (Vector2.DistanceSquared(to, currentPosition) > CheckRadius * CheckRadius)
            {
                var segmentSide = GetClosestPoint(currentPosition, from, to, out var closestPoint, out targetDirection);
                targetPoint = to;
                if (segmentSide < 1)
                {
                    _isOffPath = GetDistanceFromLine(currentPosition - closestPoint, targetDirection)
                        >= (_isOffPath ? RejoinedPathDeviation : MaxPathDeviation);
                    if (_isOffPath)
                    {
                        var rejoinPoint = closestPoint + targetDirection * RejoinAheadMetres;
                        if (Vector2.DistanceSquared(rejoinPoint, from) <= Vector2.DistanceSquared(to, from)) targetPoint = rejoinPoint;
                        return true;
                    }
                    if (path.Count < 3 || GetDistanceFromLine(currentPosition - to, Normalize(ToHorizontal(path[2]) - to)) >= CheckRadius)
                        return true;
                }
                else if (path.Count < 3) return true;
            }
            path.RemoveAt(0);
            _isOffPath = false;
        }
        targetPoint = targetDirection = default;
        return false;
    }

    /// <summary>Finds the point of a line segment that is closest to a position.</summary>
    /// <returns>-1 if the position is before the start of the segment, 0 if it is beside the segment, 1 if it is at the end or past
    /// it.</returns>
    public static int GetClosestPoint(Vector2 pos, Vector2 segPoint1, Vector2 segPoint2, out Vector2 outPoint, out Vector2 outDir)
    {
        outDir = segPoint2 - segPoint1;
        outPoint = segPoint1;
        var length = outDir.Length();
        if (length < 0.001f) return -1;
        outDir /= length;
        var distanceAlong = Vector2.Dot(pos - segPoint1, outDir);
        if (distanceAlong < 0) return -1;
        outPoint = distanceAlong < length ? segPoint1 + outDir * distanceAlong : segPoint2;
        return distanceAlong < length ? 0 : 1;
    }

    /// <summary>Distance of a point from a line through the origin, in metres.</summary>
    private static float GetDistanceFromLine(Vector2 point, Vector2 direction) =>
        (point - direction * Vector2.Dot(point, direction)).Length();

    private static Vector2 Normalize(Vector2 vector) => vector.LengthSquared() < 1e-6f ? default : Vector2.Normalize(vector);
    private static Vector2 ToHorizontal(Vector3 point) => new(point.X, point.Z);
}
