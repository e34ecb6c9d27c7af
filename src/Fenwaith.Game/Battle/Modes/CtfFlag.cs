namespace Fenwaith.Game;

/// <summary>A team's flag and its home position. A vehicle can carry the flag, which then stays on its wreck.</summary>
public sealed class CtfFlag : CtfPortal
{
    private const float MarkerHeight = 7.5f;

    /// <summary>Seconds after which the flag returns to its home position if its carrier is disconnected.</summary>
    private const float ReturnSeconds = 6;

    /// <summary>Seconds to wait for the room's response before asking it again to move the flag.</summary>
    private const float RetrySeconds = 1;

    /// <summary>The message that a player has taken the flag may arrive up to this many seconds before the player's position.</summary>
    private const float PositionDelaySeconds = 1;

    /// <summary>Metres by which a carrier may seem to miss a flag, because a battle looks slightly different on each client.</summary>
    private const float DistanceTolerance = 30;

    private FlagModel? _model;
    private double _lastRequestTime = double.NegativeInfinity;

    /// <summary>The flag's position before it was last taken or returned.</summary>
    private Vector3 _previousPosition;

    /// <summary>Whether this client has seen the carrier near the flag when taking it. Without that, they can't win.</summary>
    private bool _isPickupConfirmed;

    /// <summary>When the carrier was disconnected or went missing. Null while the carrier is present.</summary>
    private double? _carrierMissingSince;

    public required Node Flag { get; init; }

    /// <summary>The vehicle or wreck that has the flag. Null while the flag is in its home position.</summary>
    public VehicleController? Carrier { get => field.OrNull(); private set; }
    public bool IsCarriedByPlayer => Carrier is { IsMine: true, IsDestroyed: false };

    /// <summary>Whether the flag is visible. It would reveal the position of an enemy who hasn't been spotted.</summary>
    private bool IsVisible =>
        Carrier is not { } carrier || carrier.IsMine || carrier.IsDestroyed || carrier.IsSpotted || !carrier.IsEnemy;

    public override Vector3 CurrentPosition => (Trophy ?? Carrier?.Node ?? Node).Position;

    /// <summary>Where the marker is shown. For a player who is returning their own flag, this is the flag's home position.</summary>
    public override Vector3 MarkerPosition =>
        (IsCarriedByPlayer && !IsEnemy ? Node.Position : CurrentPosition) + new Vector3(0, MarkerHeight, 0);

    public override float CaptureProgress => Countdown.Progress;

    /// <summary>Node next to the other team's flag, where this flag is displayed once the other team has captured it.</summary>
    internal Node? Trophy { get; set; }

    /// <summary>Id of the player whose vehicle has the flag, according to the room. 0 if nobody has it.</summary>
    internal int CarrierId { get; private set; }

    internal bool IsAtHome => CarrierId == 0;
    internal double LastMoveTime { get; private set; }

    /// <summary>Runs while a vehicle is taking or delivering the flag.</summary>
    internal FlagCountdown Countdown { get; } = new();

    /// <summary>Whether the carrier has been away for so long that the flag returns. A flag on a wreck stays there.</summary>
    internal bool IsAbandoned => _carrierMissingSince is { } missingStartTime && Clock.Now > missingStartTime + ReturnSeconds;

    public override void OnStarted() => _model = new(Flag);

    public override void OnLateFrame()
    {
        Flag.IsOn = IsVisible;
        if (Trophy == null && Carrier is { } carrier) _model?.PlaceOnVehicle(carrier, GameManager.Instance?.playerCamera);
        else _model?.PlaceAt(Trophy ?? Node);
    }

    public override bool IsOn(VehicleController vehicle) => Carrier == vehicle;
    public override bool CanBeCapturedBy(VehicleController enemy) => Carrier == null && Contains(enemy);

    /// <summary>Moves the flag to a player's vehicle. If the player's id is 0, the flag returns to its home position.</summary>
    internal void MoveTo(int carrierId, List<VehicleController> vehicles)
    {
        _previousPosition = CurrentPosition;
        LastMoveTime = Clock.Now;
        CarrierId = carrierId;
        _lastRequestTime = double.NegativeInfinity;
        FindCarrier(vehicles);
        Countdown.Stop();
        _isPickupConfirmed = Carrier is not { } carrier || IsNearPreviousPosition(carrier);
    }

    private bool IsNearPreviousPosition(VehicleController carrier) =>
        IsNear(carrier, _previousPosition, Radius + DistanceTolerance);

    /// <summary>Finds the carrier's vehicle, which may arrive on this client later than the flag.</summary>
    internal void FindCarrier(List<VehicleController> vehicles) =>
        Carrier = IsAtHome ? null : vehicles.Find(vehicle => vehicle.PlayerId == CarrierId);

    /// <summary>Checks whether the carrier was really near the flag, and is still connected.</summary>
    internal void UpdateCarrier()
    {
        if (!_isPickupConfirmed && Carrier is { } newCarrier && Clock.Now < LastMoveTime + PositionDelaySeconds)
            _isPickupConfirmed = IsNearPreviousPosition(newCarrier);
        var isCarrierMissing = Carrier is null or { IsDestroyed: false, Network.IsDriverAway: true };
        if (IsAtHome || !isCarrierMissing) _carrierMissingSince = null;
        else _carrierMissingSince ??= Clock.Now;
    }

    /// <summary>Whether an enemy has carried the flag to the home position of their own flag, as seen by this client.</summary>
    internal bool HasReachedEnemyHome(CtfFlag enemyFlag)
    {
        if (!_isPickupConfirmed || Carrier is not { } carrier || carrier.Owner.IsTeamA == IsTeamA) return false;
        return IsNear(carrier, enemyFlag.Node.Position, Radius + DistanceTolerance);
    }

    /// <returns>False while the room hasn't had time to respond to the last request.</returns>
    internal bool TryBeginRequest()
    {
        if (Clock.Now < _lastRequestTime + RetrySeconds) return false;
        _lastRequestTime = Clock.Now;
        return true;
    }
}

/// <summary>Counts down while a vehicle is taking or delivering a flag.</summary>
internal sealed class FlagCountdown
{
    private double _startTime;
    private float _durationSeconds;

    /// <summary>The vehicle that is taking or delivering the flag. Null if none is doing so.</summary>
    public VehicleController? Vehicle { get => field.OrNull(); private set; }
    public float Progress => Vehicle == null ? 0 : Math.Clamp((float)((Clock.Now - _startTime) / _durationSeconds), 0, 1);

    /// <summary>Whole seconds left. 0 if there is no countdown.</summary>
    public int SecondsLeft => Vehicle == null ? 0 : (int)(_durationSeconds * (1 - Progress)) + 1;

    /// <summary>Whether the countdown of a vehicle that this client drives has ended.</summary>
    public bool HasLocalVehicleFinished => Progress == 1 && Vehicle is { IsLocal: true };

    /// <summary>Starts the countdown for a vehicle, unless it is already running. Without a vehicle, the countdown stops.</summary>
    /// <returns>Whether the countdown has started.</returns>
    public bool SetVehicle(VehicleController? vehicle, float seconds)
    {
        if (vehicle == Vehicle) return false;
        Vehicle = vehicle;
        _startTime = Clock.Now;
        _durationSeconds = seconds;
        return vehicle != null;
    }

    public void Stop() => Vehicle = null;
}
