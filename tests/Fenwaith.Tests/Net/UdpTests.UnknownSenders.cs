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
    private static readonly byte[] _firstHandshake = CreateHandshake(Handshake.ProofRequest);

    /// <summary>
    /// If the server sent more data than it receives, attackers could use it to flood an address that they forge as the sender.
    /// </summary>
    [Fact]
    public void Unconfirmed_address_never_receives_more_bytes_than_it_sent()
    {
        using var socket = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        socket.Connect(IPAddress.Loopback, _roomHost.Port);
        var random = new Random(1);
        var sentBytes = 0;
        var receivedBytes = 0;
        for (var i = 0; i < 3000; i++)
        {
            sentBytes += socket.Send(CreateDatagram(i));
            if (i % 50 == 49) ReceiveReplies(minBytes: (i + 1) / 2 * _firstHandshake.Length);
        }
        Thread.Sleep(100);
        ReceiveReplies(minBytes: 1500 * _firstHandshake.Length);
        Assert.InRange(receivedBytes, 1500 * _firstHandshake.Length, sentBytes);
        using var client = Connect("Guest");
        Assert.True(client.IsConnected);

        byte[] CreateDatagram(int index)
        {
            if (index % 2 == 0) return _firstHandshake;
            var randomBytes = new byte[random.Next(1, 60)];
            random.NextBytes(randomBytes);
            if (index % 4 == 1) return CreateHandshake([(byte)random.Next(8), .. randomBytes]);
            // The previous version ended its datagrams with this checksum.
            return [.. randomBytes, .. BitConverter.GetBytes(CRC32C.Compute(randomBytes, 0, randomBytes.Length))];
        }

        // Reads the replies early, because the socket drops datagrams when its buffer is full.
        void ReceiveReplies(int minBytes)
        {
            do
            {
                Thread.Sleep(1);
                while (socket.Available > 0)
                {
                    IPEndPoint? sender = null;
                    receivedBytes += socket.Receive(ref sender).Length;
                }
            }
            while (receivedBytes < minBytes && _stopwatch.Elapsed < TimeSpan.FromSeconds(WaitHelper.TimeoutSeconds));
        }
    }

    [Fact]
    public void Eavesdropper_can_neither_end_a_connection_nor_inject_messages()
    {
        using var wiretap = new Wiretap(_roomHost.Port);
        using var client = Connect("Guest", wiretap.Port);
        client.CreateRoom(new() { Name = "battle" });
        WaitUntil(() => client.Room != null && wiretap.ClientDatagrams.Count > 20, client);
        var events = new List<string>();
        client.ConnectionLost += cause => events.Add($"{cause}");
        client.PropertiesChanged += changes => events.AddRange(changes.Keys);
        client.Write("a", 1);
        WaitUntil(() => events.Count > 0, client);

        var random = new Random(1);
        AttackConnection(wiretap.SendToServer, [.. wiretap.ClientDatagrams]);
        AttackConnection(wiretap.SendToClient, [.. wiretap.ServerDatagrams]);
        client.Write("b", 2);
        WaitUntil(() => events.Count > 1, client);
        UpdateClient(seconds: 1, client);
        Assert.Equal(["a", "b"], events);
        Assert.True(client.IsConnected);

        void AttackConnection(Action<byte[]> sendDatagram, byte[][] recordedDatagrams)
        {
            foreach (var datagram in recordedDatagrams)
            {
                sendDatagram(datagram);
                datagram[random.Next(datagram.Length)] ^= 1;
                sendDatagram(datagram);
            }
            // Sends every packet type of the network library with every possible connection number.
            for (var firstByte = 0; firstByte < 128; firstByte++) sendDatagram([(byte)firstByte, .. new byte[40]]);
        }
    }

    [Fact]
    public void Damaged_datagrams_of_connected_clients_do_not_stop_the_server()
    {
        using var client = Connect("Guest");
        var random = new Random(1);
        int[] sequenceNumberOffsets = [2, 3, 5, 7, 9];
        for (var connection = 0; connection < 4; connection++)
        {
            using var socket = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
            socket.Connect(IPAddress.Loopback, _roomHost.Port);
            var cipher = RequestConnection(socket, "Vandal");

            for (var i = 0; i < 5000; i++)
            {
                // Sends every packet type, both whole and in fragments. The sequence numbers are close enough for the server to process the
                // packets.
                var packet = new byte[random.Next(1, 80)];
                random.NextBytes(packet);
                packet[0] = (byte)(random.Next(19) | (random.Next(4) == 0 ? 0x80 : 0));
                foreach (var offset in sequenceNumberOffsets)
                    if (offset < packet.Length) packet[offset] = (byte)random.Next(3);
                socket.Send(Encrypt(cipher, packet));
                if (i % 100 == 0) Thread.Sleep(1);
            }
        }
        var newClient = Connect("Again");
        WaitUntil(() => client.PingMilliseconds > 0 && client.IsConnected && newClient.IsConnected, client, newClient);
    }

    /// <summary>Performs a client's handshake and requests a connection.</summary>
    private static DatagramCipher RequestConnection(UdpClient socket, string userName)
    {
        using var ephemeralKey = new EphemeralKey();
        var proof = SendHandshake(socket, _firstHandshake, Handshake.Step.Proof)[Handshake.ContentOffset..^DatagramCipher.NumberBytes];
        var hello = CreateHandshake(Handshake.CreateHello(proof, ephemeralKey.PublicKey, userName, []));
        var reply = SendHandshake(socket, hello, Handshake.Step.Answer);
        var serverKey = reply.AsSpan(Handshake.ContentOffset, EphemeralKey.Length);
        var keys = Handshake.DeriveKeys(
            [], ephemeralKey.DeriveSharedSecret(serverKey)!, [.. ephemeralKey.PublicKey, .. serverKey], Encoding.UTF8.GetBytes(userName));
        var cipher = new DatagramCipher(sendingKey: keys.ClientKey, receivingKey: keys.ServerKey);
        var serverAddress = socket.Client.RemoteEndPoint!.Serialize();
        byte[] request =
        [
            6, // packet type
            13, 0, 0, 0, // protocol version
            .. BitConverter.GetBytes(DateTime.UtcNow.Ticks),
            0, 0, 0, 0, // peer id
            (byte)serverAddress.Size, .. serverAddress.Buffer.Span[..serverAddress.Size], // the server address to which the request is sent
        ];
        socket.Send(Encrypt(cipher, request));
        return cipher;
    }

    /// <summary>Repeats a request until the expected reply arrives, because a busy machine may drop datagrams.</summary>
    private static byte[] SendHandshake(UdpClient socket, byte[] handshake, Handshake.Step expectedStep)
    {
        socket.Client.ReceiveTimeout = 500;
        for (var attempt = 0; attempt < 40; attempt++)
        {
            socket.Send(handshake);
            try
            {
                IPEndPoint? sender = null;
                if (socket.Receive(ref sender) is var reply && reply[1] == (byte)expectedStep) return reply;
            }
            catch (SocketException error) when (error.SocketErrorCode is SocketError.TimedOut or SocketError.WouldBlock)
            {
                // The next attempt repeats the request.
            }
        }
        throw new TimeoutException($"No {expectedStep} was received.");
    }

    private static byte[] CreateHandshake(ReadOnlySpan<byte> message) =>
        [Handshake.MessageMark, .. message, .. new byte[DatagramCipher.NumberBytes]];

    private static byte[] Encrypt(DatagramCipher cipher, ReadOnlySpan<byte> plaintext)
    {
        byte[] datagram = [.. plaintext, .. new byte[DatagramCipher.ExtraBytes]];
        cipher.TryEncrypt(datagram);
        return datagram;
    }
}
