using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Threading;
using System.Threading.Tasks;
using LiteNetLib;

namespace Fenwaith.Net;

/// <summary>
/// One end of a UDP network with encrypted datagrams (see <see cref="DatagramCipher"/>). The library receives, resends and keeps
/// connections alive on its own threads. Events are queued here until they are taken.
/// </summary>
public sealed class UdpLink : ILink, ILiteNetEventListener
{
    private const int CloseTimeoutMilliseconds = 2000, DisposeTimeoutMilliseconds = 300;

    /// <summary>
    /// Maximum number of packets that can be waiting to be sent to a peer. Without a limit, a peer that never acknowledges any would use up
    /// the memory.
    /// </summary>
    private const int MaxUnconfirmedPackets = 4096;

    /// <summary>
    /// Maximum number of fragments of one message. Enough for the state of a crowded room, which each joining client receives.
    /// </summary>
    private const int MaxFragments = 256;

    /// <summary>
    /// Messages of at least this size are resent after a longer delay. The names of thousands of players take seconds to transfer on a slow
    /// connection, and frequent repeats would flood it.
    /// </summary>
    private const int LongMessageBytes = 16 * 1024;

    /// <summary>Milliseconds after which an unacknowledged message is resent, in addition to twice the round-trip time.</summary>
    private const int ShortResendMilliseconds = 25;

    /// <summary>The resend delay in milliseconds while a long message is being transferred.</summary>
    private const int LongResendMilliseconds = 1000;

    /// <summary>The last message before a connection is closed. Other messages are never a single zero byte.</summary>
    private static readonly byte[] _goodbyeMessage = [0];

    private readonly LiteNetManager _manager;
    private readonly ServerEncryptionLayer? _serverLayer;
    private readonly ClientEncryptionLayer? _clientLayer;
    private readonly ConcurrentQueue<QueuedEvent> _queuedEvents = new();
    private readonly Dictionary<int, PeerConnection> _connections = [];
    private readonly List<PeerConnection> _closingConnections = [];
    private readonly Lock _startLock = new();
    private readonly bool _isUpdatedManually;
    private NetPacketReader? _lastMessageReader;
    private long _lastUpdateTimestamp = Stopwatch.GetTimestamp();
    private int _connectionCount;
    private bool _isDisposed;

    /// <param name="signIn">The client's sign-in; null for a server.</param>
    private UdpLink(SignIn? signIn, bool isUpdatedManually)
    {
        var isServer = signIn == null;
        _isUpdatedManually = isUpdatedManually;
        EncryptionLayer layer = signIn == null ? _serverLayer = new() : _clientLayer = new(signIn);
        layer.Manager = _manager = new(this, layer)
        {
            UnsyncedEvents = true,
            UnsyncedDeliveryEvent = true,
            MaxFragmentsCount = MaxFragments,
            // How often the library measures the round-trip time, which decides when lost messages are resent. With the default of one
            // second, poor connections could stall for seconds.
            PingInterval = 400,
            PacketPoolSize = isServer ? 16 * 1024 : 256,
            // Clients send little, so they can afford to send often. Servers batch messages, because each datagram takes time to encrypt
            // and send. Closing a connection also waits for this interval.
            UpdateTime = isServer ? 20 : 5,
            ReceivePollingTime = isServer ? 50_000 : 5_000,
        };
        TimeoutSeconds = 10;
    }

    public int Port => _manager.LocalPort;

    public double TimeoutSeconds
    {
        get;
        set => _manager.DisconnectTimeout = (int)((field = value) * 1000);
    }

    public double SecondsInQueue { get; private set; }

    public Func<string, ValueTask<byte[]?>> FindSecret
    {
        set => _serverLayer!.FindSecret = value;
    }

    /// <summary>Limits attempts to guess the key of bot hosts. Only for servers.</summary>
    public GuessLimiter GuessLimiter
    {
        set => _serverLayer!.GuessLimiter = value;
    }

    public static UdpLink Listen(string address, int port)
    {
        var link = new UdpLink(signIn: null, isUpdatedManually: false);
        if (link.Start(IPAddress.Parse(address), port)) return link;
        throw new InvalidOperationException($"Port {port} can't be opened on {address}. Is another server running there?");
    }

