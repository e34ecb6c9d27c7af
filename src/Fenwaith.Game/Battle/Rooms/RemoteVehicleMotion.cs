namespace Fenwaith.Game;

/// <summary>Moves a remote vehicle. Extrapolates from the last update, to show the vehicle where its driver sees it now.</summary>
/// <remarks>Also tracks the motion of a vehicle driven by this client, because another client may take over driving it.</remarks>
internal sealed class RemoteVehicleMotion
{
    /// <summary>Differences in rotation below this angle are ignored, in radians.</summary>
    private const float sameAnglesDeviation = 0.3f * MathF.PI / 180;

    /// <summary>Differences in position below this distance are ignored, in metres.</summary>
    private const float samePosDeviation = 0.01f;

    /// <summary>Smoothing rate: a remote vehicle lags behind its target position by one second divided by this.</summary>
    private const float SmoothingRate = 5;

    /// <summary>Number of updates that a vehicle's owner sends per second.</summary>
    private const float UpdatesPerSecond = 5;

    /// <summary>Maximum difference between the sequence numbers of two updates for deriving a velocity from them.</summary>
    private const float MaxUpdateGap = 3;

    /// <summary>Converts metres per second to km/h.</summary>
    private const float KmhPerMetre = 3.6f;

    /// <summary>
    /// A vehicle that moves more metres than this between two updates has teleported. It is then moved instantly, instead of sliding across
    /// the map.
    /// </summary>
    private const float TeleportMetres = 40;

    /// <summary>
    /// Tolerated difference between measured and reported speed, as a fraction. Updates are sent at slightly uneven intervals, but the
    /// measurement assumes even ones.
    /// </summary>
    private const float MaxError = 0.55f;

    /// <summary>Fraction of its turn rate that a remote vehicle keeps after its driver releases or reverses the steering.</summary>
    private const float KeptTurnShare = 0.3f;

    /// <summary>
    /// Maximum turn rate with which the aim is extrapolated, in radians per second. Aim assist turns a turret instantly, and extrapolating
    /// that would swing the turret far past its target.
    /// </summary>
    private const float MaxAimTurnRate = 1.2f;

    /// <summary>
    /// Maximum angle by which a turn is extrapolated, in radians. Fast turns may exceed it for <see cref="MaxExtrapolatedTurnSeconds"/>.
    /// </summary>
    private const float MaxExtrapolatedTurn = 0.5f;

    /// <summary>Fast turns are extrapolated for at most this many seconds, because they are short.</summary>
    private const float MaxExtrapolatedTurnSeconds = 0.3f;

    /// <summary>Distance from a vehicle's centre to its front, in metres.</summary>
    private const float FrontMetres = 2.5f;

    /// <summary>Vehicles can climb a surface if the Y of its normal is at least this.</summary>
    private const float SteepestNormalY = 0.6f;

    /// <summary>
    /// A vehicle up to this many metres above the terrain counts as driving on it. If it is higher, it is in the air or on a bridge.
    /// </summary>
    private const float MaxHeightOnGround = 0.7f;

    /// <summary>
    /// Half the gravitational acceleration, in metres per second squared. It applies to vehicles that drive over an edge.
    /// </summary>
    private const float HalfGravity = 4.9f;

    /// <summary>A remote vehicle may push others at its own speed plus this, in metres per second.</summary>
    private const float CorrectionSpeed = 1;

    private static readonly float _sameRotationCosine = MathF.Cos(sameAnglesDeviation / 2);
    private static readonly int _obstacleMask = 1 << GameLayerUtils.GetDefaultLayer();

    /// <summary>Sequence number of the last update that was processed.</summary>
    private int _lastUpdateNumber;

    // Values from the last update
    private Vector3 correctPlayerPos;
    private Quaternion correctPlayerRot = Quaternion.Identity;
    private Quaternion correctPlayerTurretLocalRot = Quaternion.Identity, correctPlayerGunLocalRot = Quaternion.Identity;

    /// <summary>Turn rate of the vehicle in radians per second, positive to the right.</summary>
    private float _turnRate;

    /// <summary>Turn rate of the player's aim in radians per second, positive to the right.</summary>
    private float _aimTurnRate;

    /// <summary>
    /// Offset from the remote vehicle to a point that leads it. An update moves the target position at once. The leading point follows the
    /// target smoothly, and the vehicle follows the leading point, so that its speed changes gradually.
    /// </summary>
    private Vector3 _leadOffset;
    private Quaternion _leadRotation = Quaternion.Identity;

    /// <summary>The position in the last update, whether it was received or sent.</summary>
    public Vector3 LastPosition => correctPlayerPos;

    /// <summary>
    /// Velocity of the vehicle in metres per second. Also tracked for vehicles driven by this client, because it is used to correct other
    /// players' shots at them.
    /// </summary>
    public Vector3 Velocity { get; private set; }

    private bool IsOnGround => HeightAboveGround(correctPlayerPos) <= MaxHeightOnGround;

    public void SetPose(Vector3 place, Quaternion turn) => (correctPlayerPos, correctPlayerRot) = (place, turn);

