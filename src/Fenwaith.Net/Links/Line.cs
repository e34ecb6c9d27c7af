using LiteNetLib;

namespace Fenwaith.Net;

/// <summary>
/// A connection. The library gives its numbers to new peers again,
/// while messages for the old one may still be on their way here.
/// </summary>
internal sealed class Line(int number, LiteNetPeer? peer)
{
    public int Number => number;
    public LiteNetPeer? Peer => peer;

    /// <summary>Who is at the other end, if this one is a server.</summary>
    public Guest? Guest { get; init; }
    public bool IsClosing { get; set; }
    public long ClosedAt { get; set; }
}
