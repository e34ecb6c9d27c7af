namespace Fenwaith.Game;

// What the battle does while the connection is lost.
public sealed partial class GameManager
{
    private const int maxReconnect = 10;

    /// <summary>
    /// Minimum seconds between two attempts. Without a network an attempt fails at once, because the server's name can't be resolved, and a
    /// computer that wakes up has no network for a while.
    /// </summary>
    private const double MinSecondsPerAttempt = 5;

    private readonly Dictionary<int, (Vector3 Position, Quaternion Rotation, int Rockets, double? BurningSince)> _lastSeen = [];

    /// <summary>Attempts to reconnect since the connection was lost.</summary>
    internal int countReconnect { get; set; }
    private double _lastAttemptAt;

    public void NetIsLostTryToReconnect()
    {
        if (_net == null) return;
        if (countReconnect > maxReconnect)
        {
            WindowGameReconnect.Instance?.ConnectionIsLost();
            EndWithoutRoom();
            return;
        }
        countReconnect++;
        FWDebug.Log("NetIsLostTryToReconnect");
        WindowManager.ShowWindowGameReconnect(); // it was hidden if the room was joined and lost again
        var wait = _net.IsReconnecting ? Math.Max(1, _lastAttemptAt + MinSecondsPerAttempt - Clock.Now) : 0;
        _lastAttemptAt = Clock.Now + wait;
        if (wait > 0) After(wait, _net.ReconnectGame);
        else _net.ReconnectGame();
    }

    /// <summary>Ends the battle because the room can't be joined again. The results follow after some seconds.</summary>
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

    /// <summary>Removes all vehicles, after noting where they are. The room sends them again once it's joined.</summary>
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

    /// <summary>Moves a vehicle that has arrived again to where it was last seen: the room only knows where it started.</summary>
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

    /// <summary>Sets a vehicle on fire that was burning when it arrived. A fire seen before has burnt on meanwhile.</summary>
    public void RestoreFire(VehicleController tank) => tank.StartBurnVehicle(_lastSeen.GetValueOrDefault(tank.PlayerId).BurningSince);
}