    /// <summary>Records the motion of a vehicle driven by this client, each time an update is sent.</summary>
    public void RecordLocalMotion(Vector3 place, Quaternion turn)
    {
        Velocity = HasTeleportedTo(place) ? default : (place - correctPlayerPos) * UpdatesPerSecond;
        SetPose(place, turn);
    }

    public void Halt() => Velocity = default;

    /// <summary>Processes a received update.</summary>
    /// <param name="number">Sequence number that the update got when it was sent. A poor connection delivers several updates at once,
    /// so their time of arrival says little about their age.</param>
    /// <param name="speed">Speed in km/h from the previous update. 0 after a long silence.</param>
    /// <param name="steer">Steering input from the previous update. 0 after a long silence.</param>
    /// <returns>Whether the vehicle has teleported.</returns>
    public bool ReceiveUpdate(TankMessage state, int number, float speed, float steer)
    {
        var states = number - _lastUpdateNumber;
        _lastUpdateNumber = number;
        var hasJumped = HasTeleportedTo(state.Position);
        UpdateMotionEstimate(
            state, speed, steer, stepsASecond: states <= MaxUpdateGap && !hasJumped ? UpdatesPerSecond / states : 0);
        SetPose(state.Position, state.Rotation);
        (correctPlayerTurretLocalRot, correctPlayerGunLocalRot) = (state.TurretLocalRotation, state.GunLocalRotation);
        return hasJumped;
    }

    /// <summary>Moves the vehicle by one frame.</summary>
    /// <param name="sinceNews">Seconds since the last update arrived.</param>
    /// <param name="onTheWay">Seconds that the update took to arrive.</param>
    public void MoveVehicle(VehicleController vehicle, float sinceNews, float onTheWay)
    {
        // Compensates for the smoothing, which would show a fast vehicle metres behind its actual position.
        sinceNews += 1 / SmoothingRate;
        var ahead = sinceNews + onTheWay;
        var turned = ExtrapolateTurn(ahead);
        var goal = ExtrapolatePosition(ahead, turned);
        var node = vehicle.Node;
        var isApart = Vector3.DistanceSquared(node.Position, goal) > samePosDeviation * samePosDeviation;
        var place = isApart && !vehicle.IsStopCulling ? MoveTowards(node.Position, goal) : node.Position;
        var turn = TurnTowards(node.Rotation, Yaw(turned) * correctPlayerRot);
        TurnTurret(vehicle, turn, sinceNews);
        if (vehicle.rigidbody is { } body) body.MoveTo(place, turn, Velocity.Length() + CorrectionSpeed);
        else node.Place(place, turn);
    }

    /// <summary>Moves a wreck by one frame towards its resting position, which is the same for all players.</summary>
    public static void MoveWreckTowards(Node wreck, Vector3 place, Quaternion turn)
    {
        if (Vector3.DistanceSquared(wreck.Position, place) < samePosDeviation * samePosDeviation) return;
        var share = Math.Min(SmoothingRate * Clock.Delta, 1);
        wreck.Place(Vector3.Lerp(wreck.Position, place, share), Rotations.Nlerp(wreck.Rotation, turn, share));
    }

    /// <summary>Derives velocity and turn rates from the previous update, which is still stored, and the new one.</summary>
    private void UpdateMotionEstimate(TankMessage state, float speed, float steer, float stepsASecond)
    {
        var way = (state.Position - correctPlayerPos) * stepsASecond;
        var accelerationFactor = AccelerationFactor(
            way.Length(), speed / KmhPerMetre, MathF.Sqrt(state.CurrentSpeedSquare) / KmhPerMetre);
        Velocity = way * accelerationFactor;
        _turnRate = HeadingChange(correctPlayerRot, state.Rotation) * stepsASecond;
        if (state.SteerG == 0 || state.SteerG * steer < 0) _turnRate *= KeptTurnShare;
        var aim = correctPlayerRot * correctPlayerTurretLocalRot;
        var aimTurning = HeadingChange(aim, state.Rotation * state.TurretLocalRotation) * stepsASecond;
        _aimTurnRate = Math.Clamp(aimTurning, -MaxAimTurnRate, MaxAimTurnRate);
    }

    /// <summary>
    /// Ratio of the vehicle's current speed to its average speed between two updates. It is based on the reported speeds if they match the
    /// measured average within <see cref="MaxError"/>. Otherwise, a vehicle that sets off gets no faster than reported, and one that
    /// slides or is pushed keeps its measured speed.
    /// </summary>
    private static float AccelerationFactor(float speed, float toldBefore, float told)
    {
        if (speed == 0 || toldBefore + told == 0) return 1;
        var halfway = (toldBefore + told) / 2;
        if (MathF.Abs(speed - halfway) < MaxError * halfway) return told / speed;
        return MathF.Min(told / halfway, MathF.Max(told / speed, 1));
    }

    private bool HasTeleportedTo(Vector3 place) =>
        Vector3.DistanceSquared(place, correctPlayerPos) > TeleportMetres * TeleportMetres;

