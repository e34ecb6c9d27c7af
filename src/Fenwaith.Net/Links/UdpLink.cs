using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Threading;
using System.Threading.Tasks;
using LiteNetLib;

namespace Fenwaith.Net;

/// <summary>
/// One end of a UDP network with encrypted datagrams (see <see cref="LinkCipher"/>). The library receives, resends and keeps
/// connections alive on its own threads. Events are queued here until they are taken.
/// </summary>
public sealed class UdpLink : ILink, ILiteNetEventListener
{
    private const int ClosingMilliseconds = 2000, GoodbyeMilliseconds = 300;

    /// <summary>
    /// The most packets that can be waiting to be sent to a peer. Without a limit, a peer that never acknowledges any would use up the
    /// memory.
    /// </summary>
    private const int MaxUnconfirmed = 4096;

    /// <summary>The most fragments of one message. Enough for the state of a crowded room, which each joining client receives.</summary>
    private const int MaxFragments = 256;

    /// <summary>
    /// Messages of at least this size are resent after a longer delay. The names of thousands of players take seconds to transfer on a slow
    /// connection, and frequent repeats would flood it.
    /// </summary>
    private const int LongMessageBytes = 16 * 1024;

    /// <summary>Milliseconds after which an unacknowledged message is resent, in addition to twice the round-trip time.</summary>
    private const int ShortResendDelay = 25;

    /// <summary>The resend delay in milliseconds while a long message is being transferred.</summary>
    private const int LongResendDelay = 1000;

    /// <summary>The last message before a connection is closed. Other messages are never a single zero byte.</summary>
    private static readonly byte[] _goodbye = [0];

    private static readonly TimeSpan _probeTimeout = TimeSpan.FromSeconds(2), _knockInterval = TimeSpan.FromSeconds(0.5);
    private static readonly byte[] _knock = [Handshake.UnconnectedMark, .. Handshake.Knock, .. new byte[LinkCipher.NumberBytes]];

    private readonly LiteNetManager _manager;
    private readonly ServerEncryptionLayer? _serverLayer;
    private readonly ClientEncryptionLayer? _clientLayer;
    private readonly ConcurrentQueue<Arrival> _arrivals = new();
    private readonly Dictionary<int, LinkConnection> _connections = [];
    private readonly List<LinkConnection> _closing = [];
    private readonly Lock _startLock = new();
    private readonly bool _isManual;
    private NetPacketReader? _lastMessage;
    private long _lastUpdate = Stopwatch.GetTimestamp();
    private int _connectionCount;
    private bool _isDisposed;

    /// <param name="signIn">The client's sign-in; null for a server.</param>
    private UdpLink(SignIn? signIn, bool isManual)
    {
        var isServer = signIn == null;
        _isManual = isManual;
        EncryptionLayer layer = signIn == null ? _serverLayer = new() : _clientLayer = new(signIn);
        layer.Manager = _manager = new(this, layer)
        {
            UnsyncedEvents = true,
            UnsyncedDeliveryEvent = true,
            MaxFragmentsCount = MaxFragments,
            // A lost message is resent after twice the round-trip time, which the library measures at this interval. If a reply is lost,
            // the measured time includes the whole interval. With the default of one second, connections with high packet loss would stall
            // for seconds. Costs 0.2 KB/s in each direction.
            PingInterval = 400,
            PacketPoolSize = isServer ? 16 * 1024 : 256,
            // Clients send little, so they can afford to send often. Servers batch messages, because each datagram takes time to encrypt
            // and send. Closing a connection also waits for this interval.
            UpdateTime = isServer ? 20 : 5,
            ReceivePollingTime = isServer ? 50_000 : 5_000,
        };
        TimeOut = 10;
    }

    public int Port => _manager.LocalPort;

