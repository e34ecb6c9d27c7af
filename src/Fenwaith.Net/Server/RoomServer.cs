using System.Text;
using System.Threading.Tasks;

namespace Fenwaith.Net;

/// <summary>
/// The room server: rooms with properties, networked objects, remote calls and state updates between their clients. It only works inside
/// <see cref="Step"/>, which its host calls in a loop, and trusts nothing that a client sends.
/// </summary>
public sealed partial class RoomServer : IDisposable
{
    private const double HelloSeconds = 10;

    /// <summary>
    /// Bytes that each record costs in addition to its length, once when it arrives and once for each client that gets it.
    /// </summary>
    private const int RecordCost = 128;

    /// <summary>The cost of a request for a room, and the most that one step handles, both in bytes.</summary>
    private const int RequestCost = 64 * 1024, StepCost = 8 * 1024 * 1024;

    private readonly Dictionary<int, Session> _sessions = [];
    private readonly Dictionary<long, Session> _connections = [];
    private readonly List<Session> _newcomers = [];
    private readonly List<(Session Session, Task<string?> Answer)> _asked = [];
    private readonly List<Session> _talkedTo = [];
    private readonly WireWriter _record = new();
    private readonly ILink _link;
    private readonly ServerSettings _settings;
    private readonly ServerLog _log;
    private Session? _speaker;
    private int _stepCost;
    private double _now;

    public RoomServer(ILink link, ServerSettings settings)
    {
        _link = link;
        _settings = settings;
        _log = new(settings.Log);
        link.SecretOf = SecretOf;
    }

    public int ClientCount => _sessions.Count;
    public int RoomCount => _rooms.Count;

    /// <summary>The names of the users who are in a battle or waiting for one.</summary>
    public IEnumerable<string> Fighting => _rooms.Values
        .Where(static room => room.Name != Wire.LobbyRoom)
        .SelectMany(static room => room.Members)
        .Select(static member => member.User ?? "");

    /// <summary>The number of messages received so far.</summary>
    public long MessagesTaken { get; private set; }

    /// <summary>Handles what has arrived and sends the answers. What is too much for one step waits for the next.</summary>
    /// <param name="now">Seconds on the clock that all clients share. A restarted server should go on from the old one's time.</param>
    public void Step(double now)
    {
        _now = now;
        _stepCost = 0;
        CallMenu();
        while (_stepCost < StepCost && _link.Take(out var peer, out var message) is var what and not LinkEvent.None)
        {
            Charge(bytes: 0);
            if (what == LinkEvent.Opened) Meet(peer, Encoding.UTF8.GetString(message));
            else if (!_sessions.TryGetValue(peer, out var session)) continue;
            else if (what == LinkEvent.Message) TakeSafely(session, message);
            else Forget(session, isLost: true);
        }
        TakeAnswers();
        TakePlaces();
        TurnOutTheSilent();
        CallRoll();
        TurnOutTheEnded();
        TurnOutStrangers();
        AwaitPlatoonsNoLonger();
        EndEmptyRooms();
        Flush();
    }

    /// <summary>Closes all connections.</summary>
    public void Dispose() => _link.Dispose();

    private void Meet(int peer, string name)
    {
        var session = new Session(peer, name, _now);
        _sessions[peer] = session;
        _newcomers.Add(session);
    }

    /// <summary>
    /// Handles a message. If that throws, only its sender is disconnected, so that one client's problem doesn't end all battles.
    /// </summary>
    private void TakeSafely(Session session, ReadOnlySpan<byte> message)
    {
        _speaker = session;
        session.Earn(_now);
        try
        {
            Take(session, message);
        }
        catch (Exception error)
        {
            _log.Tell(_now, session.Peer, "sent a message that caused an error: ", $"{error}");
            Refuse(session, LossCause.TurnedOut);
        }
        _speaker = null;
    }

    private void Take(Session session, ReadOnlySpan<byte> message)
    {
        MessagesTaken++;
        if (message.Length > Wire.MessageBytes)
        {
            TurnOut(session, "sent too much data");
            return;
        }
        var reader = new WireReader(message);
        var hasAsked = false;
        while (!reader.IsAtEnd && IsHere(session))
        {
            var start = reader.Position;
            var record = (RecordKind)reader.Byte();
            // Honest clients wait for the answer to a request for a room, so a message never contains two.
            var isRequest = record is >= RecordKind.Create and <= RecordKind.Leave;
            if (isRequest && hasAsked || !TakeRecord(session, record, ref reader) || reader.HasFailed)
            {
                TurnOut(session, $"sent an invalid {(Enum.IsDefined(record) ? record : "record")}");
                return;
            }
            hasAsked |= isRequest;
            Charge(isRequest ? RequestCost : reader.Position - start);
            if (session.IsTooDear && IsHere(session)) TurnOut(session, "sent too much data");
        }
    }

