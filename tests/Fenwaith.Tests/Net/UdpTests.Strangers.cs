using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Threading;
using Fenwaith.Net;
using LiteNetLib.Utils;

namespace Fenwaith.Tests;

/// <summary>Tests with datagrams that no real game would send.</summary>
public sealed partial class UdpTests
{
    private static readonly byte[] _firstHandshake = CreateHandshake(Handshake.Knock);

    /// <summary>
    /// If the server sent more data than it receives, attackers could use it to flood an address that they forge as the sender.
    /// </summary>
    [Fact]
    public void Unconfirmed_address_never_receives_more_bytes_than_it_sent()
    {
        using var socket = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        socket.Connect(IPAddress.Loopback, _host.Port);
        var chance = new Random(1);
        var sent = 0;
        var received = 0;
        for (var i = 0; i < 3000; i++)
        {
            sent += socket.Send(Datagram(i));
            if (i % 50 == 49) TakeAnswers(atLeast: (i + 1) / 2 * _firstHandshake.Length);
        }
        Thread.Sleep(100);
        TakeAnswers(atLeast: 1500 * _firstHandshake.Length);
        Assert.InRange(received, 1500 * _firstHandshake.Length, sent);
        using var guest = Connect("Guest");
        Assert.True(guest.IsConnected);

        byte[] Datagram(int number)
        {
            if (number % 2 == 0) return _firstHandshake;
            var noise = new byte[chance.Next(1, 60)];
            chance.NextBytes(noise);
            if (number % 4 == 1) return CreateHandshake([(byte)chance.Next(8), .. noise]);
            // The previous version ended its datagrams with this checksum.
            return [.. noise, .. BitConverter.GetBytes(CRC32C.Compute(noise, 0, noise.Length))];
        }

        // Reads the replies early, because the socket drops datagrams when its buffer is full.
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
            while (received < atLeast && _clock.Elapsed < TimeSpan.FromSeconds(LongWait.Seconds));
        }
    }

    [Fact]
    public void Eavesdropper_can_neither_end_a_connection_nor_inject_messages()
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
        UpdateClient(seconds: 1, guest);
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
            // All packet types of the network library, each with all connection numbers.
            for (var kind = 0; kind < 128; kind++) send([(byte)kind, .. new byte[40]]);
        }
    }

    [Fact]
    public void Damaged_datagrams_of_connected_clients_do_not_stop_the_server()
    {
        using var guest = Connect("Guest");
        var chance = new Random(1);
        int[] numbers = [2, 3, 5, 7, 9];
        for (var connection = 0; connection < 4; connection++)
        {
            using var socket = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
            socket.Connect(IPAddress.Loopback, _host.Port);
            var seal = RequestConnection(socket, "Vandal");

            for (var i = 0; i < 5000; i++)
            {
                // Sends all packet types, both whole and in fragments, with sequence numbers close enough for the server to process them.
                var bytes = new byte[chance.Next(1, 80)];
                chance.NextBytes(bytes);
                bytes[0] = (byte)(chance.Next(19) | (chance.Next(4) == 0 ? 0x80 : 0));
                foreach (var place in numbers)
                    if (place < bytes.Length) bytes[place] = (byte)chance.Next(3);
                socket.Send(Encrypt(seal, bytes));
                if (i % 100 == 0) Thread.Sleep(1);
            }
        }
        var again = Connect("Again");
        Until(() => guest.PingMilliseconds > 0 && guest.IsConnected && again.IsConnected, guest, again);
    }

    /// <summary>Performs a client's handshake and requests a connection.</summary>
    private static LinkCipher RequestConnection(UdpClient socket, string user)
    {
        using var key = new EphemeralKey();
        var proof = SendHandshake(socket, _firstHandshake, Handshake.Step.Proof)[Handshake.Start..^LinkCipher.NumberBytes];
        var hello = CreateHandshake(Handshake.CreateHello(proof, key.PublicKey, user, []));
        var answer = SendHandshake(socket, hello, Handshake.Step.Answer);
        var told = answer.AsSpan(Handshake.Start, EphemeralKey.Length);
        var keys = Handshake.Keys(
            [], key.DeriveSharedSecret(told)!, [.. key.PublicKey, .. told], Encoding.UTF8.GetBytes(user));
        var seal = new LinkCipher(
            keys.AsSpan(0, LinkCipher.KeyBytes), keys.AsSpan(LinkCipher.KeyBytes, LinkCipher.KeyBytes));
        var address = socket.Client.RemoteEndPoint!.Serialize();
        byte[] request =
        [
            6, // packet type
            13, 0, 0, 0, // protocol version
            .. BitConverter.GetBytes(DateTime.UtcNow.Ticks),
            0, 0, 0, 0, // peer id
            (byte)address.Size, .. address.Buffer.Span[..address.Size], // the server address to which the request is sent
        ];
        socket.Send(Encrypt(seal, request));
        return seal;
    }

    /// <summary>Repeats a request until the expected reply arrives, because a busy machine may drop datagrams.</summary>
    private static byte[] SendHandshake(UdpClient socket, byte[] question, Handshake.Step answers)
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
                // The next attempt repeats the request.
            }
        }
        throw new TimeoutException($"No {answers} was received.");
    }

    private static byte[] CreateHandshake(ReadOnlySpan<byte> greeting) =>
        [Handshake.UnconnectedMark, .. greeting, .. new byte[LinkCipher.NumberBytes]];

    private static byte[] Encrypt(LinkCipher seal, ReadOnlySpan<byte> text)
    {
        byte[] datagram = [.. text, .. new byte[LinkCipher.ExtraBytes]];
        seal.TryEncrypt(datagram);
        return datagram;
    }
}
