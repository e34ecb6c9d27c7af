namespace Fenwaith.Game;

/// <summary>
/// Decides who takes, returns and delivers the flags. A vehicle takes the enemy flag from its home position or from a wreck, and delivers
/// it to the home position of its own flag.
/// </summary>
internal sealed class FlagRules(ImmutableArray<CtfFlag> flags, RoomObjectives room)
{
    private const float timeDelayCaptured = 4, timeDelayDelivered = 4;

    /// <summary>Distance in metres from which a vehicle can take a flag from a wreck.</summary>
    private const float PickUpRadius = 7;

    /// <summary>The message that a player has taken the flag may arrive up to this many seconds before the player's position.</summary>
    private const float PositionDelaySeconds = 1;

    /// <summary>
    /// How far a carrier may seem to be from the place where the flag is taken or delivered, in metres. A battle looks slightly different
    /// on each client.
    /// </summary>
    private const float DistanceTolerance = 30;

    /// <summary>Metres between the winners' own flag and the captured flag next to it.</summary>
    private const float TrophyOffset = 1.2f;

    private bool _isPlayerWaitingForFlag;

    /// <summary>Raised when an enemy has begun to take a flag from its home position.</summary>
    public event Action<CtfFlag>? TheftStarted;

    /// <summary>Raised when a vehicle has taken or returned a flag. The second argument says whether the flag was at home.</summary>
    public event Action<CtfFlag, bool>? Moved;

    /// <summary>Raised when the player can't deliver the enemy flag, because their own flag isn't at home.</summary>
    public event Action? DeliveryBlocked;

    public void Update(List<VehicleController> vehicles)
    {
        foreach (var flag in flags) Update(flag, vehicles);
    }

    private void Update(CtfFlag flag, List<VehicleController> vehicles)
    {
        if (flag is { IsPickupConfirmed: false, Carrier: { } newCarrier } && Clock.Now < flag.LastMoveTime + PositionDelaySeconds)
            flag.IsPickupConfirmed = WasNear(flag, newCarrier);
        flag.UpdateCarrierPresence();
        if (flag.IsAbandoned)
        {
            if (RoomObjectives.IsMaster) RequestMove(flag, carrierId: 0);
            return;
        }
        switch (flag.Carrier)
        {
            case null:
                UpdateTheft(flag, vehicles);
                break;
            case { IsDestroyed: true } wreck:
                flag.Countdown.Stop();
                if (FindVehicleAtWreck(wreck, vehicles) is { } vehicleAtWreck) RequestMove(flag, vehicleAtWreck.PlayerId);
                break;
            case var carrier when carrier.isTeamA == flag.IsTeamA:
                if (carrier.IsLocal && flag.Contains(carrier)) RequestMove(flag, carrierId: 0, returnerId: carrier.PlayerId);
                break;
            case var carrier:
                UpdateDelivery(flag, carrier);
                break;
        }
    }

    /// <summary>Counts down while an enemy is taking the flag from its home position.</summary>
    private void UpdateTheft(CtfFlag flag, List<VehicleController> vehicles)
    {
        var hasStarted = flag.Countdown.Start(FindThief(flag, vehicles), timeDelayCaptured);
        if (hasStarted) TheftStarted?.Invoke(flag);
        if (flag.Countdown is { HasLocalVehicleFinished: true, Vehicle: { } thief }) RequestMove(flag, thief.PlayerId);
    }

    /// <summary>Counts down to victory once the carrier is home. A team can only win while its own flag is in its home position.</summary>
    private void UpdateDelivery(CtfFlag flag, VehicleController carrier)
    {
        var ownFlag = GetOther(flag);
        var isAtHome = ownFlag.Contains(carrier);
        flag.Countdown.Start(isAtHome && ownFlag.Carrier == null ? carrier : null, timeDelayDelivered);
        if (flag.Countdown.HasLocalVehicleFinished && flag.TryBeginRequest()) room.Win(carrier.isTeamA, carrier.PlayerId);
        if (!carrier.isMine) return;
        var isWaitingForFlag = isAtHome && ownFlag.Carrier != null;
        if (isWaitingForFlag && !_isPlayerWaitingForFlag) DeliveryBlocked?.Invoke();
        _isPlayerWaitingForFlag = isWaitingForFlag;
    }

