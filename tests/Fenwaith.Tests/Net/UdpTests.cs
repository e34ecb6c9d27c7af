using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Threading;
using Fenwaith.Net;
using Fenwaith.Server;
using LiteNetLib;
using LiteNetLib.Layers;
using LiteNetLib.Utils;

namespace Fenwaith.Tests;

/// <summary>What only real sockets can show.</summary>
public sealed class UdpTests : IDisposable
{
    private static readonly byte[] _knock = Greet(Greeting.Knock);

    private readonly List<string> _log = [];
    private readonly RoomHost _host;
    private readonly Stopwatch _clock = Stopwatch.StartNew();

    public UdpTests() => _host = new(_log.Add, new AnyAccount());

    public void Dispose() => _host.Dispose();

    [Fact]
    public void A_room_works_over_real_sockets()
    {
        using var maker = Connect("Maker");
        using var guest = Connect("Guest");
        var text = new string('x', Wire.PlayerBytes / 4);
        maker.Create(new() { Name = "big", Properties = { ["a"] = text, ["b"] = text, ["c"] = text } });
        Until(() => maker.Room != null, maker, guest);
        maker.Instantiate("UNITS/Tank", default, Quaternion.Identity, new byte[2000])!.WritesState = static () => new byte[] { 1, 2, 3 };
        var heard = new List<string>();
        guest.Instantiated += view =>
        {
            view.ReadsState = state => heard.Add($"{state.Length} bytes");
            heard.Add(view.Path);
        };
        guest.PlayerLeft += player => heard.Add($"-{player.Name}");
        guest.PropertiesChanged += changes => heard.Add(changes.Keys.First());
        Until(() => maker.Objects.Count == 1, maker, guest);
        guest.Join("big");
        Until(() => heard.Contains("3 bytes"), maker, guest);
        Assert.Equal(["a", "UNITS/Tank"], heard.Take(2));
        Until(() => Math.Abs(guest.Time - maker.Time) < 0.05, maker, guest); // a busy machine needs some answers more

        // What was said last still arrives, and the room knows at once.
        heard.Clear();
        maker.Write("last", "word");
        maker.Dispose();
        Until(() => heard.Contains("-Maker"), guest);
        Assert.Contains("last", heard);
    }

    [Fact]
    public void Who_enters_a_room_that_twelve_players_have_filled_gets_all_of_it()
    {
        var players = Enumerable.Range(0, 12).Select(number => Connect($"Player{number}")).ToArray();
        foreach (var player in players)
        {
            player.JoinOrCreate(new() { Name = "full" });
            Until(() => player.Room != null, player);
            player.Write(player.PlayerName, new string('x', Wire.PlayerBytes - 50));
            Until(() => player.Room![player.PlayerName].Text != "", players);
        }
        using var guest = Connect("Guest");
        guest.Join("full");
        Until(() => guest.Room != null, [guest, .. players]);
        Assert.Equal(12, guest.Room!.Properties.Count);
        foreach (var player in players) player.Dispose();
    }

    [Fact]
    public void A_server_that_ends_is_noticed_and_an_absent_one_too()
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

    /// <summary>Neither silence nor what a server says that doesn't know him counts as a sign of life.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_server_that_has_crashed_is_noticed(bool isAnotherAtItsPort)
    {
        using var line = new Wiretap(_host.Port);
        using var guest = Connect("Guest", line.Port);
        var told = new List<string>();
        guest.ConnectionLost += cause => told.Add($"{cause}");
        guest.TimeOut = 1.5;
        using var next = new RoomHost(_log.Add, new AnyAccount());
        line.ServerPort = isAnotherAtItsPort ? next.Port : 1;
        Until(() => told.Count > 0, guest);
        Assert.Equal(["ClientTimeOut"], told);
    }

    [Fact]
    public void What_got_lost_is_soon_said_again_on_a_line_that_loses_much()
    {
        const int smallest = 30; // questions for the time there and back are shorter
        using var line = new Wiretap(_host.Port);
        using var guest = Connect("Guest", line.Port);
        guest.Create(new() { Name = "battle" });
        Until(() => guest.Room != null, guest);
        line.Loses = static datagram => datagram.Length < smallest;
        for (var end = _clock.Elapsed + TimeSpan.FromSeconds(4); _clock.Elapsed < end; Thread.Sleep(5)) guest.Step(_clock.Elapsed.TotalSeconds);

        var quickest = double.PositiveInfinity;
        for (var number = 1; number <= 3; number++)
        {
            var (key, hasLost) = ($"word {number}", false);
            line.Loses = datagram => datagram.Length < smallest || !hasLost && (hasLost = datagram.Length > 500);
            var said = _clock.Elapsed;
            guest.Write(key, new string('x', 600));
            Until(() => guest.Room!.Properties.ContainsKey(key), guest);
            Assert.True(hasLost);
            quickest = Math.Min(quickest, (_clock.Elapsed - said).TotalSeconds);
        }
        Assert.InRange(quickest, 0, 1.4);
    }

