using System.Diagnostics;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// Measures how much processing time each chat message costs the room server and the players who receive it, with a thousand players in the
/// menu.
/// </summary>
public sealed class LobbyChatBench : Bench
{
    private const int Players = 1000, Lines = 100, Port = 7, StepsOfLine = 20;
    private const double Step = 0.02;

    private readonly MemoryNet _net = new(seed: 1);
    private RoomServer _server = null!;
    private Guest[] _clients = [];

    public override void Run(Report report)
    {
        using var server = _server = new(_net.Listen(Port), new() { Accounts = new UncheckedAccounts() });
        _clients = [.. Enumerable.Range(0, Players).Select(number => new Guest(_net, number))];
        while (!_clients.All(static guest => guest.Others == Players - 1)) Advance(1);
        Measure(() => _clients[1].Say("hi")); // warm-up
        var (idleServer, idleGuests) = Measure(static () => { });
        var (busyServer, busyGuests) = Measure(() => _clients[0].Say("hello all"));
        if (_clients[2].Heard != 2 * Lines)
            throw new InvalidOperationException($"{_clients[2].Heard} of {2 * Lines} messages came.");
        report.Add("server", (busyServer - idleServer) / Lines, "ms a line");
        report.Add("client", (busyGuests - idleGuests) / Lines / Players * 1000, "us a line");
    }

    /// <returns>The processing time of the server and of all players together, in milliseconds.</returns>
    private (double Server, double Guests) Measure(Action say)
    {
        var (server, guests) = (0.0, 0.0);
        for (var line = 0; line < Lines; line++)
        {
            say();
            var spent = Advance(StepsOfLine);
            server += spent.Server;
            guests += spent.Guests;
        }
        return (server, guests);
    }

    private (double Server, double Guests) Advance(int steps)
    {
        var (server, guests) = (0.0, 0.0);
        for (; steps > 0; steps--)
        {
            _net.Now += Step;
            var start = Stopwatch.GetTimestamp();
            _server.Step(_net.Now);
            server += Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            start = Stopwatch.GetTimestamp();
            foreach (var guest in _clients) guest.Step(_net.Now);
            guests += Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        return (server, guests);
    }

    private sealed class Guest
    {
        private readonly RoomClient _client;
        private readonly NetView _view;

        public Guest(MemoryNet net, int number)
        {
            _client = new(net) { PlayerName = $"Guest{number}" };
            _view = _client.AddSceneView(1);
            _view.Add(this);
            _client.ConnectedToMaster += () => _client.JoinOrCreate(new() { Name = Wire.LobbyRoom });
            _client.Connect(new()
            {
                Version = "1",
                Servers = [new("eu", "", Port)],
                SignIn = SignIn.Player(UncheckedAccounts.ClientVersion, _client.PlayerName),
            });
        }

        public int Others => _client.Room?.Others.Count ?? 0;
        public int Heard { get; private set; }

        public void Say(string text) => _view.Call(nameof(Hear), text);
        public void Step(double now) => _client.Step(now);

        [RemoteCall(MaxPerSecond = 5)]
        private void Hear(string text) => Heard++;
    }
}
