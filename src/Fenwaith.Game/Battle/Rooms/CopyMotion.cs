namespace Fenwaith.Game;

/// <summary>
/// Moves a vehicle that is driven on another machine. From what the last state told it goes on as its driver did, and so stands where he
/// is by now.
/// </summary>
/// <remarks>It also notes the way of a vehicle that is driven here: somebody else may drive on.</remarks>
internal sealed class CopyMotion
{
    /// <summary>Radians and metres; smaller differences are not smoothed.</summary>
    private const float sameAnglesDeviation = 0.3f * MathF.PI / 180, samePosDeviation = 0.01f;

    /// <summary>A copy is one second divided by this behind its goal.</summary>
    private const float Eagerness = 5;

    /// <summary>So many are sent. Two that are farther apart don't tell how the vehicle moves.</summary>
    private const float StatesASecond = 5, MostStatesApart = 3;

    /// <summary>Km/h in a metre a second.</summary>
    private const float Kmh = 3.6f;

    /// <summary>Metres between two states that nobody drives: it has jumped, and must not be seen flying across the map.</summary>
    private const float Jump = 40;

    /// <summary>The share by which ways are too long or too short at most: states leave with frames, and are counted, not timed.</summary>
    private const float Uneven = 0.55f;

    /// <summary>The share of its turning with which a copy goes on whose driver has let go of the steering, or steers back.</summary>
    private const float TurnsOut = 0.3f;

    /// <summary>Radians a second at which a copy's aim goes on. Aim help turns a turret at once: it shall not be seen swinging far.</summary>
    private const float QuickestSwing = 1.2f;

    /// <summary>Quick turns are short: it turns on by so many radians, or for so many seconds where that is farther.</summary>
    private const float TurnsOnBy = 0.5f, TurnsOnFor = 0.3f;

    /// <summary>Metres from a vehicle's middle to its bow, and the height of the normal of what it can drive up.</summary>
    private const float Bow = 2.5f, Steepest = 0.6f;

    /// <summary>Metres over the ground up to which a vehicle drives on it. Higher up it flies, or is on a bridge.</summary>
    private const float OnGround = 0.7f;

    /// <summary>Half of the metres a second squared by which it falls over an edge.</summary>
    private const float Falling = 4.9f;

    /// <summary>Metres a second at which a copy may push others while it only comes to where it should be.</summary>
    private const float Correcting = 1;

    private static readonly float _sameTurn = MathF.Cos(sameAnglesDeviation / 2);
    private static readonly int _things = 1 << GameLayerUtils.GetDefaultLayer();

    /// <summary>Number of the last state that it has learned from.</summary>
    private int _noted;

    // What the last state told
    private Vector3 correctPlayerPos;
    private Quaternion correctPlayerRot = Quaternion.Identity;
    private Quaternion correctPlayerTurretLocalRot = Quaternion.Identity, correctPlayerGunLocalRot = Quaternion.Identity;

    /// <summary>Radians a second to the right, of the vehicle and of its aim.</summary>
    private float _turning, _aimTurning;

    /// <summary>
    /// From a copy to its leader. Each state moves the goal at once; the leader follows the goal and the copy the leader, so that its
    /// speed changes little by little.
    /// </summary>
    private Vector3 _lead;
    private Quaternion _leadTurn = Quaternion.Identity;

    /// <summary>Where it was when that was last told.</summary>
    public Vector3 LastPlace => correctPlayerPos;

    /// <summary>Metres a second, also of what is driven here: shots of others are seen to meet it.</summary>
    public Vector3 Velocity { get; private set; }

    private bool DrivesOnGround => OverGround(correctPlayerPos) <= OnGround;

    public void StandAt(Vector3 place, Quaternion turn) => (correctPlayerPos, correctPlayerRot) = (place, turn);

    /// <summary>It is driven here, and the others are told that it has come so far.</summary>
    public void DrivenTo(Vector3 place, Quaternion turn)
    {
        Velocity = HasJumpedTo(place) ? default : (place - correctPlayerPos) * StatesASecond;
        StandAt(place, turn);
    }

    public void Halt() => Velocity = default;