    public static UdpLink Connect(string address, int port, SignIn signIn, bool isUpdatedManually)
    {
        var link = new UdpLink(signIn, isUpdatedManually);
        // Resolving a host name may take seconds.
        if (isUpdatedManually) link.BeginConnecting(address, port);
        else ThreadPool.QueueUserWorkItem(_ => link.BeginConnecting(address, port));
        return link;
    }

    public LinkEvent TakeEvent(out int peerId, out ReadOnlySpan<byte> message)
    {
        _lastMessageReader?.Recycle();
        _lastMessageReader = null;
        message = default;
        if (_isUpdatedManually) Update();
        while (_queuedEvents.TryDequeue(out var arrival))
        {
            var connection = arrival.Connection;
            peerId = connection.Number;
            switch (arrival.Event)
            {
                case LinkEvent.Message when connection.IsClosing:
                    arrival.Reader!.Recycle();
                    continue;
                case LinkEvent.Message:
                    SecondsInQueue = Stopwatch.GetElapsedTime(arrival.Timestamp).TotalSeconds;
                    _lastMessageReader = arrival.Reader;
                    message = _lastMessageReader!.GetRemainingBytesSpan();
                    break;
                case LinkEvent.Opened:
                    _connections[peerId] = connection;
                    message = connection.Client?.Login;
                    break;
                case LinkEvent.Closed or LinkEvent.TimedOut:
                    _connections.Remove(peerId);
                    break;
            }
            return arrival.Event;
        }
        if (_closingConnections.Count > 0) CloseUnresponsivePeers();
        peerId = 0;
        return LinkEvent.None;
    }

    public void Send(int peerId, ReadOnlySpan<byte> message, bool isReliable)
    {
        if (!_connections.TryGetValue(peerId, out var connection) || connection.IsClosing) return;
        var receiver = connection.Peer!;
        var isTooLong = message.Length > MaxFragments * Protocol.MaxUnreliableBytes;
        if (isTooLong || receiver.GetPacketsCountInReliableQueue(ordered: true) > MaxUnconfirmedPackets) _manager.DisconnectPeer(receiver);
        else if (message.Length < LongMessageBytes)
            receiver.Send(message, isReliable ? DeliveryMethod.ReliableOrdered : DeliveryMethod.Unreliable);
        else
        {
            receiver.ResendFixedDelay = LongResendMilliseconds;
            receiver.SendWithDeliveryEvent(message, DeliveryMethod.ReliableOrdered, connection);
        }
    }

    public void Close(int peerId)
    {
        if (!_connections.TryGetValue(peerId, out var connection) || connection.IsClosing) return;
        connection.CloseRequestedAt = Environment.TickCount64;
        _closingConnections.Add(connection);
        connection.Peer!.SendWithDeliveryEvent(_goodbyeMessage, DeliveryMethod.ReliableOrdered, _goodbyeMessage);
    }

    public void Dispose()
    {
        // Give the last messages a moment to be delivered.
        while (_closingConnections.Exists(IsLeaving))
        {
            if (_isUpdatedManually) Update();
            Thread.Sleep(5);
        }
        lock (_startLock)
        {
            _isDisposed = true;
            _manager.Stop();
        }

        static bool IsLeaving(PeerConnection connection) =>
            connection.Peer!.ConnectionState == ConnectionState.Connected
            && Environment.TickCount64 < connection.CloseRequestedAt + DisposeTimeoutMilliseconds;
    }

    void ILiteNetEventListener.OnConnectionRequest(LiteConnectionRequest request)
    {
        if (_serverLayer != null) request.Accept(); // the request was encrypted, so the client is authenticated
        else request.RejectForce();
    }

    void ILiteNetEventListener.OnPeerConnected(LiteNetPeer peer)
    {
        var connection = new PeerConnection(_connectionCount++, peer) { Client = _serverLayer?.OnConnected(peer) };
        peer.Tag = connection;
        Enqueue(LinkEvent.Opened, connection);
    }

