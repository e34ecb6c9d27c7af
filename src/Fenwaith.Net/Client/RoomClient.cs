using System.Diagnostics.CodeAnalysis;

namespace Fenwaith.Net;

/// <summary>
/// A client of the room server. The game calls <see cref="Step"/> and <see cref="SendStates"/> once per frame. All
/// events except <see cref="Instantiated"/> are only raised inside Step, on the caller's thread and in the order in
/// which the server sent them. If a handler throws, so does Step, and the next Step continues with the following event.
/// </summary>
public sealed class RoomClient : IDisposable
{
    private readonly ClientIdentity _identity; // the player's name
    private readonly ServerConnection _connection; // the link to the server, and the shared clock
    private readonly ClientConnector _connector; // connecting and disconnecting
    private readonly RoomAccess _access; // joining and leaving rooms
    private readonly RoomUpdates _updates; // the room's players and properties
    private readonly NetViews _views; // objects with their remote calls
    private readonly ViewUpdates _viewUpdates; // what other clients do with them
    private readonly StateSender _stateSender;
    private readonly InboxReader _inboxReader;

    public RoomClient(INet network)
    {
        var (inbox, outbox) = (new Inbox(), new Outbox());
        _identity = new(outbox);
        _connection = new(network, inbox, outbox, _identity);
        _views = new(outbox, WriteLog);
        _viewUpdates = new(_views, inbox);
        _stateSender = new(_connection, _views);
        _updates = new(inbox, outbox, _views, WriteLog);
        _access = new(_connection, inbox, outbox, _views, _updates, WriteLog);
        _connector = new(_connection, _identity, inbox, outbox, _access, WriteLog);
        _inboxReader = new(inbox, _connection, _connector, _access, _updates, _viewUpdates);
    }

    /// <summary>Raised when no connection could be opened. No other event follows.</summary>
    public event Action<ConnectionError> ConnectFailed
    {
        add => _connector.ConnectFailed += value;
        remove => _connector.ConnectFailed -= value;
    }

    /// <summary>Raised when the connection is lost. <see cref="Disconnected"/> follows.</summary>
    public event Action<ConnectionError> ConnectionLost
    {
        add => _connector.ConnectionLost += value;
        remove => _connector.ConnectionLost -= value;
    }

    /// <summary>Raised after <see cref="ConnectionLost"/>, and on its own after <see cref="Disconnect"/>.</summary>
    public event Action Disconnected
    {
        add => _connector.Disconnected += value;
        remove => _connector.Disconnected -= value;
    }

    /// <summary>Raised after connecting, and after leaving a room.</summary>
    public event Action ConnectedToMaster
    {
        add => _access.ConnectedToMaster += value;
        remove => _access.ConnectedToMaster -= value;
    }

    /// <summary>Raised right after <see cref="ConnectedToMaster"/> if the lobby is joined automatically.</summary>
    public event Action JoinedLobby { add => _access.JoinedLobby += value; remove => _access.JoinedLobby -= value; }

    /// <summary>Raised after entering a room, and after <see cref="PropertiesChanged"/>.</summary>
    public event Action JoinedRoom { add => _access.JoinedRoom += value; remove => _access.JoinedRoom -= value; }
    public event Action LeftRoom { add => _access.LeftRoom += value; remove => _access.LeftRoom -= value; }

    /// <summary>Raised when <see cref="CreateRoom"/> or <see cref="JoinRandomOrCreateRoom"/> has failed.</summary>
    public event Action<RoomFailure, string> CreateFailed
    {
        add => _access.CreateFailed += value;
        remove => _access.CreateFailed -= value;
    }

    /// <summary>Raised when <see cref="JoinRoom"/> or <see cref="JoinOrCreateRoom"/> has failed.</summary>
    public event Action<RoomFailure, string> JoinFailed
    {
        add => _access.JoinFailed += value;
        remove => _access.JoinFailed -= value;
    }
    public event Action<RoomFailure, string> RandomJoinFailed
    {
        add => _access.RandomJoinFailed += value;
        remove => _access.RandomJoinFailed -= value;
    }

    public event Action<Player> PlayerJoined
    {
        add => _updates.PlayerJoined += value;
        remove => _updates.PlayerJoined -= value;
    }

    /// <summary>Raised after another player has left or lost the connection.</summary>
    public event Action<Player> PlayerLeft
    {
        add => _updates.PlayerLeft += value;
        remove => _updates.PlayerLeft -= value;
    }

    /// <summary>Raised for each write that the server has applied, with all written properties.</summary>
    public event Action<IReadOnlyDictionary<string, Value>> PropertiesChanged
    {
        add => _updates.PropertiesChanged += value;
        remove => _updates.PropertiesChanged -= value;
    }

    /// <summary>Raised for each new object. The game has to create its node and add behaviours.</summary>
    public event Action<NetView> Instantiated
    {
        add => _views.Instantiated += value;
        remove => _views.Instantiated -= value;
    }

    /// <summary>Raised when another player requests ownership of an object.</summary>
    public event Action<NetView, Player> OwnershipRequested
    {
        add => _viewUpdates.OwnershipRequested += value;
        remove => _viewUpdates.OwnershipRequested -= value;
    }

    public Action<string>? Log { get; set; }

