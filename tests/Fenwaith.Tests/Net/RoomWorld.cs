using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>A room server and its clients, connected through memory instead of sockets, with one simulated clock.</summary>
internal sealed class RoomWorld : IDisposable
{
    public const int Port = 4000;
    private const double FrameSeconds = 1 / 60.0;

    private readonly List<RecordingClient> _clients = [];
    private readonly string _hostKey;
    private RoomServer _server;
    private ILink _serverLink;

    public RoomWorld(int seed = 1, double delay = 0.02, double jitter = 0, double loss = 0, string hostKey = "")
    {
        Net = new(seed) { Delay = delay, Jitter = jitter, Loss = loss };
        _hostKey = hostKey;
        (_server, _serverLink) = StartServer();
    }

    /// <summary>
    /// Simulates a very poor network: 20 % packet loss, a delay of 100 to 200 ms in each direction, and packets out of order.
    /// </summary>
    public static RoomWorld Bad(int seed) => new(seed, delay: 0.1, jitter: 0.1, loss: 0.2);

    public MemoryNet Net { get; }
    public RoomServer Server => _server;
    public double Now => Net.Now;

    /// <summary>Seconds by which the server's clock is ahead of the simulated one.</summary>
    public double ServerClockOffset { get; set; } = 1000;
    public List<string> Log { get; } = [];

    /// <summary>Adds a client that isn't connected yet.</summary>
    public RecordingClient Guest(string name)
    {
        var guest = new RecordingClient(this, name);
        _clients.Add(guest);
        return guest;
    }

    /// <summary>Connects several clients and lets them join one room in order. Discards the events that they record meanwhile.</summary>
    public RecordingClient[] Room(int count, RoomSettings? settings = null)
    {
        settings ??= new() { Name = "battle", MaxPlayers = 12 };
        var guests = new RecordingClient[count];
        for (var i = 0; i < count; i++)
        {
            var guest = guests[i] = Guest($"Player{i + 1}");
            guest.Connect();
            Until(() => guest.Client.State == ClientState.Master);
            guest.Client.JoinOrCreate(settings);
            Until(() => guest.Client.State == ClientState.Room);
        }
        Until(() => guests.All(guest => guest.Client.Room!.Players.Count == guests[^1].Client.Room!.Players.Count));
        foreach (var guest in guests) guest.News();
        return guests;
    }

    public void Advance(double seconds)
    {
        for (var end = Now + seconds; Now < end - 1e-6;) RunFrame();
    }

    /// <summary>Advances until the condition is true.</summary>
    public void Until(Func<bool> holds, double atMost = 30)
    {
        for (var end = Now + atMost; !holds();)
        {
            Assert.True(Now < end, $"The condition was not met within {atMost} s.");
            RunFrame();
        }
    }

    /// <summary>Simulates a crash of the server: its clients aren't told that the connection has ended.</summary>
    public void KillServer()
    {
        Net.Cut(_serverLink);
        _serverLink.Dispose();
    }

    public void RestartServer() => (_server, _serverLink) = StartServer();

    public void Dispose() => _server.Dispose();

    private (RoomServer, ILink) StartServer()
    {
        var link = Net.Listen(Port);
        return (new(link, new() { Accounts = new UncheckedAccounts(), HostKey = _hostKey, Log = Log.Add }), link);
    }

    private void RunFrame()
    {
        Net.Now += FrameSeconds;
        _server.Step(ServerClockOffset + Net.Now);
        foreach (var guest in _clients)
        {
            if (guest.IsBusy) continue;
            guest.Client.Step(Net.Now);
            guest.Client.SendStates();
        }
    }
}
