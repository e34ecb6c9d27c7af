using System.Diagnostics;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>A client that connects to a real room server over UDP.</summary>
internal sealed class UdpRoomClient : IDisposable
{
    private readonly Stopwatch _clock = Stopwatch.StartNew();
    private readonly Queue<string> _events = [];

    /// <param name="secret">The secret that the server gave to the player's device.</param>
    public UdpRoomClient(int port, string nick, DeviceSecret? secret)
    {
        Client = new(new UdpNet()) { PlayerName = nick };
        Client.ConnectedToMaster += () => _events.Enqueue("in");
        Client.ConnectFailed += cause => _events.Enqueue($"failed {cause}");
        Client.ConnectionLost += cause => _events.Enqueue($"lost {cause}");
        Client.Connect(new()
        {
            Version = "1",
            Servers = [new("eu", "127.0.0.1", port)],
            SignIn = SignIn.Player(UncheckedAccounts.ClientVersion, nick, secret),
        });
    }

    public RoomClient Client { get; }

    /// <summary>
    /// Waits for the next change of the connection, and returns its name. Returns an empty text if nothing happens in time.
    /// </summary>
    public async Task<string> NextEvent(double atMost = LongWait.Seconds)
    {
        var end = _clock.Elapsed.TotalSeconds + atMost;
        while (_events.Count == 0 && _clock.Elapsed.TotalSeconds < end)
        {
            Step();
            await Task.Delay(5);
        }
        return _events.TryDequeue(out var news) ? news : "";
    }

    public async Task Until(Func<RoomClient, bool> isSo, params UdpRoomClient[] others)
    {
        for (var end = _clock.Elapsed.TotalSeconds + LongWait.Seconds; !isSo(Client); await Task.Delay(5))
        {
            Assert.True(_clock.Elapsed.TotalSeconds < end, "The condition was not met in time.");
            Step();
            foreach (var other in others) other.Step();
        }
    }

    public void Dispose() => Client.Dispose();

    private void Step() => Client.Step(_clock.Elapsed.TotalSeconds);
}
