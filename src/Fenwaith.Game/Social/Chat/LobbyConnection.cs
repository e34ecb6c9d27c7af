namespace Fenwaith.Game;

/// <summary>Brings the player into the lobby room while they are in the menu, and tries again when the connection is lost.</summary>
/// <param name="lobby">The component that runs the delayed attempts.</param>
/// <param name="onJoined">Called if the player is already in the lobby room when they want to join it.</param>
internal sealed class LobbyConnection(Component lobby, NetworkSession network, Messenger messenger, Action onJoined)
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
        if (LobbyRoom.IsJoined) onJoined(); // after a battle, the client may already be back in the lobby room
        else if (BackEndManager.Session.UnsentData.HasPendingOrder(Endpoints.ChangeNick)) JoinLater(); // the nickname is being changed
        else Connect();
    }

    /// <summary>Joins the lobby room after a few seconds. If the player starts a battle in the meantime, nothing happens.</summary>
    public void JoinLater()
    {
        _rejoinRoutine?.Stop();
        _rejoinRoutine = lobby.RunAfter(RejoinDelaySeconds, Join);
    }

    /// <summary>Connects to the game server. Once that is done, <see cref="LobbyMember"/> calls <see cref="EnterRoom"/>.</summary>
    public static void Connect()
    {
        var version = BanManagerController.Instance?.ActualVersion ?? Protocol.ClientVersion; // moderators can choose another version
        GameNetwork.ConnectToServerAndJoinLobby(GameProperties.EuropeanRegion, version);
    }

    /// <summary>Called when the server is ready for the player to join a room.</summary>
    public void EnterRoom()
    {
        if (IsIdentityCurrent) LobbyRoom.Join();
        else Join(); // the player has signed in since the client connected
    }
}

/// <summary>The network room for everyone who is in the main menu.</summary>
internal static class LobbyRoom
{
    private static RoomClient Client => GameNetwork.Session.Client;

    public static bool IsJoined => Client.Room?.Name == Protocol.LobbyRoom;

    public static IReadOnlyList<Player> OtherPlayers => Client.Room?.OtherPlayers ?? [];

    public static bool Contains(string nick) => OtherPlayers.Any(player => player.Name.Trim() == nick.Trim());

    /// <summary>Finds a player's latest entry. After a crash and restart, they are listed twice until the old connection ends.</summary>
    public static Player? Find(string nick) => OtherPlayers.LastOrDefault(player => player.Name == nick);

    public static void Join() => Client.JoinOrCreateRoom(new() { Name = Protocol.LobbyRoom });
    public static void Create() => Client.CreateRoom(new() { Name = Protocol.LobbyRoom });

    /// <summary>Returns to the lobby room after an attempt to join a battle.</summary>
    public static void Return()
    {
        if (Client.Room != null && !IsJoined) Client.LeaveRoom();
        else if (Client.State == ClientState.Lobby) Join();
    }
}
