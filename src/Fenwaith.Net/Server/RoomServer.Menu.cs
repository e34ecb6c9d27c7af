using System.Text;

namespace Fenwaith.Net;

/// <summary>
/// What everybody in the menu hears. Calls there mostly wake games, which then ask for the rest, so they may come late.
/// When there are too many they wait, and whoever has been silent for longest has the next word:
/// a hostile crowd takes neither the line from all battles nor the word from the others.
/// </summary>
public sealed partial class RoomServer
{
    /// <summary>Enough for forty calls in a second that a thousand players hear.</summary>
    private const int MenuBytesPerSecond = 8 * 1024 * 1024;

    /// <summary>Long calls wait as if their callers had been silent for less time. Honest ones are short.</summary>
    private const double SecondsPerByte = 0.05;

    /// <summary>One of each caller, in the order of their turns.</summary>
    private readonly PriorityQueue<(Session Caller, byte[] Call), double> _menuCalls = new();

    private double _nextMenuCall;

    /// <summary>
    /// Among thousands somebody comes, goes or speaks all the time. A datagram for each of that, and the word that it has arrived, would fill
    /// a slow line: so what else happens within this time goes together. With fewer in a room, everybody hears all at once.
    /// </summary>
    private const double SecondsBetweenNews = 0.1;
    private const int Crowd = 100;

    private double _nextNews;

    /// <summary>
    /// Games fetch all lines of the public chat together, twice a second at most. So in a crowd one call stands for all lines of that time:
    /// it leaves the turns, and everybody's line, to what else is called.
    /// </summary>
    private const double SecondsBetweenLines = 0.5;

    private static readonly byte[] _lineCall = Encoding.UTF8.GetBytes(Wire.LineCall);

    /// <summary>
    /// Of those who have said something in each menu since then, the one whose turn it is. Whoever has blocked him doesn't hear the call, so it
    /// isn't always the same. The only one who has spoken doesn't hear it either: a game that has looked for news in vain looks later next time.
    /// </summary>
    private readonly Dictionary<ServerRoom, (Session Caller, byte[] Call, Session? OnlyOne)> _lines = [];
    private double _nextLine;

    /// <summary>
    /// What the others in a room know him by. In the menu that is his nick, whatever he drives,
    /// so nobody can tell thousands of a new name again and again.
    /// </summary>
    private static string NameIn(ServerRoom room, Session session) =>
        room.Name == Wire.LobbyRoom ? PlayerNames.NickOf(session.Name) : session.Name;

    private static bool IsInCrowd(Session session) => session.Room is { Members.Count: > Crowd };

    /// <summary>Takes the record as a call to everybody in the menu.</summary>
    private void CallMenu(Session caller)
    {
        if (_record.Length > Wire.LooseBytes) return; // no honest call is so long
        var call = _record.Written.ToArray();
        if (IsInCrowd(caller) && call.AsSpan().IndexOf(_lineCall) >= 0)
        {
            if (!_lines.TryGetValue(caller.Room!, out var line)) line = (caller, call, caller);
            else if (TurnOf(caller, call) < TurnOf(line.Caller, line.Call)) (line.Caller, line.Call) = (caller, call);
            if (line.OnlyOne != caller) line.OnlyOne = null;
            _lines[caller.Room!] = line;
        }
        else if (caller.IsWaitingToCall) caller.CalledAt = _now; // whoever is woken by the call that waits finds this too
        else
        {
            caller.IsWaitingToCall = true;
            _menuCalls.Enqueue((caller, call), TurnOf(caller, call));
        }
        CallMenu();
    }

    private void CallMenu()
    {
        if (_now >= _nextLine && _lines.Count > 0)
        {
            _nextLine = _now + SecondsBetweenLines;
            foreach (var (menu, (caller, call, onlyOne)) in _lines) Call(menu, caller, call, except: onlyOne);
            _lines.Clear();
        }
        while (_now >= _nextMenuCall && _menuCalls.TryDequeue(out var next, out var turn))
        {
            var (caller, call) = next;
            if (TurnOf(caller, call) > turn) // he has called again meanwhile, and comes after the others
            {
                _menuCalls.Enqueue(next, TurnOf(caller, call));
                continue;
            }
            caller.IsWaitingToCall = false;
            if (caller.Room is { Name: Wire.LobbyRoom } menu) Call(menu, caller, call, except: caller);
        }
    }

    /// <summary>From somebody who is gone no game takes a call, and his may stand for lines of others too.</summary>
    private void CallBeforeLeaving(ServerRoom menu, Session leaver)
    {
        if (!_lines.TryGetValue(menu, out var line) || line.Caller != leaver) return;
        _lines.Remove(menu);
        Call(menu, leaver, line.Call, except: line.OnlyOne);
    }

    private void Call(ServerRoom menu, Session caller, byte[] call, Session? except)
    {
        caller.CalledAt = _now;
        var seconds = menu.Members.Count * (double)(RecordCost + call.Length) / MenuBytesPerSecond;
        _nextMenuCall = Math.Max(_nextMenuCall, _now - 1) + seconds; // after a quiet second many may call at once
        _record.Clear();
        _record.Raw(call);
        SendToRoom(menu, except);
    }

    private static double TurnOf(Session caller, byte[] call) => caller.CalledAt + call.Length * SecondsPerByte;
}
