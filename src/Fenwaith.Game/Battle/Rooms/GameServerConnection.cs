using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>How to connect to the game server.</summary>
internal sealed record ConnectRequest
{
    /// <summary>Version of the messages between clients. Beta testers and slow players have versions of their own.</summary>
    public static string CurrentVersion => AppManager.IsBetaTesting ? "beta" : Protocol.NetVersion;

    /// <summary>Connects to players with a slow connection, who only meet each other.</summary>
    public static ConnectRequest ToSlowPlayers => new()
    {
        Version = CurrentVersion + AppManager.BadPingNetVersionSuffix,
        LogMessage = "GameNetwork - connect to bad ping",
    };

    /// <summary>Only clients that connect with the same version meet each other.</summary>
    public string Version { get; init; } = CurrentVersion;

    /// <summary>Whether to join the server's lobby, in which clients see the rooms and each other.</summary>
    public bool JoinsLobby { get; init; }

    /// <summary>Whether to use the server in this process, even if the player has chosen another one.</summary>
    public bool UsesLocalServer { get; init; } = GameServer.IsUnreachable;
    public string LogMessage { get; init; } = "GameNetwork - connect";
}

/// <summary>Connects the client to the game server of the best region, and signs it in.</summary>
internal sealed class GameServerConnection(RoomClient client)
{
    /// <summary>Name of the setting for the last or requested region. While it is empty, all enabled regions are tried.</summary>
    public const string PreferredRegionSetting = "bestRegion";

    private string _lastVersion = "";

    /// <summary>The player's nickname. It may have changed since the client connected.</summary>
    private static string CurrentNick => UserManager.Instance.StorePlayerName();

    public void Connect(ConnectRequest request)
    {
        _lastVersion = request.Version;
        Log.Info(request.LogMessage);
        if (client.IsConnected)
        {
            Log.Info($"{client.State} In Room {client.Room}; {request.Version}");
            return;
        }
        client.Connect(new()
        {
            Version = request.Version,
            Servers = FindServers(request.UsesLocalServer),
            SignIn = CreateSignIn(request.UsesLocalServer),
            AutoJoinLobby = request.JoinsLobby,
        });
    }

    /// <summary>Connects again to the players among whom the client was before: all players, or those with a slow connection.</summary>
    public void Reconnect() => Connect(new() { Version = _lastVersion, LogMessage = "GameNetwork - connect again" });

    private static RegionServer[] FindServers(bool usesLocalServer)
    {
        var preferredRegion = Preferences.GetText(PreferredRegionSetting);
        IReadOnlyList<string> regions = preferredRegion is { Length: > 0 } ? [preferredRegion] : GamePropertiesManager.Regions;
        return [.. regions.Select(region => GamePropertiesManager.GetServer(region, usesLocalServer))];
    }

    private SignIn CreateSignIn(bool usesLocalServer)
    {
        if (BotHostSettings.Current is { IsActive: true } host)
            return SignIn.CreateForBotHost(App.GetOption(MenuAiManager.HostKeyOption), host.PlayerName);
        var nick = CurrentNick;
        if (client.PlayerName == "") client.PlayerName = nick;
        var version = AppConstant.VersionCode.ToString(CultureInfo.InvariantCulture);
        var isSignInRequired = GameServer.IsShared && !usesLocalServer;
        return SignIn.CreateForPlayer(version, nick, isSignInRequired ? BackEndManager.Session.Login.Secret : null);
    }

    /// <summary>Whether the client uses the player's current name and login. The server soon closes other connections.</summary>
    public static bool IsIdentityCurrent(SignIn? signIn)
    {
        if (signIn == null || signIn[SignIn.UserField] != CurrentNick) return false;
        return signIn.Secret.Length == 0 || signIn.Login == BackEndManager.Session.Login.Secret?.Name;
    }
}
