namespace Fenwaith.Game;

/// <summary>Moves a remote vehicle. Extrapolates from the last update, to show the vehicle where its driver has it by now.</summary>
/// <remarks>Also tracks the motion of a vehicle driven on this machine, because another client may take over driving it.</remarks>
internal sealed class RemoteVehicleMotion
{
    /// <summary>Radians and metres. Smaller differences aren't smoothed.</summary>
    private const float sameAnglesDeviation = 0.3f * MathF.PI / 180, samePosDeviation = 0.01f;

    /// <summary>Smoothing rate: a remote vehicle trails its target position by one second divided by this.</summary>
    private const float SmoothingRate = 5;

    /// <summary>Updates sent per second, and how many updates apart two received ones may be to derive a velocity from them.</summary>
    private const float UpdatesPerSecond = 5, MaxUpdateGap = 3;

    /// <summary>Converts metres per second to km/h.</summary>
    private const float KmhPerMetre = 3.6f;

    /// <summary>
    /// Metres between two updates that nobody can have driven. The vehicle has teleported, and must not be seen sliding across the map.
    /// </summary>
    private const float TeleportMetres = 40;

    /// <summary>Tolerated difference between measured and reported speed, as a share: updates arrive at uneven intervals.</summary>
    private const float MaxError = 0.55f;

    /// <summary>Share of its turn rate that a remote vehicle keeps after its driver releases or reverses the steering.</summary>
    private const float KeptTurnShare = 0.3f;

    /// <summary>
    /// Radians per second. Limits the extrapolation of the aim: aim assist turns a turret instantly, which would swing it far past the
    /// target.
    /// </summary>
    private const float MaxAimTurnRate = 1.2f;

    /// <summary>Limits the extrapolation of turns, because quick ones are short: radians or, if that's more, seconds.</summary>
    private const float MaxExtrapolatedTurn = 0.5f, MaxExtrapolatedTurnSeconds = 0.3f;

    /// <summary>Metres from a vehicle's centre to its front, and the smallest Y of a surface's normal that vehicles can drive up.</summary>
    private const float FrontMetres = 2.5f, SteepestNormalY = 0.6f;

    /// <summary>Metres above the terrain up to which a vehicle drives on it. Higher up it's in the air, or on a bridge.</summary>
    private const float MaxHeightOnGround = 0.7f;

    /// <summary>Half the gravitational acceleration, in metres per second squared, for vehicles that drive over an edge.</summary>
    private const float Falling = 4.9f;

    /// <summary>Metres per second at which a remote vehicle may push others while it only moves to its correct position.</summary>
    private const float CorrectionSpeed = 1;

    private static readonly float _sameRotationCosine = MathF.Cos(sameAnglesDeviation / 2);
    private static readonly int _obstacleMask = 1 << GameLayerUtils.GetDefaultLayer();

    /// <summary>Sequence number of the last update that was processed.</summary>
    private int _lastUpdateNumber;

    // From the last update
    private Vector3 correctPlayerPos;
    private Quaternion correctPlayerRot = Quaternion.Identity;
    private Quaternion correctPlayerTurretLocalRot = Quaternion.Identity, correctPlayerGunLocalRot = Quaternion.Identity;

    /// <summary>Turn rates of the vehicle and of its aim, in radians per second, positive to the right.</summary>
    private float _turnRate, _aimTurnRate;

    /// <summary>
    /// Offset from the remote vehicle to a leading point. Each update moves the target at once; the leader eases towards the target and the
    /// vehicle towards the leader, so its speed changes gradually.
    /// </summary>
    private Vector3 _leadOffset;
    private Quaternion _leadRotation = Quaternion.Identity;

    /// <summary>The position in the last update, received or sent.</summary>
    public Vector3 LastPosition => correctPlayerPos;

    /// <summary>Metres per second. Also known for vehicles driven here, because the shots of other players are corrected by it.</summary>
    public Vector3 Velocity { get; private set; }

    private bool IsOnGround => HeightAboveGround(correctPlayerPos) <= MaxHeightOnGround;

    public void SetPose(Vector3 place, Quaternion turn) => (correctPlayerPos, correctPlayerRot) = (place, turn);

    /// <summary>Records the motion of a vehicle driven here, each time an update is sent.</summary>
    public void RecordLocalMotion(Vector3 place, Quaternion turn)
    {
        Velocity = HasTeleportedTo(place) ? default : (place - correctPlayerPos) * UpdatesPerSecond;
        SetPose(place, turn);
    }

