namespace Fenwaith.Net;

/// <summary>Forwards remote calls to everybody in the menu. If there are too many, they wait in a queue.</summary>
/// <remarks>
/// Clients that call less often go first, so that hostile ones can't block other players' calls or slow down battles.
/// In a crowded menu, announcements of chat messages aren't queued but merged, see <see cref="ChatAnnouncements"/>.
/// </remarks>
internal sealed class MenuCalls(Transport transport)
{
    /// <summary>Bandwidth limit for menu calls: forty calls per second to a thousand players.</summary>
    private const int MaxBytesPerSecond = 8 * 1024 * 1024;
    private const double BurstSeconds = 1; // after a quiet second, the calls of a second can be sent at once

    private static readonly byte[] _chatLineCall = Encoding.UTF8.GetBytes(Protocol.ChatLineCall);

    /// <summary>The queued calls, at most one per caller, sorted by their positions when they were added.</summary>
    private readonly PriorityQueue<MenuCall, double> _queuedCalls = new();

    private readonly ChatAnnouncements _chatAnnouncements = new();
    private double _nextCallTime;

    /// <param name="record">The complete record, as the other clients will receive it.</param>
    public void Add(ClientSession caller, ServerRoom menuRoom, ReadOnlySpan<byte> record)
    {
        if (record.Length > Protocol.MaxUnreliableBytes) return; // no honest call is this long
        var call = new MenuCall(caller, record.ToArray());
        var isChatAnnouncement = record.IndexOf(_chatLineCall) >= 0; // a record contains the method's name
        if (isChatAnnouncement && menuRoom.IsCrowded) _chatAnnouncements.Add(menuRoom, call);
        else AddToQueue(call);
        SendDueCalls();
    }

    public void SendDueCalls()
    {
        foreach (var (menuRoom, announcement) in _chatAnnouncements.TakeDue(transport.Now))
            Send(menuRoom, announcement.Call, excludedClient: announcement.OnlyWriter);

        while (transport.Now >= _nextCallTime && _queuedCalls.TryDequeue(out var call, out var queuedPosition))
        {
            var hasMovedBack = call.QueuePosition > queuedPosition; // because its caller has made another call
            if (hasMovedBack)
            {
                _queuedCalls.Enqueue(call, call.QueuePosition);
                continue;
            }
            call.Caller.HasQueuedMenuCall = false;
            if (call.Caller.Room is { IsMenu: true } room) Send(room, call, excludedClient: call.Caller);
        }
    }

    /// <summary>Sends a leaving client's announcement, because calls from players who have left are ignored.</summary>
    public void SendPendingAnnouncement(ServerRoom menuRoom, ClientSession leavingClient)
    {
        if (_chatAnnouncements.TryTake(menuRoom, leavingClient) is { } announcement)
            Send(menuRoom, announcement.Call, excludedClient: announcement.OnlyWriter);
    }

    /// <summary>Queues a call, or drops it and moves the caller's queued call back if there is one.</summary>
    private void AddToQueue(MenuCall call)
    {
        if (call.Caller.HasQueuedMenuCall)
        {
            call.Caller.LastMenuCallAt = transport.Now; // changes the position of the queued call
            return;
        }
        call.Caller.HasQueuedMenuCall = true;
        _queuedCalls.Enqueue(call, call.QueuePosition);
    }

    /// <summary>Sends a call, and makes the next ones wait until there is bandwidth again.</summary>
    private void Send(ServerRoom menuRoom, MenuCall call, ClientSession? excludedClient)
    {
        call.Caller.LastMenuCallAt = transport.Now;
        var bytesPerMember = Transport.RecordCost + call.Record.Length;
        var sendingSeconds = menuRoom.Members.Count * (double)bytesPerMember / MaxBytesPerSecond;
        _nextCallTime = Math.Max(_nextCallTime, transport.Now - BurstSeconds) + sendingSeconds;
        transport.SendToRoom(transport.BeginCopiedRecord(call.Record), menuRoom, excludedClient);
    }
}

/// <summary>A remote call to everybody in the menu.</summary>
/// <param name="Record">The complete record, as the other clients will receive it.</param>
internal readonly record struct MenuCall(ClientSession Caller, byte[] Record)
{
    /// <summary>Seconds that each byte of a call adds to its position, so that short calls go first.</summary>
    private const double QueueDelayPerByte = 0.05;

    /// <summary>Calls with lower positions go first. A position rises when the caller makes another call.</summary>
    public double QueuePosition => Caller.LastMenuCallAt + Record.Length * QueueDelayPerByte;
}
