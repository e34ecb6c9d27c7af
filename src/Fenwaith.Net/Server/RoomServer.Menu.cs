using System.Text;

namespace Fenwaith.Net;

/// <summary>
/// Remote calls to everybody in the menu. Most of them only tell clients to fetch something, so they may be delayed. When there are too
/// many, they are queued, and the client that has been silent for longest goes first. This way, hostile clients can neither take bandwidth
/// from battles nor keep others from calling.
/// </summary>
public sealed partial class RoomServer
{
    /// <summary>Bandwidth limit for calls in the menu. Enough for forty calls per second to a thousand players.</summary>
    private const int MenuBytesPerSecond = 8 * 1024 * 1024;

    /// <summary>Seconds by which each byte of a remote call moves it back in the queue. Honest calls are short.</summary>
    private const double SecondsPerByte = 0.05;

    /// <summary>The queued remote calls, at most one per caller, in the order in which they will be sent.</summary>
    private readonly PriorityQueue<(Session Caller, byte[] Call), double> _menuCalls = new();

    private double _nextMenuCall;

    /// <summary>
    /// How long events in a crowded room are collected before they are sent together. In such a room, clients join, leave and make calls
    /// all the time, and a separate datagram for each event would overload slow connections. In smaller rooms, events are sent immediately.
    /// </summary>
    private const double CrowdBatchSeconds = 0.1;
    private const int CrowdSize = 100;

    private double _nextCrowdBatch;

    /// <summary>
    /// Minimum interval between calls that announce new messages in the public chat of a crowded room. Clients fetch all new messages at
    /// once, at most twice a second, so one call is enough for all messages of that time.
    /// </summary>
    private const double SecondsBetweenChatCalls = 0.5;

    private static readonly byte[] _chatLineCall = Encoding.UTF8.GetBytes(Wire.ChatLineCall);

    /// <summary>
    /// The pending call about new chat messages in each menu room, with the player in whose name it is sent. Clients ignore calls from
    /// players they have blocked, so it shouldn't always be the same player. If only one player has written, that player doesn't get the
    /// call: a client that finds no new messages waits longer before it looks again.
    /// </summary>
    private readonly Dictionary<ServerRoom, (Session Caller, byte[] Call, Session? OnlyOne)> _chatCalls = [];
    private double _nextChatCall;

    /// <summary>
    /// The name that others in the room see. In the menu it is only the nick, without the vehicle, so that nobody can flood thousands of
    /// players with name changes.
    /// </summary>
    private static string GetVisibleName(ServerRoom room, Session session) =>
        room.Name == Wire.LobbyRoom ? PlayerNames.NickOf(session.Name) : session.Name;

    private static bool IsInCrowd(Session session) => session.Room is { Members.Count: > CrowdSize };

    /// <summary>Sends or queues the current record as a call to everybody in the menu.</summary>
    private void SendMenuCalls(Session caller)
    {
        if (_record.Length > Wire.MaxUnreliableBytes) return; // no honest call is this long
        var call = _record.Written.ToArray();
        if (IsInCrowd(caller) && call.AsSpan().IndexOf(_chatLineCall) >= 0)
        {
            if (!_chatCalls.TryGetValue(caller.Room!, out var line)) line = (caller, call, caller);
            else if (GetCallOrder(caller, call) < GetCallOrder(line.Caller, line.Call))
                (line.Caller, line.Call) = (caller, call);
            if (line.OnlyOne != caller) line.OnlyOne = null;
            _chatCalls[caller.Room!] = line;
        }
        else if (caller.HasQueuedMenuCall) caller.LastMenuCallAt = _now; // the queued call also makes clients fetch what this one announces
        else
        {
            caller.HasQueuedMenuCall = true;
            _menuCalls.Enqueue((caller, call), GetCallOrder(caller, call));
        }
        SendMenuCalls();
    }

    private void SendMenuCalls()
    {
        if (_now >= _nextChatCall && _chatCalls.Count > 0)
        {
            _nextChatCall = _now + SecondsBetweenChatCalls;
            foreach (var (menu, (caller, call, onlyOne)) in _chatCalls)
                SendMenuCall(menu, caller, call, except: onlyOne);
            _chatCalls.Clear();
        }
        while (_now >= _nextMenuCall && _menuCalls.TryDequeue(out var next, out var turn))
        {
            var (caller, call) = next;
            if (GetCallOrder(caller, call) > turn) // the caller has made another call in the meantime, so others go first
            {
                _menuCalls.Enqueue(next, GetCallOrder(caller, call));
                continue;
            }
            caller.HasQueuedMenuCall = false;
            if (caller.Room is { Name: Wire.LobbyRoom } menu) SendMenuCall(menu, caller, call, except: caller);
        }
    }

    /// <summary>
    /// Sends the pending call about chat messages before its caller leaves, because clients ignore calls from players who have left. The
    /// call may announce other players' messages too.
    /// </summary>
    private void SendPendingChatCall(ServerRoom menu, Session leaver)
    {
        if (!_chatCalls.TryGetValue(menu, out var line) || line.Caller != leaver) return;
        _chatCalls.Remove(menu);
        SendMenuCall(menu, leaver, line.Call, except: line.OnlyOne);
    }

    private void SendMenuCall(ServerRoom menu, Session caller, byte[] call, Session? except)
    {
        caller.LastMenuCallAt = _now;
        var seconds = menu.Members.Count * (double)(RecordCost + call.Length) / MenuBytesPerSecond;
        _nextMenuCall = Math.Max(_nextMenuCall, _now - 1) + seconds; // allow a burst after a quiet second
        _record.Clear();
        _record.Raw(call);
        SendToRoom(menu, except);
    }

    private static double GetCallOrder(Session caller, byte[] call) => caller.LastMenuCallAt + call.Length * SecondsPerByte;
}
