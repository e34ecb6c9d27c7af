using System.Diagnostics.CodeAnalysis;

namespace Fenwaith.Net;

/// <summary>
/// A client of the room server. The game calls <see cref="Step"/> and <see cref="SendStates"/> once per frame. All events except <see
/// cref="Instantiated"/> are only raised inside Step, on the caller's thread and in the order in which the server sent them. If a handler
/// throws, so does Step, and the next Step continues with the following event.
/// </summary>
public sealed class RoomClient : IDisposable
{
    private readonly Inbox _inbox = new();
    private readonly ServerConnection _connection;
    private readonly NetViews _views;

    /// <summary>The settings for connecting again once the client has disconnected.</summary>
    private ConnectSettings? _nextSettings;

    /// <summary>Why the server has refused this client. The end of the connection follows.</summary>
    private ConnectionError? _refusal;

    /// <summary>The latest request to create or join a room.</summary>
    private RecordKind _roomRequest;
    private FollowUp _followUp;

    public RoomClient(INet network)
    {
        _connection = new(network, _inbox);
        _views = new(_connection, _inbox, WriteLog);
    }

    /// <summary>Raised when the client is connected but not in a room: after connecting, and after leaving a room.</summary>
    public event Action? ConnectedToMaster;

    /// <summary>Raised right after <see cref="ConnectedToMaster"/> if the lobby is joined automatically.</summary>
    public event Action? JoinedLobby;

    /// <summary>Raised when no connection could be opened. No other event follows.</summary>
    public event Action<ConnectionError>? ConnectFailed;

    /// <summary>Raised when the connection is lost. <see cref="Disconnected"/> follows.</summary>
    public event Action<ConnectionError>? ConnectionLost;

    /// <summary>Raised after <see cref="ConnectionLost"/>, and on its own after <see cref="Disconnect"/>.</summary>
    public event Action? Disconnected;

    /// <summary>
    /// Raised after a room was created or joined. <see cref="Room"/> is complete by then, and <see cref="PropertiesChanged"/> has already
    /// been raised with all of its properties.
    /// </summary>
    public event Action? JoinedRoom;

    public event Action? LeftRoom;
    public event Action<RoomFailure, string>? CreateFailed;
    public event Action<RoomFailure, string>? JoinFailed;
    public event Action<RoomFailure, string>? RandomJoinFailed;

    public event Action<Player>? PlayerJoined;

    /// <summary>Raised after another player has left or lost the connection, and was removed from the room's lists.</summary>
    public event Action<Player>? PlayerLeft;

    /// <summary>
    /// Raised once for each write that the server has applied. Contains all written properties, even if their values are the same.
    /// </summary>
    public event Action<IReadOnlyDictionary<string, Value>>? PropertiesChanged;

    /// <summary>
    /// Raised when an object was created in the room. The game has to create its node, set <see cref="NetView.UserData"/> and add its
    /// behaviours. For this client's own objects it is raised inside <see cref="Instantiate"/>, for others in the order in which they were
    /// created.
    /// </summary>
    public event Action<NetView>? Instantiated
    {
        add => _views.Instantiated += value;
        remove => _views.Instantiated -= value;
    }

    /// <summary>Raised when another player requests ownership of an object.</summary>
    public event Action<NetView, Player>? OwnershipRequested
    {
        add => _views.OwnershipRequested += value;
        remove => _views.OwnershipRequested -= value;
    }

    /// <summary>
    /// The second half of a change of state, which raises an event of its own. It follows before the next record is handled, and only if
    /// events aren't held back by then.
    /// </summary>
    private enum FollowUp { None, EnterLobby, ReturnToMaster, AnnounceRoom, AnnounceDisconnection, ConnectAgain }

    /// <summary>Receives occasional messages for the game's log.</summary>
    public Action<string>? Log { get; set; }

    /// <summary>
    /// While this returns true, events are queued instead of raised, for example while a scene is loading. The clock and the connection
    /// keep running.
    /// </summary>
    public Func<bool> ShouldHoldEvents { get; set; } = static () => false;

