using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Threading;
using Fenwaith.Net;
using Fenwaith.Server;
using LiteNetLib;
using LiteNetLib.Layers;

namespace Fenwaith.Tests;

/// <summary>Network tests that need real sockets.</summary>
[Trait("Category", "Slow")]
public sealed partial class UdpTests : IDisposable
{
    private readonly List<string> _log = [];
    private readonly RoomHost _host;
    private readonly Stopwatch _clock = Stopwatch.StartNew();

    public UdpTests() => _host = new(_log.Add, new UncheckedAccounts());

    public void Dispose() => _host.Dispose();

    [Fact]
    public void Room_works_over_real_sockets()
    {
        using var maker = Connect("Maker");
        using var guest = Connect("Guest");
        var text = new string('x', Wire.MaxPlayerBytes / 4);
        maker.Create(new() { Name = "big", Properties = { ["a"] = text, ["b"] = text, ["c"] = text } });
        Until(() => maker.Room != null, maker, guest);
        maker.Instantiate("UNITS/Tank", default, Quaternion.Identity, new byte[2000])!.WriteState = static () => new byte[] { 1, 2, 3 };
        var heard = new List<string>();
        guest.Instantiated += view =>
        {
            view.ReadState = state => heard.Add($"{state.Length} bytes");
            heard.Add(view.Path);
        };
        guest.PlayerLeft += player => heard.Add($"-{player.Name}");
        guest.PropertiesChanged += changes => heard.Add(changes.Keys.First());
        Until(() => maker.Objects.Count == 1, maker, guest);

        guest.Join("big");
        Until(() => heard.Contains("3 bytes"), maker, guest);
        Assert.Equal(["a", "UNITS/Tank"], heard.Take(2));
        // On a busy machine, synchronising the clocks takes longer.
        Until(() => Math.Abs(guest.Time - maker.Time) < 0.05, maker, guest);

        // The last message still arrives, and the other player is told about the disconnect immediately.
        heard.Clear();
        maker.Write("last", "word");
        maker.Dispose();
        Until(() => heard.Contains("-Maker"), guest);
        Assert.Contains("last", heard);
    }

    [Fact]
    public void New_player_receives_all_properties_of_a_full_room()
    {
        var players = Enumerable.Range(0, 12).Select(number => Connect($"Player{number}")).ToArray();
        foreach (var player in players)
        {
            player.JoinOrCreate(new() { Name = "full" });
            Until(() => player.Room != null, player);
            player.Write(player.PlayerName, new string('x', Wire.MaxPlayerBytes - 50));
            Until(() => player.Room![player.PlayerName].Text != "", players);
        }
        using var guest = Connect("Guest");
        guest.Join("full");
        Until(() => guest.Room != null, [guest, .. players]);
        Assert.Equal(12, guest.Room!.Properties.Count);
        foreach (var player in players) player.Dispose();
    }

    [Fact]
    public void Stopped_or_unreachable_server_is_reported()
    {
        using var guest = Connect("Guest");
        var told = new List<string>();
        guest.ConnectionLost += _ => told.Add("lost");
        guest.Disconnected += () => told.Add("disconnected");
        guest.ConnectFailed += cause => told.Add($"failed {cause}");
        _host.Dispose();
        Until(() => told.Count == 2, guest);
        guest.Connect(new() { Version = "1", Servers = [new("eu", "no address", 1)], SignIn = SignIn.Host("", "") });
        Until(() => told.Count == 3, guest);
        Assert.Equal(["lost", "disconnected", "failed ExceptionOnConnect"], told);
    }

    [Fact]
    public void Client_tries_all_addresses_of_a_host_name()
    {
        Assert.SkipWhen(Dns.GetHostAddresses("localhost").Length < 2, "On this machine, \"localhost\" has only one address.");
        using var silent = new UdpClient(new IPEndPoint(IPAddress.IPv6Loopback, _host.Port));
        using var guest = Connect("Guest");
        Assert.True(guest.IsConnected);
    }

    /// <summary>The connection must time out if no server replies, and also if a new server replies that doesn't know the client.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Crashed_server_is_noticed(bool isAnotherAtItsPort)
    {
        using var line = new Wiretap(_host.Port);
        using var guest = Connect("Guest", line.Port);
        var told = new List<string>();
        guest.ConnectionLost += cause => told.Add($"{cause}");
        guest.TimeOut = 1.5;
        using var next = new RoomHost(_log.Add, new UncheckedAccounts());
        line.ServerPort = isAnotherAtItsPort ? next.Port : 1;
        Until(() => told.Count > 0, guest);
        Assert.Equal(["ClientTimeOut"], told);
    }

    [Fact]
    public void Lost_messages_are_resent_quickly_on_a_poor_connection()
    {
        const int smallest = 30; // ping requests are shorter than this
        using var line = new Wiretap(_host.Port);
        using var guest = Connect("Guest", line.Port);
        guest.Create(new() { Name = "battle" });
        Until(() => guest.Room != null, guest);
        line.ShouldDrop = static datagram => datagram.Length < smallest;
        UpdateClient(seconds: 4, guest);
        Assert.InRange(GetShortestResendTime(3, line, guest, smallest), 0, 1.4);
    }

