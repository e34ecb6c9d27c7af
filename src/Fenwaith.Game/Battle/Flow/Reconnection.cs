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

    private WindowGameReconnect? _window;

    /// <summary>When the latest attempt began or, if it is still to come, will begin.</summary>
    private double _latestAttemptTime;

    public int AttemptCount { get; private set; }

    /// <summary>Makes the first attempt to reconnect at once, and further ones after a delay. Gives up after too many of them.</summary>
    public void Try()
    {
        if (AttemptCount > MaxRetries)
        {
            _window?.ShowConnectionLost();
            end.OnReconnectFailed();
            return;
        }
        AttemptCount++;
        Log.Info("NetIsLostTryToReconnect");
        _window = GameWindow.Reconnecting.Show<WindowGameReconnect>(); // an earlier reconnect may have hidden this window
        _window?.Reset();
        var isFirstAttempt = !phase.IsReconnecting;
        if (isFirstAttempt)
        {
            _latestAttemptTime = Clock.Now;
            Connect();
            return;
        }
        var delay = Math.Max(MinDelaySeconds, _latestAttemptTime + AttemptIntervalSeconds - Clock.Now);
        _latestAttemptTime = Clock.Now + delay;
        scene.RunAfter(delay, Connect);
    }

    /// <summary>Removes what the room will send again, and connects to the server.</summary>
    public void Connect()
    {
        if (phase.IsOver) return; // the player has given up reconnecting
        Log.Info("ReconnectGame");
        phase.BeginReconnecting();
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
        _window?.ShowBattleIsOver();
        end.OnReconnectFailed();
    }

    /// <summary>Called when the client is back in the room, which then sends all vehicles again.</summary>
    public void OnRoomJoined(Room room)
    {
        AttemptCount = 0;
        if (!phase.IsReconnecting) return;
        GameWindow.Reconnecting.Hide();
        restorer.ReadState(room);
        var isOwnVehicleInRoom = network.GetVehicle(network.Roster.Player.ID).Exists;
        if (isOwnVehicleInRoom) return; // the battle continues when the vehicle arrives, see OwnVehicleChanges
        phase.EndReconnecting();
        spawner.SpawnOwnVehicle(); // the connection was lost before the vehicle was spawned in the room
    }
}