    void ILiteNetEventListener.OnNetworkReceive(LiteNetPeer peer, NetPacketReader reader, DeliveryMethod method)
    {
        if (reader.AvailableBytes != 1 || reader.PeekByte() != 0)
        {
            Enqueue(LinkEvent.Message, (PeerConnection)peer.Tag, reader);
            return;
        }
        reader.Recycle();
        _manager.DisconnectPeer(peer);
    }

    void ILiteNetEventListener.OnMessageDelivered(LiteNetPeer peer, object message)
    {
        if (message == _goodbyeMessage) _manager.DisconnectPeer(peer);
        else peer.ResendFixedDelay = ShortResendMilliseconds;
    }

    void ILiteNetEventListener.OnPeerDisconnected(LiteNetPeer peer, DisconnectInfo info)
    {
        if (peer.Tag is PeerConnection connection)
        {
            if (connection.Client != null) _serverLayer!.OnDisconnected(connection.Client);
            Enqueue(info.Reason == DisconnectReason.Timeout ? LinkEvent.TimedOut : LinkEvent.Closed, connection);
        }
        else Enqueue(_clientLayer is { IsRejected: true } ? LinkEvent.WrongSecret : LinkEvent.Refused, new(0, null));
    }

    private void BeginConnecting(string address, int port)
    {
        IPEndPoint server;
        try
        {
            server = ServerProbe.FindAddress(address, port).GetAwaiter().GetResult();
        }
        catch (Exception error) when (error is ArgumentException or SocketException)
        {
            Enqueue(LinkEvent.Refused, new(0, null));
            return;
        }
        lock (_startLock)
        {
            if (_isDisposed) return;
            var localAddress = server.AddressFamily == AddressFamily.InterNetworkV6 ? IPAddress.IPv6Any : IPAddress.Any;
            // Windows Firewall shows a prompt for every program that other machines could reach, so only use the loopback address for a
            // local server.
            if (IPAddress.IsLoopback(server.Address)) localAddress = server.Address;
            if (Start(localAddress, port: 0)) _manager.Connect(server, []);
            else Enqueue(LinkEvent.Refused, new(0, null));
        }
    }

    private bool Start(IPAddress address, int port)
    {
        _manager.IPv6Enabled = address.AddressFamily == AddressFamily.InterNetworkV6;
        // The library always opens an IPv4 address too. If only an IPv6 address is wanted, open IPv4 on the loopback address, which other
        // machines can't reach.
        var ipv4Address = _manager.IPv6Enabled ? IPAddress.Loopback : address;
        if (address.Equals(IPAddress.IPv6Any)) ipv4Address = IPAddress.Any;
        return _isUpdatedManually ? _manager.StartInManualMode(ipv4Address, address, port) : _manager.Start(ipv4Address, address, port);
    }

    private void Update()
    {
        _manager.PollEvents();
        var elapsed = Stopwatch.GetElapsedTime(_lastUpdateTimestamp).TotalMilliseconds;
        if (elapsed < _manager.UpdateTime) return;
        _lastUpdateTimestamp = Stopwatch.GetTimestamp();
        _manager.ManualUpdate((float)elapsed);
    }

    /// <summary>Closes connections whose peers don't acknowledge the last message in time.</summary>
    private void CloseUnresponsivePeers()
    {
        for (var i = _closingConnections.Count - 1; i >= 0; i--)
        {
            var connection = _closingConnections[i];
            var isDisconnected = connection.Peer!.ConnectionState != ConnectionState.Connected;
            if (!isDisconnected && Environment.TickCount64 < connection.CloseRequestedAt + CloseTimeoutMilliseconds) continue;
            _closingConnections.RemoveAt(i);
            if (!isDisconnected) _manager.DisconnectPeer(connection.Peer);
        }
    }

    private void Enqueue(LinkEvent linkEvent, PeerConnection connection, NetPacketReader? reader = null) =>
        _queuedEvents.Enqueue(new(linkEvent, connection, reader, Stopwatch.GetTimestamp()));

    private readonly record struct QueuedEvent(LinkEvent Event, PeerConnection Connection, NetPacketReader? Reader, long Timestamp);
}
