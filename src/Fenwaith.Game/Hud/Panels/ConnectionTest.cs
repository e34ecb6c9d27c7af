namespace Fenwaith.Game;

/// <summary>Lets developers test how a battle handles a lost connection.</summary>
public static class ConnectionTest
{
    public static void Disconnect()
    {
        Log.Info("OnClickDisconnectButton");
        GameNetwork.DisconnectFromServer();
    }

    public static void Reconnect()
    {
        Log.Info("OnClickReconnectButton");
        // While connected, the game would wait forever to reconnect.
        if (!GameNetwork.IsConnected) GameNetManager.Instance?.Reconnection?.TryToReconnect();
    }
}
