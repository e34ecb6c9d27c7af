using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// Several players, each with a whole game, who meet in the lobby of one server. The maps have no terrain, so that battles load
/// immediately.
/// </summary>
internal sealed class LobbyWorld : IDisposable
{
    public const int Port = 9;

    /// <summary>The error that games log because the server has rooms but no accounts. They work without an account.</summary>
    public const string NoAccounts = "IsExistNick.php error:";
    private const double Frame = 1 / 30.0;
    private const string HostKey = "for hosts";

    private readonly MemoryNet _net;
    private readonly List<Client> _players = [];
    private readonly bool _hasContent;
    private RoomServer? _server;

    /// <param name="hasHost">Whether the last player is a bot host.</param>
    /// <param name="hasContent">Whether real maps are loaded, on which battles can be fought.</param>
    /// <param name="vehicle">The vehicle that all players use in the first battle.</param>
    public LobbyWorld(int players, bool hasHost = false, bool hasContent = false,
        double loss = 0, double delay = 0.04, int seed = 0, string vehicle = "")
    {
        _net = new(seed: 3 + seed) { Delay = delay, Loss = loss };
        _hasContent = hasContent;
        IsServerRunning = true;
        for (var number = 1; number <= players; number++)
        {
            var hostKey = hasHost && number == players ? HostKey : "";
            _players.Add(new(100 * seed + number, hasContent: hasContent, server: $"127.0.0.1:{Port}", hostKey: hostKey, vehicle: vehicle));
        }
        if (hasHost) Enter(players - 1, LobbyActions.EnterAsBotHost);
    }

    /// <summary>Messages that the server refused. Honest games cause none.</summary>
    public List<string> Refusals { get; } = [];

    public double Loss { set => _net.Loss = value; }

    public Client this[int player] => _players[player];

    public bool IsServerRunning
    {
        set
        {
            _server?.Dispose();
            _server = !value ? null : new(_net.Listen(Port), new()
            {
                Accounts = new UncheckedAccounts(),
                HostKey = HostKey,
                NewRoomName = _net.NewRoomName,
                Log = Refusals.Add,
            });
        }
    }

    public void Play(int player) => Enter(player, LobbyActions.Play);

    /// <summary>Runs the menus of all players until the server has stopped waiting for anybody else.</summary>
    public void MeetInMenu()
    {
        for (var player = 0; player < _players.Count; player++) Enter(player, LobbyActions.ConnectToMenu);
        Advance(1);
        foreach (var player in _players) player.Do(LobbyActions.EnterMenu);
        Advance(BattleStart.OnlineGraceSeconds + 1, frame: 0.5);
    }

    /// <param name="name">The number of another player whose name to use, or null to use the player's own.</param>
    public void GoToWar(int player, int? name = null) => Enter(player, LobbyActions.GoToWar, name);

    /// <summary>Ends the player's game, whether it is in the menu, the lobby or a battle.</summary>
    public void Quit(int player)
    {
        _players[player].Dispose();
        _players.RemoveAt(player);
    }

    private void Enter(int player, Action<int> scene, int? name = null)
    {
        _players[player].Do(LobbyActions.Prepare, _net);
        if (!_hasContent) _players[player].Do(LobbyActions.DefineScenes);
        _players[player].Do(scene, name ?? player);
    }

    public T[] Ask<T>(Func<T> what) => [.. _players.Select(player => player.Ask(what))];

    /// <param name="asleep">A player whose game is frozen all this time, and then has a single long frame.</param>
    public void Advance(double seconds, int asleep = -1, double frame = Frame)
    {
        for (var left = seconds; left > 1e-6; left -= frame)
        {
            _net.Now += frame;
            _server?.Step(_net.Now);
            for (var i = 0; i < _players.Count; i++)
                if (i != asleep) _players[i].Step(frame);
        }
    }

    /// <param name="player">The player to wait for, or -1 for all.</param>
    public void Until(Func<bool> isSo, double atMost, int player = -1)
    {
        for (var passed = 0.0; !HasCome(); passed += Frame)
        {
            if (passed >= atMost) throw new TimeoutException($"The condition was not met within {atMost} s: {State()}");
            Advance(Frame);
        }

        bool HasCome() => player < 0 ? Ask(isSo).All(static yes => yes) : _players[player].Ask(isSo);
        string State() => string.Join(" / ", Ask(LobbyActions.Describe));
    }

    public void Dispose()
    {
        foreach (var player in _players) player.Dispose();
        _server?.Dispose();
    }
}
