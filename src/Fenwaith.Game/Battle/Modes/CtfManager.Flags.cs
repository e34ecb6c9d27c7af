namespace Fenwaith.Game;

// Flags: a vehicle takes the enemy flag from its home position or from a wreck, and delivers it to the home position of its own flag.
public sealed partial class CtfManager
{
    private const float timeDelayCaptured = 4, timeDelayDelivered = 4, RetrySeconds = 1;

    /// <summary>Distance in metres from which a vehicle can take a flag from a wreck.</summary>
    private const float PickUpRadius = 7;

    /// <summary>Seconds after which a flag returns to its home position if its carrier is disconnected.</summary>
    private const float FlagReturnSeconds = 6;

    /// <summary>The message that a player has taken the flag may arrive up to this many seconds before the player's position.</summary>
    private const float PositionDelaySeconds = 1;

    private bool _isWaitingForFlag;

    private void UpdateFlag(CtfFlag flag, GameManager battle)
    {
        if (flag is { IsPickupConfirmed: false, Carrier: { } newCarrier } && Clock.Now < flag.LastMoveTime + PositionDelaySeconds)
            flag.IsPickupConfirmed = WasNearFlag(flag, newCarrier);
        if (IsCarrierMissing(flag))
        {
            if (GameNetwork.IsOfflineGame || GameNetwork.IsMaster) RequestFlagMove(flag, carrierId: 0);
            return;
        }
        switch (flag.Carrier)
        {
            case null:
                var hasStarted = flag.StartCountdown(FindThief(flag, battle), timeDelayCaptured);
                if (hasStarted && !flag.IsEnemy) AudioController.Instance?.PlayOurBaseStolenStart();
                if (flag is { CaptureProgress: 1, CountdownVehicle: { IsLocal: true } thief }) RequestFlagMove(flag, thief.PlayerId);
                break;
            case { IsDestroyed: true } wreck:
                flag.StartCountdown(null, 0);
                if (FindVehicleAtWreck(wreck, battle) is { } vehicleAtWreck) RequestFlagMove(flag, vehicleAtWreck.PlayerId);
                break;
            case var carrier when carrier.isTeamA == flag.IsTeamA:
                if (carrier.IsLocal && flag.Contains(carrier)) RequestFlagMove(flag, carrierId: 0, returnerId: carrier.PlayerId);
                break;
            case var carrier:
                UpdateDelivery(flag, carrier);
                break;
        }
    }

    /// <summary>Counts down to victory once the carrier is home. A team can only win while its own flag is in its home position.</summary>
    private void UpdateDelivery(CtfFlag flag, VehicleController carrier)
    {
        var ownFlag = GetOtherFlag(flag);
        var isAtHome = ownFlag.Contains(carrier);
        flag.StartCountdown(isAtHome && ownFlag.Carrier == null ? carrier : null, timeDelayDelivered);
        var isDelivered = flag is { CaptureProgress: 1, CountdownVehicle.IsLocal: true };
        if (isDelivered && TryBeginRequest(flag)) RoomPropsManager.WinByObjective(carrier.isTeamA, carrier.PlayerId);
        if (!carrier.isMine) return;
        var isWaitingForFlag = isAtHome && ownFlag.Carrier != null;
        if (isWaitingForFlag && !_isWaitingForFlag) GameGuiManager.Instance?.ShowNoFriendsFlag();
        _isWaitingForFlag = isWaitingForFlag;
    }

    private CtfFlag GetOtherFlag(CtfFlag flag) => flag == Flags[0] ? Flags[1] : Flags[0];

    /// <summary>
    /// Finds the enemy vehicle that is taking the flag. Checks this client's own vehicles first, because a teammate whose game has frozen
    /// could otherwise block them.
    /// </summary>
    private static VehicleController? FindThief(CtfFlag flag, GameManager battle) =>
        FindThief(flag, battle, isLocal: true) ?? FindThief(flag, battle, isLocal: false);

