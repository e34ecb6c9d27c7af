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
    private readonly RoomHost _roomHost;
    private readonly Stopwatch _stopwatch = Stopwatch.StartNew();

    public UdpTests() => _roomHost = new(_log.Add, new UncheckedAccounts());

    public void Dispose() => _roomHost.Dispose();

    [Fact]
    public void Room_works_over_real_sockets()
    {
        using var creator = Connect("Maker");
        using var otherClient = Connect("Guest");
        var text = new string('x', Protocol.MaxPlayerPropertyBytes / 4);
        creator.CreateRoom(new() { Name = "big", Properties = { ["a"] = text, ["b"] = text, ["c"] = text } });
        WaitUntil(() => creator.Room != null, creator, otherClient);
        creator.Instantiate("UNITS/Tank", default, Quaternion.Identity, new byte[2000])!.WriteState = static () => new byte[] { 1, 2, 3 };
        var events = new List<string>();
        otherClient.Instantiated += view =>
        {
            view.ReadState = state => events.Add($"{state.Length} bytes");
            events.Add(view.TemplatePath);
        };
        otherClient.PlayerLeft += player => events.Add($"-{player.Name}");
        otherClient.PropertiesChanged += changes => events.Add(changes.Keys.First());
        WaitUntil(() => creator.Objects.Count == 1, creator, otherClient);

        otherClient.JoinRoom("big");
        WaitUntil(() => events.Contains("3 bytes"), creator, otherClient);
        Assert.Equal(["a", "UNITS/Tank"], events.Take(2));
        // Synchronising the clocks takes longer on a busy machine.
        WaitUntil(() => Math.Abs(otherClient.SharedTime - creator.SharedTime) < 0.05, creator, otherClient);

        // The last message still arrives, and the other player is told about the disconnect immediately.
        events.Clear();
        creator.Write("last", "word");
        creator.Dispose();
        WaitUntil(() => events.Contains("-Maker"), otherClient);
        Assert.Contains("last", events);
    }

    [Fact]
    public void New_player_receives_all_properties_of_a_full_room()
    {
        var players = Enumerable.Range(0, 12).Select(messageNumber => Connect($"Player{messageNumber}")).ToArray();
        foreach (var player in players)
        {
            player.JoinOrCreateRoom(new() { Name = "full" });
            WaitUntil(() => player.Room != null, player);
            player.Write(player.PlayerName, new string('x', Protocol.MaxPlayerPropertyBytes - 50));
            WaitUntil(() => player.Room![player.PlayerName].Text != "", players);
        }
        using var newPlayer = Connect("Guest");
        newPlayer.JoinRoom("full");
        WaitUntil(() => newPlayer.Room != null, [newPlayer, .. players]);
        Assert.Equal(12, newPlayer.Room!.Properties.Count);
        foreach (var player in players) player.Dispose();
    }

    [Fact]
    public void Stopped_or_unreachable_server_is_reported()
    {
        using var client = Connect("Guest");
        var events = new List<string>();
        client.ConnectionLost += _ => events.Add("lost");
        client.Disconnected += () => events.Add("disconnected");
        client.ConnectFailed += cause => events.Add($"failed {cause}");
        _roomHost.Dispose();
        WaitUntil(() => events.Count == 2, client);
        client.Connect(new() { Version = "1", Servers = [new("eu", "no address", 1)], SignIn = SignIn.CreateForBotHost("", "") });
        WaitUntil(() => events.Count == 3, client);
        Assert.Equal(["lost", "disconnected", "failed ExceptionOnConnect"], events);
    }

    [Fact]
    public void Client_tries_all_addresses_of_a_host_name()
    {
        Assert.SkipWhen(Dns.GetHostAddresses("localhost").Length < 2, "On this machine, \"localhost\" has only one address.");
        using var silentSocket = new UdpClient(new IPEndPoint(IPAddress.IPv6Loopback, _roomHost.Port));
        using var client = Connect("Guest");
        Assert.True(client.IsConnected);
    }

    /// <summary>The connection to a crashed server must time out, even if a new server has replaced it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Crashed_server_is_noticed(bool isServerReplaced)
    {
        using var wiretap = new Wiretap(_roomHost.Port);
        using var client = Connect("Guest", wiretap.Port);
        var events = new List<string>();
        client.ConnectionLost += cause => events.Add($"{cause}");
        client.TimeoutSeconds = 1.5;
        using var newServer = new RoomHost(_log.Add, new UncheckedAccounts());
        wiretap.ServerPort = isServerReplaced ? newServer.Port : 1;
        WaitUntil(() => events.Count > 0, client);
        Assert.Equal(["ClientTimeOut"], events);
    }

    [Fact]
    public void Lost_messages_are_resent_quickly_on_a_poor_connection()
    {
        const int minBytes = 30; // ping requests are shorter than this
        using var wiretap = new Wiretap(_roomHost.Port);
        using var client = Connect("Guest", wiretap.Port);
        client.CreateRoom(new() { Name = "battle" });
        WaitUntil(() => client.Room != null, client);
        wiretap.ShouldDrop = static datagram => datagram.Length < minBytes;
        UpdateClient(seconds: 4, client);
        Assert.InRange(GetShortestResendTime(3, wiretap, client, minBytes), 0, 1.4);
    }

    /// <summary>A long message may take longer to resend, but must not delay the messages after it.</summary>
    [Fact]
    public void Lost_messages_are_resent_quickly_after_a_long_message()
    {
        using var wiretap = new Wiretap(_roomHost.Port);
        using var client = Connect("Guest", wiretap.Port);
        client.CreateRoom(new() { Name = "battle" });
        WaitUntil(() => client.Room != null, client);
        client.Write("long", new string('x', Protocol.MaxPlayerPropertyBytes)); // the server doesn't accept texts of this length
        UpdateClient(seconds: 2, client);
        Assert.InRange(GetShortestResendTime(6, wiretap, client), 0, 0.95);
    }

    /// <summary>Sends several messages and loses each of them once.</summary>
    /// <returns>The shortest time between sending a message and its arrival, in seconds.</returns>
    /// <param name="minBytes">All datagrams below this size are lost.</param>
    private double GetShortestResendTime(int messageCount, Wiretap wiretap, RoomClient client, int minBytes = 0)
    {
        var shortestTime = double.PositiveInfinity;
        for (var messageNumber = 1; messageNumber <= messageCount; messageNumber++)
        {
            var hostKey = $"word {messageNumber}";
            var hasDropped = false;
            wiretap.ShouldDrop = datagram => datagram.Length < minBytes || !hasDropped && (hasDropped = datagram.Length > 500);
            var sendTime = _stopwatch.Elapsed;
            client.Write(hostKey, new string('x', 600));
            WaitUntil(() => client.Room!.Properties.ContainsKey(hostKey), client);
            Assert.True(hasDropped);
            shortestTime = Math.Min(shortestTime, (_stopwatch.Elapsed - sendTime).TotalSeconds);
        }
        return shortestTime;
    }

    [Fact]
    public void Client_of_the_previous_version_is_told_to_update()
    {
        var listener = new EventBasedLiteNetListener();
        var events = new List<byte[]>();
        var legacyClient = new LiteNetManager(listener, new Crc32cLayer());
        byte[] helloMessage = [(byte)RecordKind.Hello, 2, .. new byte[40]];
        listener.PeerConnectedEvent += peer => peer.Send(helloMessage, DeliveryMethod.ReliableOrdered);
        listener.NetworkReceiveEvent += (_, reader, _) => events.Add(reader.GetRemainingBytes());
        legacyClient.StartInManualMode(0);
        legacyClient.Connect("127.0.0.1", _roomHost.Port, "");
        WaitUntil(() =>
        {
            legacyClient.PollEvents();
            legacyClient.ManualUpdate(2);
            return events.Count == 2;
        });
        legacyClient.Stop();
        // The server first sends the reason, and then a single 0 to close the connection.
        Assert.Equal([[(byte)RecordKind.Refused, (byte)ConnectionError.WrongProtocol], [0]], events);
    }

    [Fact]
    public void Host_key_guesses_are_rate_limited_but_players_at_the_same_address_are_not()
    {
        var clock = new ManualClock();
        using var host = new RoomHost(_log.Add, new UncheckedAccounts(), hostKey: "key", guessLimiter: new(clock) { FreeAttempts = 3 });
        var events = new List<string>();
        TryHostKey("wrong");
        TryHostKey("wrong");
        TryHostKey("key");
        using var player = Connect("Player", host.Port);
        clock.Now += TimeSpan.FromMinutes(1);
        TryHostKey("key");
        TryHostKey("key");
        Assert.Equal(["SignInRefused", "SignInRefused", "SignInRefused", "in", "in"], events);

        void TryHostKey(string hostKey)
        {
            using var client = new RoomClient(new UdpNet()) { PlayerName = "Host" };
            var previousCount = events.Count;
            client.ConnectedToMaster += () => events.Add("in");
            client.ConnectFailed += cause => events.Add($"{cause}");
            client.Connect(new()
            {
                Version = "1",
                Servers = [new("eu", "localhost", host.Port)],
                SignIn = SignIn.CreateForBotHost(hostKey, "Host"),
            });
            WaitUntil(() => events.Count > previousCount, client);
        }
    }

    private RoomClient Connect(string name, int? port = null)
    {
        var client = new RoomClient(new UdpNet()) { PlayerName = name };
        client.Connect(new()
        {
            Version = "1",
            Servers = [new("eu", "localhost", port ?? _roomHost.Port)],
            SignIn = SignIn.CreateForPlayer(UncheckedAccounts.ClientVersion, name),
        });
        WaitUntil(() => client.IsConnected, client);
        return client;
    }

    private void UpdateClient(double seconds, RoomClient client)
    {
        for (var endTime = _stopwatch.Elapsed + TimeSpan.FromSeconds(seconds); _stopwatch.Elapsed < endTime; Thread.Sleep(5))
            client.Step(_stopwatch.Elapsed.TotalSeconds);
    }

    private void WaitUntil(Func<bool> condition, params RoomClient[] clients)
    {
        for (var endTime = _stopwatch.Elapsed + TimeSpan.FromSeconds(WaitHelper.TimeoutSeconds); !condition(); Thread.Sleep(2))
        {
            Assert.True(_stopwatch.Elapsed < endTime, "The condition was not met in time.");
            foreach (var client in clients)
            {
                client.Step(_stopwatch.Elapsed.TotalSeconds);
                client.SendStates();
            }
        }
    }
}