    private CtfFlag GetOther(CtfFlag flag) => flag == flags[0] ? flags[1] : flags[0];

    /// <summary>
    /// Finds the enemy vehicle that is taking the flag. Checks this client's own vehicles first, because a teammate whose game has frozen
    /// could otherwise block them.
    /// </summary>
    private static VehicleController? FindThief(CtfFlag flag, List<VehicleController> vehicles) =>
        FindThief(flag, vehicles, isLocal: true) ?? FindThief(flag, vehicles, isLocal: false);

    /// <summary>
    /// Finds the vehicle that is taking the flag, preferring the one that started first. Ignores vehicles whose driver is disconnected.
    /// </summary>
    private static VehicleController? FindThief(CtfFlag flag, List<VehicleController> vehicles, bool isLocal)
    {
        if (flag.Countdown.Vehicle is { } currentThief && IsTakingFlag(currentThief)) return currentThief;
        foreach (var vehicle in vehicles)
            if (IsTakingFlag(vehicle)) return vehicle;
        return null;

        bool IsTakingFlag(VehicleController vehicle) => vehicle is { IsDestroyed: false, tankNetwork: not { IsDriverAway: true } }
            && vehicle.IsLocal == isLocal && vehicle.isTeamA != flag.IsTeamA && flag.Contains(vehicle);
    }

    private static VehicleController? FindVehicleAtWreck(VehicleController wreck, List<VehicleController> vehicles)
    {
        foreach (var vehicle in vehicles)
            if (vehicle is { IsLocal: true, IsDestroyed: false } && CtfPortal.IsNear(vehicle, wreck.Node.Position, PickUpRadius))
                return vehicle;
        return null;
    }

    private void RequestMove(CtfFlag flag, int carrierId, int returnerId = 0)
    {
        if (flag.TryBeginRequest()) room.MoveFlag(flag.IsTeamA, carrierId, returnerId);
    }

    /// <summary>Gives the flag to a vehicle or back to its home position, as the room has decided.</summary>
    /// <param name="vehicles">The vehicles that have already arrived on this client.</param>
    public void Move(CtfFlag flag, int carrierId, List<VehicleController> vehicles)
    {
        var wasAtHome = flag.CarrierId == 0;
        flag.MoveTo(carrierId, vehicles);
        flag.IsPickupConfirmed = flag.Carrier is not { } newCarrier || WasNear(flag, newCarrier);
        Moved?.Invoke(flag, wasAtHome);
    }

    private static bool WasNear(CtfFlag flag, VehicleController carrier) =>
        CtfPortal.IsNear(carrier, flag.PreviousPosition, flag.Radius + DistanceTolerance);

    /// <summary>Whether the team may have delivered the other team's flag, as seen by this client.</summary>
    public bool CanHaveWon(bool isTeamA)
    {
        foreach (var flag in flags)
            if (flag.IsTeamA != isTeamA) return HasReachedEnemyHome(flag);
        return false;
    }

    /// <summary>Whether an enemy has carried the flag to the home position of their own flag.</summary>
    private bool HasReachedEnemyHome(CtfFlag flag)
    {
        if (flag is not { IsPickupConfirmed: true, Carrier: { } carrier } || carrier.isTeamA == flag.IsTeamA) return false;
        return CtfPortal.IsNear(carrier, GetOther(flag).Node.Position, flag.Radius + DistanceTolerance);
    }

    /// <summary>Displays the captured flag next to the winners' own one.</summary>
    public void DisplayTrophy(bool hasTeamAWon)
    {
        foreach (var flag in flags)
        {
            if (flag.IsTeamA == hasTeamAWon) continue;
            flag.Trophy = new("Trophy", position: new(-TrophyOffset, 0, 0), rotation: new(0, 180, 0));
            GetOther(flag).Node.Add(flag.Trophy);
        }
    }
}
