using System.Collections.Concurrent;
using System.Diagnostics;
using LiteNetLib;

namespace Fenwaith.Net;

/// <summary>Passes events from the network library's threads to the single thread of the link's owner.</summary>
internal sealed class LinkEventQueue
{
    private readonly ConcurrentQueue<QueuedEvent> _events = new();

    /// <summary>The message that was taken last. The library reuses its memory once it is released.</summary>
    private NetPacketReader? _lastMessage;

    public double SecondsInQueue { get; private set; }

    public void Enqueue(LinkEvent linkEvent, PeerConnection? connection = null, NetPacketReader? message = null) =>
        _events.Enqueue(new(linkEvent, connection, message, Stopwatch.GetTimestamp()));

    /// <summary>Takes the next event, but drops messages from connections that are being closed.</summary>
    /// <param name="message">The peer's message, or the login of a new client. Valid until it is released.</param>
    public LinkEvent Take(out PeerConnection? connection, out ReadOnlySpan<byte> message)
    {
        message = default;
        while (_events.TryDequeue(out var queuedEvent))
        {
            connection = queuedEvent.Connection;
            if (queuedEvent.Message == null)
            {
                if (queuedEvent.Event == LinkEvent.Opened) message = connection?.Client?.Login;
                return queuedEvent.Event;
            }
            if (connection is { IsClosing: true })
            {
                queuedEvent.Message.Recycle();
                continue;
            }
            SecondsInQueue = Stopwatch.GetElapsedTime(queuedEvent.Timestamp).TotalSeconds;
            _lastMessage = queuedEvent.Message;
            message = _lastMessage.GetRemainingBytesSpan();
            return LinkEvent.Message;
        }
        connection = null;
        return LinkEvent.None;
    }

    public void ReleaseLastMessage()
    {
        _lastMessage?.Recycle();
        _lastMessage = null;
    }

    private readonly record struct QueuedEvent(LinkEvent Event, PeerConnection? Connection, NetPacketReader? Message, long Timestamp);
}
