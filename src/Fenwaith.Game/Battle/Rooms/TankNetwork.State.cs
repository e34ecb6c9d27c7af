namespace Fenwaith.Game;

// Regular state updates. A vehicle's owner sends them, and all other clients move the vehicle accordingly.
public sealed partial class TankNetwork
{
    /// <summary>One in this many messages contains all fields, in case the message with the last change was lost.</summary>
    private const int FullMessageInterval = 10;

    /// <summary>Seconds for which a remote vehicle keeps moving after its last update.</summary>
    private const float MaxExtrapolationSeconds = 0.5f;

    /// <summary>Seconds after its last update at which a remote vehicle's tracks and engine stop.</summary>
    private const float TrackStopSeconds = 2;

    /// <summary>
    /// Minimum delay of an update in addition to the ping, in seconds. On average, an update is processed half a frame after it arrives.
    /// </summary>
    private const float MinDelaySeconds = 0.015f;

    /// <summary>Smoothing rate: a remote vehicle's tracks lag behind their reported speed by one second divided by this.</summary>
    private const float TrackSmoothingRate = 25;

    private readonly RemoteVehicleMotion _motion = new();
    private readonly PositionValidator _positionValidator = new();
    private readonly TankMessage _receivedMessage = new();
    private readonly byte[] _sendBuffer = new byte[TankMessage.MaxMessageBytes];
    private TankMessage _nextMessage = new(), lastTankMsg = new();
    private int _sentMessageCount;

    /// <summary>
    /// The latest update that arrived while the map was loading. If the player has left since then, there won't be another one.
    /// </summary>
    private byte[]? _earlyUpdate;

    private double lastReadMessageTime;

    /// <summary>Speeds of the tracks in the last update, in revolutions per minute.</summary>
    private float leftTrackRpm, rightTrackRpm;

    /// <summary>
    /// Estimated seconds until an event on another client arrives on this one, assuming that both clients have the same ping.
    /// </summary>
    private static float NetworkDelaySeconds => GameNetwork.GetNetworkPing() / 1000f + MathF.Max(MinDelaySeconds, Clock.Delta / 2);

    /// <summary>Velocity of the vehicle in metres per second. Zero for wrecks, and for vehicles without a recent update.</summary>
    private Vector3 CurrentVelocity
    {
        get
        {
            var hasRecentUpdate = _isLocal || Clock.Now < lastReadMessageTime + MaxExtrapolationSeconds;
            return hasRecentUpdate && tankController is { IsDestroyed: false } ? _motion.Velocity : default;
        }
    }

    private ReadOnlySpan<byte> WriteState()
    {
        if (tankController is not { IsTankDeadAndParalized: false } vehicle || trackController is not { } tracks) return default;
        if (Node.Position == default) return default;
        _motion.RecordLocalMotion(Node.Position, Node.Rotation);
        var message = _nextMessage;
        message.Position = Node.Position;
        message.Rotation = Node.Rotation;
        message.TurretLocalRotation = vehicle.GetTurretLocalRotation();
        message.GunLocalRotation = vehicle.GetGunLocalRotation();
        message.AccelG = tracks.accelG;
        message.SteerG = tracks.steerG;
        message.CurrentSpeedSquare = vehicle.CurrentSpeedSquare;
        message.IsDestroyed = vehicle.IsDestroyed;
        var hasRpm = tracks is PlayerTracksController or DriveParameters or WalkParameters;
        message.LeftTrackRpm = hasRpm ? tracks.leftTrackRpm : 0;
        message.RightTrackRpm = hasRpm ? tracks.rightTrackRpm : 0;
        var bytes = message.Serialize(lastTankMsg, _sendBuffer, includesAllFields: _sentMessageCount++ % FullMessageInterval == 0);
        (lastTankMsg, _nextMessage) = (message, lastTankMsg);
        return bytes;
    }

    private void ReadState(ReadOnlySpan<byte> bytes)
    {
        if (!isReadyToGetNetMsgs)
        {
            _earlyUpdate = bytes.ToArray();
            return;
        }
        if (tankController is not { IsTankDeadAndParalized: false } vehicle || trackController is not { } tracks) return;
        if (!_receivedMessage.Deserialize(bytes)) return;
        if (!_positionValidator.IsPlausible(_receivedMessage.Position, previousPosition: _motion.LastPosition)) return;
        lastReadMessageTime = Clock.Now;
        var hasTeleported = _motion.ReceiveUpdate(
            _receivedMessage, _view!.NewestStateNumber, speed: vehicle.CurrentSpeed, steer: tracks.steerG);
        // Fields that are missing from a message keep their previous values, even after a long silence.
        (leftTrackRpm, rightTrackRpm) = (_receivedMessage.LeftTrackRpm, _receivedMessage.RightTrackRpm);
        (tracks.accelG, tracks.steerG) = (_receivedMessage.AccelG, _receivedMessage.SteerG);
        vehicle.CurrentSpeedSquare = _receivedMessage.CurrentSpeedSquare;
        if (hasTeleported || vehicle.IsCulled) Node.Place(_receivedMessage.Position, _receivedMessage.Rotation);
    }

    /// <summary>Moves a remote vehicle by one frame.</summary>
    private void MoveRemoteVehicle()
    {
        if (tankController is not { isMine: false, IsTankDeadAndParalized: false } vehicle) return;
        if (_motion.LastPosition == default || vehicle.IsDestroyed && IsDriverAway) return;
        StopBadRollingTracks(vehicle);
        var secondsSinceUpdate = Math.Min((float)(Clock.Now - lastReadMessageTime), MaxExtrapolationSeconds);
        _motion.MoveVehicle(vehicle, secondsSinceUpdate, delaySeconds: NetworkDelaySeconds);
        if (!vehicle.IsCulled && trackController is { } tracks) UpdateTracks(tracks);
    }

    private void UpdateTracks(TrackController tracks)
    {
        switch (tracks)
        {
            case PlayerTracksController or DriveParameters:
                var fraction = Math.Min(TrackSmoothingRate * Clock.Delta, 1);
                tracks.leftTrackRpm = float.Lerp(tracks.leftTrackRpm, leftTrackRpm, fraction);
                tracks.rightTrackRpm = float.Lerp(tracks.rightTrackRpm, rightTrackRpm, fraction);
                tracks.UpdateWheelsVisualOnly(Clock.Delta, tracks.leftTrackRpm, tracks.rightTrackRpm);
                break;
            case WalkParameters walkDrive:
                walkDrive.leftTrackRpm = leftTrackRpm;
                walkDrive.rightTrackRpm = rightTrackRpm;
                walkDrive.UpdateWheelsVisualOnlyNet(leftTrackRpm, (int)rightTrackRpm);
                break;
            default:
                tracks.UpdateWheels(tracks.accelG, tracks.steerG);
                break;
        }
    }

    private void StopBadRollingTracks(VehicleController vehicle)
    {
        var hasNoRecentUpdate = Clock.Now > lastReadMessageTime + TrackStopSeconds;
        if (hasNoRecentUpdate || GameManager.Instance is { IsGameOver: true }) leftTrackRpm = rightTrackRpm = 0;
        if (!hasNoRecentUpdate) return;
        // Otherwise the engine would keep sounding as if at full speed, even after the player has left.
        vehicle.CurrentSpeedSquare = 0;
        if (trackController is { } tracks) tracks.accelG = tracks.steerG = 0;
    }
}