    /// <summary>
    /// The client's state as the game knows it from the events so far. The connection may already be ahead of it, because events can be
    /// held back.
    /// </summary>
    public ClientState State { get; private set; }
    public bool IsConnected => State
        is ClientState.ConnectedToMaster or ClientState.Lobby or ClientState.Joining or ClientState.Room or ClientState.Leaving;

    /// <summary>
    /// Seconds without a message after which the connection counts as lost. The server sends something every second. Silence is the only
    /// reliable sign that it has stopped, because anybody could forge a message about it.
    /// </summary>
    public double TimeoutSeconds
    {
        get => _connection.TimeoutSeconds;
        set => _connection.TimeoutSeconds = value;
    }

    /// <summary>
    /// The name that other players see. It is kept for later connections, and changes are sent to the others in the room.
    /// </summary>
    public string PlayerName
    {
        get => _connection.PlayerName;
        set
        {
            _connection.PlayerName = value;
            if (IsConnected) _connection.SendNameIfChanged();
        }
    }

    /// <summary>The region whose server answered first. The game can store it and connect only to that region next time.</summary>
    public string Region => _connection.Region;

    /// <summary>The credentials used for the latest connection attempt.</summary>
    public SignIn? SignIn => _connection.Settings?.SignIn;

    /// <summary>
    /// Seconds on the clock that all clients of the server share. While disconnected, it keeps running from the last estimate.
    /// </summary>
    public double SharedTime => _connection.ToSharedTime(_connection.Now);

    /// <summary>Median round-trip time to the server in milliseconds; 0 when not connected.</summary>
    public int PingMilliseconds => IsConnected ? _connection.PingMilliseconds : 0;

    /// <summary>The room that this client is in, or null.</summary>
    public Room? Room => _views.Room;

    /// <summary>Whether this client is the room's master, which makes decisions for the whole room.</summary>
    public bool IsMaster => Room is { Master.IsLocal: true };

    /// <summary>
    /// All objects created since the last <see cref="ForgetObjects"/>, even if the client has left their room or lost the connection.
    /// </summary>
    public IReadOnlyList<NetView> Objects => _views.Objects;

    /// <summary>
    /// Converts a local time to the clock that all clients share. More precise than <see cref="SharedTime"/>, which only changes with each
    /// <see cref="Step"/>.
    /// </summary>
    public double ToSharedTime(double now) => _connection.ToSharedTime(now);

    /// <summary>Handles received messages, raises events and sends everything that is due, except for states.</summary>
    /// <param name="now">Seconds on a clock that never stops or jumps.</param>
    public void Step(double now)
    {
        _connection.Receive(now);
        HandleRecords();
        _connection.SendDueMessages();
    }

    /// <summary>
    /// Sends the states of this client's objects if they are due. Call it in each frame after the objects have moved. Otherwise, states
    /// would be sent one frame late, which is a tenth of a second on a slow machine.
    /// </summary>
    public void SendStates() => _views.SendStates();

    /// <summary>
    /// Connects, unless the client is already connected or connecting. If it is still disconnecting, it connects afterwards.
    /// </summary>
    public void Connect(ConnectSettings settings)
    {
        if (State == ClientState.Disconnecting) _nextSettings = settings;
        else if (State != ClientState.Disconnected) WriteLog($"Already connected or connecting ({State}).");
        else BeginConnecting(settings);
    }

    /// <summary>Leaves the room and disconnects, after sending all pending messages.</summary>
    public void Disconnect()
    {
        _nextSettings = null;
        if (State is ClientState.Disconnected or ClientState.Disconnecting) return;
        if (IsConnected)
        {
            _connection.BeginRecord(RecordKind.Bye);
            _connection.EndRecord();
        }
        _views.LeaveRoom();
        ForgetRecords();
        State = ClientState.Disconnecting;
        _connection.Close();
    }

    /// <summary>Closes the connection, with only a brief moment to send pending messages.</summary>
    public void Dispose()
    {
        Disconnect();
        _connection.ReleaseLink();
        State = ClientState.Disconnected;
    }

    public void CreateRoom(RoomSettings settings) => RequestRoom(RecordKind.Create, settings);

