using LiteNetLib;

namespace Fenwaith.Net;

/// <summary>A connection with a unique number.</summary>
/// <remarks>The library reuses its own numbers while old messages may still be queued.</remarks>
internal sealed class PeerConnection(int number, LiteNetPeer peer, AuthenticatedClient? client)
{
    /// <summary>Maximum number of fragments of a message.</summary>
    /// <remarks>Enough for the state of a crowded room, which new members receive.</remarks>
    public const int MaxFragments = 256;

    /// <summary>Maximum number of packets that can be waiting for a peer, which might never acknowledge any.</summary>
    private const int MaxUnconfirmedPackets = 4096;

    /// <summary>Longer messages are resent after a longer delay, because they take seconds to transfer on a slow connection.</summary>
    private const int LongMessageBytes = 16 * 1024;

    /// <summary>Milliseconds after which an unacknowledged message is resent, in addition to twice the round-trip time.</summary>
    private const int ShortResendMilliseconds = 25;

    /// <summary>The resend delay in milliseconds while a long message is being transferred.</summary>
    private const int LongResendMilliseconds = 1000;

    public int Number => number;
    public LiteNetPeer Peer => peer;

    /// <summary>The client at the other end, if this end is a server.</summary>
    public AuthenticatedClient? Client => client;

    /// <summary>When this end began to close the connection, in milliseconds since the system started; null if it hasn't.</summary>
    public long? CloseRequestedAt { get; set; }
    public bool IsClosing => CloseRequestedAt != null;

    /// <summary>Sends a message.</summary>
    /// <remarks>Disconnects the peer if the message is too long or too many packets are waiting.</remarks>
    public void Send(ReadOnlySpan<byte> message, bool isReliable)
    {
        var isTooLong = message.Length > MaxFragments * Protocol.MaxUnreliableBytes;
        var isQueueFull = peer.GetPacketsCountInReliableQueue(ordered: true) > MaxUnconfirmedPackets;
        if (isTooLong || isQueueFull) peer.Disconnect();
        else if (message.Length >= LongMessageBytes) SendLongMessage(message); // unreliable messages are never this long
        else peer.Send(message, isReliable ? DeliveryMethod.ReliableOrdered : DeliveryMethod.Unreliable);
    }

    /// <summary>Restores the usual resend delay. Called on the library's thread.</summary>
    public void OnLongMessageDelivered() => peer.ResendFixedDelay = ShortResendMilliseconds;

    private void SendLongMessage(ReadOnlySpan<byte> message)
    {
        peer.ResendFixedDelay = LongResendMilliseconds;
        peer.SendWithDeliveryEvent(message, DeliveryMethod.ReliableOrdered, userData: this);
    }
}
