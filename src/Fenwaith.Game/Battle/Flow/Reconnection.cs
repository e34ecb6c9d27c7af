using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Tries to return to the battle after the connection has been lost, and ends the battle if that fails. <see cref="Try"/> connects to the
/// server, which raises the events that lead back into the room. Any failure on the way leads to the next attempt.
/// </summary>
internal sealed class Reconnection(
    Component scene, NetworkSession network, BattlePhase phase, BattleEnd end, BattleRestorer restorer, VehicleSpawner spawner)
{
    private const int MaxRetries = 10;

    /// <summary>Minimum seconds between two attempts. Without a network, for example after waking up, each fails at once.</summary>
    private const double AttemptIntervalSeconds = 5;
    private const double MinDelaySeconds = 1;

    /// <summary>When the last attempt began or will begin.</summary>
    private double _attemptTime;

    public int AttemptCount { get; set; }

    /// <summary>Makes another attempt to reconnect, now or in a few seconds. Gives up after too many of them.</summary>
    public void Try()
    {
        if (AttemptCount > MaxRetries)
        {
            WindowGameReconnect.Instance?.ShowConnectionLost();
            end.EndWithoutRoom();
            return;
        }
        AttemptCount++;
        Log.Info("NetIsLostTryToReconnect");
        WindowManager.ShowWindowGameReconnect(); // an earlier reconnect may have hidden this window
        if (!phase.IsReconnecting)
        {
            _attemptTime = Clock.Now;
            Connect();
            return;
        }
        var delay = Math.Max(MinDelaySeconds, _attemptTime + AttemptIntervalSeconds - Clock.Now);
        _attemptTime = Clock.Now + delay;
        scene.RunAfter(delay, Connect);
    }

    /// <summary>Removes what the room will send again, and connects to the server.</summary>
    public void Connect()
    {
        if (phase.IsOver) return; // the player has given up reconnecting
        Log.Info("ReconnectGame");
        phase.IsReconnecting = true;
        restorer.RemoveRoomObjects();
        network.Reconnect();
    }

    public void OnConnected()
    {
        if (!phase.IsReconnecting) return;
        Log.Info("Joining Room: " + network.Roster.RoomName);
        network.Client.JoinRoom(network.Roster.RoomName ?? "");
    }

    public void OnConnectFailed(ConnectionError cause)
    {
        Log.Info($"Connection failed: {cause}");
        if (phase.IsReconnecting && !phase.IsOver) Try(); // nothing else would trigger the next attempt
    }

    public void OnJoinFailed(RoomFailure cause, string message)
    {
        Log.Info($"Join failed: {cause} {message}");
        if (!phase.IsReconnecting) return;
        WindowGameReconnect.Instance?.ShowBattleIsOver();
        end.EndWithoutRoom();
    }

    /// <summary>Called when the client is back in the room, which then sends all vehicles again.</summary>
    public void OnRoomJoined(Room room)
    {
        AttemptCount = 0;
        if (!phase.IsReconnecting) return;
        WindowManager.HideWindowGameReconnect();
        restorer.ReadState(room);
        if (network.GetVehicle(network.Roster.Player.ID).Exists) return;
        phase.IsReconnecting = false;
        spawner.SpawnOwnVehicle(); // the connection was lost before the vehicle was spawned in the room
    }
}

/// <summary>Takes the battle apart when the connection is lost, and puts it together again once the client has rejoined the room.</summary>
internal sealed class BattleRestorer(
    NetworkSession network, BattleVehicles vehicles, BattleStartTime startTime, StartCountdown countdown, SurvivorRule survivorRule,
    GameStats stats, PlayerView view, LastKnownStates lastKnownStates)
{
    public void RemoveRoomObjects()
    {
        if (view.IsSniperActive) view.DeactivateSniper();
        RemoveVehicles();
        NetObjects.RemoveAll(network.Client);
    }

    public void RemoveVehicles()
    {
        lastKnownStates.Save(vehicles.All);
        vehicles.Clear();
        foreach (var listener in IBattleListener.All) listener.OnVehiclesChanged(vehicles.All);
    }

    /// <summary>Reads the state of the battle from the room. The vehicles then arrive one by one.</summary>
    public void ReadState(Room room)
    {
        survivorRule.AwaitVehicles(mayBattleBeOver: true);
        countdown.ForgetLatestStart();
        BreakableList.Instance?.SyncWithRoom();
        Registry<MineList>.NewestComponent?.SyncWithRoom();
        startTime.Read(room.Properties);
        RoomStatistics.ReadKills(room, stats);
    }
}
