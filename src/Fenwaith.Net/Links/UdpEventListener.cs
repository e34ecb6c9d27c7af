using LiteNetLib;

namespace Fenwaith.Net;

/// <summary>Receives the network library's events on its threads, and queues them for the link's owner.</summary>
internal sealed class UdpEventListener(EncryptionLayer encryptionLayer, LinkEventQueue events) : ILiteNetEventListener
{
    // The number of connections that the library has opened so far.
    private int _connectionCount;

    public void OnConnectionRequest(LiteConnectionRequest request)
    {
        if (encryptionLayer.AcceptsConnections) request.Accept();
        else request.RejectForce();
    }

    public void OnPeerConnected(LiteNetPeer peer)
    {
        var connection = new PeerConnection(_connectionCount, peer, encryptionLayer.OnConnected(peer));
        _connectionCount++;
        peer.Tag = connection;
        events.Enqueue(LinkEvent.Opened, connection);
    }

    public void OnNetworkReceive(LiteNetPeer peer, NetPacketReader message, DeliveryMethod method)
    {
        if (!ClosingConnections.IsGoodbye(message))
        {
            events.Enqueue(LinkEvent.Message, (PeerConnection)peer.Tag, message);
            return;
        }
        message.Recycle();
        peer.Disconnect();
    }

    /// <param name="userData">The connection whose long message has been delivered, or the content of a goodbye.</param>
    public void OnMessageDelivered(LiteNetPeer peer, object userData)
    {
        if (userData is PeerConnection connection) connection.OnLongMessageDelivered();
        else peer.Disconnect();
    }

    public void OnPeerDisconnected(LiteNetPeer peer, DisconnectInfo info)
    {
        if (peer.Tag is not PeerConnection connection)
        {
            events.Enqueue(encryptionLayer.ConnectFailure);
            return;
        }
        if (connection.Client != null) encryptionLayer.OnDisconnected(connection.Client);
        events.Enqueue(info.Reason == DisconnectReason.Timeout ? LinkEvent.TimedOut : LinkEvent.Closed, connection);
    }
}
