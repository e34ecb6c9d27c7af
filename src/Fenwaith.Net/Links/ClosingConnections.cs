using LiteNetLib;

namespace Fenwaith.Net;

/// <summary>The connections that this end is closing.</summary>
/// <remarks>They are cut once a goodbye has been delivered, or after a timeout.</remarks>
internal sealed class ClosingConnections
{
    private const int TimeoutMilliseconds = 2000, DisposeTimeoutMilliseconds = 300;

    private static readonly byte[] _goodbye = [0]; // other messages are never a single zero byte
    private readonly List<PeerConnection> _connections = [];

    /// <summary>Whether a link should wait with its disposal, so that its last messages arrive.</summary>
    public bool IsDeliveringLastMessages => _connections.Exists(static connection =>
        IsConnected(connection) && Environment.TickCount64 < connection.CloseRequestedAt + DisposeTimeoutMilliseconds);

    public static bool IsGoodbye(NetPacketReader receivedMessage) =>
        receivedMessage.AvailableBytes == 1 && receivedMessage.PeekByte() == _goodbye[0];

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
            if (isConnected) connection.Peer.Disconnect();
        }
    }

    private static bool IsConnected(PeerConnection connection) =>
        connection.Peer.ConnectionState == ConnectionState.Connected;
}
