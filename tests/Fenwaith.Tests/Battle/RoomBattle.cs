using Fenwaith.Content;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>A whole battle as the game's one command opens it, in a room of a server in memory, at full speed.</summary>
internal sealed class RoomBattle : IDisposable
{
    private const int Port = 7;
    public const double Step = 0.02;

    private readonly GameHost _game;
    private readonly RoomServer _server;
    private readonly MemoryNet _net = new(seed: 1) { Delay = 0.01 };

    public RoomBattle(string? dataFolder = null, int seed = 1)
    {
        _game = GameHost.Start(new() { Content = [typeof(Land).Assembly, typeof(StillToCome).Assembly], DataFolder = dataFolder, Seed = seed });
        Log.Written += (text, _, kind) =>
        {
            if (kind is LogKind.Error or LogKind.Exception) Errors.Add(text);
        };
        _server = new(_net.Listen(Port), new() { Accounts = new AnyAccount(static _ => { }) });
        (GameNetwork.Net, GameNetwork.HostsServer) = (_net, static () => Port);
        App.Deliveries += () =>
        {
            _net.Now = Clock.SinceStart;
            _server.Step(Clock.SinceStart);
        };
        AppManager.LoadLobbyScene();
    }

    public List<string> Errors { get; } = [];
    public static GameManager Battle => GameManager.Instance!;

    public void Advance(double seconds) => _game.Advance(seconds, Step);

    /// <summary>Plays on until something is true.</summary>
    public void Until(Func<bool> isSo, double atMost)
    {
        for (var passed = 0.0; !isSo(); passed += 0.1)
        {
            if (passed >= atMost) throw new TimeoutException($"It has not come in {atMost} s. {string.Join('\n', Errors)}");
            Advance(0.1);
        }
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
}
