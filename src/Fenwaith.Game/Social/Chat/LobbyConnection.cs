namespace Fenwaith.Game;

/// <summary>Brings the player into the lobby room while they are in the menu, and tries again when the connection is lost.</summary>
/// <param name="lobby">The component that runs the delayed attempts.</param>
/// <param name="onAlreadyJoined">Called if the player is already in the lobby room when they want to join it.</param>
internal sealed class LobbyConnection(Component lobby, NetworkSession network, Messenger messenger, Action onAlreadyJoined)
{
    private const double RejoinDelaySeconds = 5;

    private Routine? _rejoinRoutine;

    /// <summary>Whether the client has connected with the player's current nickname and sign-in.</summary>
    public bool IsIdentityCurrent => network.Identity.IsCurrent(network.Client.SignIn);

    /// <summary>Joins the lobby room. Called when the menu opens, and when the player has signed in or changed their nickname.</summary>
    public void Join()
    {
        if (Scenes.IsChanging) return; // a battle or the tutorial is already loading
        if (GameServer.HasBackEnd && !UserAccount.Instance.IsLogin) return; // called again after signing in
        if (!IsIdentityCurrent) network.Disconnect();
        network.Client.PlayerName = messenger.OwnNick;
        var isNickChanging = BackEndManager.Session.UnsentData.HasPendingOrder(Endpoints.ChangeNick);
        if (LobbyRoom.IsJoined) onAlreadyJoined(); // after a battle, the client may already be back in the lobby room
        else if (isNickChanging) JoinLater();
        else Connect();
    }

    /// <summary>Joins the lobby room after a few seconds. If the player starts a battle in the meantime, nothing happens.</summary>
    public void JoinLater()
    {
        _rejoinRoutine?.Stop();
        _rejoinRoutine = lobby.RunAfter(RejoinDelaySeconds, Join);
    }

    public static void Connect()
    {
        // Moderators can choose another version.
        var version = BanManagerController.Instance?.ActualVersion ?? Protocol.ClientVersion;
        GameNetwork.ConnectToServerAndJoinLobby(GameProperties.EuropeanRegion, version);
    }

    /// <summary>Called when the client is connected to the game server and in no room.</summary>
    public void OnConnected()
    {
        if (IsIdentityCurrent) LobbyRoom.Join();
        else Join(); // the player has signed in since the client connected
    }
}
