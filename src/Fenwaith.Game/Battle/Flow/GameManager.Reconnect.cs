namespace Fenwaith.Game;

// What the battle does while its connection is lost.
public sealed partial class GameManager
{
    private const int maxReconnect = 10;

    /// <summary>
    /// Seconds from one attempt to the next, at least. Without a network it is known at once that a server's name can't be looked up, and a
    /// computer that wakes up has none for a while.
    /// </summary>
    private const double SecondsOfAttempt = 5;

    private readonly Dictionary<int, (Vector3 Position, Quaternion Rotation, int Rockets, double? BurningSince)> _lastSeen = [];

    /// <summary>Attempts in a row.</summary>
    internal int countReconnect { get; set; }
    private double _triedAt;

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
        WindowManager.ShowWindowGameReconnect(); // also when the room was found and lost again
        var wait = _net.IsReconnecting ? Math.Max(1, _triedAt + SecondsOfAttempt - Clock.Now) : 0;
        _triedAt = Clock.Now + wait;
        if (wait > 0) After(wait, _net.ReconnectGame);
        else _net.ReconnectGame();
    }

    /// <summary>There is no way back into the room. The player reads why, and after some seconds the results follow.</summary>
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

    /// <summary>The player does not wait for the connection any longer.</summary>
    public void LeaveLostBattle()
    {
        EndWithoutRoom();
        if (IsGameStarted) GoToResults();
    }

    /// <summary>The vehicles go; the room brings them again.</summary>
    public void RemoveAllJoinedTanks()
    {
        foreach (var tank in _tankControllerList)
        {
            var rockets = tank.GetSecondaryWeapon()?.Capacity ?? 0;
            _lastSeen[tank.PlayerId] = (tank.Node.Position, tank.Node.Rotation, rockets, tank.BurningSince);
        }
        numberOfJoinedTanks = 0;
        ClearTankPools();
        BattleNews.VehiclesChanged(_tankControllerList);
    }

    /// <summary>Puts a vehicle that the room has brought again where it was seen last: the room only knows where it started.</summary>
    public void PutBack(VehicleController tank)
    {
        if (_lastSeen.TryGetValue(tank.PlayerId, out var seen)) tank.Node.Place(seen.Position, seen.Rotation);
    }

    /// <summary>Gives such a vehicle the rockets that it had left.</summary>
    public void PutBackRockets(VehicleController tank)
    {
        if (!_lastSeen.TryGetValue(tank.PlayerId, out var seen) || tank.GetSecondaryWeapon() is not { } launcher) return;
        launcher.Capacity = seen.Rockets;
        if (tank.isMine) GameGuiManager.Instance?.gameHudController.SetRocketCapacity(seen.Rockets);
    }

    /// <summary>Sets a vehicle on fire that has come burning. A fire that was seen before has burnt on meanwhile.</summary>
    public void PutBackFire(VehicleController tank) => tank.StartBurnVehicle(_lastSeen.GetValueOrDefault(tank.PlayerId).BurningSince);
}
