using System.Text;

namespace Fenwaith.Net;

/// <summary>
/// The room server. It manages rooms with their properties and networked objects, and passes remote calls and state updates between
/// clients. It only works inside <see cref="Step"/>, which its host calls in a loop, and trusts nothing that a client sends.
/// </summary>
public sealed class RoomServer : IDisposable
{
    private const double ClientCheckIntervalSeconds = 2;

    private readonly ILink _link;
    private readonly ServerLog _log;
    private readonly Transport _transport;
    private readonly MenuCalls _menuCalls;
    private readonly RoomList _rooms;
    private readonly ConnectedClients _clients;
    private readonly OnlineUsers _onlineUsers;
    private readonly ClientAdmission _admission;
    private readonly WarSides _warSides;
    private readonly RoomRequests _roomRequests;
    private readonly PropertyRequests _propertyRequests;
    private readonly ObjectRequests _objectRequests;
    private double _nextClientCheckTime;

    public RoomServer(ILink link, ServerSettings settings)
    {
        _link = link;
        _log = new(settings.Log);
        _transport = new(link);
        _menuCalls = new(_transport);
        _rooms = new(_transport, _menuCalls);
        _clients = new(_transport, _rooms, _log);
        _onlineUsers = new(_transport, _rooms);
        _admission = new(_transport, _clients, _onlineUsers, settings, _log);
        _warSides = new(_transport, _clients, _rooms, settings.Accounts, _log);
        _roomRequests = new(_transport, _clients, _rooms, _onlineUsers, _warSides, settings.GenerateRoomName);
        _propertyRequests = new(_transport, _clients, _rooms, _onlineUsers, _log);
        _objectRequests = new(_transport, _rooms, _menuCalls, _log);
        link.FindSecret = _admission.FindSecret;
    }

    public int ClientCount => _clients.All.Count;
    public int RoomCount => _rooms.Count;

    /// <summary>The names of the users who are in a battle or waiting for one.</summary>
    public IEnumerable<string> FightingUsers => _rooms.FightingUsers;

    /// <summary>The number of messages received so far.</summary>
    public long MessageCount { get; private set; }

    /// <summary>Handles received messages and sends the replies. Messages beyond the cost limit are left for the next step.</summary>
    /// <param name="now">Seconds on the clock that all clients share. A restarted server should continue from its previous time.</param>
    public void Step(double now)
    {
        _transport.BeginStep(now);
        _menuCalls.SendDueCalls();
        HandleEvents();
        _admission.FinishChecks();
        _warSides.FinishLookups();
        _clients.KickSilentNewcomers();
        if (now >= _nextClientCheckTime)
        {
            _nextClientCheckTime = now + ClientCheckIntervalSeconds;
            _onlineUsers.Update(_clients.All);
            _objectRequests.ReassignFrozenBots(_clients.All);
        }
        _admission.KickRevokedLogins();
        _propertyRequests.KickNonParticipants();
        _rooms.ReleasePlatoonRooms();
        _rooms.RemoveEmptyRooms();
        _transport.Flush();
    }

    /// <summary>Closes all connections.</summary>
    public void Dispose() => _link.Dispose();

    private void HandleEvents()
    {
        while (!_transport.IsStepOverLimit && _link.TakeEvent(out var peerId, out var message) is var linkEvent and not LinkEvent.None)
        {
            _transport.ChargeRecord(bytes: 0);
            if (linkEvent == LinkEvent.Opened) _clients.Add(peerId, login: Encoding.UTF8.GetString(message));
            else if (_clients.Find(peerId) is not { } session) continue;
            else if (linkEvent == LinkEvent.Message) HandleMessageSafely(session, message);
            else _clients.Remove(session, isLost: true);
        }
    }

    /// <summary>Handles a message. If that throws an exception, only the sender is disconnected, and all battles continue.</summary>
    private void HandleMessageSafely(ClientSession session, ReadOnlySpan<byte> message)
    {
        _transport.BeginMessage(session);
        try
        {
            HandleMessage(session, message);
        }
        catch (Exception error)
        {
            _log.Write(_transport.Now, session.PeerId, "sent a message that caused an error: ", $"{error}");
            _clients.Reject(session, ConnectionError.TurnedOut);
        }
        _transport.EndMessage();
    }

