namespace Fenwaith.Game;

// Reconnects after the connection has been lost during a battle.
public sealed partial class GameManager
{
    private const int maxReconnect = 10;

    /// <summary>
    /// Minimum seconds between two attempts to reconnect. Without a network, an attempt fails immediately because the server's name can't
    /// be resolved, and a computer that wakes from sleep has no network for a while.
    /// </summary>
    private const double MinSecondsPerAttempt = 5;

    /// <summary>The state in which each player's vehicle was last seen before the connection was lost, by player id.</summary>
    private readonly Dictionary<int, (Vector3 Position, Quaternion Rotation, int Rockets, double? BurningSince)> _lastSeen = [];

    /// <summary>Number of attempts to reconnect since the connection was lost.</summary>
    internal int countReconnect { get; set; }
    private double _lastAttemptAt;

    public void NetIsLostTryToReconnect()
    {
        if (_net == null) return;
        if (countReconnect > maxReconnect)
        {
            WindowGameReconnect.Instance?.OnConnectionLost();
            EndWithoutRoom();
            return;
        }
        countReconnect++;
        FWDebug.Log("NetIsLostTryToReconnect");
        WindowManager.ShowWindowGameReconnect(); // the window was hidden if an earlier attempt succeeded
        var wait = _net.IsReconnecting ? Math.Max(1, _lastAttemptAt + MinSecondsPerAttempt - Clock.Now) : 0;
        _lastAttemptAt = Clock.Now + wait;
        if (wait > 0) After(wait, _net.ReconnectGame);
        else _net.ReconnectGame();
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
        foreach (var tank in _tankControllerList)
        {
            var rockets = tank.GetSecondaryWeapon()?.Capacity ?? 0;
            _lastSeen[tank.PlayerId] = (tank.Node.Position, tank.Node.Rotation, rockets, tank.BurningSince);
        }
        numberOfJoinedTanks = 0;
        ClearTankPools();
        BattleEvents.VehiclesChanged(_tankControllerList);
    }

    /// <summary>Moves a vehicle back to where it was last seen before a reconnect. The room only knows where it started.</summary>
    public void RestorePosition(VehicleController tank)
    {
        if (_lastSeen.TryGetValue(tank.PlayerId, out var seen)) tank.Node.Place(seen.Position, seen.Rotation);
    }

    /// <summary>Restores the number of rockets that the vehicle had when it was last seen.</summary>
    public void RestoreRockets(VehicleController tank)
    {
        if (!_lastSeen.TryGetValue(tank.PlayerId, out var seen) || tank.GetSecondaryWeapon() is not { } launcher) return;
        launcher.Capacity = seen.Rockets;
        if (tank.isMine) GameGuiManager.Instance?.gameHudController.SetRocketCapacity(seen.Rockets);
    }

    /// <summary>
    /// Sets fire to a vehicle that was already burning when it arrived on this client. If this client saw the fire before it had to
    /// reconnect, the fire keeps its start time.
    /// </summary>
    public void RestoreFire(VehicleController tank) =>
        tank.StartBurnVehicle(_lastSeen.GetValueOrDefault(tank.PlayerId).BurningSince);
}
