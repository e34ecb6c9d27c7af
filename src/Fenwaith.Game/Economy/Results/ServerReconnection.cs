namespace Fenwaith.Game;

/// <summary>
/// While the player reads the results, tries to reconnect to a server that was unavailable. The next battle then takes
/// place there, even if the player starts it from the menu. A bot host disconnects instead, and returns to its lobby by
/// itself.
/// </summary>
public sealed class ServerReconnection : Component, IRoomListener
{
    private const float RetrySeconds = 2, BotHostReturnSeconds = 10;

    public override void OnStarted()
    {
        if (!BotHostSettings.Current.IsActive)
        {
            Begin(Reconnect());
            return;
        }
        GameNetwork.DisconnectFromServer();
        RunAfter(BotHostReturnSeconds, GameScenes.LoadBotHostLobby);
    }

    private static IEnumerator<Wait> Reconnect()
    {
        while (GameServer.IsUnreachable && !Scenes.IsChanging)
        {
            if (BackEndManager.IsReady) LobbyConnection.Connect(); // the server only accepts players who are signed in
            yield return Wait.ForSeconds(RetrySeconds);
        }
    }

    void IRoomListener.OnConnectedToMaster() => GameServer.IsUnreachable = false;
}