    /// <summary>Adds to the cost of this step. The client whose message caused it pays for it.</summary>
    private void Charge(int bytes)
    {
        _stepCost += RecordCost + bytes;
        _speaker?.Pay(RecordCost + bytes);
    }

    /// <summary>Handles one record. Returns false if no honest client would send it.</summary>
    private bool TakeRecord(Session session, RecordKind record, ref WireReader reader)
    {
        if (record == RecordKind.Ping) return TakePing(session, ref reader);
        if (session.User == null) return record == RecordKind.Hello && session.Connection == 0 && TakeHello(session, ref reader);
        return record switch
        {
            RecordKind.State => TakeState(session, ref reader),
            RecordKind.Call => TakeCall(session, ref reader),
            RecordKind.Write => TakeWrite(session, ref reader),
            RecordKind.Instantiate => TakeObject(session, ref reader),
            RecordKind.AskOwner => TakeAskOwner(session, ref reader),
            RecordKind.Bequeath => TakeBequest(session, ref reader),
            RecordKind.GiveOwner => TakeGiveOwner(session, ref reader),
            RecordKind.SetName => TakeName(session, ref reader),
            RecordKind.Create or RecordKind.JoinOrCreate or RecordKind.JoinRandomOrCreate => TakeCreate(session, record, ref reader),
            RecordKind.Join => TakeJoin(session, ref reader),
            RecordKind.JoinRandom => TakeJoinRandom(session, ref reader),
            RecordKind.Leave => TakeLeave(session),
            RecordKind.Bye => TakeBye(session),
            _ => false,
        };
    }

    private bool IsHere(Session session) => _sessions.GetValueOrDefault(session.Peer) == session;

    /// <summary>Removes a client whose connection has ended, whichever side ended it.</summary>
    private void Forget(Session session, bool isLost = false)
    {
        LeaveRoom(session, isLost);
        _sessions.Remove(session.Peer);
        _connections.Remove(session.Connection);
    }

    private void TurnOut(Session session, string why)
    {
        _log.Tell(_now, session.Peer, $"was disconnected: it {why}.");
        Refuse(session, LossCause.TurnedOut);
    }

    private void Refuse(Session session, LossCause cause)
    {
        var record = Begin(RecordKind.Refused);
        record.Byte((byte)cause);
        Send(session);
        Close(session);
    }

    private void Close(Session session)
    {
        Forget(session);
        Flush(session);
        _link.Close(session.Peer);
    }

    private void TurnOutTheSilent()
    {
        for (var i = _newcomers.Count - 1; i >= 0; i--)
        {
            var newcomer = _newcomers[i];
            var isLate = _now > newcomer.Since + HelloSeconds;
            if (isLate && newcomer.Connection == 0 && IsHere(newcomer)) TurnOut(newcomer, "never sent a handshake");
            if (isLate || newcomer.Connection != 0) _newcomers.RemoveAt(i);
        }
    }

    /// <summary>Begins a record. Only one is written at a time, and it can be sent to several clients.</summary>
    private WireWriter Begin(RecordKind record)
    {
        _record.Clear();
        _record.Record(record);
        return _record;
    }

    private void Send(Session session) => Put(session, session.Sure);

    private void SendToRoom(ServerRoom room, Session? except = null)
    {
        foreach (var member in room.Members)
        {
            if (member != except) Send(member);
        }
    }

    /// <summary>
    /// Adds the record to the message that the client gets at the end of this step, or a little later in a crowd. Records go into one
    /// datagram as long as they fit.
    /// </summary>
    private void Put(Session session, WireWriter message)
    {
        Charge(_record.Length);
        if (session.Sure.Length + session.Loose.Length == 0) _talkedTo.Add(session);
        if (message.Length + _record.Length > Wire.LooseBytes) Flush(session);
        message.Raw(_record.Written);
    }

    private void Flush()
    {
        var isCrowdDue = _now >= _nextNews;
        if (isCrowdDue) _nextNews = _now + SecondsBetweenNews;
        foreach (var session in _talkedTo)
            if (isCrowdDue || !IsInCrowd(session)) Flush(session);
        _talkedTo.RemoveAll(static session => session.Sure.Length + session.Loose.Length == 0);
    }

    private void Flush(Session session)
    {
        if (session.Sure.Length > 0) _link.Send(session.Peer, session.Sure.Written, reliable: true);
        if (session.Loose.Length > 0) _link.Send(session.Peer, session.Loose.Written, reliable: false);
        session.Sure.Clear();
        session.Loose.Clear();
    }
}
