using System.Text;
using System.Threading.Tasks;

namespace Fenwaith.Net;

/// <summary>
/// The room server. It manages rooms with their properties and networked objects, and passes remote calls and state updates between
/// clients. It only works inside <see cref="Step"/>, which its host calls in a loop, and trusts nothing that a client sends.
/// </summary>
public sealed partial class RoomServer : IDisposable
{
    private const double HelloTimeoutSeconds = 10;

    /// <summary>
    /// Fixed cost of processing a record, in bytes. It is added to the record's length, when the record arrives and again for each
    /// receiver.
    /// </summary>
    private const int RecordCost = 128;

    /// <summary>The cost of a request to create, join or leave a room, in bytes.</summary>
    private const int RequestCost = 64 * 1024;

    /// <summary>The maximum cost of the messages that are handled in one step, in bytes.</summary>
    private const int MaxStepCost = 8 * 1024 * 1024;

    private readonly Dictionary<int, ClientSession> _sessions = [];
    private readonly Dictionary<long, ClientSession> _sessionsByConnectionId = [];
    private readonly List<ClientSession> _newSessions = [];
    private readonly List<(ClientSession Session, Task<string?> Result)> _signInChecks = [];
    private readonly List<ClientSession> _unflushedSessions = [];
    private readonly WireWriter _currentRecord = new();
    private readonly ILink _link;
    private readonly ServerSettings _settings;
    private readonly ServerLog _log;
    private ClientSession? _currentSender;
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
        .Where(static room => room.Name != Protocol.LobbyRoom)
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
        while (_stepCost < MaxStepCost && _link.TakeEvent(out var peerId, out var message) is var linkEvent and not LinkEvent.None)
        {
            ChargeTraffic(bytes: 0);
            if (linkEvent == LinkEvent.Opened) AddSession(peerId, Encoding.UTF8.GetString(message));
            else if (!_sessions.TryGetValue(peerId, out var session)) continue;
            else if (linkEvent == LinkEvent.Message) HandleMessageSafely(session, message);
            else RemoveSession(session, isLost: true);
        }
        FinishSignIns();
        FinishWarAssignmentLookups();
        KickSilentNewcomers();
        CheckClients();
        KickRevokedLogins();
        KickNonParticipants();
        ReleasePlatoonRooms();
        RemoveEmptyRooms();
        Flush();
    }

    /// <summary>Closes all connections.</summary>
    public void Dispose() => _link.Dispose();

    private void AddSession(int peerId, string login)
    {
        var session = new ClientSession(peerId, login, _now);
        _sessions[peerId] = session;
        _newSessions.Add(session);
    }

    /// <summary>Handles a message. If that throws an exception, only the sender is disconnected, and all battles continue.</summary>
    private void HandleMessageSafely(ClientSession session, ReadOnlySpan<byte> message)
    {
        _currentSender = session;
        session.RefillAllowance(_now);
        try
        {
            HandleMessage(session, message);
        }
        catch (Exception error)
        {
            _log.Write(_now, session.PeerId, "sent a message that caused an error: ", $"{error}");
            RejectClient(session, ConnectionError.TurnedOut);
        }
        _currentSender = null;
    }

    private void HandleMessage(ClientSession session, ReadOnlySpan<byte> message)
    {
        MessageCount++;
        if (message.Length > Protocol.MaxMessageBytes)
        {
            Kick(session, "sent too much data");
            return;
        }
        var reader = new WireReader(message);
        var hasRoomRequest = false;
        while (!reader.IsAtEnd && IsConnected(session))
        {
            var start = reader.Position;
            var record = (RecordKind)reader.ReadByte();
            // Honest clients wait for the reply to a room request, so a message never contains two of them.
            var isRoomRequest = record is >= RecordKind.Create and <= RecordKind.Leave;
            if (isRoomRequest && hasRoomRequest || !HandleRecord(session, record, ref reader) || reader.HasFailed)
            {
                Kick(session, $"sent an invalid {(Enum.IsDefined(record) ? record : "record")}");
                return;
            }
            hasRoomRequest |= isRoomRequest;
            ChargeTraffic(isRoomRequest ? RequestCost : reader.Position - start);
            if (session.IsOverTrafficLimit && IsConnected(session)) Kick(session, "sent too much data");
        }
    }

    /// <summary>Adds to the cost of this step, and charges the client whose message is being handled.</summary>
    private void ChargeTraffic(int bytes)
    {
        _stepCost += RecordCost + bytes;
        _currentSender?.ChargeTraffic(RecordCost + bytes);
    }

    /// <summary>Handles one record. Returns false if no honest client would send it.</summary>
    private bool HandleRecord(ClientSession session, RecordKind record, ref WireReader reader)
    {
        if (record == RecordKind.Ping) return HandlePing(session, ref reader);
        if (session.User == null) return record == RecordKind.Hello && session.ConnectionId == 0 && HandleHello(session, ref reader);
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

    private bool IsConnected(ClientSession session) => _sessions.GetValueOrDefault(session.PeerId) == session;

    /// <summary>Removes a client whose connection ends, no matter which side ends it.</summary>
    private void RemoveSession(ClientSession session, bool isLost = false)
    {
        LeaveRoom(session, isLost);
        _sessions.Remove(session.PeerId);
        _sessionsByConnectionId.Remove(session.ConnectionId);
    }

    private void Kick(ClientSession session, string reason)
    {
        _log.Write(_now, session.PeerId, $"was disconnected: it {reason}.");
        RejectClient(session, ConnectionError.TurnedOut);
    }

    private void RejectClient(ClientSession session, ConnectionError cause)
    {
        var record = BeginRecord(RecordKind.Refused);
        record.WriteByte((byte)cause);
        Send(session);
        Close(session);
    }

    private void Close(ClientSession session)
    {
        RemoveSession(session);
        Flush(session);
        _link.Close(session.PeerId);
    }

    private void KickSilentNewcomers()
    {
        for (var i = _newSessions.Count - 1; i >= 0; i--)
        {
            var session = _newSessions[i];
            var isLate = _now > session.ConnectedAt + HelloTimeoutSeconds;
            if (isLate && session.ConnectionId == 0 && IsConnected(session)) Kick(session, "never sent a handshake");
            if (isLate || session.ConnectionId != 0) _newSessions.RemoveAt(i);
        }
    }

    /// <summary>Begins a record. Only one can be written at a time, but it can be sent to several clients.</summary>
    private WireWriter BeginRecord(RecordKind record)
    {
        _currentRecord.Clear();
        _currentRecord.WriteRecord(record);
        return _currentRecord;
    }

    private void Send(ClientSession session) => AddRecord(session, session.ReliableRecords);

    private void SendToRoom(ServerRoom room, ClientSession? excludedClient = null)
    {
        foreach (var member in room.Members)
        {
            if (member != excludedClient) Send(member);
        }
    }

    /// <summary>
    /// Adds the current record to the client's next message, which is sent at the end of this step, or a little later in a crowded room.
    /// Records share a datagram as long as they fit.
    /// </summary>
    private void AddRecord(ClientSession session, WireWriter message)
    {
        ChargeTraffic(_currentRecord.Length);
        if (session.ReliableRecords.Length + session.UnreliableRecords.Length == 0) _unflushedSessions.Add(session);
        if (message.Length + _currentRecord.Length > Protocol.MaxUnreliableBytes) Flush(session);
        message.WriteRaw(_currentRecord.WrittenBytes);
    }

    private void Flush()
    {
        var isCrowdDue = _now >= _nextCrowdBatchTime;
        if (isCrowdDue) _nextCrowdBatchTime = _now + CrowdBatchSeconds;
        foreach (var session in _unflushedSessions)
            if (isCrowdDue || !IsInCrowd(session)) Flush(session);
        _unflushedSessions.RemoveAll(static session => session.ReliableRecords.Length + session.UnreliableRecords.Length == 0);
    }

    private void Flush(ClientSession session)
    {
        if (session.ReliableRecords.Length > 0) _link.Send(session.PeerId, session.ReliableRecords.WrittenBytes, isReliable: true);
        if (session.UnreliableRecords.Length > 0) _link.Send(session.PeerId, session.UnreliableRecords.WrittenBytes, isReliable: false);
        session.ReliableRecords.Clear();
        session.UnreliableRecords.Clear();
    }
}
