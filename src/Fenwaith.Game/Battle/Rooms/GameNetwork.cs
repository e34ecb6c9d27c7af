using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The connection to the multiplayer server, and the room that the player is in.</summary>
public static partial class GameNetwork
{
    public const int MaxGamePlayers = AppConstant.MaxGamePlayers;

    /// <summary>
    /// Name of the setting for the region to connect to: the fastest one last time, or one that was requested. If the setting is empty, all
    /// enabled regions are tried.
    /// </summary>
    internal const string PreferredRegionSetting = "bestRegion";
    private const string BetaNetVersion = "beta";

    private static RoomClient? _client;
    private static string _version = "";

    static GameNetwork() => GameHost.GameStarting += Reset;

    /// <summary>The network transport. Tests replace it with an in-memory network.</summary>
    public static INet? Net { get; set; }

    /// <summary>Whether the battle is played without a server or other players, as in training.</summary>
    public static bool IsOfflineGame { get; set; } = true;

    public static string GameNetVersion => AppManager.IsBetaTesting ? BetaNetVersion : AppConstant.VersionNetWW2;

    public static RoomClient Client
    {
        get
        {
            if (_client != null) return _client;
            _client = new(Net ??= new UdpNet()) { Log = Log.Info, ShouldHoldEvents = static () => Scenes.IsChanging };
            _client.Instantiated += NetObjects.CreateNode;
            _client.ConnectedToMaster += static () => Preferences.Set(PreferredRegionSetting, Client.Region);
            _client.PlayerLeft += static _ => Bots.RemoveWithoutHost();
            _client.ConnectFailed += RequestSignInRefusalReason;
            _client.ConnectionLost += RequestSignInRefusalReason;
            RoomEvents.Forward(_client);
            App.FrameStarting += static () => _client?.Step(Clock.RealTime);
            App.Quitting += Disconnect;
            return _client;
        }
    }

    /// <summary>Finds and creates rooms.</summary>
    internal static RoomFinder Rooms => new(Client);

    /// <summary>The bots in the current room.</summary>
    internal static RoomBots Bots => new(Client);

    /// <summary>A vehicle's properties in the current room.</summary>
    /// <param name="playerId">The participant's number on the starting list.</param>
    internal static VehicleProperties GetVehicleProperties(int playerId) => new(Client, playerId);

    public static bool IsConnected => Client.IsConnected;
    public static bool IsMaster => Client.IsMaster;

    /// <summary>The player's record in battles, and their nickname elsewhere.</summary>
    public static string NetPlayerName => Client.PlayerName;

    /// <summary>This client's number in its room. 0 outside rooms.</summary>
    public static int NetPlayerId => Client.Room?.LocalPlayer.Id ?? 0;

    /// <summary>Number of participants in the room, including bots.</summary>
    public static int RoomPlayerCount =>
        Client.Room is { } room ? Math.Min(room.Players.Count + Bots.Records.Length, MaxGamePlayers) : 0;

    /// <summary>
    /// Whether the connection uses the player's current name and latest login. The server soon closes connections with an older login.
    /// </summary>
    public static bool IsIdentityCurrent
    {
        get
        {
            if (Client.SignIn is not { } signIn || signIn[SignIn.UserField] != UserManager.Instance.StorePlayerName()) return false;
            return signIn.Secret.Length == 0 || signIn.Login == ServerLogin.Secret?.Name;
        }
    }

    /// <summary>Seconds on the clock that all clients in a room share.</summary>
    public static double GetTime() => Client.ToSharedTime(Clock.RealTime);

    /// <summary>Round-trip time to the server in milliseconds.</summary>
    public static int GetNetworkPing() => Client.PingMilliseconds;
    public static string GetJoinedRoomName() => Client.Room?.Name ?? "";

    /// <summary>Returns a pseudorandom result that is the same on all clients. It depends only on the seed and the room's name.</summary>
    public static bool FlipCoin(int seed)
    {
        if (Client.Room is not { } room) return Dice.NextInteger(0, 2) == 0;
        var hash = (uint)seed;
        foreach (var character in room.Name) hash = (hash ^ character) * 16777619;
        return (hash >> 16 & 1) == 0;
    }

