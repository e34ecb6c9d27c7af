using System.Diagnostics;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// Measures how much processing time each chat message costs the room server and the players who receive it, with a thousand players in the
/// menu.
/// </summary>
public sealed class LobbyChatBench : Bench
{
    private const int PlayerCount = 1000, MessageCount = 100, Port = 7, StepsPerMessage = 20;
    private const double StepSeconds = 0.02;

    private readonly MemoryNet _net = new(seed: 1);
    private RoomServer _server = null!;
    private ChatPlayer[] _players = [];

    public override void Run(Report report)
    {
        using var server = _server = new(_net.Listen(Port), new() { Accounts = new UncheckedAccounts() });
        _players = [.. Enumerable.Range(0, PlayerCount).Select(index => new ChatPlayer(_net, index))];
        while (!_players.All(static player => player.OtherPlayerCount == PlayerCount - 1)) Advance(1);
        MeasureProcessingTime(() => _players[1].SendMessage("hi")); // warm-up
        var (idleServer, idlePlayers) = MeasureProcessingTime(static () => { });
        var (busyServer, busyPlayers) = MeasureProcessingTime(() => _players[0].SendMessage("hello all"));
        if (_players[2].ReceivedMessageCount != 2 * MessageCount)
            throw new InvalidOperationException($"{_players[2].ReceivedMessageCount} of {2 * MessageCount} messages came.");
        report.Add("server", (busyServer - idleServer) / MessageCount, "ms a line");
        report.Add("client", (busyPlayers - idlePlayers) / MessageCount / PlayerCount * 1000, "us a line");
    }

    /// <returns>The processing time of the server and of all players together, in milliseconds.</returns>
    private (double ServerMilliseconds, double PlayerMilliseconds) MeasureProcessingTime(Action sendMessage)
    {
        var (serverTime, playerTime) = (0.0, 0.0);
        for (var message = 0; message < MessageCount; message++)
        {
            sendMessage();
            var stepTimes = Advance(StepsPerMessage);
            serverTime += stepTimes.ServerMilliseconds;
            playerTime += stepTimes.PlayerMilliseconds;
        }
        return (serverTime, playerTime);
    }

    private (double ServerMilliseconds, double PlayerMilliseconds) Advance(int stepCount)
    {
        var (serverTime, playerTime) = (0.0, 0.0);
        for (; stepCount > 0; stepCount--)
        {
            _net.Now += StepSeconds;
            var startTime = Stopwatch.GetTimestamp();
            _server.Step(_net.Now);
            serverTime += Stopwatch.GetElapsedTime(startTime).TotalMilliseconds;
            startTime = Stopwatch.GetTimestamp();
            foreach (var player in _players) player.Step(_net.Now);
            playerTime += Stopwatch.GetElapsedTime(startTime).TotalMilliseconds;
        }
        return (serverTime, playerTime);
    }

    private sealed class ChatPlayer
    {
        private readonly RoomClient _client;
        private readonly NetView _view;

        public ChatPlayer(MemoryNet net, int index)
        {
            _client = new(net) { PlayerName = $"Guest{index}" };
            _view = _client.AddSceneView(1);
            _view.AddBehaviour(this);
            _client.ConnectedToMaster += () => _client.JoinOrCreateRoom(new() { Name = Protocol.LobbyRoom });
            _client.Connect(new()
            {
                Version = "1",
                Servers = [new("eu", "", Port)],
                SignIn = SignIn.CreateForPlayer(UncheckedAccounts.ClientVersion, _client.PlayerName),
            });
        }

        public int OtherPlayerCount => _client.Room?.OtherPlayers.Count ?? 0;
        public int ReceivedMessageCount { get; private set; }

        public void SendMessage(string text) => _view.CallOthers(nameof(Hear), text);
        public void Step(double now) => _client.Step(now);

        [RemoteCall(MaxCallsPerSecond = 5)]
        private void Hear(string text) => ReceivedMessageCount++;
    }
}