    /// <summary>The angle by which the vehicle is expected to turn within some seconds after the last update, in radians.</summary>
    private float ExtrapolateTurn(float seconds)
    {
        var most = MathF.Max(MaxExtrapolatedTurn, MathF.Abs(_turnRate) * MaxExtrapolatedTurnSeconds);
        return Math.Clamp(_turnRate * seconds, -most, most);
    }

    private Vector3 ExtrapolatePosition(float seconds, float turned)
    {
        // The velocity is an average between two updates, so its direction is half an interval old.
        var bend = Yaw((turned + _turnRate / UpdatesPerSecond) / 2);
        var goal = StopBeforeWall(correctPlayerPos + Vector3.Transform(Velocity, bend) * seconds);
        var ground = GroundAt(goal);
        // A vehicle extrapolated downhill could end up below the terrain, where nobody could hit it while its player's game hangs.
        if (!IsOnGround) return goal with { Y = MathF.Max(goal.Y, MathF.Min(ground, correctPlayerPos.Y)) };
        var fallen = MathF.Min(goal.Y, correctPlayerPos.Y) - HalfGravity * seconds * seconds;
        return goal with { Y = MathF.Max(ground + HeightAboveGround(correctPlayerPos), fallen) };
    }

    /// <summary>
    /// Stops the extrapolated position in front of walls. Otherwise the vehicle would appear to drive into the wall and back out.
    /// </summary>
    private Vector3 StopBeforeWall(Vector3 goal)
    {
        var way = goal - correctPlayerPos;
        var metres = way.Length();
        if (metres < samePosDeviation) return goal;
        if (!Rays.Raycast(correctPlayerPos + Vector3.UnitY, way, metres + FrontMetres, _obstacleMask, out var hit))
            return goal;
        if (hit.Collider is not { IsVolume: false, Body: null } || hit.Normal.Y > SteepestNormalY) return goal;
        return goal - way * MathF.Min((metres + FrontMetres - hit.Distance) / metres, 1);
    }

    /// <summary>The vehicle's next position on the way to its target. A vehicle on the ground follows the terrain.</summary>
    private Vector3 MoveTowards(Vector3 place, Vector3 goal)
    {
        var leader = Vector3.Lerp(place + _leadOffset, goal, GetSmoothingShare(2 * SmoothingRate));
        var next = Vector3.Lerp(place, leader, GetSmoothingShare(2 * SmoothingRate));
        _leadOffset = leader - next;
        if (IsOnGround)
        {
            next.Y = GroundAt(next)
                + float.Lerp(HeightAboveGround(place), HeightAboveGround(goal), GetSmoothingShare(SmoothingRate));
        }
        return next;
    }

    private Quaternion TurnTowards(Quaternion turn, Quaternion goal)
    {
        var leader = RotateTowards(_leadRotation * turn, goal, GetSmoothingShare(2 * SmoothingRate));
        var next = RotateTowards(turn, leader, GetSmoothingShare(2 * SmoothingRate));
        _leadRotation = leader * Quaternion.Inverse(next);
        return next;
    }

    /// <summary>
    /// Turns the turret and the gun towards the player's aim, which doesn't change when the vehicle turns. The network delay isn't
    /// extrapolated here, because shots arrive with the same delay, and the gun would swing past its target.
    /// </summary>
    private void TurnTurret(VehicleController vehicle, Quaternion turn, float sinceNews)
    {
        var share = GetSmoothingShare(SmoothingRate);
        var turret = Yaw(HeadingChange(turn, vehicle.Node.Rotation)) * vehicle.GetTurretLocalRotation();
        var aimHeading = HeadingChange(turn, correctPlayerRot) + _aimTurnRate * sinceNews;
        var aimed = Yaw(aimHeading) * correctPlayerTurretLocalRot;
        vehicle.SetTurretLocalRotation(RotateTowards(turret, aimed, share));
        vehicle.SetGunLocalRotation(RotateTowards(vehicle.GetGunLocalRotation(), correctPlayerGunLocalRot, share));
    }

    private static float HeightAboveGround(Vector3 place) => place.Y - GroundAt(place);
    private static float GroundAt(Vector3 place) => Terrain.Active?.HeightAt(place) ?? place.Y;

    /// <summary>
    /// Fraction of the remaining distance to cover in this frame. At any frame rate, the lag is one second divided by the rate.
    /// </summary>
    private static float GetSmoothingShare(float eagerness) => eagerness * Clock.Delta / (1 + eagerness * Clock.Delta);

    /// <summary>The change of heading in radians, positive to the right.</summary>
    private static float HeadingChange(Quaternion from, Quaternion to) =>
        MathUtils.ClampAngleWithin180(Rotations.ToAngles(to).Y - Rotations.ToAngles(from).Y) * (MathF.PI / 180);

    private static Quaternion Yaw(float radians) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, radians);

    private static Quaternion RotateTowards(Quaternion from, Quaternion to, float share) =>
        MathF.Abs(Quaternion.Dot(from, to)) < _sameRotationCosine ? Rotations.Nlerp(from, to, share) : from;
}