    /// <summary>Joins the room of that name, or creates it.</summary>
    public void JoinOrCreateRoom(RoomSettings settings) => RequestRoom(RecordKind.JoinOrCreate, settings);

    /// <summary>
    /// Joins a random room like <see cref="JoinRandomRoom"/>, or creates one if none matches. The server does both in one step, so that
    /// two clients that search at the same time end up in the same room.
    /// </summary>
    public void JoinRandomOrCreateRoom(Dictionary<string, Value> expectedValues, RoomSettings settings) =>
        RequestRoom(RecordKind.JoinRandomOrCreate, settings, expectedValues);

    public void JoinRoom(string name)
    {
        if (BeginRoomRequest(RecordKind.Join) is not { } record) return;
        record.WriteText(name);
        SendRoomRequest(RecordKind.Join);
    }

    /// <summary>Joins any visible, open room that has a free slot and exactly these property values.</summary>
    public void JoinRandomRoom(Dictionary<string, Value>? expectedValues = null)
    {
        if (BeginRoomRequest(RecordKind.JoinRandom) is not { } record) return;
        record.WriteProperties(expectedValues ?? []);
        SendRoomRequest(RecordKind.JoinRandom);
    }

    /// <summary>Leaves the room, after sending all pending messages.</summary>
    public void LeaveRoom()
    {
        if (State != ClientState.Room)
        {
            WriteLog($"There is no room to leave ({State}).");
            return;
        }
        _connection.BeginRecord(RecordKind.Leave);
        _connection.EndRecord();
        _connection.Flush();
        _views.LeaveRoom();
        State = ClientState.Leaving;
    }

    /// <summary>
    /// Writes room properties. If expected values are given, the write is only applied if the properties currently have those values.
    /// Otherwise it is dropped, and nobody is notified.
    /// </summary>
    public void Write(Dictionary<string, Value> changes, Dictionary<string, Value>? expectedValues = null)
    {
        if (Room == null)
        {
            WriteLog($"Can't write {string.Join(", ", changes.Keys)}: this client isn't in a room.");
            return;
        }
        var record = _connection.BeginRecord(RecordKind.Write);
        record.WriteProperties(changes);
        record.WriteProperties(expectedValues ?? []);
        _connection.EndRecord();
    }

    public void Write(string key, Value value) => Write(new() { [key] = value });

    /// <summary>
    /// Creates an object that this client owns. It appears here immediately, then on all other clients, including those that join later.
    /// </summary>
    /// <param name="path">A template below <see cref="Protocol.ObjectPathPrefix"/>.</param>
    public NetView? Instantiate(string path, Vector3 position, Quaternion rotation, params ReadOnlySpan<Value> data) =>
        _views.Instantiate(path, position, rotation, data);

    /// <summary>
    /// Adds a view that belongs to a scene. Its id must be the same on every client. Everybody in the room may call its methods.
    /// </summary>
    /// <param name="id">The view's id, from 1 to 999.</param>
    public NetView AddSceneView(int id) => _views.AddSceneView(id);

    /// <summary>
    /// Removes all objects from this client only, so that they can be recreated when it rejoins the room. The game has to remove their
    /// nodes itself.
    /// </summary>
    public void ForgetObjects() => _views.ForgetObjects();

    public bool TryFindView(int id, [NotNullWhen(true)] out NetView? view) => _views.TryFind(id, out view);

    private void WriteLog(string text) => Log?.Invoke(text);

    private void BeginConnecting(ConnectSettings settings)
    {
        _refusal = null;
        State = ClientState.Connecting;
        _connection.Open(settings);
    }

    private void RequestRoom(RecordKind requestKind, RoomSettings settings, Dictionary<string, Value>? expectedValues = null)
    {
        if (BeginRoomRequest(requestKind) is not { } record) return;
        settings.Write(record);
        if (expectedValues != null) record.WriteProperties(expectedValues);
        SendRoomRequest(requestKind);
    }

