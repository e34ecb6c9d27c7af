using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>How to connect to the game server.</summary>
/// <param name="Version">Only clients that connect with the same version meet each other.</param>
internal sealed record ConnectRequest(string Version)
{
    /// <summary>Whether to join the server's lobby, in which clients see the rooms and each other.</summary>
    public bool JoinsLobby { get; init; }

    /// <summary>Whether to use the server in this process instead of the one that the player has chosen.</summary>
    public bool IsServerLeft { get; init; } = GameServer.IsLeft;

    public string LogMessage { get; init; } = "GameNetwork - connect";
}

/// <summary>Connects the client to the game server of the best region, and signs it in.</summary>
internal sealed class GameServerConnection(RoomClient client)
{
    /// <summary>
    /// Name of the setting for the region to connect to: the fastest one last time, or one that was requested. If the setting is empty, all
    /// enabled regions are tried.
    /// </summary>
    public const string PreferredRegionSetting = "bestRegion";

    private string _version = "";

    public void Connect(ConnectRequest request)
    {
        _version = request.Version;
        Log.Info(request.LogMessage);
        if (client.IsConnected)
        {
            Log.Info($"{client.State} In Room {client.Room}; {request.Version}");
            return;
        }
        client.Connect(new()
        {
            Version = request.Version,
            Servers = GetServers(request.IsServerLeft),
            SignIn = CreateSignIn(request.IsServerLeft),
            AutoJoinLobby = request.JoinsLobby,
        });
    }

    /// <summary>Connects to the same pool of players as before: the normal one, or the one for slow connections.</summary>
    public void Reconnect() => Connect(new(_version) { LogMessage = "GameNetwork - connect again" });

    private static RegionServer[] GetServers(bool isServerLeft)
    {
        var preferredRegion = Preferences.GetText(PreferredRegionSetting);
        IReadOnlyList<string> regions = preferredRegion is { Length: > 0 } ? [preferredRegion] : GamePropertiesManager.Regions;
        return [.. regions.Select(region => GamePropertiesManager.GetServer(region, isServerLeft))];
    }

    private SignIn CreateSignIn(bool isServerLeft)
    {
        if (BotHostSettings.Current is { IsActive: true } host)
            return SignIn.CreateForBotHost(App.GetOption(MenuAiManager.HostKeyOption), host.PlayerName);
        var name = UserManager.Instance.StorePlayerName();
        if (client.PlayerName == "") client.PlayerName = name;
        var version = AppConstant.VersionCode.ToString(CultureInfo.InvariantCulture);
        var isSignInRequired = GameServer.IsShared && !isServerLeft;
        return SignIn.CreateForPlayer(version, name, isSignInRequired ? ServerLogin.Secret : null);
    }

    /// <summary>Whether the client is signed in under the player's current name and with their latest login.</summary>
    public static bool IsIdentityCurrent(SignIn? signIn)
    {
        if (signIn == null || signIn[SignIn.UserField] != UserManager.Instance.StorePlayerName()) return false;
        return signIn.Secret.Length == 0 || signIn.Login == ServerLogin.Secret?.Name;
    }
}
