using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class GamesInOneProcessTests
{
    [Fact]
    public void Games_with_separate_static_fields_can_meet_in_a_room()
    {
        var net = new MemoryNet(seed: 1) { Delay = 0.02 };
        using var server = new RoomServer(net.Listen(1), new() { Accounts = new UncheckedAccounts() });
        using var games = new Clients(2)
        {
            BetweenFrames = now =>
            {
                net.Now = now;
                server.Step(now);
            },
        };
        games[0].Do(Join, net);
        games[1].Do(Join, net);
        games.Advance(1);
        games[0].Do(Greet, "hello");
        games.Advance(1);
        Assert.Equal(("", "hello"), (games[0].Ask(Heard), games[1].Ask(Heard)));
    }

    private static void Join(MemoryNet net) => Scenes.Root.Add(new Node("Hub") { new Hub { Network = net } });
    private static void Greet(string text) => Scenes.Find<Hub>("Hub")!.View.Call(nameof(Hub.Hear), text);
    private static string Heard() => Scenes.Find<Hub>("Hub")!.Heard;

    private sealed class Hub : Component
    {
        private RoomClient _client = null!;

        public required MemoryNet Network { get; init; }
        public NetView View { get; private set; } = null!;
        public string Heard { get; private set; } = "";

        public override void Created()
        {
            _client = new(Network) { PlayerName = "Bo" };
            View = _client.AddSceneView(1);
            View.Add(this);
            _client.ConnectedToMaster += () => _client.JoinOrCreate(new() { Name = "menu" });
            _client.Connect(new()
            {
                Version = "1",
                Servers = [new("eu", "server", 1)],
                SignIn = SignIn.Player(UncheckedAccounts.ClientVersion, "Bo"),
            });
        }

        public override void Frame() => _client.Step(Clock.SinceStart);

        [RemoteCall]
        public void Hear(string text) => Heard += text;
    }
}