    /// <summary>
    /// Begins a request to create or join a room. If the client can't make the request now, it is ignored or fails with an event.
    /// </summary>
    /// <returns>The request's record; null if the client can't make the request now.</returns>
    private WireWriter? BeginRoomRequest(RecordKind requestKind)
    {
        if (State is ClientState.ConnectedToMaster or ClientState.Lobby) return _connection.BeginRecord(requestKind);
        if (State == ClientState.Joining) WriteLog($"{requestKind} was ignored: this client is already joining a room.");
        else _inbox.AddLocal(RecordKind.NotNow, (byte)requestKind);
        return null;
    }

    private void SendRoomRequest(RecordKind requestKind)
    {
        _connection.EndRecord();
        _connection.Flush();
        _roomRequest = requestKind;
        State = ClientState.Joining;
    }

    private void HandleRecords()
    {
        _inbox.BeginStep();
        while (!ShouldHoldEvents())
        {
            if (_followUp != FollowUp.None) FinishChange();
            else if (!_inbox.HasNext) break;
            else if (!HandleRecord(_inbox.ReadNext()))
            {
                // The server probably uses another version of the protocol.
                ForgetRecords();
                _connection.End(ConnectionError.WrongProtocol);
            }
        }
        _inbox.EndStep();
    }

    private void ForgetRecords()
    {
        _inbox.Clear();
        _followUp = FollowUp.None;
    }

    /// <summary>Handles one record. Returns false if it is invalid.</summary>
    private bool HandleRecord(WireReader reader) => (RecordKind)reader.ReadByte() switch
    {
        RecordKind.Welcome => HandleWelcome(reader),
        RecordKind.Refused => HandleRefused(reader),
        RecordKind.Ended => HandleEnded(reader),
        RecordKind.Joined => HandleJoined(reader),
        RecordKind.Failed => HandleFailed(reader),
        RecordKind.NotNow => HandleNotNow(reader),
        RecordKind.Left => HandleLeft(reader),
        RecordKind.PlayerJoined => HandlePlayerJoined(reader),
        RecordKind.PlayerLeft => HandlePlayerLeft(reader),
        RecordKind.NameChanged => HandleNameChanged(reader),
        RecordKind.Changed => HandleChanged(reader),
        RecordKind.Created => _views.HandleCreated(reader),
        RecordKind.Called => _views.HandleCalled(reader),
        RecordKind.OwnershipRequested => _views.HandleOwnershipRequested(reader),
        RecordKind.OwnerChanged => _views.HandleOwnerChanged(reader),
        RecordKind.State => _views.HandleState(reader),
        _ => false,
    };

    private void FinishChange()
    {
        var followUp = _followUp;
        _followUp = FollowUp.None;
        switch (followUp)
        {
            case FollowUp.EnterLobby when State == ClientState.ConnectedToMaster && _connection.Settings!.AutoJoinLobby:
                State = ClientState.Lobby;
                JoinedLobby?.Invoke();
                break;
            case FollowUp.ReturnToMaster when State == ClientState.ConnectedToMaster:
                EnterMaster();
                break;
            case FollowUp.AnnounceRoom:
                JoinedRoom?.Invoke();
                break;
            case FollowUp.AnnounceDisconnection:
                _followUp = FollowUp.ConnectAgain;
                Disconnected?.Invoke();
                break;
            case FollowUp.ConnectAgain:
                var settings = _nextSettings;
                _nextSettings = null;
                if (settings != null && State == ClientState.Disconnected) BeginConnecting(settings);
                break;
        }
    }

    private void EnterMaster()
    {
        State = ClientState.ConnectedToMaster;
        _followUp = FollowUp.EnterLobby;
        ConnectedToMaster?.Invoke();
    }

    private bool HandleWelcome(WireReader reader)
    {
        reader.ReadLong();
        reader.ReadDouble();
        if (!_inbox.TryFinish(reader)) return false;
        _connection.SendNameIfChanged();
        EnterMaster();
        return true;
    }

    private bool HandleRefused(WireReader reader)
    {
        var cause = (ConnectionError)reader.ReadByte();
        _refusal = cause;
        return _inbox.TryFinish(reader);
    }

