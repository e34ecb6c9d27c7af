using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Tries to return to the battle after the connection has been lost, and ends the battle if that fails.</summary>
/// <param name="scene">Runs the delayed attempts, which end with the battle's scene.</param>
internal sealed class Reconnection(Component scene, BattlePhase phase, BattleEnd end, BattleRestorer restorer)
{
    private const int MaxAttempts = 10;

    /// <summary>
    /// Minimum seconds between two attempts to reconnect. Without a network, an attempt fails immediately because the server's name can't
    /// be resolved, and a computer that wakes from sleep has no network for a while.
    /// </summary>
    private const double MinAttemptInterval = 5;

    private double _lastAttemptTime;

    /// <summary>
    /// Whether a lost connection is being restored. The battle is paused on this client until the player's vehicle is back.
    /// </summary>
    public bool IsActive { get; private set; }

    /// <summary>Number of attempts to reconnect since the connection was lost.</summary>
    public int AttemptCount { get; set; }

    /// <summary>Makes another attempt to reconnect, now or in a few seconds. Gives up after too many of them.</summary>
    public void Try()
    {
        if (AttemptCount > MaxAttempts)
        {
            WindowGameReconnect.Instance?.OnConnectionLost();
            end.EndWithoutRoom();
            return;
        }
        AttemptCount++;
        Log.Info("NetIsLostTryToReconnect");
        WindowManager.ShowWindowGameReconnect(); // an earlier reconnect may have hidden this window
        var delay = IsActive ? Math.Max(1, _lastAttemptTime + MinAttemptInterval - Clock.Now) : 0;
        _lastAttemptTime = Clock.Now + delay;
        if (delay > 0) scene.RunAfter(delay, Connect);
        else Connect();
    }

    /// <summary>Removes what the room will send again, and connects to the server.</summary>
    public void Connect()
    {
        if (phase.IsOver) return; // the player has given up reconnecting
        Log.Info("ReconnectGame");
        IsActive = true;
        restorer.RemoveRoomObjects();
        GameNetwork.Reconnect();
    }

    public void OnConnected()
    {
        if (!IsActive) return;
        Log.Info("Joining Room: " + GameConfig.JoinedRoomName);
        GameNetwork.Client.JoinRoom(GameConfig.JoinedRoomName ?? "");
    }

    /// <summary>Nothing else would trigger the next attempt, so this is handled like another lost connection.</summary>
    public void OnConnectFailed(ConnectionError cause)
    {
        Log.Info($"Connection failed: {cause}");
        if (IsActive && !phase.IsOver) Try();
    }

    public void OnRoomJoined(Room room, BattleStartTime startTime)
    {
        AttemptCount = 0;
        if (!IsActive) return;
        WindowManager.HideWindowGameReconnect();
        restorer.ReadState(room, startTime);
        if (GameNetwork.GetVehicleProperties(GameConfig.Player.ID).Exists) return; // the room will send the vehicle to this client
        Complete();
        restorer.SpawnOwnVehicle(); // the connection was lost before the vehicle was spawned in the room
    }

    public void OnJoinFailed(RoomFailure cause, string message)
    {
        Log.Info($"Join failed: {cause} {message}");
        if (!IsActive) return;
        WindowGameReconnect.Instance?.GameDoesNotExist();
        end.EndWithoutRoom();
    }

    /// <summary>Called when the player's vehicle is back in the battle.</summary>
    public void Complete() => IsActive = false;
}
