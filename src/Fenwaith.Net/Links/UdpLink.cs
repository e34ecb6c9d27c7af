using System.Diagnostics;
using System.Net.Sockets;
using LiteNetLib;

namespace Fenwaith.Net;

/// <summary>One end of a UDP network with encrypted datagrams (see <see cref="DatagramCipher"/>).</summary>
/// <remarks>
/// The library receives, resends and keeps connections alive on its own threads. What happens there is added to a
/// queue. The link's owner takes these events, sends messages and closes connections on a single thread.
/// </remarks>
public abstract class UdpLink : ILink, ILiteNetEventListener
{
    /// <summary>Maximum number of packets that can be waiting for a peer, which might never acknowledge any.</summary>
    private const int MaxUnconfirmedPackets = 4096;

    /// <summary>Maximum number of fragments of a message. Enough for the state of a crowded room, which new members receive.</summary>
    private const int MaxFragments = 256;

    /// <summary>Longer messages are resent after a longer delay, because they take seconds to transfer on a slow connection.</summary>
    private const int LongMessageBytes = 16 * 1024;

    /// <summary>Milliseconds after which an unacknowledged message is resent, in addition to twice the round-trip time.</summary>
    private const int ShortResendMilliseconds = 25;

    /// <summary>The resend delay in milliseconds while a long message is being transferred.</summary>
    private const int LongResendMilliseconds = 1000;

    private readonly ClosingConnections _closingConnections;
    private readonly LinkEventQueue _events = new();

    /// <summary>The connections whose opening has been taken from the queue, by peer id.</summary>
    private readonly Dictionary<int, PeerConnection> _connections = [];

    /// <summary>Held while the library starts or stops, because a client's link starts on another thread.</summary>
    private readonly Lock _startLock = new();

    /// <summary>Whether the library has no threads and only works while an event is taken; see <see cref="UdpNet"/>.</summary>
    private readonly bool _isUpdatedManually;
    private long _lastUpdateTimestamp = Stopwatch.GetTimestamp();
    // The number of connections that the library has opened so far. Only used on its thread.
    private int _connectionCount;
    private bool _isDisposed;

    private protected UdpLink(EncryptionLayer encryptionLayer, bool isUpdatedManually)
    {
        _isUpdatedManually = isUpdatedManually;
        Manager = new(this, encryptionLayer)
        {
            UnsyncedEvents = true,
            UnsyncedDeliveryEvent = true,
            MaxFragmentsCount = MaxFragments,
            // How often the library measures the round-trip time, which decides when lost messages are resent. With the default of one
            // second, poor connections could stall for seconds.
            PingInterval = 400,
        };
        encryptionLayer.Manager = Manager;
        _closingConnections = new(Manager);
        TimeoutSeconds = 10;
    }

    public double TimeoutSeconds
    {
        get;
        set
        {
            field = value;
            Manager.DisconnectTimeout = (int)(value * 1000);
        }
    }

    public double SecondsInQueue => _events.SecondsInQueue;
    public abstract Func<string, ValueTask<byte[]?>> FindSecret { set; }

    protected LiteNetManager Manager { get; }

    public LinkEvent TakeEvent(out int peerId, out ReadOnlySpan<byte> message)
    {
        _events.ReleaseLastMessage();
        if (_isUpdatedManually) Update();
        var linkEvent = _events.Take(out var connection, out message);
        peerId = connection?.Number ?? ILink.ServerId; // only clients report that no connection could be opened
        if (linkEvent == LinkEvent.None) _closingConnections.CloseUnresponsive();
        else if (linkEvent == LinkEvent.Opened) _connections[peerId] = connection!;
        else if (linkEvent is LinkEvent.Closed or LinkEvent.TimedOut) _connections.Remove(peerId);
        return linkEvent;
    }

    public void Send(int peerId, ReadOnlySpan<byte> message, bool isReliable)
    {
        if (!_connections.TryGetValue(peerId, out var connection) || connection.IsClosing) return;
        var receiver = connection.Peer;
        var isTooLong = message.Length > MaxFragments * Protocol.MaxUnreliableBytes;
        var isQueueFull = receiver.GetPacketsCountInReliableQueue(ordered: true) > MaxUnconfirmedPackets;
        if (isTooLong || isQueueFull)
        {
            Manager.DisconnectPeer(receiver);
            return;
        }
        if (message.Length < LongMessageBytes)
        {
            receiver.Send(message, isReliable ? DeliveryMethod.ReliableOrdered : DeliveryMethod.Unreliable);
            return;
        }
        // Unreliable messages are never this long. OnMessageDelivered restores the usual delay.
        receiver.ResendFixedDelay = LongResendMilliseconds;
        receiver.SendWithDeliveryEvent(message, DeliveryMethod.ReliableOrdered, connection);
    }