    public double TimeOut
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
        var link = new UdpLink(signIn: null, isManual: false);
        if (link.Start(IPAddress.Parse(address), port)) return link;
        throw new InvalidOperationException($"Port {port} can't be opened on {address}. Is another server running there?");
    }

    public static UdpLink Connect(string address, int port, SignIn signIn, bool isManual)
    {
        var link = new UdpLink(signIn, isManual);
        // Resolving a host name may take seconds.
        if (isManual) link.BeginConnecting(address, port);
        else ThreadPool.QueueUserWorkItem(_ => link.BeginConnecting(address, port));
        return link;
    }

    public LinkEvent TakeEvent(out int peer, out ReadOnlySpan<byte> message)
    {
        _lastMessage?.Recycle();
        _lastMessage = null;
        message = default;
        if (_isManual) Update();
        while (_arrivals.TryDequeue(out var arrival))
        {
            var line = arrival.Connection;
            peer = line.Number;
            switch (arrival.What)
            {
                case LinkEvent.Message when line.IsClosing:
                    arrival.Reader!.Recycle();
                    continue;
                case LinkEvent.Message:
                    SecondsInQueue = Stopwatch.GetElapsedTime(arrival.Time).TotalSeconds;
                    _lastMessage = arrival.Reader;
                    message = _lastMessage!.GetRemainingBytesSpan();
                    break;
                case LinkEvent.Opened:
                    _connections[peer] = line;
                    message = line.Client?.User;
                    break;
                case LinkEvent.Closed or LinkEvent.TimedOut:
                    _connections.Remove(peer);
                    break;
            }
            return arrival.What;
        }
        if (_closing.Count > 0) CloseUnresponsive();
        peer = 0;
        return LinkEvent.None;
    }

    public void Send(int peer, ReadOnlySpan<byte> message, bool reliable)
    {
        if (!_connections.TryGetValue(peer, out var line) || line.IsClosing) return;
        var receiver = line.Peer!;
        var isTooLong = message.Length > MaxFragments * Wire.MaxUnreliableBytes;
        if (isTooLong || receiver.GetPacketsCountInReliableQueue(ordered: true) > MaxUnconfirmed) _manager.DisconnectPeer(receiver);
        else if (message.Length < LongMessageBytes)
            receiver.Send(message, reliable ? DeliveryMethod.ReliableOrdered : DeliveryMethod.Unreliable);
        else
        {
            receiver.ResendFixedDelay = LongResendDelay;
            receiver.SendWithDeliveryEvent(message, DeliveryMethod.ReliableOrdered, line);
        }
    }

    public void Close(int peer)
    {
        if (!_connections.TryGetValue(peer, out var line) || line.IsClosing) return;
        line.IsClosing = true;
        line.ClosedAt = Environment.TickCount64;
        _closing.Add(line);
        line.Peer!.SendWithDeliveryEvent(_goodbye, DeliveryMethod.ReliableOrdered, _goodbye);
    }

    public void Dispose()
    {
        // Give the last messages a moment to be delivered.
        while (_closing.Exists(IsLeaving))
        {
            if (_isManual) Update();
            Thread.Sleep(5);
        }
        lock (_startLock)
        {
            _isDisposed = true;
            _manager.Stop();
        }

        static bool IsLeaving(LinkConnection line) =>
            line.Peer!.ConnectionState == ConnectionState.Connected
            && Environment.TickCount64 < line.ClosedAt + GoodbyeMilliseconds;
    }

    void ILiteNetEventListener.OnConnectionRequest(LiteConnectionRequest request)
    {
        if (_serverLayer != null) request.Accept(); // the request was encrypted, so the client is authenticated
        else request.RejectForce();
    }

    void ILiteNetEventListener.OnPeerConnected(LiteNetPeer peer)
    {
        var line = new LinkConnection(_connectionCount++, peer) { Client = _serverLayer?.OnConnected(peer) };
        peer.Tag = line;
        Enqueue(LinkEvent.Opened, line);
    }

    void ILiteNetEventListener.OnNetworkReceive(LiteNetPeer peer, NetPacketReader reader, DeliveryMethod method)
    {
        if (reader.AvailableBytes != 1 || reader.PeekByte() != 0)
        {
            Enqueue(LinkEvent.Message, (LinkConnection)peer.Tag, reader);
            return;
        }
        reader.Recycle();
        _manager.DisconnectPeer(peer);
    }

    void ILiteNetEventListener.OnMessageDelivered(LiteNetPeer peer, object message)
    {
        if (message == _goodbye) _manager.DisconnectPeer(peer);
        else peer.ResendFixedDelay = ShortResendDelay;
    }

    void ILiteNetEventListener.OnPeerDisconnected(LiteNetPeer peer, DisconnectInfo info)
    {
        if (peer.Tag is LinkConnection line)
        {
            if (line.Client != null) _serverLayer!.OnDisconnected(line.Client);
            Enqueue(info.Reason == DisconnectReason.Timeout ? LinkEvent.TimedOut : LinkEvent.Closed, line);
        }
        else Enqueue(_clientLayer is { IsRefused: true } ? LinkEvent.WrongSecret : LinkEvent.Refused, new(0, null));
    }

    private void BeginConnecting(string address, int port)
    {
        IPEndPoint server;
        try
        {
            server = FindServer(address, port).GetAwaiter().GetResult();
        }
        catch (Exception error) when (error is ArgumentException or SocketException)
        {
            Enqueue(LinkEvent.Refused, new(0, null));
            return;
        }
        lock (_startLock)
        {
            if (_isDisposed) return;
            var own = server.AddressFamily == AddressFamily.InterNetworkV6 ? IPAddress.IPv6Any : IPAddress.Any;
            // Windows Firewall shows a prompt for every program that other machines could reach, so only use the loopback address for a
            // local server.
            if (IPAddress.IsLoopback(server.Address)) own = server.Address;
            if (Start(own, port: 0)) _manager.Connect(server, []);
            else Enqueue(LinkEvent.Refused, new(0, null));
        }
    }

    /// <summary>
    /// Finds the address of a server. A host name may have several, and a firewall may block some of them, so all are probed and the first
    /// one to answer is used.
    /// </summary>
    private static async Task<IPEndPoint> FindServer(string name, int port)
    {
        var all = Array.ConvertAll(await Dns.GetHostAddressesAsync(name), address => new IPEndPoint(address, port));
        if (all.Length == 1) return all[0];
        using var end = new CancellationTokenSource(_probeTimeout);
        await foreach (var greeted in Task.WhenEach(all.Select(server => Probe(server, end.Token))))
        {
            if (!greeted.IsCompletedSuccessfully) continue;
            await end.CancelAsync();
            return await greeted;
        }
        return all[0];
    }

    private static async Task<IPEndPoint> Probe(IPEndPoint server, CancellationToken end)
    {
        using var socket = new Socket(server.AddressFamily, SocketType.Dgram, ProtocolType.Udp);
        await socket.ConnectAsync(server, end);
        var answer = socket.ReceiveAsync(new byte[_knock.Length], end).AsTask();
        do await socket.SendAsync(_knock, end);
        while (await Task.WhenAny(answer, Task.Delay(_knockInterval, end)) != answer);
        await answer;
        return server;
    }

    private bool Start(IPAddress address, int port)
    {
        _manager.IPv6Enabled = address.AddressFamily == AddressFamily.InterNetworkV6;
        // The library always opens an IPv4 address too. If only an IPv6 address is wanted, open IPv4 on the loopback address, which other
        // machines can't reach.
        var four = _manager.IPv6Enabled ? IPAddress.Loopback : address;
        if (address.Equals(IPAddress.IPv6Any)) four = IPAddress.Any;
        return _isManual ? _manager.StartInManualMode(four, address, port) : _manager.Start(four, address, port);
    }

    private void Update()
    {
        _manager.PollEvents();
        var elapsed = Stopwatch.GetElapsedTime(_lastUpdate).TotalMilliseconds;
        if (elapsed < _manager.UpdateTime) return;
        _lastUpdate = Stopwatch.GetTimestamp();
        _manager.ManualUpdate((float)elapsed);
    }

    /// <summary>Closes connections whose peers don't acknowledge the last message in time.</summary>
    private void CloseUnresponsive()
    {
        for (var i = _closing.Count - 1; i >= 0; i--)
        {
            var line = _closing[i];
            var isOver = line.Peer!.ConnectionState != ConnectionState.Connected;
            if (!isOver && Environment.TickCount64 < line.ClosedAt + ClosingMilliseconds) continue;
            _closing.RemoveAt(i);
            if (!isOver) _manager.DisconnectPeer(line.Peer);
        }
    }

    private void Enqueue(LinkEvent what, LinkConnection line, NetPacketReader? reader = null) =>
        _arrivals.Enqueue(new(what, line, reader, Stopwatch.GetTimestamp()));

    private readonly record struct Arrival(LinkEvent What, LinkConnection Connection, NetPacketReader? Reader, long Time);
}
