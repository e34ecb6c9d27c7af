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
        if (flag is { IsTakingConfirmed: false, Carrier: { } taker } && Clock.Now < flag.MovedAt + PositionDelaySeconds)
            flag.IsTakingConfirmed = WasNearFlag(flag, taker);
        if (IsCarrierMissing(flag))
        {
            if (GameNetwork.IsOfflineGame || GameNetwork.IsMaster) RequestFlagMove(flag, holder: 0);
            return;
        }
        switch (flag.Carrier)
        {
            case null:
                var hasBegun = flag.Claim(FindThief(flag, battle), timeDelayCaptured);
                if (hasBegun && !flag.IsEnemy) AudioController.Instance?.PlayOurBaseStolenStart();
                if (flag is { TakingProgress: 1, Claimant: { IsLocal: true } thief }) RequestFlagMove(flag, thief.PlayerId);
                break;
            case { IsDestroyed: true } wreck:
                flag.Claim(null, 0);
                if (FindVehicleAtWreck(wreck, battle) is { } finder) RequestFlagMove(flag, finder.PlayerId);
                break;
            case var carrier when carrier.isTeamA == flag.IsTeamA:
                if (carrier.IsLocal && flag.Contains(carrier)) RequestFlagMove(flag, holder: 0, returner: carrier.PlayerId);
                break;
            case var carrier:
                Deliver(flag, carrier);
                break;
        }
    }

    /// <summary>Counts down to victory once the carrier is home. A team can only win while its own flag is in its home position.</summary>
    private void Deliver(CtfFlag flag, VehicleController carrier)
    {
        var home = GetOtherFlag(flag);
        var isHome = home.Contains(carrier);
        flag.Claim(isHome && home.Carrier == null ? carrier : null, timeDelayDelivered);
        var isBrought = flag is { TakingProgress: 1, Claimant.IsLocal: true };
        if (isBrought && TryBeginRequest(flag)) RoomPropsManager.WinByObjective(carrier.isTeamA, carrier.PlayerId);
        if (!carrier.isMine) return;
        var isWaiting = isHome && home.Carrier != null;
        if (isWaiting && !_isWaitingForFlag) GameGuiManager.Instance?.ShowNoFriendsFlag();
        _isWaitingForFlag = isWaiting;
    }

    private CtfFlag GetOtherFlag(CtfFlag flag) => flag == Flags[0] ? Flags[1] : Flags[0];

    /// <summary>
    /// Finds the enemy vehicle that is taking the flag. Each client only takes flags for its own vehicles, so it checks those first.
    /// Otherwise, a teammate whose game hangs could block them.
    /// </summary>
    private static VehicleController? FindThief(CtfFlag flag, GameManager battle) =>
        FindThief(flag, battle, isLocal: true) ?? FindThief(flag, battle, isLocal: false);

    /// <summary>
    /// Finds the vehicle that is taking the flag, preferring the one that started first. Ignores vehicles whose driver is disconnected.
    /// </summary>
    private static VehicleController? FindThief(CtfFlag flag, GameManager battle, bool isLocal)
    {
        if (flag.Claimant is { } first && Takes(first)) return first;
        foreach (var vehicle in battle.GetAllTankControllers())
            if (Takes(vehicle)) return vehicle;
        return null;

        bool Takes(VehicleController vehicle) => vehicle is { IsDestroyed: false, tankNetwork: not { IsDriverAway: true } }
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
        var isAway = flag.HolderId != 0 && flag.Carrier is null or { IsDestroyed: false, tankNetwork.IsDriverAway: true };
        if (!isAway) flag.CarrierMissingSince = null;
        else flag.CarrierMissingSince ??= Clock.Now;
        return flag.CarrierMissingSince is { } since && Clock.Now > since + FlagReturnSeconds;
    }

    private static void RequestFlagMove(CtfFlag flag, int holder, int returner = 0)
    {
        if (TryBeginRequest(flag)) RoomPropsManager.MoveFlag(flag.IsTeamA, holder, returner);
    }

    private static bool TryBeginRequest(CtfFlag flag)
    {
        if (Clock.Now < flag.RequestedAt + RetrySeconds) return false;
        flag.RequestedAt = Clock.Now;
        return true;
    }

    private static VehicleController? FindHolder(CtfFlag flag, List<VehicleController> vehicles) =>
        flag.HolderId == 0 ? null : vehicles.Find(vehicle => vehicle.PlayerId == flag.HolderId);

    private static bool WasNearFlag(CtfFlag flag, VehicleController taker) =>
        CtfPortal.IsNear(taker, flag.TakenFrom, flag.Radius + FlagTolerance);

    private void Move(CtfFlag flag, int holder)
    {
        var wasAtHome = flag.HolderId == 0;
        flag.TakenFrom = flag.CurrentPosition;
        flag.HolderId = holder;
        flag.MovedAt = Clock.Now;
        flag.RequestedAt = double.NegativeInfinity;
        flag.Carrier = gameManager == null ? null : FindHolder(flag, gameManager.GetAllTankControllers());
        flag.IsTakingConfirmed = flag.Carrier is not { } taker || WasNearFlag(flag, taker);
        flag.Claim(null, 0);
        var isReconnecting = GameNetManager.Instance is { IsReconnecting: true };
        if (gameManager is { IsGameStarted: true, IsGameOver: false } && !isReconnecting) AnnounceFlagMove(flag, wasAtHome);
    }

    private static void AnnounceFlagMove(CtfFlag flag, bool wasAtHome)
    {
        var (screen, voice) = (GameGuiManager.Instance, AudioController.Instance);
        if (flag.HolderId == 0)
        {
            if (!flag.IsEnemy) screen?.ShowFriendlyFlagReturned();
            voice?.PlayFlagReturned();
            return;
        }
        if (flag.Carrier is { isMine: true }) screen?.ShowDeliverTheFlag();
        else if (wasAtHome && flag.IsEnemy) screen?.ShowEnemyFlagStolen();
        else if (wasAtHome) screen?.ShowFriendlyFlagStolen();
        if (!wasAtHome) voice?.PlayMoveFlagFromVehicleToVehicle();
        else if (flag.IsEnemy) voice?.PlayEnemyFlagStolen();
        else voice?.PlayFriendlyFlagStolen();
    }
}
