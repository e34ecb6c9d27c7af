using System.Text;
using System.Threading.Tasks;

namespace Fenwaith.Net;

/// <summary>
/// The room server. It manages rooms with their properties and networked objects, and passes remote calls and state updates between
/// clients. It only works inside <see cref="Step"/>, which its host calls in a loop, and trusts nothing that a client sends.
/// </summary>
public sealed partial class RoomServer : IDisposable
{
    private const double HelloSeconds = 10;

    /// <summary>
    /// Fixed cost of processing a record, in bytes. It is added to the record's length, when the record arrives and again for each
    /// receiver.
    /// </summary>
    private const int RecordCost = 128;

    /// <summary>The cost of a request to create, join or leave a room, in bytes.</summary>
    private const int RequestCost = 64 * 1024;

    /// <summary>The maximum cost of the messages that are handled in one step, in bytes.</summary>
    private const int MaxStepCost = 8 * 1024 * 1024;

    private readonly Dictionary<int, Session> _sessions = [];
    private readonly Dictionary<long, Session> _connections = [];
    private readonly List<Session> _newcomers = [];
    private readonly List<(Session Session, Task<string?> Answer)> _signInChecks = [];
    private readonly List<Session> _unflushed = [];
    private readonly WireWriter _record = new();
    private readonly ILink _link;
    private readonly ServerSettings _settings;
    private readonly ServerLog _log;
    private Session? _sender;
    private int _stepCost;
    private double _now;

    public RoomServer(ILink link, ServerSettings settings)
    {
        _link = link;
        _settings = settings;
        _log = new(settings.Log);
        link.FindSecret = FindSecret;
    }

    public int ClientCount => _sessions.Count;
    public int RoomCount => _rooms.Count;

    /// <summary>The names of the users who are in a battle or waiting for one.</summary>
    public IEnumerable<string> FightingUsers => _rooms.Values
        .Where(static room => room.Name != Wire.LobbyRoom)
        .SelectMany(static room => room.Members)
        .Select(static member => member.User ?? "");

    /// <summary>The number of messages received so far.</summary>
    public long MessageCount { get; private set; }

    /// <summary>Handles received messages and sends the replies. Messages beyond the cost limit are left for the next step.</summary>
    /// <param name="now">Seconds on the clock that all clients share. A restarted server should continue from its previous time.</param>
    public void Step(double now)
    {
        _now = now;
        _stepCost = 0;
        SendMenuCalls();
        while (_stepCost < MaxStepCost && _link.TakeEvent(out var peer, out var message) is var what and not LinkEvent.None)
        {
            Charge(bytes: 0);
            if (what == LinkEvent.Opened) AddSession(peer, Encoding.UTF8.GetString(message));
            else if (!_sessions.TryGetValue(peer, out var session)) continue;
            else if (what == LinkEvent.Message) HandleSafely(session, message);
            else RemoveSession(session, isLost: true);
        }
        FinishSignIns();
        FinishWarPlaceLookups();
        KickSilentNewcomers();
        CheckClients();
        KickEndedLogins();
        KickNonParticipants();
        ReleasePlatoonRooms();
        RemoveEmptyRooms();
        Flush();
    }

    /// <summary>Closes all connections.</summary>
    public void Dispose() => _link.Dispose();

    private void AddSession(int peer, string name)
    {
        var session = new Session(peer, name, _now);
        _sessions[peer] = session;
        _newcomers.Add(session);
    }

    /// <summary>Handles a message. If that throws an exception, only the sender is disconnected, and all battles continue.</summary>
    private void HandleSafely(Session session, ReadOnlySpan<byte> message)
    {
        _sender = session;
        session.RefillAllowance(_now);
        try
        {
            HandleMessage(session, message);
        }
        catch (Exception error)
        {
            _log.Write(_now, session.Peer, "sent a message that caused an error: ", $"{error}");
            Refuse(session, LossCause.TurnedOut);
        }
        _sender = null;
    }

    private void HandleMessage(Session session, ReadOnlySpan<byte> message)
    {
        MessageCount++;
        if (message.Length > Wire.MaxMessageBytes)
        {
            Kick(session, "sent too much data");
            return;
        }
        var reader = new WireReader(message);
        var hasAsked = false;
        while (!reader.IsAtEnd && IsConnected(session))
        {
            var start = reader.Position;
            var record = (RecordKind)reader.Byte();
            // Honest clients wait for the reply to a room request, so a message never contains two of them.
            var isRequest = record is >= RecordKind.Create and <= RecordKind.Leave;
            if (isRequest && hasAsked || !HandleRecord(session, record, ref reader) || reader.HasFailed)
            {
                Kick(session, $"sent an invalid {(Enum.IsDefined(record) ? record : "record")}");
                return;
            }
            hasAsked |= isRequest;
            Charge(isRequest ? RequestCost : reader.Position - start);
            if (session.IsOverTrafficLimit && IsConnected(session)) Kick(session, "sent too much data");
        }
    }

