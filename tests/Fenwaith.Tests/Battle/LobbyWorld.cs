using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Several players, each with a whole game, before the lobby of one server. Their maps have no land, so battles open at once.</summary>
internal sealed class LobbyWorld : IDisposable
{
    public const int Port = 9;
    private const double Frame = 1 / 30.0;

    private readonly MemoryNet _net = new(seed: 3) { Delay = 0.04 };
    private readonly RoomServer _server;
    private readonly Client[] _players;

    public LobbyWorld(int players)
    {
        _server = new(_net.Listen(Port), new() { Accounts = new AnyAccount() });
        _players = [.. Enumerable.Range(1, players).Select(static seed => new Client(seed, server: $"127.0.0.1:{Port}"))];
    }

    public Client this[int player] => _players[player];

    public void Play(int player) => _players[player].Do(LobbySide.Play, (player, _net));
    public T[] Ask<T>(Func<T> what) => [.. _players.Select(player => player.Ask(what))];

    /// <param name="asleep">A player whose machine is busy all the time: one long frame at the end.</param>
    public void Advance(double seconds, int asleep = -1)
    {
        for (var left = seconds; left > 1e-6; left -= Frame)
        {
            _net.Now += Frame;
            _server.Step(_net.Now);
            for (var i = 0; i < _players.Length; i++)
                if (i != asleep) _players[i].Step(Frame);
        }
    }

    /// <param name="player">-1 for all.</param>
    public void Until(Func<bool> isSo, double atMost, int player = -1)
    {
        for (var passed = 0.0; !(player < 0 ? Ask(isSo).All(static yes => yes) : _players[player].Ask(isSo)); passed += Frame)
        {
            if (passed >= atMost) throw new TimeoutException($"It has not come in {atMost} s: {string.Join(" / ", Ask(LobbySide.Describe))}");
            Advance(Frame);
        }
    }

    public void Dispose()
    {
        foreach (var player in _players) player.Dispose();
        _server.Dispose();
    }
}
