namespace Fenwaith.Game;

/// <summary>Tries to return to the battle after the connection has been lost, and ends the battle if that fails.</summary>
internal sealed class LostConnection(GameManager battle)
{
    private const int maxReconnect = 10;

    /// <summary>
    /// Minimum seconds between two attempts to reconnect. Without a network, an attempt fails immediately because the server's name can't
    /// be resolved, and a computer that wakes from sleep has no network for a while.
    /// </summary>
    private const double MinReconnectInterval = 5;

    private double _lastAttemptTime;

    /// <summary>Number of attempts to reconnect since the connection was lost.</summary>
    public int AttemptCount { get; set; }

    public void TryToReconnect(GameNetManager netManager)
    {
        if (AttemptCount > maxReconnect)
        {
            WindowGameReconnect.Instance?.OnConnectionLost();
            EndWithoutRoom();
            return;
        }
        AttemptCount++;
        Log.Info("NetIsLostTryToReconnect");
        WindowManager.ShowWindowGameReconnect(); // an earlier reconnect may have hidden this window
        var delay = netManager.IsReconnecting ? Math.Max(1, _lastAttemptTime + MinReconnectInterval - Clock.Now) : 0;
        _lastAttemptTime = Clock.Now + delay;
        if (delay > 0) battle.RunAfter(delay, netManager.ReconnectGame);
        else netManager.ReconnectGame();
    }

    /// <summary>
    /// Ends the battle because the room can't be rejoined. The results follow a few seconds later, or the menu if the battle hasn't
    /// started.
    /// </summary>
    public void EndWithoutRoom()
    {
        if (battle.IsGameStarted)
        {
            battle.GameOverFromPropsChange(GameResultEnum.NetError);
            return;
        }
        WindowManager.HideWindowGameReconnect();
        battle.HandleDisconnection();
    }
}
