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
    private const double ServerUptime = 1000;
    public const double Step = 0.02;

    private readonly GameHost _game;
    private readonly RoomServer _server;
    private readonly Line _network;
    private readonly List<RoomClient> _otherClients = [];
    private readonly MemoryNet _net;

    /// <param name="isShared">Whether other players can connect, so that the lobby waits for them before it fills up with bots.</param>
    public RoomBattle(string? dataFolder = null, int seed = 1, IPlatform? platform = null, string? map = null,
        bool isTouch = false, bool isShared = false, int vehicle = 0)
    {
        _game = GameHost.Start(new()
        {
            Options = new()
            {
                ["scene"] = map ?? AppConstant.SceneGames[0],
                ["vehicle"] = vehicle.ToString(CultureInfo.InvariantCulture),
                ["server"] = isShared ? Ports.Address(Port) : "",
            },
            Content = WholeGame.Content,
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
        _server = new(_net.Listen(Port), new() { Accounts = new UncheckedAccounts(), NewRoomName = _net.NewRoomName, Log = Refusals.Add });
        _network = new(_net);
        GameNetwork.Net = _network;
        GameServer.GetLocalServerPort = static () => Port;
        App.Deliveries += () =>
        {
            _net.Now = Clock.SinceStart;
            _server.Step(ServerUptime + Clock.SinceStart);
            foreach (var stranger in _otherClients) stranger.Step(Clock.SinceStart);
        };
        AppManager.LoadLobbyScene();
    }

    public GameHost Game => _game;
    public List<string> Errors { get; } = [];

    /// <summary>The server's log entries about messages that it refused. Unmodified games cause none.</summary>
    public List<string> Refusals { get; } = [];

    /// <summary>The fraction of datagrams that are lost.</summary>
    public double Loss { set => _net.Loss = value; }

    /// <summary>Connects another client to the same server. This client doesn't run the game.</summary>
    /// <param name="name">The player's name in the room.</param>
    public RoomClient Connect(string name, Action<ILink> tap)
    {
        var stranger = new RoomClient(new TappedNet(_net, tap)) { PlayerName = name };
        stranger.Connect(new()
        {
            Version = GameNetwork.GameNetVersion,
            Servers = [new("eu", "server", Port)],
            SignIn = SignIn.Player(UncheckedAccounts.ClientVersion, PlayerNames.NickOf(name)),
        });
        _otherClients.Add(stranger);
        Until(() => stranger.IsConnected, atMost: 5);
        return stranger;
    }

    /// <summary>Cuts the current connection without telling either end. New connections still work.</summary>
    public void CutConnection() => _net.Cut(_network.Last!);

    /// <summary>Whether the computer has a network. Without one, every attempt to connect fails immediately.</summary>
    public bool HasNetwork { set => _network.HasNetwork = value; }

    public static GameManager Battle => GameManager.Instance!;

    /// <summary>Whether the player has loaded the map and the battle has begun.</summary>
    public static bool IsFighting() => GameManager.IsReady && Battle.IsGameStarted;

    public void Advance(double seconds, double frame = Step) => _game.Advance(seconds, frame);

    /// <summary>Advances the battle until the condition is true.</summary>
    public void Until(Func<bool> isSo, double atMost)
    {
        for (var passed = 0.0; !isSo(); passed += 0.1)
        {
            if (passed >= atMost)
                throw new TimeoutException($"The condition was not met within {atMost} s. {string.Join('\n', Errors)}");
            Advance(0.1);
        }
    }

    /// <summary>Advances the battle until the condition is true, while a scripted player fights with keyboard and mouse.</summary>
    public void FightUntil(Func<bool> isSo, double atMost, Skill skill = Skill.Exact) =>
        Until(static player => player.Play(), isSo, atMost, skill);

    /// <summary>Advances the battle until the condition is true, while a scripted player drives to the destination.</summary>
    public void DriveUntil(Vector3 place, Func<bool> isSo, double atMost) =>
        Until(player => player.PlayTowards(place), isSo, atMost);

    private void Until(Action<ScriptedPlayer> play, Func<bool> isSo, double atMost, Skill skill = Skill.Exact)
    {
        var player = new ScriptedPlayer(_game, skill);
        Until(IsSoAfterPlaying, atMost);

        bool IsSoAfterPlaying()
        {
            play(player);
            return isSo();
        }
    }

    /// <summary>Starts a battle with an armour booster that is refilled automatically.</summary>
    public void FightWithBooster(BoosterId armour, int coins)
    {
        Until(static () => LobbyManageruUI.Instance != null, atMost: 5);
        UserManager.Instance.SetStartBalance(coins, 0);
        var boosters = new BoosterManagerUUI(TankManager.AlwaysUnlockedTankId);
        boosters.SetBoosterToSlot(SlotId.slot02, BoosteruUI.CreateBooster(armour, boosters.tankId));
        boosters.SetSlotAutoRefill(SlotId.slot02, isOn: true);
        Until(IsFighting, atMost: 30);
    }

    /// <summary>Moves all vehicles but the enemy's behind the player's, because a vehicle in between would hide the enemy's name.</summary>
    public static void MoveOthersBehind(VehicleController own, VehicleController enemy)
    {
        var others = Battle.GetAllTankControllers().FindAll(tank => tank != own && tank != enemy);
        for (var i = 0; i < others.Count; i++) others[i].Node.Position = own.Node.ToWorld(new(i * 6 - 30, 1, -30));
    }

    public void Press(Key key)
    {
        _game.Press(key);
        Advance(Step);
        _game.Release(key);
        Advance(Step);
    }

    public void Dispose()
    {
        _game.Dispose();
        _server.Dispose();
    }

    /// <summary>A network that a test can switch off, and whose latest connection it can cut.</summary>
    private sealed class Line(INet net) : INet
    {
        private readonly MemoryNet _emptyNetwork = new(seed: 0);

        public ILink? Last { get; private set; }
        public bool HasNetwork { get; set; } = true;
        public ILink Listen(int port) => net.Listen(port);

        public ILink Connect(string address, int port, SignIn signIn)
        {
            if (HasNetwork) return Last = net.Connect(address, port, signIn);
            var refused = _emptyNetwork.Connect(address, port, signIn);
            _emptyNetwork.Now += 10;
            return refused;
        }
    }
}