    public void Halt() => Velocity = default;

    /// <summary>Processes a received update.</summary>
    /// <param name="number">Sequence number that the update got when it was sent: a poor connection delivers several at once.</param>
    /// <param name="speed">Km/h according to the previous update, or 0 after a silence.</param>
    /// <param name="steer">Steering input according to the previous update, or 0 after a silence.</param>
    /// <returns>Whether the vehicle has teleported.</returns>
    public bool ReceiveUpdate(TankMessage state, int number, float speed, float steer)
    {
        var states = number - _lastUpdateNumber;
        _lastUpdateNumber = number;
        var hasJumped = HasTeleportedTo(state.Position);
        UpdateMotionEstimate(state, speed, steer, stepsASecond: states <= MaxUpdateGap && !hasJumped ? UpdatesPerSecond / states : 0);
        SetPose(state.Position, state.Rotation);
        (correctPlayerTurretLocalRot, correctPlayerGunLocalRot) = (state.TurretLocalRotation, state.GunLocalRotation);
        return hasJumped;
    }

    /// <summary>Moves the vehicle by one frame.</summary>
    /// <param name="sinceNews">Seconds since the last update arrived.</param>
    /// <param name="onTheWay">Seconds that the update took to arrive.</param>
    public void Follow(VehicleController vehicle, float sinceNews, float onTheWay)
    {
        sinceNews += 1 / SmoothingRate; // makes up for the smoothing, which would show a fast vehicle metres behind
        var ahead = sinceNews + onTheWay;
        var turned = ExtrapolateTurn(ahead);
        var goal = ExtrapolatePosition(ahead, turned);
        var node = vehicle.Node;
        var isApart = Vector3.DistanceSquared(node.Position, goal) > samePosDeviation * samePosDeviation;
        var place = isApart && !vehicle.IsStopCulling ? MoveTowards(node.Position, goal) : node.Position;
        var turn = TurnTowards(node.Rotation, Yaw(turned) * correctPlayerRot);
        Aim(vehicle, turn, sinceNews);
        if (vehicle.rigidbody is { } body) body.MoveTo(place, turn, Velocity.Length() + CorrectionSpeed);
        else node.Place(place, turn);
    }

