using System.Text;

namespace Fenwaith.Net;

/// <summary>
/// Remote calls to everybody in the menu. If there are too many, they are queued, and clients that have been silent for longer go first.
/// This keeps hostile clients from blocking other players' calls or slowing down battles.
/// </summary>
public sealed partial class RoomServer
{
    /// <summary>Bandwidth limit for calls in the menu. Enough for forty calls per second to a thousand players.</summary>
    private const int MenuBytesPerSecond = 8 * 1024 * 1024;

    /// <summary>Each byte of a remote call moves it this many seconds back in the queue, so that short calls go first.</summary>
    private const double QueueDelayPerByte = 0.05;

    /// <summary>The queued remote calls, at most one per caller, in the order in which they will be sent.</summary>
    private readonly PriorityQueue<(ClientSession Caller, byte[] Call), double> _menuCalls = new();

    private double _nextMenuCallTime;

    /// <summary>
    /// How long events in a crowded room are collected before they are sent together. In such a room, clients join, leave and make calls
    /// all the time, and a separate datagram for each event would overload slow connections. In smaller rooms, events are sent immediately.
    /// </summary>
    private const double CrowdBatchSeconds = 0.1;
    private const int MaxUncrowdedMembers = 100;

    private double _nextCrowdBatchTime;

    /// <summary>
    /// Minimum interval between calls that announce new messages in the public chat of a crowded room. Clients fetch all new messages at
    /// once, at most twice a second, so one call is enough for all messages of that time.
    /// </summary>
    private const double ChatCallIntervalSeconds = 0.5;

    private static readonly byte[] _chatLineCall = Encoding.UTF8.GetBytes(Protocol.ChatLineCall);

    /// <summary>
    /// The call that will announce new chat messages in each menu room, and the player in whose name it is sent. This player changes,
    /// because clients ignore calls from players they have blocked. If only one player has written, the call isn't sent back to them.
    /// </summary>
    private readonly Dictionary<ServerRoom, (ClientSession Caller, byte[] Call, ClientSession? OnlyWriter)> _chatCalls = [];
    private double _nextChatCallTime;

    /// <summary>
    /// The name that others in the room see. In the menu it is only the nick, without the vehicle, so that nobody can flood thousands of
    /// players with name changes.
    /// </summary>
    private static string GetVisibleName(ServerRoom room, ClientSession session) =>
        room.Name == Protocol.LobbyRoom ? PlayerNames.GetNick(session.Name) : session.Name;

    private static bool IsInCrowd(ClientSession session) => session.Room is { Members.Count: > MaxUncrowdedMembers };

    /// <summary>Sends or queues the current record as a call to everybody in the menu.</summary>
    private void SendMenuCalls(ClientSession caller)
    {
        if (_currentRecord.Length > Protocol.MaxUnreliableBytes) return; // no honest call is this long
        var call = _currentRecord.WrittenBytes.ToArray();
        if (IsInCrowd(caller) && call.AsSpan().IndexOf(_chatLineCall) >= 0)
        {
            if (!_chatCalls.TryGetValue(caller.Room!, out var pendingCall)) pendingCall = (caller, call, caller);
            else if (GetCallOrder(caller, call) < GetCallOrder(pendingCall.Caller, pendingCall.Call))
                (pendingCall.Caller, pendingCall.Call) = (caller, call);
            if (pendingCall.OnlyWriter != caller) pendingCall.OnlyWriter = null;
            _chatCalls[caller.Room!] = pendingCall;
        }
        else if (caller.HasQueuedLobbyCall) caller.LastLobbyCallTime = _now; // one queued call per client is enough
        else
        {
            caller.HasQueuedLobbyCall = true;
            _menuCalls.Enqueue((caller, call), GetCallOrder(caller, call));
        }
        SendMenuCalls();
    }

    private void SendMenuCalls()
    {
        if (_now >= _nextChatCallTime && _chatCalls.Count > 0)
        {
            _nextChatCallTime = _now + ChatCallIntervalSeconds;
            foreach (var (menuRoom, (caller, call, onlyWriter)) in _chatCalls)
                SendMenuCall(menuRoom, caller, call, excludedClient: onlyWriter);
            _chatCalls.Clear();
        }
        while (_now >= _nextMenuCallTime && _menuCalls.TryDequeue(out var nextCall, out var queuedOrder))
        {
            var (caller, call) = nextCall;
            if (GetCallOrder(caller, call) > queuedOrder) // this client has made another call since, so others go first
            {
                _menuCalls.Enqueue(nextCall, GetCallOrder(caller, call));
                continue;
            }
            caller.HasQueuedLobbyCall = false;
            if (caller.Room is { Name: Protocol.LobbyRoom } menuRoom) SendMenuCall(menuRoom, caller, call, excludedClient: caller);
        }
    }

    /// <summary>
    /// Sends the pending call about chat messages before its caller leaves, because clients ignore calls from players who have left. The
    /// call may announce other players' messages too.
    /// </summary>
    private void SendPendingChatCall(ServerRoom menuRoom, ClientSession leavingClient)
    {
        if (!_chatCalls.TryGetValue(menuRoom, out var pendingCall) || pendingCall.Caller != leavingClient) return;
        _chatCalls.Remove(menuRoom);
        SendMenuCall(menuRoom, leavingClient, pendingCall.Call, excludedClient: pendingCall.OnlyWriter);
    }

    private void SendMenuCall(ServerRoom menuRoom, ClientSession caller, byte[] call, ClientSession? excludedClient)
    {
        caller.LastLobbyCallTime = _now;
        var sendingSeconds = menuRoom.Members.Count * (double)(RecordCost + call.Length) / MenuBytesPerSecond;
        _nextMenuCallTime = Math.Max(_nextMenuCallTime, _now - 1) + sendingSeconds; // allow a burst after a quiet second
        _currentRecord.Clear();
        _currentRecord.WriteRaw(call);
        SendToRoom(menuRoom, excludedClient);
    }

    private static double GetCallOrder(ClientSession caller, byte[] call) => caller.LastLobbyCallTime + call.Length * QueueDelayPerByte;
}
