namespace Fenwaith.Game;

/// <summary>How to connect to the game server, and to which group of players. Players only meet others of their group.</summary>
internal sealed record ConnectRequest
{
    /// <summary>The group of all players, except those with a slow connection.</summary>
    public static string MainGroup => AppManager.IsBetaTesting ? "beta" : Protocol.ClientVersion;

    /// <summary>A request to join the group of players with a slow connection.</summary>
    public static ConnectRequest ForSlowPlayers => new()
    {
        PlayerGroup = MainGroup + AppManager.BadPingNetVersionSuffix,
        LogMessage = "GameNetwork - connect to bad ping",
    };

    public string PlayerGroup { get; init; } = MainGroup;

    /// <summary>Whether to try all enabled regions, instead of the one to which the client was connected before.</summary>
    public bool TriesAllRegions { get; init; }

    /// <summary>Whether to join the server's lobby, in which clients see the rooms and each other.</summary>
    public bool JoinsLobby { get; init; }

    /// <summary>Whether to use the server in this process. The default is to do so once the player's server couldn't be reached.</summary>
    public bool UsesLocalServer { get; init; } = GameServer.IsUnreachable;
    public string LogMessage { get; init; } = "GameNetwork - connect";
}

/// <summary>Connects the client to the game server of the best region, and signs it in.</summary>
internal sealed class GameServerConnection(RoomClient client, ClientIdentity identity, GameProperties properties)
{
    private string _lastPlayerGroup = "";

    public void Connect(ConnectRequest request)
    {
        _lastPlayerGroup = request.PlayerGroup;
        if (request.TriesAllRegions) properties.ResetRegions();
        Log.Info(request.LogMessage);
        if (client.IsConnected)
        {
            Log.Info($"{client.State} In Room {client.Room}; {request.PlayerGroup}");
            return;
        }

        var signIn = identity.CreateSignIn(isLoginRequired: GameServer.IsShared && !request.UsesLocalServer);
        // Before a battle, the name is already the player's record, which also contains the vehicle. Keep it.
        if (client.PlayerName == "") client.PlayerName = signIn[SignIn.UserField];
        client.Connect(new()
        {
            Version = request.PlayerGroup, // the server keeps players of different versions apart
            Servers = properties.FindServers(request.UsesLocalServer),
            SignIn = signIn,
            AutoJoinLobby = request.JoinsLobby,
        });
    }

    /// <summary>Connects again to the players among whom the client was before: all players, or those with a slow connection.</summary>
    public void Reconnect() =>
        Connect(new() { PlayerGroup = _lastPlayerGroup, LogMessage = "GameNetwork - connect again" });
}

/// <summary>The name and login with which this client signs in to the game server.</summary>
internal sealed class ClientIdentity(OwnNickname nickname, ServerLogin login, BotHostSettings botHost)
{
    /// <param name="isLoginRequired">Whether the server only admits players with an account.</param>
    public SignIn CreateSignIn(bool isLoginRequired)
    {
        if (botHost.IsActive)
            return SignIn.CreateForBotHost(App.GetOption(MenuAiManager.HostKeyOption), botHost.PlayerName);
        var version = AppConstant.VersionCode.ToString(CultureInfo.InvariantCulture);
        return SignIn.CreateForPlayer(version, nickname.UpdateFromAccount(), isLoginRequired ? login.Secret : null);
    }

    /// <summary>Whether a connection uses the player's current name and login. The server soon closes other connections.</summary>
    public bool IsCurrent(SignIn? signIn)
    {
        if (signIn == null || signIn[SignIn.UserField] != nickname.UpdateFromAccount()) return false;
        var hasLogin = signIn.Secret.Length > 0; // some servers don't require an account
        return !hasLogin || signIn.Login == login.Secret?.Name;
    }
}
