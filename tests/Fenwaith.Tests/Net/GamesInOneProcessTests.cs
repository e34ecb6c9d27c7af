using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class GamesInOneProcessTests
{
    [Fact]
    public void Games_with_separate_static_fields_can_meet_in_a_room()
    {
        var network = new MemoryNet(seed: 1) { Delay = 0.02 };
        using var server = new RoomServer(network.Listen(1), new() { Accounts = new UncheckedAccounts() });
        using var games = new GameClients(2)
        {
            BeforeFrame = time =>
            {
                network.Now = time;
                server.Step(time);
            },
        };
        games[0].Invoke(JoinRoom, network);
        games[1].Invoke(JoinRoom, network);
        games.Advance(1);
        games[0].Invoke(SendText, "hello");
        games.Advance(1);
        Assert.Equal(("", "hello"), (games[0].Evaluate(GetReceivedText), games[1].Evaluate(GetReceivedText)));
    }

    private static void JoinRoom(MemoryNet network) => Scenes.Root.Add(new Node("Hub") { new ChatClient { Network = network } });
    private static void SendText(string text) => Scenes.Find<ChatClient>("Hub")!.NetworkView.CallOthers(nameof(ChatClient.Hear), text);
    private static string GetReceivedText() => Scenes.Find<ChatClient>("Hub")!.ReceivedText;

    private sealed class ChatClient : Component
    {
        private RoomClient _roomClient = null!;

        public required MemoryNet Network { get; init; }
        public NetView NetworkView { get; private set; } = null!;
        public string ReceivedText { get; private set; } = "";

        public override void OnCreated()
        {
            _roomClient = new(Network) { PlayerName = "Bo" };
            NetworkView = _roomClient.AddSceneView(1);
            NetworkView.AddBehaviour(this);
            _roomClient.ConnectedToMaster += () => _roomClient.JoinOrCreateRoom(new() { Name = "menu" });
            _roomClient.Connect(new()
            {
                Version = "1",
                Servers = [new("eu", "server", 1)],
                SignIn = SignIn.CreateForPlayer(UncheckedAccounts.ClientVersion, "Bo"),
            });
        }

        public override void OnFrame() => _roomClient.Step(Clock.RealTime);

        [RemoteCall]
        public void Hear(string text) => ReceivedText += text;
    }
}
