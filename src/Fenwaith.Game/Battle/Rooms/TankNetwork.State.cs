namespace Fenwaith.Game;

// The stream of states: the owner writes them, the copies move towards them.
public sealed partial class TankNetwork
{
    private const float sameAnglesDeviation = 0.3f * MathF.PI / 180, samePosDeviation = 0.01f;
    private const float Eagerness = 5, TrackEagerness = 25;

    /// <summary>Seconds without news after which tracks stop, and for which a copy goes on as it went.</summary>
    private const float TracksRunOn = 2, GoesOn = 0.5f;
    private const float StatesASecond = 5, MostStatesApart = 3;

    /// <summary>Metres between two states that nobody drives: it has jumped, and must not be seen flying across the map.</summary>
    private const float Jump = 40;

    /// <summary>Metres a second at which a copy may push others while it only comes to where it should be.</summary>
    private const float Correcting = 1;

    /// <summary>Radians a second at which a copy's turret goes on. Aim help turns one at once: it shall not be seen swinging far.</summary>
    private const float QuickestSwing = 1.2f;

    /// <summary>So many messages apart one leaves out nothing: the last change could have been lost.</summary>
    private const int WholeEvery = 10;

    private static readonly float _sameTurn = MathF.Cos(sameAnglesDeviation / 2);

    private readonly TankMessage _received = new();
    private readonly byte[] _bytes = new byte[TankMessage.MostBytes];
    private TankMessage _next = new(), lastTankMsg = new();
    private int _sent, _noted;

    /// <summary>The newest state that came while the map still loaded. Whoever has left meanwhile sends no other.</summary>
    private byte[]? _early;

    private Vector3 correctPlayerPos, _velocity;
    private Quaternion correctPlayerRot = Quaternion.Identity;
    private Quaternion correctPlayerTurretLocalRot = Quaternion.Identity, correctPlayerGunLocalRot = Quaternion.Identity;
    private float leftTrackRpm, rightTrackRpm, _turning, _turretTurning;
    private double lastReadMessageTime;

    private ReadOnlySpan<byte> WriteState()
    {
        if (tankController is not { IsTankDeadAndParalized: false } vehicle || trackController is not { } drive) return default;
        if (Node.Position == default) return default;
        (correctPlayerPos, correctPlayerRot) = (Node.Position, Node.Rotation); // from here somebody else may drive on
        var message = _next;
        message.Position = Node.Position;
        message.Rotation = Node.Rotation;
        message.TurretLocalRotation = vehicle.GetTurretLocalRotation();
        message.GunLocalRotation = vehicle.GetGunLocalRotation();
        message.AccelG = drive.accelG;
        message.SteerG = drive.steerG;
        message.CurrentSpeedSquare = vehicle.CurrentSpeedSquare;
        message.IsDestroyed = vehicle.IsDestroyed;
        var hasRpm = drive is PlayerTracksController or DriveParameters or WalkParameters;
        message.LeftTrackRpm = hasRpm ? drive.leftTrackRpm : 0;
        message.RightTrackRpm = hasRpm ? drive.rightTrackRpm : 0;
        var bytes = message.Serialize(lastTankMsg, _bytes, isWhole: _sent++ % WholeEvery == 0);
        (lastTankMsg, _next) = (message, lastTankMsg);
        return bytes;
    }

    private void ReadState(ReadOnlySpan<byte> bytes)
    {
        if (!isReadyToGetNetMsgs)
        {
            _early = bytes.ToArray();
            return;
        }
        if (tankController is not { IsTankDeadAndParalized: false } vehicle || trackController is not { } drive) return;
        if (!_received.Deserialize(bytes)) return;
        if (_received.IsPosition && !CanBeAt(_received.Position)) return;
        lastReadMessageTime = Clock.Now;
        var pace = _received is { IsPosition: true, IsRotation: true } ? Note(_received.Position, _received.Rotation) : 0;
        if (vehicle.IsCulled) Node.Place(correctPlayerPos, correctPlayerRot);
        var turret = _received.IsTurretLocalRotation ? _received.TurretLocalRotation : correctPlayerTurretLocalRot;
        var turning = Turned(correctPlayerTurretLocalRot, turret) * pace;
        _turretTurning = Math.Clamp(turning, -QuickestSwing, QuickestSwing);
        correctPlayerTurretLocalRot = turret;
        if (_received.IsGunLocalRotation) correctPlayerGunLocalRot = _received.GunLocalRotation;
        if (_received.IsAccelG) drive.accelG = _received.AccelG;
        if (_received.IsSteerG) drive.steerG = _received.SteerG;
        if (_received.IsCurrentSpeedSquare) vehicle.CurrentSpeedSquare = _received.CurrentSpeedSquare;
        if (_received.IsLeftTrackRpm) leftTrackRpm = _received.LeftTrackRpm;
        if (_received.IsRightTrackRpm) rightTrackRpm = _received.RightTrackRpm;
    }

