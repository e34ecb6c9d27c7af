namespace Fenwaith.Net;

/// <summary>Manages rooms, and passes on what clients send, after checking it.</summary>
/// <remarks>All of this happens inside <see cref="Step"/>.</remarks>
public sealed class RoomServer : IDisposable
{
    private const double ClientCheckIntervalSeconds = 2;

    private readonly ILink _link;
    private readonly Transport _transport;
    private readonly MenuCalls _menuCalls;
    private readonly RoomList _rooms;
    private readonly ConnectedClients _clients;
    private readonly OnlineUsers _onlineUsers;
    private readonly ClientAdmission _admission;
    private readonly RevokedLogins _revokedLogins;
    private readonly WarSides _warSides;
    private readonly BattleAttendance _battleAttendance;
    private readonly ObjectOwnership _objectOwnership;
    private readonly MessageHandler _messageHandler;
    private double _nextClientCheckTime;

    public RoomServer(ILink link, ServerSettings settings)
    {
        _link = link;
        _transport = new(link);
        var log = new ServerLog(settings.Log, getTime: () => _transport.Now);
        var announcements = new RoomAnnouncements(_transport);
        _menuCalls = new(_transport);
        _rooms = new(_transport, announcements, _menuCalls);
        _clients = new(_transport, _rooms, log);
        _onlineUsers = new(_transport, announcements);
        _admission = new(_transport, _clients, _onlineUsers, settings, log);
        _revokedLogins = new(_transport, _clients, settings.Accounts, log);
        _warSides = new(_transport, _clients, announcements, settings.Accounts, log);
        _battleAttendance = new(_transport, _clients);
        _objectOwnership = new(_transport, announcements);
        var roomFactory = new RoomFactory(_transport, settings.GenerateRoomName);
        var roomEntry = new RoomEntry(_transport, _clients, announcements, _onlineUsers, _warSides);
        var roomRequests = new RoomRequests(
            _transport, _clients, _rooms, roomFactory, roomEntry, announcements, _onlineUsers, log);
        var propertyRequests = new PropertyRequests(
            _transport, _rooms, announcements, _onlineUsers, _battleAttendance, log);
        var objectRequests = new ObjectRequests(_transport, announcements, log);
        var callRequests = new CallRequests(_transport, announcements, _menuCalls, log);
        _messageHandler = new(
            _transport, _clients, _admission, roomRequests, propertyRequests, objectRequests,
            callRequests, _objectOwnership, log);
        link.FindSecret = _admission.FindSecret; // to encrypt the connection of a client that has just arrived
    }

    public int ClientCount => _clients.All.Count;
    public int RoomCount => _rooms.Count;
    public IEnumerable<string> FightingUsers => _rooms.FightingUsers;
    public long MessageCount => _messageHandler.MessageCount;

    /// <summary>Handles received messages and sends the replies. If there are too many, some have to wait.</summary>
    /// <param name="now">Seconds on the clock that all clients share. It should continue after a restart.</param>
    public void Step(double now)
    {
        _transport.BeginStep(now);
        _menuCalls.SendDueCalls();
        HandleEvents();

        // What has been looked up in the meantime
        _admission.FinishChecks();
        _warSides.FinishLookups();

        // Clients that have to go, and the rooms that this leaves empty
        _clients.KickSilentNewcomers();
        if (now >= _nextClientCheckTime)
        {
            _nextClientCheckTime = now + ClientCheckIntervalSeconds;
            _onlineUsers.Update(_clients.All);
            _objectOwnership.ReassignFrozenBots(_clients.All);
        }
        _revokedLogins.KickPlayers();
        _battleAttendance.KickNonParticipants();
        _rooms.ReleasePlatoonRooms();
        _rooms.RemoveEmptyRooms();

        _transport.SendDueBatches(); // last, so that the clients get everything that has happened in this step
    }

    public void Dispose() => _link.Dispose();

    private void HandleEvents()
    {
        while (!_transport.IsStepOverLimit)
        {
            var linkEvent = _link.TakeEvent(out var peerId, out var message);
            if (linkEvent == LinkEvent.None) return;
            _transport.ChargeRecord(bytes: 0); // even an event without a record takes time
            if (linkEvent == LinkEvent.Opened)
            {
                _clients.Add(peerId, login: Encoding.UTF8.GetString(message));
                continue;
            }
            if (_clients.Find(peerId) is not { } session) continue; // this server has already disconnected the client
            if (linkEvent == LinkEvent.Message) _messageHandler.Handle(session, message);
            else _clients.Remove(session, isLost: true); // closed or timed out
        }
    }
}

public sealed record ServerSettings
{
    public required IAccounts Accounts { get; init; }

    /// <summary>The key that bot hosts sign in with. Without a key, no host can connect.</summary>
    public string HostKey { get; init; } = "";

    /// <summary>Generates a name for each room whose creator hasn't named it.</summary>
    public Func<string> GenerateRoomName { get; init; } =
        static () => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(8));

    public Action<string> Log { get; init; } = static _ => { };
}