    /// <summary>
    /// Finds the vehicle that is taking the flag, preferring the one that started first. Ignores vehicles whose driver is disconnected.
    /// </summary>
    private static VehicleController? FindThief(CtfFlag flag, GameManager battle, bool isLocal)
    {
        if (flag.CountdownVehicle is { } currentThief && IsTakingFlag(currentThief)) return currentThief;
        foreach (var vehicle in battle.GetAllTankControllers())
            if (IsTakingFlag(vehicle)) return vehicle;
        return null;

        bool IsTakingFlag(VehicleController vehicle) => vehicle is { IsDestroyed: false, tankNetwork: not { IsDriverAway: true } }
            && vehicle.IsLocal == isLocal && vehicle.isTeamA != flag.IsTeamA && flag.Contains(vehicle);
    }

    private static VehicleController? FindVehicleAtWreck(VehicleController wreck, GameManager battle)
    {
        foreach (var vehicle in battle.GetAllTankControllers())
            if (vehicle is { IsLocal: true, IsDestroyed: false } && CtfPortal.IsNear(vehicle, wreck.Node.Position, PickUpRadius))
                return vehicle;
        return null;
    }

    /// <summary>
    /// Whether the carrier has been disconnected or missing for so long that the flag returns to its home position. A flag on a wreck stays
    /// there until a vehicle takes it.
    /// </summary>
    private static bool IsCarrierMissing(CtfFlag flag)
    {
        var isDisconnected = flag.CarrierId != 0 && flag.Carrier is null or { IsDestroyed: false, tankNetwork.IsDriverAway: true };
        if (!isDisconnected) flag.CarrierMissingSince = null;
        else flag.CarrierMissingSince ??= Clock.Now;
        return flag.CarrierMissingSince is { } missingStartTime && Clock.Now > missingStartTime + FlagReturnSeconds;
    }

    private static void RequestFlagMove(CtfFlag flag, int carrierId, int returnerId = 0)
    {
        if (TryBeginRequest(flag)) RoomPropsManager.MoveFlag(flag.IsTeamA, carrierId, returnerId);
    }

    private static bool TryBeginRequest(CtfFlag flag)
    {
        if (Clock.Now < flag.LastRequestTime + RetrySeconds) return false;
        flag.LastRequestTime = Clock.Now;
        return true;
    }

    private static VehicleController? FindCarrier(CtfFlag flag, List<VehicleController> vehicles) =>
        flag.CarrierId == 0 ? null : vehicles.Find(vehicle => vehicle.PlayerId == flag.CarrierId);

    private static bool WasNearFlag(CtfFlag flag, VehicleController carrier) =>
        CtfPortal.IsNear(carrier, flag.PreviousPosition, flag.Radius + FlagDistanceTolerance);

    private void Move(CtfFlag flag, int carrierId)
    {
        var wasAtHome = flag.CarrierId == 0;
        flag.PreviousPosition = flag.CurrentPosition;
        flag.CarrierId = carrierId;
        flag.LastMoveTime = Clock.Now;
        flag.LastRequestTime = double.NegativeInfinity;
        flag.Carrier = gameManager == null ? null : FindCarrier(flag, gameManager.GetAllTankControllers());
        flag.IsPickupConfirmed = flag.Carrier is not { } newCarrier || WasNearFlag(flag, newCarrier);
        flag.StartCountdown(null, 0);
        var isReconnecting = GameNetManager.Instance is { IsReconnecting: true };
        if (gameManager is { IsGameStarted: true, IsGameOver: false } && !isReconnecting) AnnounceFlagMove(flag, wasAtHome);
    }

    private static void AnnounceFlagMove(CtfFlag flag, bool wasAtHome)
    {
        var (guiManager, audioController) = (GameGuiManager.Instance, AudioController.Instance);
        if (flag.CarrierId == 0)
        {
            if (!flag.IsEnemy) guiManager?.ShowFriendlyFlagReturned();
            audioController?.PlayFlagReturned();
            return;
        }
        if (flag.Carrier is { isMine: true }) guiManager?.ShowDeliverTheFlag();
        else if (wasAtHome && flag.IsEnemy) guiManager?.ShowEnemyFlagStolen();
        else if (wasAtHome) guiManager?.ShowFriendlyFlagStolen();
        if (!wasAtHome) audioController?.PlayMoveFlagFromVehicleToVehicle();
        else if (flag.IsEnemy) audioController?.PlayEnemyFlagStolen();
        else audioController?.PlayFriendlyFlagStolen();
    }
}
