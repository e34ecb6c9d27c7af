using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Moves a vehicle that another client drives, according to the updates that its <see cref="VehicleStateSender"/> sends.
/// </summary>
/// <param name="motion">Shared with this client's own sender, because the vehicle may get a new driver.</param>
internal sealed class VehicleUpdates(NetView view, VehicleController vehicle, TrackController tracks, RemoteVehicleMotion motion)
{
    /// <summary>Seconds for which a remote vehicle keeps moving after its last update.</summary>
    private const float MaxExtrapolationSeconds = 0.5f;

    /// <summary>Seconds after its last update at which a remote vehicle's tracks and engine stop.</summary>
    private const float TrackStopSeconds = 2;

    /// <summary>
    /// Minimum delay of an update in addition to the ping, in seconds. On average, an update is processed half a frame after it arrives.
    /// </summary>
    private const float MinDelaySeconds = 0.015f;

    private readonly PositionValidator _positionValidator = new();
    private readonly TankMessage _receivedMessage = new();
    private double lastReadMessageTime = Clock.Now;
    private DriveAnimation _receivedAnimation;

    /// <summary>
    /// Estimated seconds until an event on another client arrives on this one, assuming that both clients have the same ping.
    /// </summary>
    public static float DelaySeconds => GameNetwork.GetNetworkPing() / 1000f + MathF.Max(MinDelaySeconds, Clock.Delta / 2);

    /// <summary>Whether no update has arrived from another client for this many seconds.</summary>
    public bool HasBeenSilentFor(float seconds) => Clock.Now > lastReadMessageTime + seconds;

    /// <summary>Velocity of the vehicle in metres per second. Zero for wrecks, and for vehicles without a recent update.</summary>
    public Vector3 GetVelocity(bool isLocal)
    {
        var hasRecentUpdate = isLocal || Clock.Now < lastReadMessageTime + MaxExtrapolationSeconds;
        return hasRecentUpdate && !vehicle.IsDestroyed ? motion.Velocity : default;
    }

    /// <summary>Called when the vehicle has been placed on the map.</summary>
    public void SetPose(Vector3 position, Quaternion rotation) => motion.SetPose(position, rotation);

    /// <summary>Called when the vehicle gets a new driver. Its velocity is unknown until that driver sends an update.</summary>
    public void ResetVelocity() => motion.ResetVelocity();

    public bool AllowTeleport(Vector3 landingPosition, Vector3 padPosition) =>
        _positionValidator.AllowTeleport(landingPosition, padPosition, previousPosition: motion.LastPosition);

    public void Read(ReadOnlySpan<byte> bytes)
    {
        if (vehicle.Wreck.IsAtRest || !_receivedMessage.Deserialize(bytes)) return;
        if (!_positionValidator.AcceptReport(_receivedMessage.Position, previousPosition: motion.LastPosition)) return;
        lastReadMessageTime = Clock.Now;
        var hasTeleported = motion.ReceiveUpdate(
            _receivedMessage, view.NewestStateNumber, speed: vehicle.CurrentSpeed, steer: tracks.Input.Steering);
        // Fields that are missing from a message keep their previous values, even after a long silence.
        _receivedAnimation = new(_receivedMessage.LeftTrackRpm, _receivedMessage.RightTrackRpm);
        tracks.Input = new(_receivedMessage.AccelG, _receivedMessage.SteerG);
        vehicle.CurrentSpeedSquare = _receivedMessage.CurrentSpeedSquare;
        if (hasTeleported || vehicle.IsCulled) vehicle.Node.Place(_receivedMessage.Position, _receivedMessage.Rotation);
    }

    /// <summary>Moves a remote vehicle by one frame.</summary>
    public void MoveVehicle()
    {
        if (vehicle.isMine || vehicle.Wreck.IsAtRest) return;
        if (motion.LastPosition == default || vehicle.IsDestroyed && view.Owner == null) return;
        StopBadRollingTracks();
        var secondsSinceUpdate = Math.Min((float)(Clock.Now - lastReadMessageTime), MaxExtrapolationSeconds);
        motion.MoveVehicle(vehicle, secondsSinceUpdate, delaySeconds: DelaySeconds);
        if (!vehicle.IsCulled) tracks.AnimateRemoteVehicle(_receivedAnimation);
    }

    /// <summary>Stops the tracks and the engine if no update has arrived for a while.</summary>
    private void StopBadRollingTracks()
    {
        var hasNoRecentUpdate = HasBeenSilentFor(TrackStopSeconds);
        if (hasNoRecentUpdate || GameManager.Instance is { IsGameOver: true }) _receivedAnimation = default;
        if (!hasNoRecentUpdate) return;
        // Otherwise the engine would keep sounding as if at full speed, even after the player has left.
        vehicle.CurrentSpeedSquare = 0;
        tracks.Input = default;
    }
}