    /// <summary>A state has come.</summary>
    /// <param name="number">Of the state, by the time at which it has left: a bad line brings several at once.</param>
    /// <param name="speed">Km/h by the state before, or 0 after a silence.</param>
    /// <param name="steer">The same of its steering.</param>
    /// <returns>Whether it has jumped.</returns>
    public bool Learn(TankMessage state, int number, float speed, float steer)
    {
        var states = number - _noted;
        _noted = number;
        var hasJumped = HasJumpedTo(state.Position);
        LearnHowItMoves(state, speed, steer, stepsASecond: states <= MostStatesApart && !hasJumped ? StatesASecond / states : 0);
        StandAt(state.Position, state.Rotation);
        (correctPlayerTurretLocalRot, correctPlayerGunLocalRot) = (state.TurretLocalRotation, state.GunLocalRotation);
        return hasJumped;
    }

    /// <summary>One frame.</summary>
    /// <param name="sinceNews">Seconds since the last state came.</param>
    /// <param name="onTheWay">Seconds that it took to come.</param>
    public void Follow(VehicleController vehicle, float sinceNews, float onTheWay)
    {
        sinceNews += 1 / Eagerness; // what it is behind its goal counts, or a fast vehicle would be seen metres too late
        var ahead = sinceNews + onTheWay;
        var turned = TurnIn(ahead);
        var goal = PlaceIn(ahead, turned);
        var node = vehicle.Node;
        var isApart = Vector3.DistanceSquared(node.Position, goal) > samePosDeviation * samePosDeviation;
        var place = isApart && !vehicle.IsStopCulling ? GoTowards(node.Position, goal) : node.Position;
        var turn = TurnTowards(node.Rotation, Yaw(turned) * correctPlayerRot);
        Aim(vehicle, turn, sinceNews);
        if (vehicle.rigidbody is { } body) body.CarryTo(place, turn, Velocity.Length() + Correcting);
        else node.Place(place, turn);
    }

    /// <summary>One frame of a wreck that lies elsewhere for the others.</summary>
    public static void Settle(Node wreck, Vector3 place, Quaternion turn)
    {
        if (Vector3.DistanceSquared(wreck.Position, place) < samePosDeviation * samePosDeviation) return;
        var share = Math.Min(Eagerness * Clock.Delta, 1);
        wreck.Place(Vector3.Lerp(wreck.Position, place, share), Turns.BlendFast(wreck.Rotation, turn, share));
    }

    /// <summary>From the state before, which still stands, to the one that has come.</summary>
    private void LearnHowItMoves(TankMessage state, float speed, float steer, float stepsASecond)
    {
        var way = (state.Position - correctPlayerPos) * stepsASecond;
        Velocity = way * SpeedingUp(way.Length(), speed / Kmh, MathF.Sqrt(state.CurrentSpeedSquare) / Kmh);
        _turning = Turned(correctPlayerRot, state.Rotation) * stepsASecond;
        if (state.SteerG == 0 || state.SteerG * steer < 0) _turning *= TurnsOut;
        var aim = correctPlayerRot * correctPlayerTurretLocalRot;
        var aimTurning = Turned(aim, state.Rotation * state.TurretLocalRotation) * stepsASecond;
        _aimTurning = Math.Clamp(aimTurning, -QuickestSwing, QuickestSwing);
    }

    /// <summary>
    /// Between two states it was as fast as its way is long, and since then it has become faster or slower as its drive tells. Where the
    /// two differ by no more than <see cref="Uneven"/>, the drive is right. Who sets off at once is no faster than that, and who slides or
    /// is pushed goes on as he went.
    /// </summary>
    private static float SpeedingUp(float speed, float toldBefore, float told)
    {
        if (speed == 0 || toldBefore + told == 0) return 1;
        var halfway = (toldBefore + told) / 2;
        if (MathF.Abs(speed - halfway) < Uneven * halfway) return told / speed;
        return MathF.Min(told / halfway, MathF.Max(told / speed, 1));
    }

    private bool HasJumpedTo(Vector3 place) => Vector3.DistanceSquared(place, correctPlayerPos) > Jump * Jump;