    private void HandleMessage(ClientSession session, ReadOnlySpan<byte> message)
    {
        MessageCount++;
        if (message.Length > Protocol.MaxMessageBytes)
        {
            _clients.Kick(session, "sent too much data");
            return;
        }
        var reader = new WireReader(message);
        var hasRoomRequest = false;
        while (!reader.IsAtEnd && _clients.IsConnected(session))
        {
            var start = reader.Position;
            var record = (RecordKind)reader.ReadByte();
            // Honest clients wait for the reply to a room request, so a message never contains two of them.
            var isRoomRequest = record is >= RecordKind.Create and <= RecordKind.Leave;
            if (isRoomRequest && hasRoomRequest || !HandleRecord(session, record, ref reader) || reader.HasFailed)
            {
                _clients.Kick(session, $"sent an invalid {(Enum.IsDefined(record) ? record : "record")}");
                return;
            }
            hasRoomRequest |= isRoomRequest;
            _transport.ChargeRecord(isRoomRequest ? Transport.RequestCost : reader.Position - start);
            if (session.IsOverTrafficLimit && _clients.IsConnected(session)) _clients.Kick(session, "sent too much data");
        }
    }

    /// <summary>Handles one record. Returns false if no honest client would send it.</summary>
    private bool HandleRecord(ClientSession session, RecordKind record, ref WireReader reader)
    {
        if (record == RecordKind.Ping) return HandlePing(session, ref reader);
        if (!session.HasSentHello) return record == RecordKind.Hello && _admission.HandleHello(session, ref reader);
        if (session.User == null) return false; // its sign-in is still being checked
        return record switch
        {
            RecordKind.State => _objectRequests.HandleState(session, ref reader),
            RecordKind.Call => _objectRequests.HandleCall(session, ref reader),
            RecordKind.Instantiate => _objectRequests.HandleInstantiate(session, ref reader),
            RecordKind.RequestOwnership => _objectRequests.HandleRequestOwnership(session, ref reader),
            RecordKind.AllowTakeover => _objectRequests.HandleAllowTakeover(session, ref reader),
            RecordKind.TransferOwnership => _objectRequests.HandleTransferOwnership(session, ref reader),
            RecordKind.Write => _propertyRequests.HandleWrite(session, ref reader),
            RecordKind.Create or RecordKind.JoinOrCreate or RecordKind.JoinRandomOrCreate =>
                _roomRequests.HandleCreate(session, record, ref reader),
            RecordKind.Join => _roomRequests.HandleJoin(session, ref reader),
            RecordKind.JoinRandom => _roomRequests.HandleJoinRandom(session, ref reader),
            RecordKind.Leave => _roomRequests.HandleLeave(session),
            RecordKind.SetName => HandleSetName(session, ref reader),
            RecordKind.Bye => HandleBye(session),
            _ => false,
        };
    }

    private bool HandlePing(ClientSession session, ref WireReader reader)
    {
        var clientTime = reader.ReadDouble();
        if (reader.HasFailed) return false;
        var record = _transport.BeginRecord(RecordKind.Pong);
        record.WriteDouble(clientTime);
        record.WriteDouble(_transport.Now);
        _transport.SendSeparately(record, session);
        return true;
    }

    private bool HandleSetName(ClientSession session, ref WireReader reader)
    {
        var name = reader.ReadText(Protocol.MaxNameBytes);
        if (reader.HasFailed) return false;
        if (!session.MayUseName(name))
        {
            _log.Write(
                _transport.Now, session.PeerId, "can't change its name: the new one doesn't match its account or its side.");
            return true;
        }
        session.Name = name;
        if (session.Room is null or { IsMenu: true }) return true;
        session.CountNameChange();
        var record = _transport.BeginRecord(RecordKind.NameChanged);
        record.WriteInt(session.PlayerId);
        record.WriteText(name);
        _transport.SendToRoom(record, session.Room);
        _onlineUsers.CallBotsIfAllPresent(session.Room);
        return true;
    }

    private bool HandleBye(ClientSession session)
    {
        _clients.Close(session);
        return true;
    }
}
