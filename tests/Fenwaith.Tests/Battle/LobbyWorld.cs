using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// Several players, each with a whole game, before the lobby of one server. Their maps have no land, so battles open at once.
/// </summary>
internal sealed class LobbyWorld : IDisposable
{
    public const int Port = 9;

    /// <summary>The server has rooms alone. A player who finds no accounts there plays all the same.</summary>
    public const string NoAccounts = "IsExistNick.php error:";
    private const double Frame = 1 / 30.0;
    private const string HostKey = "for hosts";

    private readonly MemoryNet _net;
    private readonly List<Client> _players = [];
    private readonly bool _hasContent;
    private RoomServer? _server;

    /// <param name="hasHost">The last one is a bot host.</param>
    /// <param name="hasContent">Battles are fought, on real maps.</param>
    /// <param name="vehicle">With which all players fight the first one.</param>
    public LobbyWorld(int players, bool hasHost = false, bool hasContent = false,
        double loss = 0, double delay = 0.04, int seed = 0, string vehicle = "")
    {
        _net = new(seed: 3 + seed) { Delay = delay, Loss = loss };
        _hasContent = hasContent;
        IsServerThere = true;
        for (var number = 1; number <= players; number++)
        {
            var hostKey = hasHost && number == players ? HostKey : "";
            _players.Add(new(100 * seed + number, hasContent: hasContent, server: $"127.0.0.1:{Port}", hostKey: hostKey, vehicle: vehicle));
        }
        if (hasHost) Enter(players - 1, LobbySide.BringBots);
    }

    /// <summary>What the server has said: honest games give it no reason.</summary>
    public List<string> Refusals { get; } = [];

    public double Loss { set => _net.Loss = value; }

    public Client this[int player] => _players[player];

    public bool IsServerThere
    {
        set
        {
            _server?.Dispose();
            _server = !value ? null : new(_net.Listen(Port), new()
            {
                Accounts = new AnyAccount(),
                HostKey = HostKey,
                DrawRoomName = _net.DrawRoomName,
                Log = Refusals.Add,
            });
        }
    }

    public void Play(int player) => Enter(player, LobbySide.Play);

    /// <summary>All have been in the menu for long enough that nobody expects others.</summary>
    public void KnowEachOther()
    {
        for (var player = 0; player < _players.Count; player++) Enter(player, LobbySide.ConnectToMenu);
        Advance(1);
        foreach (var player in _players) player.Do(LobbySide.EnterMenu);
        Advance(BattleStart.StaysAbout + 1, frame: 0.5);
    }

    /// <param name="name">As which player, if not by his own number.</param>
    public void GoToWar(int player, int? name = null) => Enter(player, LobbySide.GoToWar, name);

    /// <summary>His game ends, wherever he is.</summary>
    public void Quit(int player)
    {
        _players[player].Dispose();
        _players.RemoveAt(player);
    }

    private void Enter(int player, Action<int> scene, int? name = null)
    {
        _players[player].Do(LobbySide.Prepare, _net);
        if (!_hasContent) _players[player].Do(LobbySide.DefineScenes);
        _players[player].Do(scene, name ?? player);
    }

    public T[] Ask<T>(Func<T> what) => [.. _players.Select(player => player.Ask(what))];

    /// <param name="asleep">A player whose machine is busy all the time: one long frame at the end.</param>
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

    /// <param name="player">-1 for all.</param>
    public void Until(Func<bool> isSo, double atMost, int player = -1)
    {
        for (var passed = 0.0; !HasCome(); passed += Frame)
        {
            if (passed >= atMost) throw new TimeoutException($"It has not come in {atMost} s: {State()}");
            Advance(Frame);
        }

        bool HasCome() => player < 0 ? Ask(isSo).All(static yes => yes) : _players[player].Ask(isSo);
        string State() => string.Join(" / ", Ask(LobbySide.Describe));
    }

    public void Dispose()
    {
        foreach (var player in _players) player.Dispose();
        _server?.Dispose();
    }
}
