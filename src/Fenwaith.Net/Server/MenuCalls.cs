using System.Text;

namespace Fenwaith.Net;

/// <summary>
/// Remote calls to everybody in the menu. If there are too many, they are queued, and clients that have been silent for longer go first.
/// This keeps hostile clients from blocking other players' calls or slowing down battles.
/// </summary>
internal sealed class MenuCalls(Transport transport)
{
    /// <summary>Bandwidth limit for calls in the menu. Enough for forty calls per second to a thousand players.</summary>
    private const int MaxBytesPerSecond = 8 * 1024 * 1024;

    /// <summary>Each byte of a remote call moves it this many seconds back in the queue, so that short calls go first.</summary>
    private const double QueueDelayPerByte = 0.05;

    /// <summary>
    /// Minimum interval between calls that announce new messages in the public chat of a crowded room. Clients fetch all new messages at
    /// once, at most twice a second, so one call is enough for all messages of that time.
    /// </summary>
    private const double ChatCallIntervalSeconds = 0.5;

    private static readonly byte[] _chatLineCall = Encoding.UTF8.GetBytes(Protocol.ChatLineCall);

    /// <summary>The queued remote calls, at most one per caller, in the order in which they will be sent.</summary>
    private readonly PriorityQueue<(ClientSession Caller, byte[] Call), double> _queuedCalls = new();

    /// <summary>
    /// The call that will announce new chat messages in each menu room, and the player in whose name it is sent. This player changes,
    /// because clients ignore calls from players they have blocked. If only one player has written, the call isn't sent back to them.
    /// </summary>
    private readonly Dictionary<ServerRoom, (ClientSession Caller, byte[] Call, ClientSession? OnlyWriter)> _chatCalls = [];

    private double _nextCallTime, _nextChatCallTime;

    /// <summary>Sends a call to everybody in the caller's room, now or later.</summary>
    /// <param name="record">The complete record, as the other clients will receive it.</param>
    public void Add(ClientSession caller, ServerRoom menuRoom, ReadOnlySpan<byte> record)
    {
        if (record.Length > Protocol.MaxUnreliableBytes) return; // no honest call is this long
        var call = record.ToArray();
        if (menuRoom.IsCrowded && record.IndexOf(_chatLineCall) >= 0) AddChatCall(caller, menuRoom, call);
        else if (caller.HasQueuedLobbyCall) caller.LastLobbyCallTime = transport.Now; // one queued call per client is enough
        else
        {
            caller.HasQueuedLobbyCall = true;
            _queuedCalls.Enqueue((caller, call), GetOrder(caller, call));
        }
        SendDueCalls();
    }

    public void SendDueCalls()
    {
        if (transport.Now >= _nextChatCallTime && _chatCalls.Count > 0)
        {
            _nextChatCallTime = transport.Now + ChatCallIntervalSeconds;
            foreach (var (menuRoom, (caller, call, onlyWriter)) in _chatCalls) Send(menuRoom, caller, call, excludedClient: onlyWriter);
            _chatCalls.Clear();
        }
        while (transport.Now >= _nextCallTime && _queuedCalls.TryDequeue(out var nextCall, out var queuedOrder))
        {
            var (caller, call) = nextCall;
            if (GetOrder(caller, call) > queuedOrder) // this client has made another call since, so others go first
            {
                _queuedCalls.Enqueue(nextCall, GetOrder(caller, call));
                continue;
            }
            caller.HasQueuedLobbyCall = false;
            if (caller.Room is { IsMenu: true } menuRoom) Send(menuRoom, caller, call, excludedClient: caller);
        }
    }

    /// <summary>
    /// Sends the pending call about chat messages before its caller leaves, because clients ignore calls from players who have left. The
    /// call may announce other players' messages too.
    /// </summary>
    public void SendPendingChatCall(ServerRoom menuRoom, ClientSession leavingClient)
    {
        if (!_chatCalls.TryGetValue(menuRoom, out var pendingCall) || pendingCall.Caller != leavingClient) return;
        _chatCalls.Remove(menuRoom);
        Send(menuRoom, leavingClient, pendingCall.Call, excludedClient: pendingCall.OnlyWriter);
    }

    /// <summary>Merges the announcement of a new chat message with the one that is already pending.</summary>
    private void AddChatCall(ClientSession caller, ServerRoom menuRoom, byte[] call)
    {
        if (!_chatCalls.TryGetValue(menuRoom, out var pendingCall)) pendingCall = (caller, call, caller);
        else if (GetOrder(caller, call) < GetOrder(pendingCall.Caller, pendingCall.Call))
            (pendingCall.Caller, pendingCall.Call) = (caller, call);
        if (pendingCall.OnlyWriter != caller) pendingCall.OnlyWriter = null;
        _chatCalls[menuRoom] = pendingCall;
    }

    private void Send(ServerRoom menuRoom, ClientSession caller, byte[] call, ClientSession? excludedClient)
    {
        caller.LastLobbyCallTime = transport.Now;
        var sendingSeconds = menuRoom.Members.Count * (double)(Transport.RecordCost + call.Length) / MaxBytesPerSecond;
        _nextCallTime = Math.Max(_nextCallTime, transport.Now - 1) + sendingSeconds; // allow a burst after a quiet second
        transport.SendToRoom(transport.BeginCopy(call), menuRoom, excludedClient);
    }

    private static double GetOrder(ClientSession caller, byte[] call) => caller.LastLobbyCallTime + call.Length * QueueDelayPerByte;
}
