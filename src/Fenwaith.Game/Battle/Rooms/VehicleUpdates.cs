namespace Fenwaith.Game;

/// <summary>
/// Exchanges the state of a vehicle with its counterparts on the other clients, five times a second. The driver's client sends it, and the
/// others move the vehicle accordingly. Each client can do both, because the vehicle may get a new driver.
/// </summary>
internal sealed class VehicleUpdates
{
    /// <summary>Seconds for which a remote vehicle keeps moving after its last update.</summary>
    private const float MaxExtrapolationSeconds = 0.5f;

    /// <summary>Seconds after its last update at which a remote vehicle's tracks and engine stop.</summary>
    private const float TrackStopSeconds = 2;

    private readonly NetworkSession _network;
    private readonly TrackController _tracks;
    private readonly PositionValidator _positionValidator = new();

    /// <summary>Reused for all updates. Fields that an update leaves out keep their values, even after a long silence.</summary>
    private readonly TankMessage _receivedMessage = new();
    private double _lastUpdateTime = Clock.Now;
    private DriveAnimation _receivedAnimation;

    /// <summary>The latest update that arrived while the map was loading. There may not be another one.</summary>
    private byte[]? _earlyUpdate;

    public VehicleUpdates(NetworkSession network, NetView view, VehicleController vehicle, TrackController tracks)
    {
        _network = network;
        _tracks = tracks;
        View = view;
        Vehicle = vehicle;
        view.WriteState = new VehicleStateSender(vehicle, tracks, Motion).Write;
        view.ReadState = bytes => _earlyUpdate = bytes.ToArray();
    }

    public NetView View { get; }
    public VehicleController Vehicle { get; }
    public RemoteVehicleMotion Motion { get; } = new();

    /// <summary>Begins to apply updates, because the vehicle has joined the battle.</summary>
    public void Start(bool usesEarlyUpdate)
    {
        View.ReadState = Read;
        if (usesEarlyUpdate && _earlyUpdate != null) Read(_earlyUpdate);
    }

    public void Stop()
    {
        View.WriteState = null;
        View.ReadState = null;
    }

    public bool HasBeenSilentFor(float seconds) => Clock.Now > _lastUpdateTime + seconds;

    /// <summary>Velocity of the vehicle in metres per second. Zero for wrecks, and for vehicles without a recent update.</summary>
    public Vector3 GetVelocity(bool isDrivenHere)
    {
        var isKnown = isDrivenHere || Clock.Now < _lastUpdateTime + MaxExtrapolationSeconds;
        return isKnown && !Vehicle.IsDestroyed ? Motion.Velocity : default;
    }

    /// <inheritdoc cref="PositionValidator.TryExpectTeleport"/>
    public bool TryExpectTeleport(Vector3 landingPosition, Vector3 padPosition) =>
        _positionValidator.TryExpectTeleport(landingPosition, padPosition, vehiclePosition: Motion.LastPosition);

    private void Read(ReadOnlySpan<byte> bytes)
    {
        var message = _receivedMessage;
        if (Vehicle.Wreck.IsAtRest || !message.Deserialize(bytes)) return;
        if (!_positionValidator.TryAcceptReport(message.Position, previousPosition: Motion.LastPosition)) return;

        _lastUpdateTime = Clock.Now;
        var hasTeleported = Motion.ReceiveUpdate(
            message, View.NewestStateNumber, previousKmh: Vehicle.CurrentSpeed, previousSteering: _tracks.Input.Steering);

        _receivedAnimation = new(message.LeftTrackRpm, message.RightTrackRpm);
        _tracks.Input = new(message.Throttle, message.Steering);
        Vehicle.CurrentSpeedSquare = message.SquaredSpeed;
        if (hasTeleported || Vehicle.IsCulled) Vehicle.Node.Place(message.Position, message.Rotation);
    }

    /// <summary>Moves a remote vehicle and its tracks by one frame. Does nothing for the player's own vehicle.</summary>
    public void MoveVehicle(bool isBattleOver)
    {
        if (Vehicle.IsMine || Vehicle.Wreck.IsAtRest) return;
        var hasPosition = Motion.LastPosition != default; // no vehicle is ever at the very corner of the map
        var isAbandonedWreck = Vehicle.IsDestroyed && View.Owner == null; // the room's master client simulates it
        if (!hasPosition || isAbandonedWreck) return;

        StopTracksIfSilent(isBattleOver);
        var secondsSinceUpdate = Math.Min((float)(Clock.Now - _lastUpdateTime), MaxExtrapolationSeconds);
        Motion.MoveVehicle(Vehicle, secondsSinceUpdate, _network.DelaySeconds);
        if (!Vehicle.IsCulled) _tracks.AnimateRemoteVehicle(_receivedAnimation);
    }

    private void StopTracksIfSilent(bool isBattleOver)
    {
        var isSilent = HasBeenSilentFor(TrackStopSeconds);
        if (isSilent || isBattleOver) _receivedAnimation = default;
        if (!isSilent) return;
        // Otherwise the engine would keep sounding as if at full speed, even after the player has left.
        Vehicle.CurrentSpeedSquare = 0;
        _tracks.Input = default;
    }
}
