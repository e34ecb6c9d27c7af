using System.Diagnostics;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>A client that connects to the rooms of a real server.</summary>
internal sealed class RoomVisitor : IDisposable
{
    private readonly Stopwatch _clock = Stopwatch.StartNew();
    private readonly Queue<string> _told = [];

    /// <param name="secret">The secret that the player's device got from the server.</param>
    public RoomVisitor(int port, string nick, MachineSecret? secret)
    {
        Client = new(new UdpNet()) { PlayerName = nick };
        Client.ConnectedToMaster += () => _told.Enqueue("in");
        Client.ConnectFailed += cause => _told.Enqueue($"failed {cause}");
        Client.ConnectionLost += cause => _told.Enqueue($"lost {cause}");
        Client.Connect(new()
        {
            Version = "1",
            Servers = [new("eu", "127.0.0.1", port)],
            SignIn = SignIn.Player(AnyAccount.ClientVersion, nick, secret),
        });
    }

    public RoomClient Client { get; }

    /// <summary>Waits for the next change of the connection. Empty if there is none in time.</summary>
    public async Task<string> Hears(double atMost = Patience.Seconds)
    {
        var end = _clock.Elapsed.TotalSeconds + atMost;
        while (_told.Count == 0 && _clock.Elapsed.TotalSeconds < end)
        {
            Step();
            await Task.Delay(5);
        }
        return _told.TryDequeue(out var news) ? news : "";
    }

    public async Task Until(Func<RoomClient, bool> isSo, params RoomVisitor[] others)
    {
        for (var end = _clock.Elapsed.TotalSeconds + Patience.Seconds; !isSo(Client); await Task.Delay(5))
        {
            Assert.True(_clock.Elapsed.TotalSeconds < end, "It never came true.");
            Step();
            foreach (var other in others) other.Step();
        }
    }

    public void Dispose() => Client.Dispose();

    private void Step() => Client.Step(_clock.Elapsed.TotalSeconds);
}