    [Fact]
    public void A_game_of_the_last_version_hears_that_there_is_another()
    {
        var listener = new EventBasedLiteNetListener();
        var heard = new List<byte[]>();
        var game = new LiteNetManager(listener, new Crc32cLayer());
        listener.PeerConnectedEvent += static peer => peer.Send([(byte)RecordKind.Hello, 2, .. new byte[40]], DeliveryMethod.ReliableOrdered);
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
        Assert.Equal([[(byte)RecordKind.Refused, (byte)LossCause.WrongProtocol], [0]], heard); // a single 0 ends the connection
    }

    [Fact]
    public void Guesses_at_the_key_of_hosts_are_slowed_down_and_players_from_there_are_not()
    {
        var clock = new HandClock();
        using var host = new RoomHost(_log.Add, new AnyAccount(), hostKey: "key", tries: new(clock) { FreeTries = 3 });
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
            client.Connect(new() { Version = "1", Servers = [new("eu", "localhost", host.Port)], SignIn = SignIn.Host(key, "Host") });
            Until(() => told.Count > known, client);
        }
    }

    /// <summary>Whoever writes another's address on its datagrams could make the server flood that address.</summary>
    [Fact]
    public void An_unconfirmed_address_never_gets_more_than_it_sent()
    {
        using var socket = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        socket.Connect(IPAddress.Loopback, _host.Port);
        var chance = new Random(1);
        var (sent, received) = (0, 0);
        for (var i = 0; i < 3000; i++)
        {
            var bytes = i % 2 == 0 ? _knock : new byte[chance.Next(1, 60)];
            if (i % 2 == 1) chance.NextBytes(bytes);
            if (i % 4 == 1) bytes = Greet([(byte)chance.Next(8), .. bytes]);
            else if (i % 4 == 3) bytes = [.. bytes, .. BitConverter.GetBytes(CRC32C.Compute(bytes, 0, bytes.Length))]; // as of a game of the last version
            sent += socket.Send(bytes);
            if (i % 50 == 49) TakeAnswers(atLeast: (i + 1) / 2 * _knock.Length);
        }
        Thread.Sleep(100);
        TakeAnswers(atLeast: 1500 * _knock.Length);
        Assert.InRange(received, 1500 * _knock.Length, sent);
        using var guest = Connect("Guest");
        Assert.True(guest.IsConnected);

        // Waits for the slower side, since a full buffer drops datagrams.
        void TakeAnswers(int atLeast)
        {
            do
            {
                Thread.Sleep(1);
                while (socket.Available > 0)
                {
                    IPEndPoint? from = null;
                    received += socket.Receive(ref from).Length;
                }
            }
            while (received < atLeast && _clock.Elapsed < TimeSpan.FromSeconds(Patience.Seconds));
        }
    }

    [Fact]
    public void Who_hears_and_writes_on_the_line_neither_ends_a_connection_nor_speaks_for_its_user()
    {
        using var line = new Wiretap(_host.Port);
        using var guest = Connect("Guest", line.Port);
        guest.Create(new() { Name = "battle" });
        Until(() => guest.Room != null && line.FromClient.Count > 20, guest);
        var told = new List<string>();
        guest.ConnectionLost += cause => told.Add($"{cause}");
        guest.PropertiesChanged += changes => told.AddRange(changes.Keys);
        guest.Write("a", 1);
        Until(() => told.Count > 0, guest);

        var chance = new Random(1);
        foreach (var (heard, send) in new[] { (line.FromClient, (Action<byte[]>)line.SendToServer), (line.FromServer, line.SendToClient) })
        {
            foreach (var datagram in heard.ToArray())
            {
                send(datagram);
                datagram[chance.Next(datagram.Length)] ^= 1;
                send(datagram);
            }
            // Every kind of datagram that the library knows, for each of its connection numbers.
            for (var kind = 0; kind < 128; kind++) send([(byte)kind, .. new byte[40]]);
        }
        guest.Write("b", 2);
        Until(() => told.Count > 1, guest);
        for (var end = _clock.Elapsed + TimeSpan.FromSeconds(1); _clock.Elapsed < end; Thread.Sleep(5)) guest.Step(_clock.Elapsed.TotalSeconds);
        Assert.Equal(["a", "b"], told);
        Assert.True(guest.IsConnected);
    }

    [Fact]
    public void Damaged_datagrams_of_a_connected_client_stop_nothing()
    {
        using var guest = Connect("Guest");
        var chance = new Random(1);
        for (var connection = 0; connection < 4; connection++)
        {
            using var socket = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
            socket.Connect(IPAddress.Loopback, _host.Port);
            var seal = Enter(socket, "Vandal");

            for (var i = 0; i < 5000; i++)
            {
                // All kinds of packets, whole and in fragments, with numbers that are near enough to be looked at.
                var bytes = new byte[chance.Next(1, 80)];
                chance.NextBytes(bytes);
                bytes[0] = (byte)(chance.Next(19) | (chance.Next(4) == 0 ? 0x80 : 0));
                for (var near = 2; near < bytes.Length && near < 10; near += near == 2 ? 1 : 2) bytes[near] = (byte)chance.Next(3);
                socket.Send(Closed(seal, bytes));
                if (i % 100 == 0) Thread.Sleep(1);
            }
        }
        var again = Connect("Again");
        Until(() => guest.RoundTrip > 0 && guest.IsConnected && again.IsConnected, guest, again);
    }

    /// <summary>Greets the server as a client does, and asks for a connection.</summary>
    private static Seal Enter(UdpClient socket, string user)
    {
        using var key = new OneTimeKey();
        var proof = Ask(socket, _knock, Greeting.Step.Proof)[Greeting.Start..^Seal.NumberBytes];
        var answer = Ask(socket, Greet(Greeting.Hello(proof, key.Told, user, [])), Greeting.Step.Answer);
        var told = answer.AsSpan(Greeting.Start, OneTimeKey.Length);
        var keys = Greeting.Keys([], key.Find(told)!, [.. key.Told, .. told], Encoding.UTF8.GetBytes(user));
        var seal = new Seal(keys.AsSpan(0, Seal.KeyBytes), keys.AsSpan(Seal.KeyBytes, Seal.KeyBytes));
        // Kind, protocol, time, peer, and the address that it was sent to.
        var address = socket.Client.RemoteEndPoint!.Serialize();
        socket.Send(Closed(seal, [6, 13, 0, 0, 0, .. BitConverter.GetBytes(DateTime.UtcNow.Ticks), 0, 0, 0, 0, (byte)address.Size, .. address.Buffer.Span[..address.Size]]));
        return seal;
    }

    /// <summary>A busy machine drops datagrams, so the question is sent until the answer comes.</summary>
    private static byte[] Ask(UdpClient socket, byte[] question, Greeting.Step answers)
    {
        socket.Client.ReceiveTimeout = 500;
        for (var round = 0; round < 40; round++)
        {
            socket.Send(question);
            try
            {
                IPEndPoint? from = null;
                if (socket.Receive(ref from) is var answer && answer[1] == (byte)answers) return answer;
            }
            catch (SocketException error) when (error.SocketErrorCode is SocketError.TimedOut or SocketError.WouldBlock)
            {
                // The next round sends it again.
            }
        }
        throw new TimeoutException($"No {answers} has come.");
    }

    private static byte[] Greet(ReadOnlySpan<byte> greeting) => [Greeting.Mark, .. greeting, .. new byte[Seal.NumberBytes]];

    private static byte[] Closed(Seal seal, ReadOnlySpan<byte> text)
    {
        byte[] datagram = [.. text, .. new byte[Seal.ExtraBytes]];
        seal.TryClose(datagram);
        return datagram;
    }

    private RoomClient Connect(string name, int? port = null)
    {
        var client = new RoomClient(new UdpNet()) { PlayerName = name };
        client.Connect(new() { Version = "1", Servers = [new("eu", "localhost", port ?? _host.Port)], SignIn = SignIn.Player(AnyAccount.ClientVersion, name) });
        Until(() => client.IsConnected, client);
        return client;
    }

    private void Until(Func<bool> holds, params RoomClient[] clients)
    {
        for (var end = _clock.Elapsed + TimeSpan.FromSeconds(Patience.Seconds); !holds(); Thread.Sleep(2))
        {
            Assert.True(_clock.Elapsed < end, "It never came true.");
            foreach (var client in clients) client.Step(_clock.Elapsed.TotalSeconds);
        }
    }
}