    /// <summary>While this returns true, events are queued, for example while a scene loads.</summary>
    public Func<bool> ShouldHoldEvents { get; set; } = static () => false;

    /// <summary>The client's state according to the events raised so far.</summary>
    public ClientState State => _connector.State;
    public bool IsConnected => _connector.IsConnected;

    /// <summary>Seconds of silence after which the connection counts as lost.</summary>
    public double TimeoutSeconds
    {
        get => _connection.TimeoutSeconds;
        set => _connection.TimeoutSeconds = value;
    }

    /// <summary>The name that other players see. It is kept for later connections.</summary>
    public string PlayerName
    {
        get => _identity.PlayerName;
        set
        {
            _identity.PlayerName = value;
            if (IsConnected) _identity.SendNameIfChanged();
        }
    }

    /// <summary>The region whose server answered first. The game can store it for the next time.</summary>
    public string Region => _connection.Region;

    /// <summary>The credentials used for the latest connection attempt.</summary>
    public SignIn? SignIn => _connection.Settings?.SignIn;

    /// <summary>Seconds on the clock that all clients share. It keeps running while disconnected.</summary>
    public double SharedTime => _connection.ToSharedTime(_connection.Now);

    /// <summary>Median round-trip time to the server in milliseconds; 0 when not connected.</summary>
    public int PingMilliseconds => IsConnected ? _connection.PingMilliseconds : 0;
    public Room? Room => _views.Room;

    /// <summary>Whether this client is the room's master, which makes decisions for the whole room.</summary>
    public bool IsMaster => Room is { Master.IsLocal: true };

    /// <summary>All objects since the last <see cref="ForgetObjects"/>, even those of earlier rooms.</summary>
    public IReadOnlyList<NetView> Objects => _views.Objects;

    /// <summary>Converts a local time to the shared clock.</summary>
    public double ToSharedTime(double now) => _connection.ToSharedTime(now);

    /// <summary>Handles received messages, raises events and sends everything that is due, except for states.</summary>
    /// <param name="now">Seconds on a clock that never stops or jumps.</param>
    public void Step(double now)
    {
        _connection.Receive(now);
        _inboxReader.HandleRecords(ShouldHoldEvents);
        _connection.SendDueMessages();
    }

    /// <summary>Sends the states of this client's objects if they are due. Call it after they have moved.</summary>
    public void SendStates() => _stateSender.SendIfDue();

    /// <summary>Connects, unless the client is already connected. Waits if it is just disconnecting.</summary>
    public void Connect(ConnectSettings settings) => _connector.Connect(settings);

    /// <summary>Leaves the room and disconnects, after sending all pending messages.</summary>
    public void Disconnect() => _connector.Disconnect();

    /// <summary>Closes the connection, with only a brief moment to send pending messages.</summary>
    public void Dispose() => _connector.DisconnectNow();

    public void CreateRoom(RoomSettings settings) => _access.SendRequest(RecordKind.Create, settings.Write);

    /// <summary>Joins the room of that name, or creates it.</summary>
    public void JoinOrCreateRoom(RoomSettings settings) => _access.SendRequest(RecordKind.JoinOrCreate, settings.Write);

    /// <summary>Joins a random room that matches, or creates one if there is none.</summary>
    public void JoinRandomOrCreateRoom(Dictionary<string, Value> expectedValues, RoomSettings settings) =>
        _access.SendRequest(RecordKind.JoinRandomOrCreate, request =>
        {
            settings.Write(request);
            request.WriteProperties(expectedValues);
        });

    public void JoinRoom(string name) => _access.SendRequest(RecordKind.Join, request => request.WriteText(name));

    /// <summary>Joins any visible, open room that has a free slot and exactly these property values.</summary>
    public void JoinRandomRoom(Dictionary<string, Value>? expectedValues = null) =>
        _access.SendRequest(RecordKind.JoinRandom, request => request.WriteProperties(expectedValues ?? []));

    public void LeaveRoom()
    {
        if (State == ClientState.Room) _access.LeaveRoom();
        else WriteLog($"There is no room to leave ({State}).");
    }

    /// <summary>Writes room properties. If expected values are given, the current ones have to match them.</summary>
    public void Write(Dictionary<string, Value> changes, Dictionary<string, Value>? expectedValues = null) =>
        _updates.Write(changes, expectedValues ?? []);

    public void Write(string key, Value value) => Write(new() { [key] = value });

    /// <summary>Creates an object that this client owns. Clients that join the room later get it too.</summary>
    /// <param name="path">A template below <see cref="Protocol.ObjectPathPrefix"/>.</param>
    public NetView? Instantiate(string path, Vector3 position, Quaternion rotation, params ReadOnlySpan<Value> data) =>
        _views.Instantiate(path, position, rotation, data);

    /// <summary>Adds a view that belongs to a scene, and has the same id on every client.</summary>
    /// <param name="id">The view's id, from 1 to 999.</param>
    public NetView AddSceneView(int id) => _views.AddSceneView(id);

    /// <summary>Forgets all objects, so that they can be recreated. The game has to remove their nodes.</summary>
    public void ForgetObjects() => _views.ForgetObjects();

    public bool TryFindView(int id, [NotNullWhen(true)] out NetView? view) => _views.TryFind(id, out view);

    private void WriteLog(string text) => Log?.Invoke(text);
}