    private bool HandleEnded(WireReader reader)
    {
        var cause = (ConnectionError)reader.ReadByte();
        if (!_inbox.TryFinish(reader)) return false;
        var previousState = State;
        _views.LeaveRoom();
        State = ClientState.Disconnected;
        if (previousState == ClientState.Connecting)
        {
            ConnectFailed?.Invoke(_refusal ?? cause);
            return true;
        }
        _followUp = FollowUp.AnnounceDisconnection;
        if (previousState != ClientState.Disconnecting) ConnectionLost?.Invoke(_refusal ?? cause);
        return true;
    }

    private bool HandleJoined(WireReader reader)
    {
        var room = new Room(reader.ReadText())
        {
            IsVisible = reader.ReadBool(),
            IsOpen = reader.ReadBool(),
            MaxPlayers = reader.ReadInt(),
            LobbyKeys = reader.ReadKeys(),
        };
        var ownPlayerId = reader.ReadInt();
        for (var count = reader.ReadInt(); count > 0 && !reader.HasFailed; count--)
        {
            var playerId = reader.ReadInt();
            room.AddPlayer(new(playerId, reader.ReadText(), isLocal: playerId == ownPlayerId));
        }
        var properties = reader.ReadProperties(maxLength: ushort.MaxValue);
        if (!_inbox.TryFinish(reader)) return false;
        foreach (var (key, value) in properties) room.SetProperty(key, value);
        _views.EnterRoom(room);
        State = ClientState.Room;
        _followUp = FollowUp.AnnounceRoom;
        PropertiesChanged?.Invoke(properties);
        return true;
    }

    private bool HandleFailed(WireReader reader)
    {
        var failure = (RoomFailure)reader.ReadByte();
        var text = reader.ReadText();
        if (!_inbox.TryFinish(reader)) return false;
        State = _connection.Settings!.AutoJoinLobby ? ClientState.Lobby : ClientState.ConnectedToMaster;
        RaiseFailure(_roomRequest, failure, text);
        return true;
    }

    private bool HandleNotNow(WireReader reader)
    {
        var requestKind = (RecordKind)reader.ReadByte();
        if (!_inbox.TryFinish(reader)) return false;
        RaiseFailure(requestKind, RoomFailure.NotNow, "This client is already in a room, or not connected.");
        return true;
    }

    private void RaiseFailure(RecordKind requestKind, RoomFailure failure, string message)
    {
        var failureEvent = requestKind switch
        {
            RecordKind.Create or RecordKind.JoinRandomOrCreate => CreateFailed,
            RecordKind.JoinRandom => RandomJoinFailed,
            _ => JoinFailed,
        };
        failureEvent?.Invoke(failure, message);
    }

    private bool HandleLeft(WireReader reader)
    {
        if (!_inbox.TryFinish(reader)) return false;
        State = ClientState.ConnectedToMaster;
        _followUp = FollowUp.ReturnToMaster;
        LeftRoom?.Invoke();
        return true;
    }

    private bool HandlePlayerJoined(WireReader reader)
    {
        var player = new Player(reader.ReadInt(), reader.ReadText(), isLocal: false);
        if (!_inbox.TryFinish(reader)) return false;
        if (Room == null) return true;
        Room.AddPlayer(player);
        PlayerJoined?.Invoke(player);
        return true;
    }

    private bool HandlePlayerLeft(WireReader reader)
    {
        var playerId = reader.ReadInt();
        if (!_inbox.TryFinish(reader)) return false;
        if (Room?.Find(playerId) is not { } player) return true;
        Room.RemovePlayer(player);
        _views.OnPlayerLeft(player);
        PlayerLeft?.Invoke(player);
        return true;
    }

    private bool HandleNameChanged(WireReader reader)
    {
        var playerId = reader.ReadInt();
        var name = reader.ReadText();
        if (!_inbox.TryFinish(reader)) return false;
        if (Room?.Find(playerId) is { } player) player.Name = name;
        return true;
    }

    private bool HandleChanged(WireReader reader)
    {
        var changes = reader.ReadProperties();
        if (!_inbox.TryFinish(reader)) return false;
        if (Room == null) return true;
        foreach (var (key, value) in changes) Room.SetProperty(key, value);
        PropertiesChanged?.Invoke(changes);
        return true;
    }
}
