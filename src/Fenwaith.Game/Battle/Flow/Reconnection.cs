namespace Fenwaith.Game;

/// <summary>
/// Tries to return to the battle after the connection has been lost, and ends the battle if that fails. An attempt begins with
/// <see cref="TryToReconnect"/>. The network then calls <see cref="OnConnected"/> and <see cref="OnRoomJoined"/>. If it can't connect, the
/// next attempt follows.
/// </summary>
internal sealed class Reconnection(
    Component scene, NetworkSession network, BattlePhase phase, BattleEnd end, BattleRestorer restorer, VehicleSpawner spawner)
{
    private const int MaxRetries = 10;

    /// <summary>Minimum seconds between two attempts. Without a network, for example after waking up, each fails at once.</summary>
    private const double AttemptIntervalSeconds = 5;
    private const double MinDelaySeconds = 1;

    private WindowGameReconnect? _window;
    private double _nextAttemptTime;

    /// <summary>Attempts since the client was last in the room.</summary>
    public int AttemptCount { get; private set; }

    /// <summary>Makes the first attempt to reconnect at once, and further ones after a delay. Gives up after too many of them.</summary>
    public void TryToReconnect()
    {
        if (AttemptCount > MaxRetries) // the first attempt isn't a retry
        {
            _window?.ShowConnectionLost();
            end.OnReconnectFailed();
            return;
        }
        AttemptCount++;
        Log.Info("NetIsLostTryToReconnect");
        // An earlier reconnect may have hidden this window.
        _window = GameWindow.Reconnecting.Show<WindowGameReconnect>();
        _window?.Reset();

        var isFirstAttempt = !phase.IsReconnecting;
        var delay = isFirstAttempt ? 0 : Math.Max(MinDelaySeconds, _nextAttemptTime - Clock.Now);
        _nextAttemptTime = Clock.Now + delay + AttemptIntervalSeconds;
        if (isFirstAttempt) Connect();
        else scene.RunAfter(delay, Connect);
    }

    public void Connect()
    {
        if (phase.IsOver) return; // the player has given up reconnecting
        Log.Info("ReconnectGame");
        phase.BeginReconnecting();
        restorer.RemoveAllObjects();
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
        if (phase.IsReconnecting && !phase.IsOver) TryToReconnect(); // nothing else would trigger the next attempt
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
        // The connection was lost before the vehicle was spawned in the room.
        phase.EndReconnecting();
        spawner.SpawnOwnVehicle();
    }
}
