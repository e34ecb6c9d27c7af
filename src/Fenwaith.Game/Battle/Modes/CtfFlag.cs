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

    /// <summary>False if this client has seen that the carrier was too far away to take the flag. Such a carrier can't win.</summary>
    private bool _isPickupPlausible;

    /// <summary>When the carrier was disconnected or went missing. Null while the carrier is present.</summary>
    private double? _carrierMissingSince;

    public required Node Flag { get; init; }

    /// <summary>The vehicle or wreck that has the flag. Null while the flag is in its home position.</summary>
    public VehicleController? Carrier { get => field.OrNull(); private set; }
    public bool IsCarriedByPlayer => Carrier is { IsMine: true, IsDestroyed: false };

    /// <summary>The flag is invisible on enemies who haven't been spotted, because it would reveal their position.</summary>
    private bool IsHidden => Carrier is { IsEnemy: true, IsMine: false, IsDestroyed: false, IsSpotted: false };

    public override Vector3 CurrentPosition => (Trophy ?? Carrier?.Node ?? Node).Position;

    /// <summary>Where the marker is shown. For a player who is returning their own flag, this is the flag's home position.</summary>
    public override Vector3 MarkerPosition
    {
        get
        {
            var isPlayerReturningIt = IsCarriedByPlayer && !IsEnemy;
            return (isPlayerReturningIt ? Node.Position : CurrentPosition) + new Vector3(0, MarkerHeight, 0);
        }
    }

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
        Flag.IsOn = !IsHidden;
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
        _isPickupPlausible = Carrier == null || IsNearEnough(Carrier, _previousPosition);
    }

    /// <summary>Whether a vehicle may have reached a flag's position on its own client.</summary>
    private bool IsNearEnough(VehicleController vehicle, Vector3 flagPosition) =>
        IsNear(vehicle, flagPosition, Radius + DistanceTolerance);

    /// <summary>Finds the carrier's vehicle, which may arrive on this client later than the flag.</summary>
    internal void FindCarrier(List<VehicleController> vehicles) =>
        Carrier = IsAtHome ? null : vehicles.Find(vehicle => vehicle.PlayerId == CarrierId);

    /// <summary>Checks whether the carrier was really near the flag, and is still connected.</summary>
    internal void UpdateCarrier()
    {
        var mayBeApproaching = !_isPickupPlausible && Clock.Now < LastMoveTime + PositionDelaySeconds;
        if (mayBeApproaching && Carrier is { } newCarrier) _isPickupPlausible = IsNearEnough(newCarrier, _previousPosition);
        var isCarrierMissing = Carrier is null or { IsDestroyed: false, Network.IsDriverAway: true };
        if (IsAtHome || !isCarrierMissing) _carrierMissingSince = null;
        else _carrierMissingSince ??= Clock.Now;
    }

    /// <summary>Whether an enemy has carried the flag to the home position of their own flag, as seen by this client.</summary>
    internal bool IsDeliveredTo(CtfFlag carriersFlag)
    {
        if (!_isPickupPlausible || Carrier is not { } carrier) return false;
        var isReturningOwnFlag = carrier.Owner.IsTeamA == IsTeamA;
        return !isReturningOwnFlag && IsNearEnough(carrier, carriersFlag.Node.Position);
    }

    /// <returns>False while the room hasn't had time to respond to the last request.</returns>
    internal bool TryBeginRequest()
    {
        if (Clock.Now < _lastRequestTime + RetrySeconds) return false;
        _lastRequestTime = Clock.Now;
        return true;
    }
}
