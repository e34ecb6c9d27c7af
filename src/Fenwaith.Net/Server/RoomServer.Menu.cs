using System.Text;

namespace Fenwaith.Net;

/// <summary>
/// Remote calls to everybody in the menu. Most of them only tell clients to fetch something, so they may be late. When there are too many,
/// they wait, and the client that has been silent for longest goes first. That way, many hostile clients can neither take the bandwidth
/// from battles nor keep others from calling.
/// </summary>
public sealed partial class RoomServer
{
    /// <summary>Enough for forty calls per second to a thousand players.</summary>
    private const int MenuBytesPerSecond = 8 * 1024 * 1024;

    /// <summary>
    /// Long calls wait longer: for each byte, the caller counts as having been silent for this much less time. Honest calls are short.
    /// </summary>
    private const double SecondsPerByte = 0.05;

    /// <summary>The waiting calls, one for each caller, in the order of their turns.</summary>
    private readonly PriorityQueue<(Session Caller, byte[] Call), double> _menuCalls = new();

    private double _nextMenuCall;

    /// <summary>
    /// In a crowd, somebody joins, leaves or calls all the time. A datagram for each event, and its confirmation, would fill a slow
    /// connection, so all events within this time are sent together. In rooms with fewer players, everybody gets them at once.
    /// </summary>
    private const double CrowdBatchSeconds = 0.1;
    private const int CrowdSize = 100;

    private double _nextCrowdBatch;

    /// <summary>
    /// Clients fetch all new lines of the public chat together, at most twice a second. So in a crowd, one call announces all lines of that
    /// time, which leaves the turns and the bandwidth to other calls.
    /// </summary>
    private const double SecondsBetweenChatCalls = 0.5;

    private static readonly byte[] _chatLineCall = Encoding.UTF8.GetBytes(Wire.ChatLineCall);

    /// <summary>
    /// The next call about new chat lines in each menu room, from the player whose turn it is. Clients ignore calls from players they have
    /// blocked, so it shouldn't always be the same caller. If only one player has written, that player doesn't get the call: a client that
    /// looks for new lines in vain waits longer the next time.
    /// </summary>
    private readonly Dictionary<ServerRoom, (Session Caller, byte[] Call, Session? OnlyOne)> _chatCalls = [];
    private double _nextChatCall;

    /// <summary>
    /// The name by which others in the room know a client. In the menu that is the nick, whatever the player drives, so nobody can send new
    /// names to thousands of players again and again.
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
            else if (GetCallOrder(caller, call) < GetCallOrder(line.Caller, line.Call)) (line.Caller, line.Call) = (caller, call);
            if (line.OnlyOne != caller) line.OnlyOne = null;
            _chatCalls[caller.Room!] = line;
        }
        else if (caller.HasQueuedMenuCall) caller.LastMenuCallAt = _now; // clients that fetch because of the waiting call find this too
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
            foreach (var (menu, (caller, call, onlyOne)) in _chatCalls) Call(menu, caller, call, except: onlyOne);
            _chatCalls.Clear();
        }
        while (_now >= _nextMenuCall && _menuCalls.TryDequeue(out var next, out var turn))
        {
            var (caller, call) = next;
            if (GetCallOrder(caller, call) > turn) // the caller has called again since, and comes after the others
            {
                _menuCalls.Enqueue(next, GetCallOrder(caller, call));
                continue;
            }
            caller.HasQueuedMenuCall = false;
            if (caller.Room is { Name: Wire.LobbyRoom } menu) Call(menu, caller, call, except: caller);
        }
    }

    /// <summary>
    /// Sends the waiting call about chat lines before its caller leaves. Clients ignore calls from players who have left, and it may stand
    /// for other players' lines too.
    /// </summary>
    private void SendPendingChatCall(ServerRoom menu, Session leaver)
    {
        if (!_chatCalls.TryGetValue(menu, out var line) || line.Caller != leaver) return;
        _chatCalls.Remove(menu);
        Call(menu, leaver, line.Call, except: line.OnlyOne);
    }

    private void Call(ServerRoom menu, Session caller, byte[] call, Session? except)
    {
        caller.LastMenuCallAt = _now;
        var seconds = menu.Members.Count * (double)(RecordCost + call.Length) / MenuBytesPerSecond;
        _nextMenuCall = Math.Max(_nextMenuCall, _now - 1) + seconds; // after a quiet second many may call at once
        _record.Clear();
        _record.Raw(call);
        SendToRoom(menu, except);
    }

    private static double GetCallOrder(Session caller, byte[] call) => caller.LastMenuCallAt + call.Length * SecondsPerByte;
}
