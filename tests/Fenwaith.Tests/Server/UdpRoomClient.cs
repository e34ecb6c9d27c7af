using System.Diagnostics;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>A client that connects to a real room server over UDP.</summary>
internal sealed class UdpRoomClient : IDisposable
{
    private readonly Stopwatch _stopwatch = Stopwatch.StartNew();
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
            SignIn = SignIn.CreateForPlayer(UncheckedAccounts.ClientVersion, nick, secret),
        });
    }

    public RoomClient Client { get; }

    /// <summary>
    /// Waits for the next change of the connection, and returns its name. Returns an empty string if nothing happens in time.
    /// </summary>
    public async Task<string> WaitForEvent(double maxSeconds = WaitHelper.TimeoutSeconds)
    {
        var deadline = _stopwatch.Elapsed.TotalSeconds + maxSeconds;
        while (_events.Count == 0 && _stopwatch.Elapsed.TotalSeconds < deadline)
        {
            Step();
            await Task.Delay(5);
        }
        return _events.TryDequeue(out var nextEvent) ? nextEvent : "";
    }

    public async Task WaitUntil(Func<RoomClient, bool> condition, params UdpRoomClient[] otherClients)
    {
        for (var deadline = _stopwatch.Elapsed.TotalSeconds + WaitHelper.TimeoutSeconds; !condition(Client); await Task.Delay(5))
        {
            Assert.True(_stopwatch.Elapsed.TotalSeconds < deadline, "The condition was not met in time.");
            Step();
            foreach (var otherClient in otherClients) otherClient.Step();
        }
    }

    public void Dispose() => Client.Dispose();

    private void Step() => Client.Step(_stopwatch.Elapsed.TotalSeconds);
}