    /// <summary>Resending the long message may take longer, but not resending the messages after it.</summary>
    [Fact]
    public void Lost_messages_are_resent_quickly_after_a_long_message()
    {
        using var line = new Wiretap(_host.Port);
        using var guest = Connect("Guest", line.Port);
        guest.Create(new() { Name = "battle" });
        Until(() => guest.Room != null, guest);
        guest.Write("long", new string('x', Wire.MaxPlayerBytes)); // the server doesn't accept texts of this length
        UpdateClient(seconds: 2, guest);
        Assert.InRange(GetShortestResendTime(6, line, guest), 0, 0.95);
    }

    /// <summary>Sends several messages and loses each of them once.</summary>
    /// <returns>The shortest time between sending a message and its arrival, in seconds.</returns>
    /// <param name="smallest">All datagrams below this size are lost.</param>
    private double GetShortestResendTime(int words, Wiretap line, RoomClient guest, int smallest = 0)
    {
        var quickest = double.PositiveInfinity;
        for (var number = 1; number <= words; number++)
        {
            var key = $"word {number}";
            var hasLost = false;
            line.ShouldDrop = datagram => datagram.Length < smallest || !hasLost && (hasLost = datagram.Length > 500);
            var said = _clock.Elapsed;
            guest.Write(key, new string('x', 600));
            Until(() => guest.Room!.Properties.ContainsKey(key), guest);
            Assert.True(hasLost);
            quickest = Math.Min(quickest, (_clock.Elapsed - said).TotalSeconds);
        }
        return quickest;
    }

    [Fact]
    public void Client_of_the_previous_version_is_told_to_update()
    {
        var listener = new EventBasedLiteNetListener();
        var heard = new List<byte[]>();
        var game = new LiteNetManager(listener, new Crc32cLayer());
        byte[] hello = [(byte)RecordKind.Hello, 2, .. new byte[40]];
        listener.PeerConnectedEvent += peer => peer.Send(hello, DeliveryMethod.ReliableOrdered);
        listener.NetworkReceiveEvent += (_, reader, _) => heard.Add(reader.GetRemainingBytes());
        game.StartInManualMode(0);
        game.Connect("127.0.0.1", _host.Port, "");
        Until(() =>
        {
            game.PollEvents();
            game.ManualUpdate(2);
            return heard.Count == 2;
        });
        game.Stop();
        // The second message, a single 0, closes the connection.
        Assert.Equal([[(byte)RecordKind.Refused, (byte)LossCause.WrongProtocol], [0]], heard);
    }

    [Fact]
    public void Host_key_guesses_are_rate_limited_but_players_at_the_same_address_are_not()
    {
        var clock = new ManualClock();
        using var host = new RoomHost(_log.Add, new UncheckedAccounts(), hostKey: "key", tries: new(clock) { FreeTries = 3 });
        var told = new List<string>();
        Ask("wrong");
        Ask("wrong");
        Ask("key");
        using var player = Connect("Player", host.Port);
        clock.Now += TimeSpan.FromMinutes(1);
        Ask("key");
        Ask("key");
        Assert.Equal(["SignInRefused", "SignInRefused", "SignInRefused", "in", "in"], told);

        void Ask(string key)
        {
            using var client = new RoomClient(new UdpNet()) { PlayerName = "Host" };
            var known = told.Count;
            client.ConnectedToMaster += () => told.Add("in");
            client.ConnectFailed += cause => told.Add($"{cause}");
            client.Connect(new()
            {
                Version = "1",
                Servers = [new("eu", "localhost", host.Port)],
                SignIn = SignIn.Host(key, "Host"),
            });
            Until(() => told.Count > known, client);
        }
    }

    private RoomClient Connect(string name, int? port = null)
    {
        var client = new RoomClient(new UdpNet()) { PlayerName = name };
        client.Connect(new()
        {
            Version = "1",
            Servers = [new("eu", "localhost", port ?? _host.Port)],
            SignIn = SignIn.Player(UncheckedAccounts.ClientVersion, name),
        });
        Until(() => client.IsConnected, client);
        return client;
    }

    private void UpdateClient(double seconds, RoomClient client)
    {
        for (var end = _clock.Elapsed + TimeSpan.FromSeconds(seconds); _clock.Elapsed < end; Thread.Sleep(5))
            client.Step(_clock.Elapsed.TotalSeconds);
    }

    private void Until(Func<bool> holds, params RoomClient[] clients)
    {
        for (var end = _clock.Elapsed + TimeSpan.FromSeconds(LongWait.Seconds); !holds(); Thread.Sleep(2))
        {
            Assert.True(_clock.Elapsed < end, "The condition was not met in time.");
            foreach (var client in clients)
            {
                client.Step(_clock.Elapsed.TotalSeconds);
                client.SendStates();
            }
        }
    }
}
