namespace Fenwaith.Game;

/// <summary>A team's flag and its home position. A vehicle can carry the flag, which then stays on its wreck.</summary>
public sealed class CtfFlag : CtfPortal
{
    private const float MarkerHeight = 7.5f;

    /// <summary>Seconds after which the flag returns to its home position if its carrier is disconnected.</summary>
    private const float ReturnSeconds = 6;

    /// <summary>Metres between the winners' own flag and the captured flag next to it.</summary>
    private const float TrophyOffset = 1.2f;

    private FlagModel? _model;
    private Node? _trophyNode;

    /// <summary>When the carrier was disconnected or went missing. Null while the carrier is present.</summary>
    private double? _carrierMissingSince;

    /// <summary>The visible flag, with its pole.</summary>
    public required Node Flag { get; init; }

    /// <summary>The vehicle or wreck that has the flag. Null if the flag is at home, or the vehicle is missing here.</summary>
    public VehicleController? Carrier { get => field.OrNull(); private set; }
    public bool IsCarriedByPlayer => Carrier is { IsMine: true, IsDestroyed: false };

    /// <summary>The flag is invisible on enemies who haven't been spotted, because it would reveal their position.</summary>
    private bool IsHidden => Carrier is { IsEnemy: true, IsMine: false, IsDestroyed: false, IsSpotted: false };

    public override Vector3 CurrentPosition => (_trophyNode ?? Carrier?.Node ?? Node).Position;

    /// <summary>Where the marker is shown. For a player who is returning their own flag, this is the flag's home position.</summary>
    public override Vector3 MarkerPosition
    {
        get
        {
            var isPlayerReturningIt = IsCarriedByPlayer && !IsEnemy;
            var markedPosition = isPlayerReturningIt ? Node.Position : CurrentPosition;
            return markedPosition + new Vector3(0, MarkerHeight, 0);
        }
    }

    public override float CaptureProgress => Countdown.Progress;

    /// <summary>Id of the player whose vehicle has the flag, according to the room. 0 if the flag is at home.</summary>
    internal int CarrierId { get; private set; }

    internal bool IsAtHome => CarrierId == 0;

    /// <summary>Whether the flag was at home before its last move.</summary>
    internal bool WasAtHome { get; private set; }

    internal double LastMoveTime { get; private set; }

    /// <summary>Runs while a vehicle is taking or delivering the flag.</summary>
    internal FlagCountdown Countdown { get; } = new();

    /// <summary>Runs after a request to the room to move the flag.</summary>
    internal ResponseWait RequestWait { get; } = new();

    /// <summary>Whether the carrier has been away for so long that the flag returns. A flag on a wreck stays there.</summary>
    internal bool IsAbandoned =>
        _carrierMissingSince is { } missingStartTime && Clock.Now > missingStartTime + ReturnSeconds;

    private FlagPickup Pickup => field ??= new(Radius);

    public override void OnStarted() => _model = new(Flag);

    public override void OnLateFrame()
    {
        Flag.IsOn = !IsHidden;
        if (_trophyNode == null && Carrier is { } carrier)
            _model?.PlaceOnVehicle(carrier, GameManager.Instance?.View.Camera);
        else _model?.PlaceAt(_trophyNode ?? Node);
    }

    public override bool IsCarriedBy(VehicleController vehicle) => Carrier == vehicle;
    public override bool CanBeCapturedBy(VehicleController enemy) => Carrier == null && Contains(enemy);

    /// <summary>Moves the flag to a player's vehicle. If the player's id is 0, the flag returns to its home position.</summary>
    internal void MoveTo(int carrierId, List<VehicleController> vehicles)
    {
        var previousPosition = CurrentPosition;
        WasAtHome = IsAtHome;
        LastMoveTime = Clock.Now;
        CarrierId = carrierId;
        RequestWait.End();
        FindCarrier(vehicles);
        Countdown.Stop();
        Pickup.Begin(Carrier, previousPosition);
    }

    /// <summary>Finds the carrier's vehicle, which may arrive on this client later than the flag.</summary>
    internal void FindCarrier(List<VehicleController> vehicles) =>
        Carrier = IsAtHome ? null : vehicles.Find(vehicle => vehicle.PlayerId == CarrierId);

    /// <summary>Checks whether the carrier was really near the flag, and is still connected.</summary>
    internal void UpdateCarrier()
    {
        Pickup.Update(Carrier);
        var isCarrierMissing = Carrier is null or { IsDestroyed: false, Network.IsDriverAway: true };
        if (IsAtHome || !isCarrierMissing) _carrierMissingSince = null;
        else _carrierMissingSince ??= Clock.Now;
    }

    /// <summary>Whether an enemy has carried this flag home, to the position of their own flag, as seen by this client.</summary>
    internal bool IsDeliveredTo(CtfFlag enemysOwnFlag)
    {
        if (!Pickup.IsPlausible || Carrier is not { } carrier) return false;
        var isEnemy = carrier.Owner.IsTeamA != IsTeamA;
        return isEnemy && Pickup.IsNearEnough(carrier, enemysOwnFlag.Node.Position);
    }

    internal void DisplayNextTo(CtfFlag winnersFlag)
    {
        _trophyNode = new("Trophy", position: new(-TrophyOffset, 0, 0), rotation: new(0, 180, 0));
        winnersFlag.Node.Add(_trophyNode);
    }
}
