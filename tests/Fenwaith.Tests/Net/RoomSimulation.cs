using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>A room server and its clients, connected through memory instead of sockets, with one simulated clock.</summary>
internal sealed class RoomSimulation : IDisposable
{
    public const int Port = 4000;
    private const double FrameSeconds = 1 / 60.0;

    private readonly List<RecordingClient> _clients = [];
    private readonly string _hostKey;
    private RoomServer _server;
    private ILink _serverLink;

    public RoomSimulation(int seed = 1, double delay = 0.02, double jitter = 0, double lossRate = 0, string hostKey = "")
    {
        Network = new(seed) { Delay = delay, MaxJitterSeconds = jitter, PacketLoss = lossRate };
        _hostKey = hostKey;
        (_server, _serverLink) = StartServer();
    }

    /// <summary>
    /// Simulates a very poor network: 20 % packet loss, a delay of 100 to 200 ms in each direction, and packets out of order.
    /// </summary>
    public static RoomSimulation CreateWithPoorNetwork(int seed) => new(seed, delay: 0.1, jitter: 0.1, lossRate: 0.2);

    public MemoryNet Network { get; }
    public RoomServer Server => _server;
    public double Now => Network.Now;

    /// <summary>Seconds by which the server's clock is ahead of the simulated one.</summary>
    public double ServerClockOffset { get; set; } = 1000;
    public List<string> LogLines { get; } = [];

    /// <summary>Adds a client that isn't connected yet.</summary>
    public RecordingClient AddClient(string name)
    {
        var client = new RecordingClient(this, name);
        _clients.Add(client);
        return client;
    }

    /// <summary>Connects several clients and lets them join one room in order. Discards the events that they record meanwhile.</summary>
    public RecordingClient[] ConnectToRoom(int count, RoomSettings? settings = null)
    {
        settings ??= new() { Name = "battle", MaxPlayers = 12 };
        var clients = new RecordingClient[count];
        for (var i = 0; i < count; i++)
        {
            var client = clients[i] = AddClient($"Player{i + 1}");
            client.Connect();
            AdvanceUntil(() => client.Client.State == ClientState.ConnectedToMaster);
            client.Client.JoinOrCreateRoom(settings);
            AdvanceUntil(() => client.Client.State == ClientState.Room);
        }
        AdvanceUntil(() => clients.All(client => client.Client.Room!.Players.Count == clients[^1].Client.Room!.Players.Count));
        foreach (var client in clients) client.TakeEvents();
        return clients;
    }

    public void Advance(double seconds)
    {
        for (var endTime = Now + seconds; Now < endTime - 1e-6;) RunFrame();
    }

    /// <summary>Advances until the condition is true.</summary>
    public void AdvanceUntil(Func<bool> condition, double timeoutSeconds = 30)
    {
        for (var endTime = Now + timeoutSeconds; !condition();)
        {
            Assert.True(Now < endTime, $"The condition was not met within {timeoutSeconds} s.");
            RunFrame();
        }
    }

    /// <summary>Simulates a crash of the server: its clients aren't told that the connection has ended.</summary>
    public void KillServer()
    {
        Network.CutConnections(_serverLink);
        _serverLink.Dispose();
    }

    public void RestartServer() => (_server, _serverLink) = StartServer();

    public void Dispose() => _server.Dispose();

    private (RoomServer, ILink) StartServer()
    {
        var link = Network.Listen(Port);
        return (new(link, new() { Accounts = new UncheckedAccounts(), HostKey = _hostKey, Log = LogLines.Add }), link);
    }

    private void RunFrame()
    {
        Network.Now += FrameSeconds;
        _server.Step(ServerClockOffset + Network.Now);
        foreach (var client in _clients)
        {
            if (client.IsFrozen) continue;
            client.Client.Step(Network.Now);
            client.Client.SendStates();
        }
    }
}
