namespace Fenwaith.Game;

/// <summary>
/// Decides who takes, returns and delivers the flags. A vehicle takes the enemy flag from its home position or from a wreck, and delivers
/// it to the home position of its own flag. Each client only acts for the vehicles that it drives: the player's own one, and bots. It asks
/// the room to move a flag, and <see cref="Move"/> follows once the room has done so.
/// </summary>
internal sealed class FlagRules(ImmutableArray<CtfFlag> flags, RoomObjectives room)
{
    private const float SecondsToTake = 4, SecondsToDeliver = 4;
    private const float PickUpRadius = 7;

    /// <summary>Whether the player is home with the enemy flag, and can't deliver it yet.</summary>
    private bool _isPlayerWaitingForFlag;

    /// <summary>Raised when an enemy has begun to take a flag from its home position.</summary>
    public event Action<CtfFlag>? TheftStarted;
    public event Action<CtfFlag>? Moved;

    /// <summary>Raised when the player can't deliver the enemy flag, because their own flag isn't at home.</summary>
    public event Action? DeliveryBlocked;

    public void Update(List<VehicleController> vehicles)
    {
        foreach (var flag in flags) Update(flag, vehicles);
    }

    private void Update(CtfFlag flag, List<VehicleController> vehicles)
    {
        flag.UpdateCarrier();
        if (flag.IsAbandoned)
        {
            if (room.IsMaster) RequestReturn(flag, returnerId: null);
            return;
        }

        if (flag.Carrier is not { } carrier)
        {
            UpdateTheft(flag, vehicles);
            return;
        }

        var isCarriedByEnemy = carrier.Owner.IsTeamA != flag.IsTeamA;
        if (carrier.IsDestroyed) UpdatePickUp(flag, wreck: carrier, vehicles);
        else if (isCarriedByEnemy) UpdateDelivery(flag, carrier);
        else UpdateReturn(flag, carrier);
    }

    /// <summary>Counts down while an enemy is taking the flag from its home position.</summary>
    private void UpdateTheft(CtfFlag flag, List<VehicleController> vehicles)
    {
        var hasStarted = flag.Countdown.SetVehicle(FlagThief.Find(flag, vehicles), SecondsToTake);
        if (hasStarted) TheftStarted?.Invoke(flag);
        if (flag.Countdown is { HasLocalVehicleFinished: true, Vehicle: { } thief }) RequestFlag(flag, thief);
    }

    /// <summary>Gives the flag on a wreck to the first vehicle of either team that comes near it.</summary>
    private void UpdatePickUp(CtfFlag flag, VehicleController wreck, List<VehicleController> vehicles)
    {
        flag.Countdown.Stop();
        foreach (var vehicle in vehicles)
        {
            if (vehicle is not { IsLocal: true, IsDestroyed: false }) continue;
            if (!CtfPortal.IsNear(vehicle, wreck.Node.Position, PickUpRadius)) continue;
            RequestFlag(flag, vehicle);
            return;
        }
    }

    /// <summary>Counts down to victory once the carrier is home. A team can only win while its own flag is in its home position.</summary>
    private void UpdateDelivery(CtfFlag enemyFlag, VehicleController carrier)
    {
        var ownFlag = GetOther(enemyFlag);
        var isCarrierHome = ownFlag.Contains(carrier);
        var isOwnFlagHome = ownFlag.Carrier == null;
        var countdown = enemyFlag.Countdown;
        countdown.SetVehicle(isCarrierHome && isOwnFlagHome ? carrier : null, SecondsToDeliver);
        if (countdown.HasLocalVehicleFinished && enemyFlag.RequestWait.TryBegin())
            room.Win(carrier.Owner.IsTeamA, carrier.PlayerId);

        if (!carrier.IsMine) return;
        var isWaitingForFlag = isCarrierHome && !isOwnFlagHome;
        if (isWaitingForFlag && !_isPlayerWaitingForFlag) DeliveryBlocked?.Invoke();
        _isPlayerWaitingForFlag = isWaitingForFlag;
    }

    /// <summary>Returns the flag to its home position once a vehicle of its own team has brought it there.</summary>
    private void UpdateReturn(CtfFlag flag, VehicleController carrier)
    {
        if (carrier.IsLocal && flag.Contains(carrier)) RequestReturn(flag, carrier.PlayerId);
    }

    private CtfFlag GetOther(CtfFlag flag) => flag == flags[0] ? flags[1] : flags[0];

    private void RequestFlag(CtfFlag flag, VehicleController newCarrier)
    {
        if (flag.RequestWait.TryBegin()) room.GiveFlag(flag.IsTeamA, newCarrier.PlayerId);
    }

    private void RequestReturn(CtfFlag flag, int? returnerId)
    {
        if (flag.RequestWait.TryBegin()) room.ReturnFlag(flag.IsTeamA, returnerId);
    }

    /// <summary>Gives the flag to a vehicle or back to its home position, as the room has decided.</summary>
    /// <param name="carrierId">Id of the vehicle's player. 0 for the home position.</param>
    public void Move(CtfFlag flag, int carrierId, List<VehicleController> vehicles)
    {
        flag.MoveTo(carrierId, vehicles);
        Moved?.Invoke(flag);
    }

    /// <summary>Whether the team may have delivered the other team's flag, as seen by this client.</summary>
    public bool CanHaveWon(bool isTeamA)
    {
        foreach (var flag in flags)
            if (flag.IsTeamA != isTeamA) return flag.IsDeliveredTo(GetOther(flag));
        return false;
    }

    public void DisplayTrophy(bool hasTeamAWon)
    {
        foreach (var flag in flags)
            if (flag.IsTeamA != hasTeamAWon) flag.DisplayNextTo(GetOther(flag));
    }
}