    /// <summary>Where the vehicle is, and from the state before how it moves on.</summary>
    /// <returns>Such steps a second; 0 when the one before is too old to tell.</returns>
    private float Note(Vector3 place, Quaternion turn)
    {
        // By the time at which they have left: a bad line brings several at once.
        var states = _view!.NewestState - _noted;
        _noted = _view.NewestState;
        var hasJumped = Vector3.DistanceSquared(place, correctPlayerPos) > Jump * Jump;
        var pace = states <= MostStatesApart && !hasJumped ? StatesASecond / states : 0;
        if (hasJumped) Node.Place(place, turn);
        _velocity = (place - correctPlayerPos) * pace;
        _turning = Turned(correctPlayerRot, turn) * pace;
        correctPlayerPos = place;
        correctPlayerRot = turn;
        return pace;
    }

    /// <summary>One frame of a copy.</summary>
    private void FollowOwner()
    {
        if (tankController is not { isMine: false, IsTankDeadAndParalized: false } vehicle) return;
        if (correctPlayerPos == default || vehicle.IsDestroyed && IsDriverAway) return;
        StopBadRollingTracks(vehicle);
        var share = Math.Min(Eagerness * Clock.Delta, 1);
        // Ahead of the last news by its age and by what the smoothing lags behind, or a fast vehicle would be seen metres too late.
        var age = (float)(Clock.Now - lastReadMessageTime);
        var ahead = Math.Min(age, GoesOn) + GameNetwork.GetNetworkPing() / 1000f + 1 / Eagerness;
        var bend = Yaw(_turning * (ahead + 1 / StatesASecond) / 2);
        var goal = correctPlayerPos + Vector3.Transform(_velocity, bend) * ahead;
        var place = Node.Position;
        var isApart = Vector3.DistanceSquared(place, goal) > samePosDeviation * samePosDeviation;
        if (isApart && !vehicle.IsStopCulling) place = Vector3.Lerp(place, goal, share);
        var turn = Towards(Node.Rotation, Yaw(_turning * ahead) * correctPlayerRot, share);
        if (vehicle.rigidbody is { } body) body.CarryTo(place, turn, _velocity.Length() + Correcting);
        else Node.Place(place, turn);
        var turret = Yaw(_turretTurning * ahead) * correctPlayerTurretLocalRot;
        vehicle.SetTurretLocalRotation(Towards(vehicle.GetTurretLocalRotation(), turret, share));
        vehicle.SetGunLocalRotation(Towards(vehicle.GetGunLocalRotation(), correctPlayerGunLocalRot, share));
        if (!vehicle.IsCulled && trackController is { } drive) ShowDrive(drive, share);
    }

    private void ShowDrive(TrackController drive, float share)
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
        var hasToStop = vehicle.IsTankDeadAndParalized || GameManager.Instance is { IsGameOver: true } || isSilent;
        if (hasToStop) leftTrackRpm = rightTrackRpm = 0;
    }

    /// <summary>Radians to the right.</summary>
    private static float Turned(Quaternion from, Quaternion to) =>
        MathUtils.ClampAngleWithin180(Turns.ToAngles(to).Y - Turns.ToAngles(from).Y) * (MathF.PI / 180);

    private static Quaternion Yaw(float radians) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, radians);

    private static Quaternion Towards(Quaternion from, Quaternion to, float share) =>
        MathF.Abs(Quaternion.Dot(from, to)) < _sameTurn ? Turns.BlendFast(from, to, share) : from;
}