    /// <summary>Adds to the cost of this step, and charges the client whose message is being handled.</summary>
    private void Charge(int bytes)
    {
        _stepCost += RecordCost + bytes;
        _sender?.Charge(RecordCost + bytes);
    }

    /// <summary>Handles one record. Returns false if no honest client would send it.</summary>
    private bool HandleRecord(Session session, RecordKind record, ref WireReader reader)
    {
        if (record == RecordKind.Ping) return HandlePing(session, ref reader);
        if (session.User == null) return record == RecordKind.Hello && session.Connection == 0 && HandleHello(session, ref reader);
        return record switch
        {
            RecordKind.State => HandleState(session, ref reader),
            RecordKind.Call => HandleCall(session, ref reader),
            RecordKind.Write => HandleWrite(session, ref reader),
            RecordKind.Instantiate => HandleInstantiate(session, ref reader),
            RecordKind.RequestOwnership => HandleRequestOwnership(session, ref reader),
            RecordKind.AllowTakeover => HandleAllowTakeover(session, ref reader),
            RecordKind.TransferOwnership => HandleTransferOwnership(session, ref reader),
            RecordKind.SetName => HandleSetName(session, ref reader),
            RecordKind.Create or RecordKind.JoinOrCreate or RecordKind.JoinRandomOrCreate => HandleCreate(session, record, ref reader),
            RecordKind.Join => HandleJoin(session, ref reader),
            RecordKind.JoinRandom => HandleJoinRandom(session, ref reader),
            RecordKind.Leave => HandleLeave(session),
            RecordKind.Bye => HandleBye(session),
            _ => false,
        };
    }

    private bool IsConnected(Session session) => _sessions.GetValueOrDefault(session.Peer) == session;

    /// <summary>Removes a client whose connection ends, no matter which side ends it.</summary>
    private void RemoveSession(Session session, bool isLost = false)
    {
        LeaveRoom(session, isLost);
        _sessions.Remove(session.Peer);
        _connections.Remove(session.Connection);
    }

    private void Kick(Session session, string why)
    {
        _log.Write(_now, session.Peer, $"was disconnected: it {why}.");
        Refuse(session, LossCause.TurnedOut);
    }

    private void Refuse(Session session, LossCause cause)
    {
        var record = BeginRecord(RecordKind.Refused);
        record.Byte((byte)cause);
        Send(session);
        Close(session);
    }

    private void Close(Session session)
    {
        RemoveSession(session);
        Flush(session);
        _link.Close(session.Peer);
    }

    private void KickSilentNewcomers()
    {
        for (var i = _newcomers.Count - 1; i >= 0; i--)
        {
            var newcomer = _newcomers[i];
            var isLate = _now > newcomer.ConnectedAt + HelloSeconds;
            if (isLate && newcomer.Connection == 0 && IsConnected(newcomer)) Kick(newcomer, "never sent a handshake");
            if (isLate || newcomer.Connection != 0) _newcomers.RemoveAt(i);
        }
    }

    /// <summary>Begins a record. Only one can be written at a time, but it can be sent to several clients.</summary>
    private WireWriter BeginRecord(RecordKind record)
    {
        _record.Clear();
        _record.Record(record);
        return _record;
    }

    private void Send(Session session) => AddRecord(session, session.Reliable);

    private void SendToRoom(ServerRoom room, Session? except = null)
    {
        foreach (var member in room.Members)
        {
            if (member != except) Send(member);
        }
    }

    /// <summary>
    /// Adds the current record to the client's next message, which is sent at the end of this step, or a little later in a crowded room.
    /// Records share a datagram as long as they fit.
    /// </summary>
    private void AddRecord(Session session, WireWriter message)
    {
        Charge(_record.Length);
        if (session.Reliable.Length + session.Unreliable.Length == 0) _unflushed.Add(session);
        if (message.Length + _record.Length > Wire.MaxUnreliableBytes) Flush(session);
        message.Raw(_record.Written);
    }

    private void Flush()
    {
        var isCrowdDue = _now >= _nextCrowdBatch;
        if (isCrowdDue) _nextCrowdBatch = _now + CrowdBatchSeconds;
        foreach (var session in _unflushed)
            if (isCrowdDue || !IsInCrowd(session)) Flush(session);
        _unflushed.RemoveAll(static session => session.Reliable.Length + session.Unreliable.Length == 0);
    }

    private void Flush(Session session)
    {
        if (session.Reliable.Length > 0) _link.Send(session.Peer, session.Reliable.Written, reliable: true);
        if (session.Unreliable.Length > 0) _link.Send(session.Peer, session.Unreliable.Written, reliable: false);
        session.Reliable.Clear();
        session.Unreliable.Clear();
    }
}
