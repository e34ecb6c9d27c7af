using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The game's way to the rooms in which players meet. Players' records and rooms are in files of their own.</summary>
public static partial class GameNetwork
{
    public const int MaxGamePlayers = AppConstant.MaxGamePlayers;

    /// <summary>
    /// The region to connect to: the one that answered first last time, or one that was asked for.
    /// Without it all enabled ones are tried.
    /// </summary>
    internal const string BestRegionPreference = "bestRegion";
    private const string BetaVersion = "beta";

    private static RoomClient? _client;
    private static string _version = "";

    static GameNetwork() => GameHost.Fresh += Reset;

    /// <summary>What carries the messages. Tests put a net in memory here.</summary>
    public static INet? Net { get; set; }

    /// <summary>A battle without others: the training.</summary>
    public static bool IsOfflineGame { get; set; } = true;

    public static string GameNetVersion => AppManager.IsBetaTesting ? BetaVersion : AppConstant.VersionNetWW2;

    public static RoomClient Client
    {
        get
        {
            if (_client != null) return _client;
            _client = new(Net ??= new UdpNet()) { Log = Log.Info, MustWait = static () => Scenes.IsChanging };
            _client.Instantiated += Appear;
            _client.ConnectedToMaster += static () => Preferences.Set(BestRegionPreference, Client.Region);
            _client.PlayerLeft += static _ => DismissBotsWithoutHost();
            _client.ConnectFailed += AskWhy;
            _client.ConnectionLost += AskWhy;
            PassOn(_client);
            App.Deliveries += static () => _client?.Step(Clock.SinceStart);
            App.Quitting += End;
            return _client;
        }
    }

    public static bool IsConnected => Client.IsConnected;
    public static bool IsMaster => Client.IsMaster;

    /// <summary>
    /// The connection was made under the name that the player has now, and with this machine's newest secret if it needed one.
    /// An older one ends soon.
    /// </summary>
    public static bool KnowsMe
    {
        get
        {
            if (Client.SignIn is not { } known || known[SignIn.UserField] != UserManager.Instance.TakeMyName()) return false;
            return known.Secret.Length == 0 || known.Login == ServerLogin.Secret?.Name;
        }
    }

    /// <summary>Seconds on the clock that all players of a room share.</summary>
    public static double GetTime() => Client.TimeAt(Clock.SinceStart);

    /// <summary>Milliseconds.</summary>
    public static int GetNetworkPing() => Client.RoundTrip;
    public static string GetJoinedRoomName() => Client.Room?.Name ?? "";

    public static void Connect() => Connect(GameNetVersion);
    public static void ConnectToServer() => Connect();

    public static void ConnectToServer(string region)
    {
        Preferences.Set(BestRegionPreference, region);
        ConnectToServer();
    }

    /// <summary>Players with a slow connection meet only each other.</summary>
    public static void ConnectToBadPingServer() =>
        Connect(GameNetVersion + AppManager.BadPingNetVersionSuffix, "GameNetwork - connect to bad ping");

    public static void ConnectToServerAndJoinLobby() => Connect(GameNetVersion, joinsLobby: true);

    public static void ConnectToServerAndJoinLobby(string region, string version)
    {
        Preferences.Set(BestRegionPreference, region);
        FWDebug.Log("VERSION: " + version);
        Connect(version, joinsLobby: true);
    }

    /// <summary>To the players among whom the battle began: those with a slow connection are by themselves.</summary>
    public static void ConnectAgain() => Connect(_version, "GameNetwork - connect again");

    private static void Connect(string version, string line = "GameNetwork - connect", bool joinsLobby = false)
    {
        IsOfflineGame = false;
        _version = version;
        FWDebug.Log(line);
        if (Client.IsConnected)
        {
            FWDebug.Log($"{Client.State} In Room {Client.Room}; {version}");
            return;
        }
        Client.Connect(new() { Version = version, Servers = Servers(), SignIn = Sign(), AutoJoinLobby = joinsLobby });
    }

    private static RegionServer[] Servers()
    {
        var best = Preferences.Text(BestRegionPreference);
        IReadOnlyList<string> regions = best is { Length: > 0 } ? [best] : GamePropertiesManager.Regions;
        return [.. regions.Select(GamePropertiesManager.ServerOf)];
    }

    private static SignIn Sign()
    {
        if (MenuAiManager.IsActiveAI) return SignIn.Host(App.Option(MenuAiManager.KeyOption), MenuAiManager.PlayerName);
        var name = UserManager.Instance.TakeMyName();
        if (Client.PlayerName == "") Client.PlayerName = name;
        var version = AppConstant.VersionCode.ToString(CultureInfo.InvariantCulture);
        return SignIn.Player(version, name, GameServer.IsOwn ? null : ServerLogin.Secret);
    }

