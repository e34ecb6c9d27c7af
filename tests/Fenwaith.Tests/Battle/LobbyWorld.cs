using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// Several complete games that meet in the lobby of one server in memory. Unless a test asks for the real maps, the maps have no terrain,
/// so that battles load immediately.
/// </summary>
internal sealed class LobbyWorld : IDisposable
{
    public const int Port = 9;

    /// <summary>Start of the error that games log because this server has no accounts. They keep working without one.</summary>
    public const string NoAccounts = "IsExistNick.php error:";
    private const double FrameSeconds = 1 / 30.0;
    private const string HostKey = "for hosts";

    private readonly MemoryNet _net;
    private readonly List<Client> _players = [];
    private readonly bool _hasContent;
    private RoomServer? _server;

    /// <param name="hasHost">Whether the last client is a bot host instead of a player.</param>
    /// <param name="hasContent">Whether the games load the real maps, on which battles can be fought.</param>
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
        if (hasHost) EnterScene(players - 1, LobbyActions.EnterAsBotHost);
    }

    /// <summary>The server's log entries about messages that it refused. Unmodified games cause none.</summary>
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

    public void EnterLobby(int player) => EnterScene(player, LobbyActions.EnterLobby);

    /// <summary>Connects all players to the menu, and waits until the server expects no more friends to come online.</summary>
    public void MeetInMenu()
    {
        for (var player = 0; player < _players.Count; player++) EnterScene(player, LobbyActions.ConnectToMenu);
        Advance(1);
        foreach (var player in _players) player.Do(LobbyActions.EnterMenu);
        Advance(BattleStart.OnlineGraceSeconds + 1, frame: 0.5);
    }

    /// <param name="name">The index of another player whose name to use. Null to use the player's own name.</param>
    public void EnterWarLobby(int player, int? name = null) => EnterScene(player, LobbyActions.EnterWarLobby, name);

    /// <summary>Ends the player's game, whether it is in the menu, the lobby or a battle.</summary>
    public void Quit(int player)
    {
        _players[player].Dispose();
        _players.RemoveAt(player);
    }

    private void EnterScene(int player, Action<int> scene, int? name = null)
    {
        _players[player].Do(LobbyActions.Prepare, _net);
        if (!_hasContent) _players[player].Do(LobbyActions.DefineScenes);
        _players[player].Do(scene, name ?? player);
    }

    public T[] Ask<T>(Func<T> what) => [.. _players.Select(player => player.Ask(what))];

    /// <param name="asleep">The index of a player whose game is frozen during this time, or -1.</param>
    public void Advance(double seconds, int asleep = -1, double frame = FrameSeconds)
    {
        for (var left = seconds; left > 1e-6; left -= frame)
        {
            _net.Now += frame;
            _server?.Step(_net.Now);
            for (var i = 0; i < _players.Count; i++)
                if (i != asleep) _players[i].Step(frame);
        }
    }

    /// <param name="player">The index of the player whose game is checked, or -1 to check all games.</param>
    public void Until(Func<bool> isSo, double atMost, int player = -1)
    {
        for (var passed = 0.0; !HasCome(); passed += FrameSeconds)
        {
            if (passed >= atMost)
                throw new TimeoutException($"The condition was not met within {atMost} s: {State()}");
            Advance(FrameSeconds);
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
