using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// A complete battle on a server in memory. It starts in the lobby as in the real game, and runs as fast as the machine allows.
/// </summary>
internal sealed class RoomBattle : IDisposable
{
    private const int Port = 7;

    /// <summary>The server's uptime in seconds when the test starts. It is longer than any battle.</summary>
    private const double ServerUptimeSeconds = 1000;
    public const double StepSeconds = 0.02;

    private readonly GameHost _game;
    private readonly RoomServer _server;
    private readonly InterruptibleNetwork _network;
    private readonly List<RoomClient> _otherClients = [];
    private readonly MemoryNet _net;

    /// <param name="isShared">Whether other players can connect, so that the lobby waits for them before it fills up with bots.</param>
    public RoomBattle(string? dataFolder = null, int seed = 1, IPlatform? platform = null, string? map = null,
        bool isTouch = false, bool isShared = false, int vehicleId = 0)
    {
        _game = GameHost.Start(new()
        {
            Options = new()
            {
                ["scene"] = map ?? AppConstant.SceneGames[0],
                ["vehicle"] = vehicleId.ToString(CultureInfo.InvariantCulture),
                ["server"] = isShared ? Ports.GetAddress(Port) : "",
            },
            Assemblies = GameAssemblies.Content,
            DataFolder = dataFolder,
            Seed = seed,
            Platform = platform,
            UsesTouch = isTouch,
        });
        Log.LineWritten += (text, _, kind) =>
        {
            if (kind is LogKind.Error or LogKind.Exception) Errors.Add(text);
        };
        _net = new(seed) { Delay = 0.01 };
        _server = new(
            _net.Listen(Port), new() { Accounts = new UncheckedAccounts(), GenerateRoomName = _net.GenerateRoomName, Log = Refusals.Add });
        _network = new(_net);
        GameNetwork.Net = _network;
        GameServer.Local = new(static () => Port);
        App.FrameStarting += () =>
        {
            _net.Now = Clock.RealTime;
            _server.Step(ServerUptimeSeconds + Clock.RealTime);
            foreach (var client in _otherClients) client.Step(Clock.RealTime);
        };
        GameScenes.LoadLobby();
    }

    public GameHost Game => _game;
    public List<string> Errors { get; } = [];

    /// <summary>The server's log entries about messages that it refused. Unmodified games cause none.</summary>
    public List<string> Refusals { get; } = [];

    /// <summary>The fraction of datagrams that are lost.</summary>
    public double PacketLoss { set => _net.PacketLoss = value; }

    /// <summary>Connects another client to the same server. This client doesn't run the game.</summary>
    /// <param name="name">The player's name in the room.</param>
    public RoomClient Connect(string name, Action<ILink> onLinkCreated)
    {
        var client = new RoomClient(new LinkCapturingNet(_net, onLinkCreated)) { PlayerName = name };
        client.Connect(new()
        {
            Version = GameNetwork.GameNetVersion,
            Servers = [new("eu", "server", Port)],
            SignIn = SignIn.CreateForPlayer(UncheckedAccounts.ClientVersion, PlayerNames.GetNick(name)),
        });
        _otherClients.Add(client);
        AdvanceUntil(() => client.IsConnected, maxSeconds: 5);
        return client;
    }

    /// <summary>Cuts the current connection without telling either end. New connections still work.</summary>
    public void CutConnection() => _net.CutConnections(_network.LastConnection!);

    /// <summary>Whether the computer has a network. Without one, every attempt to connect fails immediately.</summary>
    public bool HasNetwork { set => _network.HasNetwork = value; }

    public static GameManager Battle => GameManager.Instance!;

    /// <summary>Whether the player has loaded the map and the battle has begun.</summary>
    public static bool IsFighting() => GameManager.IsReady && Battle.IsGameStarted;

    public void Advance(double seconds, double frameSeconds = StepSeconds) => _game.Advance(seconds, frameSeconds);

    /// <summary>Advances the battle until the condition is true.</summary>
    public void AdvanceUntil(Func<bool> condition, double maxSeconds)
    {
        for (var elapsedSeconds = 0.0; !condition(); elapsedSeconds += 0.1)
        {
            if (elapsedSeconds >= maxSeconds)
                throw new TimeoutException($"The condition was not met within {maxSeconds} s. {string.Join('\n', Errors)}");
            Advance(0.1);
        }
    }

    /// <summary>Advances the battle until the condition is true, while a scripted player fights with keyboard and mouse.</summary>
    public void FightUntil(Func<bool> condition, double maxSeconds, Skill skill = Skill.PerfectAim) =>
        AdvanceUntil(static player => player.Play(), condition, maxSeconds, skill);

    /// <summary>Advances the battle until the condition is true, while a scripted player drives to the destination.</summary>
    public void DriveUntil(Vector3 destination, Func<bool> condition, double maxSeconds) =>
        AdvanceUntil(player => player.FightWhileDrivingTo(destination), condition, maxSeconds);

    private void AdvanceUntil(Action<ScriptedPlayer> controlPlayer, Func<bool> condition, double maxSeconds, Skill skill = Skill.PerfectAim)
    {
        var player = new ScriptedPlayer(_game, skill);
        AdvanceUntil(PlayAndCheck, maxSeconds);

        bool PlayAndCheck()
        {
            controlPlayer(player);
            return condition();
        }
    }

    /// <summary>Starts a battle with an armour booster that is refilled automatically.</summary>
    public void FightWithBooster(BoosterId booster, int coins)
    {
        AdvanceUntil(static () => LobbyManageruUI.Instance != null, maxSeconds: 5);
        UserManager.Instance.Wallet.SetStartBalance(coins, 0);
        var boosters = new VehicleBoosters(TankManager.AlwaysUnlockedTankId, UserSettings.Instance);
        boosters[SlotId.slot02] = new Booster(booster, boosters.TankId);
        boosters.SetAutoRefill(SlotId.slot02, isOn: true);
        AdvanceUntil(IsFighting, maxSeconds: 30);
    }

    /// <summary>Moves all other vehicles behind the player's, so that none of them hides the enemy's name.</summary>
    public static void MoveOthersBehind(VehicleController ownVehicle, VehicleController enemy)
    {
        var otherVehicles = Battle.Vehicles.All.FindAll(vehicle => vehicle != ownVehicle && vehicle != enemy);
        for (var i = 0; i < otherVehicles.Count; i++) otherVehicles[i].Node.Position = ownVehicle.Node.ToWorld(new(i * 6 - 30, 1, -30));
    }

    public void PressKey(Key key)
    {
        _game.Press(key);
        Advance(StepSeconds);
        _game.Release(key);
        Advance(StepSeconds);
    }

    public void Dispose()
    {
        _game.Dispose();
        _server.Dispose();
    }

    /// <summary>A network that a test can switch off, and whose latest connection it can cut.</summary>
    private sealed class InterruptibleNetwork(INet net) : INet
    {
        private readonly MemoryNet _emptyNetwork = new(seed: 0);

        public ILink? LastConnection { get; private set; }
        public bool HasNetwork { get; set; } = true;
        public ILink Listen(int port) => net.Listen(port);

        public ILink Connect(string address, int port, SignIn signIn)
        {
            if (HasNetwork) return LastConnection = net.Connect(address, port, signIn);
            var failedConnection = _emptyNetwork.Connect(address, port, signIn);
            _emptyNetwork.Now += 10;
            return failedConnection;
        }
    }
}
