using LiteNetLib;

namespace Fenwaith.Net;

/// <summary>The connections that this end is closing. They are cut once a goodbye has been delivered, or after a timeout.</summary>
internal sealed class ClosingConnections(LiteNetManager manager)
{
    private const int TimeoutMilliseconds = 2000, DisposeTimeoutMilliseconds = 300;

    private static readonly byte[] _goodbye = [0]; // other messages are never a single zero byte
    private readonly List<PeerConnection> _connections = [];

    /// <summary>Whether a link that is being disposed should wait, because its last messages may still be delivered.</summary>
    public bool IsDeliveringLastMessages => _connections.Exists(static connection =>
        IsConnected(connection) && Environment.TickCount64 < connection.CloseRequestedAt + DisposeTimeoutMilliseconds);

    public static bool IsGoodbye(NetPacketReader receivedMessage) =>
        receivedMessage.AvailableBytes == 1 && receivedMessage.PeekByte() == _goodbye[0];

    /// <param name="deliveredMessage">The object that was passed to the library with the message.</param>
    public static bool IsDeliveredGoodbye(object deliveredMessage) => deliveredMessage == _goodbye;

    public void Add(PeerConnection connection)
    {
        connection.CloseRequestedAt = Environment.TickCount64;
        _connections.Add(connection);
        connection.Peer.SendWithDeliveryEvent(_goodbye, DeliveryMethod.ReliableOrdered, _goodbye);
    }

    /// <summary>Cuts connections whose peers don't acknowledge the goodbye in time.</summary>
    public void CloseUnresponsive()
    {
        for (var i = _connections.Count - 1; i >= 0; i--)
        {
            var connection = _connections[i];
            var isConnected = IsConnected(connection);
            if (isConnected && Environment.TickCount64 < connection.CloseRequestedAt + TimeoutMilliseconds) continue;
            _connections.RemoveAt(i);
            if (isConnected) manager.DisconnectPeer(connection.Peer);
        }
    }

    private static bool IsConnected(PeerConnection connection) => connection.Peer.ConnectionState == ConnectionState.Connected;
}

/// <summary>A connection with a unique number. The library reuses its own numbers while old messages may still be queued.</summary>
internal sealed class PeerConnection(int number, LiteNetPeer peer, AuthenticatedClient? client)
{
    public int Number => number;
    public LiteNetPeer Peer => peer;
    public AuthenticatedClient? Client => client;

    /// <summary>When this end began to close the connection, in milliseconds since the system started; null if it hasn't.</summary>
    public long? CloseRequestedAt { get; set; }
    public bool IsClosing => CloseRequestedAt != null;
}
