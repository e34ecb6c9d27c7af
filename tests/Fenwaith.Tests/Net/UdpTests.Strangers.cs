using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Threading;
using Fenwaith.Net;
using LiteNetLib.Utils;

namespace Fenwaith.Tests;

/// <summary>Strangers who send the server what no game sends.</summary>
public sealed partial class UdpTests
{
    private static readonly byte[] _knock = Greet(Greeting.Knock);

    /// <summary>Whoever writes another's address on its datagrams could make the server flood that address.</summary>
    [Fact]
    public void An_unconfirmed_address_never_gets_more_than_it_sent()
    {
        using var socket = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        socket.Connect(IPAddress.Loopback, _host.Port);
        var chance = new Random(1);
        var sent = 0;
        var received = 0;
        for (var i = 0; i < 3000; i++)
        {
            sent += socket.Send(Datagram(i));
            if (i % 50 == 49) TakeAnswers(atLeast: (i + 1) / 2 * _knock.Length);
        }
        Thread.Sleep(100);
        TakeAnswers(atLeast: 1500 * _knock.Length);
        Assert.InRange(received, 1500 * _knock.Length, sent);
        using var guest = Connect("Guest");
        Assert.True(guest.IsConnected);

        byte[] Datagram(int number)
        {
            if (number % 2 == 0) return _knock;
            var noise = new byte[chance.Next(1, 60)];
            chance.NextBytes(noise);
            if (number % 4 == 1) return Greet([(byte)chance.Next(8), .. noise]);
            return [.. noise, .. BitConverter.GetBytes(CRC32C.Compute(noise, 0, noise.Length))]; // as of a game of the last version
        }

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
        Pester(line.SendToServer, [.. line.FromClient]);
        Pester(line.SendToClient, [.. line.FromServer]);
        guest.Write("b", 2);
        Until(() => told.Count > 1, guest);
        Wait(seconds: 1, guest);
        Assert.Equal(["a", "b"], told);
        Assert.True(guest.IsConnected);

        void Pester(Action<byte[]> send, byte[][] heard)
        {
            foreach (var datagram in heard)
            {
                send(datagram);
                datagram[chance.Next(datagram.Length)] ^= 1;
                send(datagram);
            }
            // Every kind of datagram that the library knows, for each of its connection numbers.
            for (var kind = 0; kind < 128; kind++) send([(byte)kind, .. new byte[40]]);
        }
    }

    [Fact]
    public void Damaged_datagrams_of_a_connected_client_stop_nothing()
    {
        using var guest = Connect("Guest");
        var chance = new Random(1);
        int[] numbers = [2, 3, 5, 7, 9]; // where a packet has them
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
                foreach (var place in numbers)
                    if (place < bytes.Length) bytes[place] = (byte)chance.Next(3);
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
        var address = socket.Client.RemoteEndPoint!.Serialize();
        byte[] request =
        [
            6, // its kind
            13, 0, 0, 0, // the protocol
            .. BitConverter.GetBytes(DateTime.UtcNow.Ticks),
            0, 0, 0, 0, // the peer
            (byte)address.Size, .. address.Buffer.Span[..address.Size], // where it was sent to
        ];
        socket.Send(Closed(seal, request));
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
}
