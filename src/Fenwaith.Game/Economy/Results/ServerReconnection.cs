namespace Fenwaith.Game;

/// <summary>
/// While the player reads the results, tries to reconnect to a server that was unavailable. The next battle then takes place there, even if
/// the player starts it from the menu.
/// </summary>
public sealed class ServerReconnection : Component, IRoomListener
{
    private const float RetrySeconds = 2;

    public override void OnStarted()
    {
        if (!BotHostSettings.Current.IsActive) Begin(Reconnect());
    }

    private static IEnumerator<Wait> Reconnect()
    {
        while (GameServer.IsLeft && !Scenes.IsChanging)
        {
            if (BackEndManager.IsReady) ChatManager.ConnectToChatRoom(); // the server only accepts players who are signed in
            yield return Wait.ForSeconds(RetrySeconds);
        }
    }

    void IRoomListener.OnConnectedToMaster() => GameServer.IsLeft = false;
}
