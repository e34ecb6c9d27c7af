using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The connection to the multiplayer server. Players' records, rooms and teams are in separate files.</summary>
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
            _client.Instantiated += CreateNode;
            _client.ConnectedToMaster += static () => Preferences.Set(PreferredRegionSetting, Client.Region);
            _client.PlayerLeft += static _ => RemoveBotsWithoutHost();
            _client.ConnectFailed += RequestSignInRefusalReason;
            _client.ConnectionLost += RequestSignInRefusalReason;
            ForwardEvents(_client);
            App.FrameStarting += static () => _client?.Step(Clock.RealTime);
            App.Quitting += Disconnect;
            return _client;
        }
    }

    public static bool IsConnected => Client.IsConnected;
    public static bool IsMaster => Client.IsMaster;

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

    public static void ConnectToServerAndJoinLobby(string region, string version)
    {
        Preferences.Set(PreferredRegionSetting, region);
        FWDebug.Log("VERSION: " + version);
        Connect(version, joinsLobby: true);
    }

    /// <summary>Reconnects to the same pool of players as before: the normal one, or the one for slow connections.</summary>
    public static void Reconnect() => Connect(_version, "GameNetwork - connect again");

    private static void Connect(string version, string logMessage = "GameNetwork - connect", bool joinsLobby = false)
    {
        IsOfflineGame = false;
        _version = version;
        FWDebug.Log(logMessage);
        if (Client.IsConnected)
        {
            FWDebug.Log($"{Client.State} In Room {Client.Room}; {version}");
            return;
        }
        Client.Connect(new() { Version = version, Servers = GetServers(), SignIn = CreateSignIn(), AutoJoinLobby = joinsLobby });
    }

    private static RegionServer[] GetServers()
    {
        var preferredRegion = Preferences.GetText(PreferredRegionSetting);
        IReadOnlyList<string> regions = preferredRegion is { Length: > 0 } ? [preferredRegion] : GamePropertiesManager.Regions;
        return [.. regions.Select(GamePropertiesManager.GetServer)];
    }

    private static SignIn CreateSignIn()
    {
        if (BotHostSettings.Current is { IsActive: true } host)
            return SignIn.CreateForBotHost(App.GetOption(MenuAiManager.HostKeyOption), host.PlayerName);
        var name = UserManager.Instance.StorePlayerName();
        if (Client.PlayerName == "") Client.PlayerName = name;
        var version = AppConstant.VersionCode.ToString(CultureInfo.InvariantCulture);
        return SignIn.CreateForPlayer(version, name, GameServer.IsLocal ? null : ServerLogin.Secret);
    }

    /// <summary>
    /// Asks the back end why the server refused the login. The refusal alone doesn't sign the player out, because an attacker on the
    /// network could forge it.
    /// </summary>
    private static void RequestSignInRefusalReason(ConnectionError cause)
    {
        if (cause == ConnectionError.SignInRefused) BackEndManager.Instance?.RequestRefusalReason();
    }

    public static void DisconnectFromServer() => Client.Disconnect();
    public static void LoadLevel(string sceneName) => Scenes.Load(sceneName);

    /// <summary>Removes the networked objects of an earlier battle, on this client only.</summary>
    public static void PreviousGameCleanUp()
    {
        FWDebug.Log("CleanUp Previous Game");
        foreach (var view in Client.Objects) (view.UserData as Node)?.Destroy();
        Client.ForgetObjects();
    }

    /// <summary>Spawns a vehicle for everyone in the room.</summary>
    public static Node? InstantiateTank(GCPlayer player, Vector3 position, Quaternion rotation)
    {
        var isBot = GameConfig.AiPlayers.Contains(player);
        var record = new TankNetDto
        {
            NickName = isBot ? player.NickName : UserSettings.Instance.CreateClanNick(player.NickName), // bots have no clan
            PlayerId = player.ID,
            TankId = player.TankId,
            WeaponId = player.WeaponId,
            IsTeamA = player.IsTeamA,
            IsPlatinum = player.IsPlatinum,
            PlayerOrderInTeam = player.OrderInTeam,
        };
        if (isBot) EquipBotVehicle(record);
        else EquipPlayerVehicle(record);
        var templatePath = TankManager.Instance.ResolveTankResourcePathById(player.TankId);
        var hitPoints = record.CurrentTankSettings.shieldHP;
        return Client.Instantiate(templatePath, position, rotation, record.Serialize(), record.PlayerId, hitPoints)?.UserData as Node;
    }

    /// <summary>Fills in the player's upgraded settings, and the boosters for this battle.</summary>
    private static void EquipPlayerVehicle(TankNetDto record)
    {
        var boosters = new BoosterManagerUUI(record.TankId);
        record.CurrentTankSettings = boosters.ApplyBoosters(TankManager.Instance.GetCurrentTankSettingsById(record.TankId));
        var weapons = WeaponManager.Instance;
        if (record.WeaponId > 0)
        {
            var cannon = weapons.GetCurrentWeaponSettingsById(record.WeaponId);
            record.CurrentWeaponSettings = boosters.ApplyWeaponBoosters(cannon);
        }
        var launcherId = new TankUpgrades(record.TankId).WeaponSecondaryID;
        if (launcherId > 0) record.CurrentRocketSettings = weapons.GetCurrentWeaponSettingsById(launcherId);
    }

    /// <summary>
    /// Fills in the stock settings of the bot's vehicle and weapons. Bots get no upgrades or boosters, because players wouldn't pay for
    /// advantages that their enemies have too.
    /// </summary>
    internal static void EquipBotVehicle(TankNetDto record)
    {
        record.CurrentTankSettings = TankManager.Instance.GetBotSettings(record.TankId);
        // Another client chose the bot's vehicle, which may not exist. The server rejects vehicles with too few hit points, and the bot
        // would then exist on this client only.
        var tier = PlayerNames.GetVehicleTier(GameConfig.startingList?[record.PlayerId] ?? "");
        record.CurrentTankSettings.shieldHP = Math.Max(record.CurrentTankSettings.shieldHP, BattleLevel.GetMinBotHitPoints(tier));
        record.CurrentWeaponSettings = WeaponManager.Instance.GetWeaponSettings(record.WeaponId, level: 0);
        var launcherId = TankManager.Instance.GetDefaultSecondaryWeapon(record.TankId);
        record.CurrentRocketSettings = WeaponManager.Instance.GetWeaponSettings(launcherId, level: 0);
    }

    /// <summary>Creates the node for an object that a client has spawned in the room.</summary>
    private static void CreateNode(NetView view)
    {
        var record = GameConfig.startingList == null ? null : TankNetwork.ReadRecord(view);
        var templatePath = record == null ? view.Path : TankManager.Instance.ResolveTankResourcePathById(record.TankId);
        if ((Library.Find<Template>(templatePath) ?? Library.Find<Template>(Tanks.Mosquito.TemplatePath)) is not { } template)
        {
            Log.Error($"There is no template \"{view.Path}\" for an object that {view.Owner} created.");
            return;
        }
        var node = template.Instantiate(view.Position, view.Rotation);
        view.UserData = node;
        List<INetObject> netObjects = [];
        node.GetBelow(netObjects);
        foreach (var netObject in netObjects)
        {
            view.AddBehaviour(netObject);
            netObject.OnAttachedToView(view);
        }
    }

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
