namespace Fenwaith.Game;

// Reconnects after the connection has been lost during a battle.
public sealed partial class GameManager
{
    private const int maxReconnect = 10;

    /// <summary>
    /// Minimum seconds between two attempts to reconnect. Without a network, an attempt fails immediately because the server's name can't
    /// be resolved, and a computer that wakes from sleep has no network for a while.
    /// </summary>
    private const double MinReconnectInterval = 5;

    /// <summary>The state in which each player's vehicle was last seen before the connection was lost, by player id.</summary>
    private readonly Dictionary<int, (Vector3 Position, Quaternion Rotation, int RocketCount, double? FireStartTime)> _lastKnownStates = [];

    /// <summary>Number of attempts to reconnect since the connection was lost.</summary>
    internal int countReconnect { get; set; }
    private double _lastAttemptTime;

    public void NetIsLostTryToReconnect()
    {
        if (_netManager == null) return;
        if (countReconnect > maxReconnect)
        {
            WindowGameReconnect.Instance?.OnConnectionLost();
            EndWithoutRoom();
            return;
        }
        countReconnect++;
        FWDebug.Log("NetIsLostTryToReconnect");
        WindowManager.ShowWindowGameReconnect(); // an earlier reconnect may have hidden this window
        var delay = _netManager.IsReconnecting ? Math.Max(1, _lastAttemptTime + MinReconnectInterval - Clock.Now) : 0;
        _lastAttemptTime = Clock.Now + delay;
        if (delay > 0) RunAfter(delay, _netManager.ReconnectGame);
        else _netManager.ReconnectGame();
    }

    /// <summary>
    /// Ends the battle because the room can't be rejoined. The results follow a few seconds later, or the menu if the battle hasn't
    /// started.
    /// </summary>
    internal void EndWithoutRoom()
    {
        if (IsGameStarted)
        {
            GameOverFromPropsChange(GameResultEnum.NetError);
            return;
        }
        WindowManager.HideWindowGameReconnect();
        HandleDisconnection();
    }

    /// <summary>Called when the player gives up waiting for the connection.</summary>
    public void LeaveLostBattle()
    {
        EndWithoutRoom();
        if (IsGameStarted) GoToResults();
    }

    /// <summary>Removes all vehicles after saving their state. The room sends them again once the client has rejoined it.</summary>
    public void RemoveAllJoinedTanks()
    {
        foreach (var vehicle in _allVehicles)
        {
            var rocketCount = vehicle.GetSecondaryWeapon()?.Capacity ?? 0;
            _lastKnownStates[vehicle.PlayerId] = (vehicle.Node.Position, vehicle.Node.Rotation, rocketCount, vehicle.BurnStartTime);
        }
        numberOfJoinedTanks = 0;
        ClearTankPools();
        BattleEvents.NotifyVehiclesChanged(_allVehicles);
    }

    /// <summary>Moves a vehicle back to where it was last seen before a reconnect. The room only knows where it started.</summary>
    public void RestorePosition(VehicleController vehicle)
    {
        if (_lastKnownStates.TryGetValue(vehicle.PlayerId, out var lastState)) vehicle.Node.Place(lastState.Position, lastState.Rotation);
    }

    /// <summary>Restores the number of rockets that the vehicle had when it was last seen.</summary>
    public void RestoreRockets(VehicleController vehicle)
    {
        if (!_lastKnownStates.TryGetValue(vehicle.PlayerId, out var lastState) || vehicle.GetSecondaryWeapon() is not { } launcher) return;
        launcher.Capacity = lastState.RocketCount;
        if (vehicle.isMine) GameGuiManager.Instance?.gameHudController.SetRocketCapacity(lastState.RocketCount);
    }

    /// <summary>
    /// Sets fire to a vehicle that was already burning when it arrived on this client. If this client saw the fire before it had to
    /// reconnect, the fire keeps its start time.
    /// </summary>
    public void RestoreFire(VehicleController vehicle) =>
        vehicle.StartBurnVehicle(_lastKnownStates.GetValueOrDefault(vehicle.PlayerId).FireStartTime);
}