    /// <summary>Moves a wreck by one frame towards the place where it lies for the other players.</summary>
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
        Velocity = way * AccelerationFactor(way.Length(), speed / KmhPerMetre, MathF.Sqrt(state.CurrentSpeedSquare) / KmhPerMetre);
        _turnRate = HeadingChange(correctPlayerRot, state.Rotation) * stepsASecond;
        if (state.SteerG == 0 || state.SteerG * steer < 0) _turnRate *= KeptTurnShare;
        var aim = correctPlayerRot * correctPlayerTurretLocalRot;
        var aimTurning = HeadingChange(aim, state.Rotation * state.TurretLocalRotation) * stepsASecond;
        _aimTurnRate = Math.Clamp(aimTurning, -MaxAimTurnRate, MaxAimTurnRate);
    }

    /// <summary>
    /// How the vehicle's current speed compares with its average between two updates. This follows from the speeds that it reports, if
    /// these agree with the measured average within <see cref="MaxError"/>. Otherwise a vehicle that sets off gets no faster than reported,
    /// and one that slides or is pushed keeps its measured speed.
    /// </summary>
    private static float AccelerationFactor(float speed, float toldBefore, float told)
    {
        if (speed == 0 || toldBefore + told == 0) return 1;
        var halfway = (toldBefore + told) / 2;
        if (MathF.Abs(speed - halfway) < MaxError * halfway) return told / speed;
        return MathF.Min(told / halfway, MathF.Max(told / speed, 1));
    }

    private bool HasTeleportedTo(Vector3 place) => Vector3.DistanceSquared(place, correctPlayerPos) > TeleportMetres * TeleportMetres;

    /// <summary>Radians that the vehicle turns within this time after the last update.</summary>
    private float ExtrapolateTurn(float seconds)
    {
        var most = MathF.Max(MaxExtrapolatedTurn, MathF.Abs(_turnRate) * MaxExtrapolatedTurnSeconds);
        return Math.Clamp(_turnRate * seconds, -most, most);
    }

    private Vector3 ExtrapolatePosition(float seconds, float turned)
    {
        var bend = Yaw((turned + _turnRate / UpdatesPerSecond) / 2); // the velocity is an average, so its direction is half an interval old
        var goal = StopBeforeWall(correctPlayerPos + Vector3.Transform(Velocity, bend) * seconds);
        var ground = GroundAt(goal);
        // Extrapolated downhill, a vehicle would end up below the terrain, where nobody could hit it while its player's game hangs.
        if (!IsOnGround) return goal with { Y = MathF.Max(goal.Y, MathF.Min(ground, correctPlayerPos.Y)) };
        var fallen = MathF.Min(goal.Y, correctPlayerPos.Y) - Falling * seconds * seconds;
        return goal with { Y = MathF.Max(ground + HeightAboveGround(correctPlayerPos), fallen) };
    }

    /// <summary>Stops the extrapolated position in front of walls, or the vehicle would be seen going in and out again.</summary>
    private Vector3 StopBeforeWall(Vector3 goal)
    {
        var way = goal - correctPlayerPos;
        var metres = way.Length();
        if (metres < samePosDeviation) return goal;
        if (!Rays.First(correctPlayerPos + Vector3.UnitY, way, metres + FrontMetres, _obstacleMask, out var hit)) return goal;
        if (hit.Collider is not { IsVolume: false, Body: null } || hit.Normal.Y > SteepestNormalY) return goal;
        return goal - way * MathF.Min((metres + FrontMetres - hit.Distance) / metres, 1);
    }

    /// <summary>The next position on the way to the goal. A vehicle on the ground stays on it, up and down each slope.</summary>
    private Vector3 MoveTowards(Vector3 place, Vector3 goal)
    {
        var leader = Vector3.Lerp(place + _leadOffset, goal, Share(2 * SmoothingRate));
        var next = Vector3.Lerp(place, leader, Share(2 * SmoothingRate));
        _leadOffset = leader - next;
        if (IsOnGround) next.Y = GroundAt(next) + float.Lerp(HeightAboveGround(place), HeightAboveGround(goal), Share(SmoothingRate));
        return next;
    }

    private Quaternion TurnTowards(Quaternion turn, Quaternion goal)
    {
        var leader = RotateTowards(_leadRotation * turn, goal, Share(2 * SmoothingRate));
        var next = RotateTowards(turn, leader, Share(2 * SmoothingRate));
        _leadRotation = leader * Quaternion.Inverse(next);
        return next;
    }

    /// <summary>
    /// Turns turret and gun towards the player's aim, which stays the same while the vehicle turns. The aim is extrapolated without the
    /// network delay, because shots are delayed as well: otherwise the gun would swing past its target.
    /// </summary>
    private void Aim(VehicleController vehicle, Quaternion turn, float sinceNews)
    {
        var share = Share(SmoothingRate);
        var turret = Yaw(HeadingChange(turn, vehicle.Node.Rotation)) * vehicle.GetTurretLocalRotation();
        var aimed = Yaw(HeadingChange(turn, correctPlayerRot) + _aimTurnRate * sinceNews) * correctPlayerTurretLocalRot;
        vehicle.SetTurretLocalRotation(RotateTowards(turret, aimed, share));
        vehicle.SetGunLocalRotation(RotateTowards(vehicle.GetGunLocalRotation(), correctPlayerGunLocalRot, share));
    }

    private static float HeightAboveGround(Vector3 place) => place.Y - GroundAt(place);
    private static float GroundAt(Vector3 place) => Terrain.Active?.HeightAt(place) ?? place.Y;

    /// <summary>The share of the remaining way to cover in this frame. At any frame rate, this lags 1 / eagerness seconds behind.</summary>
    private static float Share(float eagerness) => eagerness * Clock.Delta / (1 + eagerness * Clock.Delta);

    /// <summary>The change of heading in radians, positive to the right.</summary>
    private static float HeadingChange(Quaternion from, Quaternion to) =>
        MathUtils.ClampAngleWithin180(Rotations.ToAngles(to).Y - Rotations.ToAngles(from).Y) * (MathF.PI / 180);

    private static Quaternion Yaw(float radians) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, radians);

    private static Quaternion RotateTowards(Quaternion from, Quaternion to, float share) =>
        MathF.Abs(Quaternion.Dot(from, to)) < _sameRotationCosine ? Rotations.Nlerp(from, to, share) : from;
}