    public void Close(int peerId)
    {
        if (_connections.TryGetValue(peerId, out var connection) && !connection.IsClosing)
            _closingConnections.Add(connection);
    }

    public void Dispose()
    {
        while (_closingConnections.IsDeliveringLastMessages)
        {
            if (_isUpdatedManually) Update();
            Thread.Sleep(5);
        }
        lock (_startLock)
        {
            _isDisposed = true;
            Manager.Stop();
        }
    }

    // ---- Called by the library, on its own threads ----

    void ILiteNetEventListener.OnConnectionRequest(LiteConnectionRequest request) => OnConnectionRequest(request);

    void ILiteNetEventListener.OnPeerConnected(LiteNetPeer peer)
    {
        var connection = new PeerConnection(_connectionCount, peer, OnConnected(peer));
        _connectionCount++;
        peer.Tag = connection;
        _events.Enqueue(LinkEvent.Opened, connection);
    }

    void ILiteNetEventListener.OnNetworkReceive(LiteNetPeer peer, NetPacketReader message, DeliveryMethod method)
    {
        if (!ClosingConnections.IsGoodbye(message))
        {
            _events.Enqueue(LinkEvent.Message, (PeerConnection)peer.Tag, message);
            return;
        }
        message.Recycle();
        Manager.DisconnectPeer(peer);
    }

    /// <summary>Called when the peer has received the last message of a closing connection, or a long message.</summary>
    void ILiteNetEventListener.OnMessageDelivered(LiteNetPeer peer, object userData)
    {
        if (ClosingConnections.IsDeliveredGoodbye(userData)) Manager.DisconnectPeer(peer);
        else peer.ResendFixedDelay = ShortResendMilliseconds;
    }

    void ILiteNetEventListener.OnPeerDisconnected(LiteNetPeer peer, DisconnectInfo info)
    {
        if (peer.Tag is not PeerConnection connection)
        {
            ReportFailure(ConnectFailure);
            return;
        }
        OnDisconnected(connection);
        _events.Enqueue(info.Reason == DisconnectReason.Timeout ? LinkEvent.TimedOut : LinkEvent.Closed, connection);
    }

    private protected virtual LinkEvent ConnectFailure => LinkEvent.Refused;

    private protected abstract void OnConnectionRequest(LiteConnectionRequest request);

    /// <returns>The client at the other end, if this end is a server.</returns>
    private protected virtual AuthenticatedClient? OnConnected(LiteNetPeer peer) => null;
    private protected virtual void OnDisconnected(PeerConnection connection) { }

    // ---- Called by the client's and the server's link while they start ----

    /// <summary>Runs an action that starts the library, unless the link was disposed in the meantime.</summary>
    private protected void RunUnlessDisposed(Action start)
    {
        lock (_startLock)
        {
            if (!_isDisposed) start();
        }
    }

    private protected bool TryStart(IPAddress address, int port)
    {
        Manager.IPv6Enabled = address.AddressFamily == AddressFamily.InterNetworkV6;
        var ipv4Address = GetIPv4Address(address);
        if (_isUpdatedManually) return Manager.StartInManualMode(ipv4Address, address, port);
        return Manager.Start(ipv4Address, address, port);
    }

    private protected void ReportFailure(LinkEvent failure) => _events.Enqueue(failure);

    /// <summary>Returns the IPv4 address for the library, which opens one even if IPv6 is wanted.</summary>
    private static IPAddress GetIPv4Address(IPAddress wantedAddress)
    {
        if (wantedAddress.AddressFamily != AddressFamily.InterNetworkV6) return wantedAddress;
        if (wantedAddress.Equals(IPAddress.IPv6Any)) return IPAddress.Any;
        return IPAddress.Loopback; // not wanted, but other machines can't reach it
    }

    /// <summary>Does the work of the library's threads if it has none.</summary>
    private void Update()
    {
        Manager.PollEvents();
        var elapsed = Stopwatch.GetElapsedTime(_lastUpdateTimestamp).TotalMilliseconds;
        if (elapsed < Manager.UpdateTime) return;
        _lastUpdateTimestamp = Stopwatch.GetTimestamp();
        Manager.ManualUpdate((float)elapsed);
    }
}