    /// <summary>Removes the objects of an earlier battle, and gives the player a record for the next one.</summary>
    public static void SetupLobby(string nickName, int tankId, int weaponId, int teamId, bool isPlatinum)
    {
        NetObjects.RemoveAll(Client);
        SetNetPlayerName(nickName, tankId, weaponId, teamId, isPlatinum);
    }

    public static void Connect() => Connect(GameNetVersion);
    public static void ConnectToServer() => Connect();

    public static void ConnectToServer(string region)
    {
        Preferences.Set(PreferredRegionSetting, region);
        ConnectToServer();
    }

    /// <summary>Connects to the pool of players with a slow connection, who only meet each other.</summary>
    public static void ConnectToBadPingServer() =>
        Connect(GameNetVersion + AppManager.BadPingNetVersionSuffix, "GameNetwork - connect to bad ping");

    public static void ConnectToServerAndJoinLobby() => Connect(GameNetVersion, joinsLobby: true);

    /// <summary>
    /// Connects to the server that the player has specified, even if it couldn't be reached earlier, because it may be available again.
    /// </summary>
    public static void ConnectToServerAndJoinLobby(string region, string version)
    {
        Preferences.Set(PreferredRegionSetting, region);
        Log.Info("VERSION: " + version);
        Connect(version, joinsLobby: true, isServerLeft: false);
    }

    /// <summary>Reconnects to the same pool of players as before: the normal one, or the one for slow connections.</summary>
    public static void Reconnect() => Connect(_version, "GameNetwork - connect again");

    private static void Connect(string version, string logMessage = "GameNetwork - connect", bool joinsLobby = false) =>
        Connect(version, joinsLobby, GameServer.IsLeft, logMessage);

    /// <param name="isServerLeft">Whether to use the server in this process instead of the one that the player has specified.</param>
    private static void Connect(string version, bool joinsLobby, bool isServerLeft, string logMessage = "GameNetwork - connect")
    {
        IsOfflineGame = false;
        _version = version;
        Log.Info(logMessage);
        if (Client.IsConnected)
        {
            Log.Info($"{Client.State} In Room {Client.Room}; {version}");
            return;
        }
        Client.Connect(new()
        {
            Version = version,
            Servers = GetServers(isServerLeft),
            SignIn = CreateSignIn(isServerLeft),
            AutoJoinLobby = joinsLobby,
        });
    }

    private static RegionServer[] GetServers(bool isServerLeft)
    {
        var preferredRegion = Preferences.GetText(PreferredRegionSetting);
        IReadOnlyList<string> regions = preferredRegion is { Length: > 0 } ? [preferredRegion] : GamePropertiesManager.Regions;
        return [.. regions.Select(region => GamePropertiesManager.GetServer(region, isServerLeft))];
    }

    private static SignIn CreateSignIn(bool isServerLeft)
    {
        if (BotHostSettings.Current is { IsActive: true } host)
            return SignIn.CreateForBotHost(App.GetOption(MenuAiManager.HostKeyOption), host.PlayerName);
        var name = UserManager.Instance.StorePlayerName();
        if (Client.PlayerName == "") Client.PlayerName = name;
        var version = AppConstant.VersionCode.ToString(CultureInfo.InvariantCulture);
        var isSignInRequired = GameServer.IsShared && !isServerLeft;
        return SignIn.CreateForPlayer(version, name, isSignInRequired ? ServerLogin.Secret : null);
    }

    /// <summary>
    /// Asks the back end why the server refused the login. The refusal alone doesn't sign the player out, because an attacker on the
    /// network could forge it.
    /// </summary>
    private static void RequestSignInRefusalReason(ConnectionError cause)
    {
        if (cause == ConnectionError.SignInRefused) BackEndManager.Instance?.SignIn.AskWhyRefused();
    }

    public static void DisconnectFromServer() => Client.Disconnect();
    public static void LoadLevel(string sceneName) => Scenes.Load(sceneName);

    private static void Disconnect()
    {
        _client?.Dispose();
        _client = null;
    }

    private static void Reset()
    {
        Disconnect();
        Net = null;
        IsOfflineGame = true;
        _version = "";
    }
}
