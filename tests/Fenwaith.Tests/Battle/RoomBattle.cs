using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>A whole battle as the game's one command opens it, in a room of a server in memory, at full speed.</summary>
internal sealed class RoomBattle : IDisposable
{
    private const int Port = 7;

    /// <summary>Seconds for which the server has been running: longer than any battle.</summary>
    private const double ServerAge = 1000;
    public const double Step = 0.02;

    private readonly GameHost _game;
    private readonly RoomServer _server;
    private readonly Line _line;
    private readonly List<RoomClient> _strangers = [];
    private readonly MemoryNet _net;

    /// <param name="isShared">Others can come to the server, so the lobby waits for them before it takes bots.</param>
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
            IsTouch = isTouch,
        });
        Log.Written += (text, _, kind) =>
        {
            if (kind is LogKind.Error or LogKind.Exception) Errors.Add(text);
        };
        _net = new(seed) { Delay = 0.01 };
        _server = new(_net.Listen(Port), new() { Accounts = new AnyAccount(), DrawRoomName = _net.DrawRoomName, Log = Refusals.Add });
        _line = new(_net);
        GameNetwork.Net = _line;
        GameServer.HostsItself = static () => Port;
        App.Deliveries += () =>
        {
            _net.Now = Clock.SinceStart;
            _server.Step(ServerAge + Clock.SinceStart);
            foreach (var stranger in _strangers) stranger.Step(Clock.SinceStart);
        };
        AppManager.LoadLobbyScene();
    }

    public GameHost Game => _game;
    public List<string> Errors { get; } = [];

    /// <summary>What the server has said: an honest game gives it no reason.</summary>
    public List<string> Refusals { get; } = [];

    /// <summary>The share of datagrams that get lost.</summary>
    public double Loss { set => _net.Loss = value; }

    /// <summary>A client without a game comes to the same server.</summary>
    /// <param name="name">By which the room is to know it.</param>
    public RoomClient Connect(string name, Action<ILink> tap)
    {
        var stranger = new RoomClient(new Tapped(_net, tap)) { PlayerName = name };
        stranger.Connect(new()
        {
            Version = GameNetwork.GameNetVersion,
            Servers = [new("eu", "server", Port)],
            SignIn = SignIn.Player(AnyAccount.ClientVersion, PlayerNames.NickOf(name)),
        });
        _strangers.Add(stranger);
        Until(() => stranger.IsConnected, atMost: 5);
        return stranger;
    }

    /// <summary>The connection is silent from now on; a new one works.</summary>
    public void CutConnection() => _net.Cut(_line.Last!);

    /// <summary>Without a network no name can be looked up, and that is known at once.</summary>
    public bool HasNetwork { set => _line.HasNetwork = value; }

    public static GameManager Battle => GameManager.Instance!;

    /// <summary>The own map is loaded, and the battle has begun.</summary>
    public static bool IsFighting() => GameManager.IsReady && Battle.IsGameStarted;

    public void Advance(double seconds, double frame = Step) => _game.Advance(seconds, frame);

    /// <summary>Plays on until something is true.</summary>
    public void Until(Func<bool> isSo, double atMost)
    {
        for (var passed = 0.0; !isSo(); passed += 0.1)
        {
            if (passed >= atMost) throw new TimeoutException($"It has not come in {atMost} s. {string.Join('\n', Errors)}");
            Advance(0.1);
        }
    }

    /// <summary>The same, while the player fights with keys and mouse.</summary>
    public void FightUntil(Func<bool> isSo, double atMost, Skill skill = Skill.Exact) =>
        Until(static player => player.Play(), isSo, atMost, skill);

    /// <summary>The same, while he drives somewhere.</summary>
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

    /// <summary>Into the battle with armour that the player wants always.</summary>
    public void FightWithBooster(BoosterId armour, int coins)
    {
        Until(static () => LobbyManageruUI.Instance != null, atMost: 5);
        UserManager.Instance.BeginWith(coins, 0);
        var boosters = new BoosterManagerUUI(TankManager.AlwaysUnlockedTankId);
        boosters.SetBoosterToSlot(SlotId.slot02, BoosteruUI.CreateBooster(armour, boosters.tankId));
        boosters.SetSlotAutoRefill(SlotId.slot02, isOn: true);
        Until(IsFighting, atMost: 30);
    }

    /// <summary>A friend in between would have the name over him.</summary>
    public static void SendOthersBehind(VehicleController own, VehicleController enemy)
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

    /// <summary>Remembers the game's last connection.</summary>
    private sealed class Line(INet net) : INet
    {
        private readonly MemoryNet _nowhere = new(seed: 0);

        public ILink? Last { get; private set; }
        public bool HasNetwork { get; set; } = true;
        public ILink Listen(int port) => net.Listen(port);

        public ILink Connect(string address, int port, SignIn signIn)
        {
            if (HasNetwork) return Last = net.Connect(address, port, signIn);
            var refused = _nowhere.Connect(address, port, signIn);
            _nowhere.Now += 10;
            return refused;
        }
    }
}
