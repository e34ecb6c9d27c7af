namespace Fenwaith.Game;

// Flags: a vehicle takes the enemy flag from its place or from a wreck, and has to stand with it in the place of its own flag.
public sealed partial class CtfManager
{
    private const float timeDelayCaptured = 4, timeDelayDelivered = 4, AsksAgainAfter = 1;

    /// <summary>Metres within which a wreck's flag can be taken, and seconds until an absent player's flag returns.</summary>
    private const float Touch = 7, WaitsForCarrier = 6;

    /// <summary>Seconds by which the news that a player has the flag may arrive before the player's position.</summary>
    private const float SeenWithin = 1;

    private bool _isWaitingForFlag;

    private void Step(CtfFlag flag, GameManager battle)
    {
        if (flag is { IsTakenFairly: false, Carrier: { } taker } && Clock.Now < flag.MovedAt + SeenWithin)
            flag.IsTakenFairly = IsSeenToTake(flag, taker);
        if (IsLost(flag))
        {
            if (GameNetwork.IsOfflineGame || GameNetwork.IsMaster) Ask(flag, holder: 0);
            return;
        }
        switch (flag.Carrier)
        {
            case null:
                var hasBegun = flag.Claim(FindThief(flag, battle), timeDelayCaptured);
                if (hasBegun && !flag.IsEnemy) AudioController.Instance?.PlayOurBaseStolenStart();
                if (flag is { Taken: 1, Claimant: { IsLocal: true } thief }) Ask(flag, thief.PlayerId);
                break;
            case { IsDestroyed: true } wreck:
                flag.Claim(null, 0);
                if (FindFinder(wreck, battle) is { } finder) Ask(flag, finder.PlayerId);
                break;
            case var carrier when carrier.isTeamA == flag.IsTeamA:
                if (carrier.IsLocal && flag.Holds(carrier)) Ask(flag, holder: 0, returner: carrier.PlayerId);
                break;
            case var carrier:
                Deliver(flag, carrier);
                break;
        }
    }

    /// <summary>Counts down to victory once the carrier is home. A side can only win while its own flag is in its place.</summary>
    private void Deliver(CtfFlag flag, VehicleController carrier)
    {
        var home = Other(flag);
        var isHome = home.Holds(carrier);
        flag.Claim(isHome && home.Carrier == null ? carrier : null, timeDelayDelivered);
        var isBrought = flag is { Taken: 1, Claimant.IsLocal: true };
        if (isBrought && IsTimeToAsk(flag)) RoomPropsManager.ReachAim(carrier.isTeamA, carrier.PlayerId);
        if (!carrier.isMine) return;
        var isWaiting = isHome && home.Carrier != null;
        if (isWaiting && !_isWaitingForFlag) GameGuiManager.Instance?.ShowNoFriendsFlag();
        _isWaitingForFlag = isWaiting;
    }

    private CtfFlag Other(CtfFlag flag) => flag == Flags[0] ? Flags[1] : Flags[0];

    /// <summary>
    /// The enemy who is taking the flag. Each client takes flags for its own vehicles only, so it looks at them first: a teammate whose
    /// game hangs can't block them.
    /// </summary>
    private static VehicleController? FindThief(CtfFlag flag, GameManager battle) =>
        FindThief(flag, battle, isLocal: true) ?? FindThief(flag, battle, isLocal: false);

    /// <summary>Prefers the vehicle that started first. Vehicles whose driver is away don't count.</summary>
    private static VehicleController? FindThief(CtfFlag flag, GameManager battle, bool isLocal)
    {
        if (flag.Claimant is { } first && Takes(first)) return first;
        foreach (var vehicle in battle.GetAllTankControllers())
            if (Takes(vehicle)) return vehicle;
        return null;

        bool Takes(VehicleController vehicle) => vehicle is { IsDestroyed: false, tankNetwork: not { IsDriverAway: true } }
            && vehicle.IsLocal == isLocal && vehicle.isTeamA != flag.IsTeamA && flag.Holds(vehicle);
    }

    private static VehicleController? FindFinder(VehicleController wreck, GameManager battle)
    {
        foreach (var vehicle in battle.GetAllTankControllers())
            if (vehicle is { IsLocal: true, IsDestroyed: false } && CtfPortal.IsNear(vehicle, wreck.Node.Position, Touch)) return vehicle;
        return null;
    }

    /// <summary>
    /// Whether the carrier has been away or missing for so long that the flag returns to its place. On a wreck it waits for the next
    /// vehicle.
    /// </summary>
    private static bool IsLost(CtfFlag flag)
    {
        var isAway = flag.Holder != 0 && flag.Carrier is null or { IsDestroyed: false, tankNetwork.IsDriverAway: true };
        if (!isAway) flag.LostSince = null;
        else flag.LostSince ??= Clock.Now;
        return flag.LostSince is { } since && Clock.Now > since + WaitsForCarrier;
    }

    private static void Ask(CtfFlag flag, int holder, int returner = 0)
    {
        if (IsTimeToAsk(flag)) RoomPropsManager.MoveFlag(flag.IsTeamA, holder, returner);
    }

    private static bool IsTimeToAsk(CtfFlag flag)
    {
        if (Clock.Now < flag.AskedAt + AsksAgainAfter) return false;
        flag.AskedAt = Clock.Now;
        return true;
    }

    private static VehicleController? FindHolder(CtfFlag flag, List<VehicleController> vehicles) =>
        flag.Holder == 0 ? null : vehicles.Find(vehicle => vehicle.PlayerId == flag.Holder);

    private static bool IsSeenToTake(CtfFlag flag, VehicleController taker) =>
        CtfPortal.IsNear(taker, flag.TakenFrom, flag.Radius + FlagSlack);

    private void Move(CtfFlag flag, int holder)
    {
        var wasAtHome = flag.Holder == 0;
        flag.TakenFrom = flag.Whereabouts;
        flag.Holder = holder;
        flag.MovedAt = Clock.Now;
        flag.AskedAt = double.NegativeInfinity;
        flag.Carrier = gameManager == null ? null : FindHolder(flag, gameManager.GetAllTankControllers());
        flag.IsTakenFairly = flag.Carrier is not { } taker || IsSeenToTake(flag, taker);
        flag.Claim(null, 0);
        var isReconnecting = GameNetManager.Instance is { IsReconnecting: true };
        if (gameManager is { IsGameStarted: true, IsGameOver: false } && !isReconnecting) Tell(flag, wasAtHome);
    }

    private static void Tell(CtfFlag flag, bool wasAtHome)
    {
        var (screen, voice) = (GameGuiManager.Instance, AudioController.Instance);
        if (flag.Holder == 0)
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
