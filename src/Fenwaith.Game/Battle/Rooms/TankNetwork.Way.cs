namespace Fenwaith.Game;

// One frame of a copy: from what the last state told it goes on as its driver did, and so stands where he is by now.
public sealed partial class TankNetwork
{
    /// <summary>Radians and metres; smaller differences are not smoothed.</summary>
    private const float sameAnglesDeviation = 0.3f * MathF.PI / 180, samePosDeviation = 0.01f;

    /// <summary>A copy is one second divided by this behind its goal, and its tracks behind their speed.</summary>
    private const float Eagerness = 5, TrackEagerness = 25;

    /// <summary>Seconds without news for which a copy goes on, and after which its tracks and engine stop.</summary>
    private const float GoesOn = 0.5f, TracksRunOn = 2;

    /// <summary>Seconds at least by which news is older than its line makes it: on average it waits for half a frame.</summary>
    private const float LeastWait = 0.015f;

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

    /// <summary>
    /// From a copy to its leader. Each state moves the goal at once; the leader follows the goal and the copy the leader, so that its
    /// speed changes little by little.
    /// </summary>
    private Vector3 _lead;
    private Quaternion _leadTurn = Quaternion.Identity;

    /// <summary>From what happens on another machine until it is known here, if its line is as long as the own one.</summary>
    private static float SecondsOnTheWay => GameNetwork.GetNetworkPing() / 1000f + MathF.Max(LeastWait, Clock.Delta / 2);

    private bool DrivesOnGround => OverGround(correctPlayerPos) <= OnGround;

    /// <summary>Metres a second. Wrecks lie still, and so is soon seen whoever has fallen silent.</summary>
    private Vector3 SeenVelocity
    {
        get
        {
            var isHeard = _isDrivenHere || Clock.Now < lastReadMessageTime + GoesOn;
            return isHeard && tankController is { IsDestroyed: false } ? _velocity : default;
        }
    }

    private void FollowOwner()
    {
        if (tankController is not { isMine: false, IsTankDeadAndParalized: false } vehicle) return;
        if (correctPlayerPos == default || vehicle.IsDestroyed && IsDriverAway) return;
        StopBadRollingTracks(vehicle);
        // What it is behind its goal counts, or a fast vehicle would be seen metres too late.
        var sinceNews = Math.Min((float)(Clock.Now - lastReadMessageTime), GoesOn) + 1 / Eagerness;
        var ahead = sinceNews + SecondsOnTheWay;
        var turned = TurnIn(ahead);
        var goal = PlaceIn(ahead, turned);
        var isApart = Vector3.DistanceSquared(Node.Position, goal) > samePosDeviation * samePosDeviation;
        var place = isApart && !vehicle.IsStopCulling ? GoTowards(goal) : Node.Position;
        var turn = TurnTowards(Yaw(turned) * correctPlayerRot);
        Aim(vehicle, turn, sinceNews);
        if (vehicle.rigidbody is { } body) body.CarryTo(place, turn, _velocity.Length() + Correcting);
        else Node.Place(place, turn);
        if (!vehicle.IsCulled && trackController is { } drive) ShowDrive(drive);
    }

    /// <summary>Radians from the last state on.</summary>
    private float TurnIn(float seconds)
    {
        var most = MathF.Max(TurnsOnBy, MathF.Abs(_turning) * TurnsOnFor);
        return Math.Clamp(_turning * seconds, -most, most);
    }

    private Vector3 PlaceIn(float seconds, float turned)
    {
        var bend = Yaw((turned + _turning / StatesASecond) / 2); // its velocity is that of halfway between two states
        var goal = BeforeWall(correctPlayerPos + Vector3.Transform(_velocity, bend) * seconds);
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
    private Vector3 GoTowards(Vector3 goal)
    {
        var place = Node.Position;
        var leader = Vector3.Lerp(place + _lead, goal, Share(2 * Eagerness));
        var next = Vector3.Lerp(place, leader, Share(2 * Eagerness));
        _lead = leader - next;
        if (DrivesOnGround) next.Y = GroundAt(next) + float.Lerp(OverGround(place), OverGround(goal), Share(Eagerness));
        return next;
    }

    private Quaternion TurnTowards(Quaternion goal)
    {
        var leader = Towards(_leadTurn * Node.Rotation, goal, Share(2 * Eagerness));
        var next = Towards(Node.Rotation, leader, Share(2 * Eagerness));
        _leadTurn = leader * Quaternion.Inverse(next);
        return next;
    }

    /// <summary>
    /// Whoever turns his vehicle keeps his aim. It is as late as his shots, or the gun would swing on beyond its target.
    /// </summary>
    private void Aim(VehicleController vehicle, Quaternion turn, float sinceNews)
    {
        var share = Share(Eagerness);
        var turret = Yaw(Turned(turn, Node.Rotation)) * vehicle.GetTurretLocalRotation();
        var aimed = Yaw(Turned(turn, correctPlayerRot) + _aimTurning * sinceNews) * correctPlayerTurretLocalRot;
        vehicle.SetTurretLocalRotation(Towards(turret, aimed, share));
        vehicle.SetGunLocalRotation(Towards(vehicle.GetGunLocalRotation(), correctPlayerGunLocalRot, share));
    }

    private void ShowDrive(TrackController drive)
    {
        switch (drive)
        {
            case PlayerTracksController or DriveParameters:
                var trackShare = Math.Min(TrackEagerness * Clock.Delta, 1);
                drive.leftTrackRpm = float.Lerp(drive.leftTrackRpm, leftTrackRpm, trackShare);
                drive.rightTrackRpm = float.Lerp(drive.rightTrackRpm, rightTrackRpm, trackShare);
                drive.UpdateWheelsVisualOnly(Clock.Delta, drive.leftTrackRpm, drive.rightTrackRpm);
                break;
            case WalkParameters walker:
                walker.leftTrackRpm = leftTrackRpm;
                walker.rightTrackRpm = rightTrackRpm;
                walker.UpdateWheelsVisualOnlyNet(leftTrackRpm, (int)rightTrackRpm);
                break;
            default:
                drive.UpdateWheels(drive.accelG, drive.steerG);
                break;
        }
    }

    private void StopBadRollingTracks(VehicleController vehicle)
    {
        var isSilent = Clock.Now > lastReadMessageTime + TracksRunOn;
        if (isSilent || GameManager.Instance is { IsGameOver: true }) leftTrackRpm = rightTrackRpm = 0;
        if (!isSilent) return;
        vehicle.CurrentSpeedSquare = 0; // or its engine would be heard at full speed, for ever if its player has left
        if (trackController is { } drive) drive.accelG = drive.steerG = 0;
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