    /// <summary>Before a connection anybody on the way can refuse it in the server's name, so no login is given up for that.</summary>
    private static void AskWhy(LossCause cause)
    {
        if (cause == LossCause.SignInRefused) BackEndManager.Instance?.AskWhyRefused();
    }

    public static void DisconnectFromServer() => Client.Disconnect();
    public static void LoadLevel(string sceneName) => Scenes.Load(sceneName);

    /// <summary>Removes what is left of an earlier battle, on this machine only.</summary>
    public static void PreviousGameCleanUp()
    {
        FWDebug.Log("CleanUp Previous Game");
        foreach (var view in Client.Objects) (view.Subject as Node)?.Destroy();
        Client.ForgetObjects();
    }

    /// <summary>Brings a vehicle into the battle, here and at all others.</summary>
    public static Node? InstantiateTank(GCPlayer player, Vector3 position, Quaternion rotation)
    {
        var isBot = GameConfig.AiPlayers.Contains(player);
        var record = new TankNetDto
        {
            NickName = isBot ? player.NickName : UserSettings.Instance.CreateClanNick(player.NickName), // bots are in no clan
            PlayerId = player.ID,
            TankId = player.TankId,
            WeaponId = player.WeaponId,
            IsTeamA = player.IsTeamA,
            IsPlatinum = player.IsPlatinum,
            PlayerOrderInTeam = player.OrderInTeam,
        };
        if (isBot) EquipBot(record);
        else EquipOwn(record);
        var path = TankManager.Instance.ResolveTankResourcePathById(player.TankId);
        var hitPoints = record.CurrentTankSettings.shieldHP;
        return Client.Instantiate(path, position, rotation, record.Serialize(), record.PlayerId, hitPoints)?.Subject as Node;
    }

    /// <summary>With all that the player has made of it, and the boosters for this battle.</summary>
    private static void EquipOwn(TankNetDto record)
    {
        var boosters = new BoosterManagerUUI(record.TankId);
        record.CurrentTankSettings = boosters.ApplyBoosters(TankManager.Instance.GetCurrentTankSettingsById(record.TankId));
        var weapons = WeaponManager.Instance;
        if (record.WeaponId > 0)
        {
            var cannon = weapons.GetCurrentWeaponSettingsById(record.WeaponId);
            record.CurrentWeaponSettings = boosters.ApplyWeaponBoosters(cannon);
        }
        var launcher = new TankUpgrades(record.TankId).WeaponSecondaryID;
        if (launcher > 0) record.CurrentRocketSettings = weapons.GetCurrentWeaponSettingsById(launcher);
    }

    /// <summary>As the model leaves the factory: nobody pays for upgrades and boosters that enemies in the same model have too.</summary>
    internal static void EquipBot(TankNetDto record)
    {
        record.CurrentTankSettings = TankManager.Instance.GetBotSettings(record.TankId);
        // Whoever has invited it may have named a vehicle that there is not. The server would refuse it, and it would fight here alone.
        var tier = PlayerNames.TierOf(GameConfig.startingList?[record.PlayerId] ?? "");
        record.CurrentTankSettings.shieldHP = Math.Max(record.CurrentTankSettings.shieldHP, BattleLevel.LeastOfBot(tier));
        record.CurrentWeaponSettings = WeaponManager.Instance.GetWeaponSettings(record.WeaponId, level: 0);
        var launcher = TankManager.Instance.GetDefaultSecondaryWeapon(record.TankId);
        record.CurrentRocketSettings = WeaponManager.Instance.GetWeaponSettings(launcher, level: 0);
    }

    /// <summary>Makes the node of an object that somebody has brought into the room.</summary>
    private static void Appear(NetView view)
    {
        var record = GameConfig.startingList == null ? null : TankNetwork.ReadRecord(view);
        var path = record == null ? view.Path : TankManager.Instance.ResolveTankResourcePathById(record.TankId);
        if ((Library.Find<Template>(path) ?? Library.Find<Template>(Tanks.Mosquito.TemplatePath)) is not { } template)
        {
            Log.Error($"There is no template \"{view.Path}\" for what {view.Owner} has brought.");
            return;
        }
        var node = template.Make(view.Position, view.Rotation);
        view.Subject = node;
        List<INetObject> parts = [];
        node.GetBelow(parts);
        foreach (var part in parts)
        {
            view.Add(part);
            part.Joined(view);
        }
    }

    private static void End()
    {
        _client?.Dispose();
        _client = null;
    }

    private static void Reset()
    {
        End();
        Net = null;
        IsOfflineGame = true;
        _version = "";
    }
}
