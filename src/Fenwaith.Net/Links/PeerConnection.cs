using LiteNetLib;

namespace Fenwaith.Net;

/// <summary>
/// A connection with a unique number. The library's own numbers aren't unique: it reuses them for new peers while messages of the old peer
/// may still be queued.
/// </summary>
/// <param name="client">The client at the other end, if this end is a server.</param>
internal sealed class PeerConnection(int number, LiteNetPeer peer, AuthenticatedClient? client)
{
    public int Number => number;
    public LiteNetPeer Peer => peer;
    public AuthenticatedClient? Client => client;

    /// <summary>When this end began to close the connection, in milliseconds since the system started; null if it hasn't.</summary>
    public long? CloseRequestedAt { get; set; }
    public bool IsClosing => CloseRequestedAt != null;
}
