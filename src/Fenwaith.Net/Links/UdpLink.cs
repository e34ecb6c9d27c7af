using LiteNetLib;

namespace Fenwaith.Net;

/// <summary>Exchanges messages over UDP, in encrypted datagrams (see <see cref="DatagramCipher"/>).</summary>
/// <remarks>
/// The library receives, resends and keeps connections alive on its own threads, where the
/// <see cref="UdpEventListener"/> adds its events to a queue. The link's owner takes them, sends messages and closes
/// connections on a single thread.
/// </remarks>
public abstract class UdpLink : ILink
{
    private readonly LinkEventQueue _events = new();
    private readonly ClosingConnections _closingConnections = new();

    /// <summary>The connections whose opening has been taken from the queue, by peer id.</summary>
    private readonly Dictionary<int, PeerConnection> _connections = [];

    /// <param name="isUpdatedManually">Whether the library has no threads; see <see cref="UdpSocket"/>.</param>
    private protected UdpLink(EncryptionLayer encryptionLayer, bool isUpdatedManually)
    {
        Manager = new(new UdpEventListener(encryptionLayer, _events), encryptionLayer)
        {
            // Report events as soon as they happen.
            UnsyncedEvents = true,
            UnsyncedDeliveryEvent = true,
            MaxFragmentsCount = PeerConnection.MaxFragments,
            // How often the library measures the round-trip time, which decides when lost messages are resent.
            // With the default of one second, poor connections could stall for seconds.
            PingInterval = 400,
        };
        encryptionLayer.Manager = Manager;
        Socket = new(Manager, isUpdatedManually);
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
    private protected UdpSocket Socket { get; }

    public LinkEvent TakeEvent(out int peerId, out ReadOnlySpan<byte> message)
    {
        _events.ReleaseLastMessage(); // the caller has read it by now
        Socket.Update();
        var linkEvent = _events.Take(out var connection, out message);
        peerId = connection?.Number ?? ILink.ServerId; // a client that couldn't connect has no connection
        if (linkEvent == LinkEvent.None) _closingConnections.CloseUnresponsive();
        else if (linkEvent == LinkEvent.Opened) _connections[peerId] = connection!;
        else if (linkEvent is LinkEvent.Closed or LinkEvent.TimedOut) _connections.Remove(peerId);
        return linkEvent;
    }

    public void Send(int peerId, ReadOnlySpan<byte> message, bool isReliable)
    {
        if (_connections.TryGetValue(peerId, out var connection) && !connection.IsClosing)
            connection.Send(message, isReliable);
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
            Socket.Update();
            Thread.Sleep(5);
        }
        Socket.Close();
    }

    /// <summary>Reports that no connection could be opened. Can be called on any thread.</summary>
    private protected void ReportRefusal() => _events.Enqueue(LinkEvent.Refused);
}