    /// <summary>Radians from the last state on.</summary>
    private float TurnIn(float seconds)
    {
        var most = MathF.Max(TurnsOnBy, MathF.Abs(_turning) * TurnsOnFor);
        return Math.Clamp(_turning * seconds, -most, most);
    }

    private Vector3 PlaceIn(float seconds, float turned)
    {
        var bend = Yaw((turned + _turning / StatesASecond) / 2); // its velocity is that of halfway between two states
        var goal = BeforeWall(correctPlayerPos + Vector3.Transform(Velocity, bend) * seconds);
        var ground = GroundAt(goal);
        // Down a slope it would go on into the ground at its foot, where nobody could hit it while its player's game stands still.
        if (!DrivesOnGround) return goal with { Y = MathF.Max(goal.Y, MathF.Min(ground, correctPlayerPos.Y)) };
        var fallen = MathF.Min(goal.Y, correctPlayerPos.Y) - Falling * seconds * seconds;
        return goal with { Y = MathF.Max(ground + OverGround(correctPlayerPos), fallen) };
    }

    /// <summary>Nobody drives through a wall: he would be seen in it, and then come back out of it.</summary>
    private Vector3 BeforeWall(Vector3 goal)
    {
        var way = goal - correctPlayerPos;
        var metres = way.Length();
        if (metres < samePosDeviation) return goal;
        if (!Rays.First(correctPlayerPos + Vector3.UnitY, way, metres + Bow, _things, out var hit)) return goal;
        if (hit.Collider is not { IsVolume: false, Body: null } || hit.Normal.Y > Steepest) return goal;
        return goal - way * MathF.Min((metres + Bow - hit.Distance) / metres, 1);
    }

    /// <summary>A share of the way. Who drives on the ground is seen on it, up and down each slope.</summary>
    private Vector3 GoTowards(Vector3 place, Vector3 goal)
    {
        var leader = Vector3.Lerp(place + _lead, goal, Share(2 * Eagerness));
        var next = Vector3.Lerp(place, leader, Share(2 * Eagerness));
        _lead = leader - next;
        if (DrivesOnGround) next.Y = GroundAt(next) + float.Lerp(OverGround(place), OverGround(goal), Share(Eagerness));
        return next;
    }

    private Quaternion TurnTowards(Quaternion turn, Quaternion goal)
    {
        var leader = Towards(_leadTurn * turn, goal, Share(2 * Eagerness));
        var next = Towards(turn, leader, Share(2 * Eagerness));
        _leadTurn = leader * Quaternion.Inverse(next);
        return next;
    }

    /// <summary>
    /// Whoever turns his vehicle keeps his aim. It is as late as his shots, or the gun would swing on beyond its target.
    /// </summary>
    private void Aim(VehicleController vehicle, Quaternion turn, float sinceNews)
    {
        var share = Share(Eagerness);
        var turret = Yaw(Turned(turn, vehicle.Node.Rotation)) * vehicle.GetTurretLocalRotation();
        var aimed = Yaw(Turned(turn, correctPlayerRot) + _aimTurning * sinceNews) * correctPlayerTurretLocalRot;
        vehicle.SetTurretLocalRotation(Towards(turret, aimed, share));
        vehicle.SetGunLocalRotation(Towards(vehicle.GetGunLocalRotation(), correctPlayerGunLocalRot, share));
    }

    private static float OverGround(Vector3 place) => place.Y - GroundAt(place);
    private static float GroundAt(Vector3 place) => Terrain.Active?.HeightAt(place) ?? place.Y;

    /// <summary>Of the way, in this frame. Who follows so is 1 / eagerness seconds late, however long the frames are.</summary>
    private static float Share(float eagerness) => eagerness * Clock.Delta / (1 + eagerness * Clock.Delta);

    /// <summary>Radians to the right.</summary>
    private static float Turned(Quaternion from, Quaternion to) =>
        MathUtils.ClampAngleWithin180(Turns.ToAngles(to).Y - Turns.ToAngles(from).Y) * (MathF.PI / 180);

    private static Quaternion Yaw(float radians) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, radians);

    private static Quaternion Towards(Quaternion from, Quaternion to, float share) =>
        MathF.Abs(Quaternion.Dot(from, to)) < _sameTurn ? Turns.BlendFast(from, to, share) : from;
}
