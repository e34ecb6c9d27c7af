namespace Fenwaith.Net;

/// <summary>Rooms, their players and their properties.</summary>
public sealed partial class RoomClient
{
    private RecordKind _pendingRequest;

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

    /// <summary>The room that this client is in, or null.</summary>
    public Room? Room { get; private set; }

    /// <summary>Whether this client is the room's master, which makes decisions for the whole room.</summary>
    public bool IsMaster => Room is { Master.IsLocal: true };

    public void CreateRoom(RoomSettings settings)
    {
        if (CanRequestRoom(RecordKind.Create)) SendRoomRequest(RecordKind.Create, settings);
    }

    /// <summary>Joins the room of that name, or creates it.</summary>
    public void JoinOrCreateRoom(RoomSettings settings)
    {
        if (CanRequestRoom(RecordKind.JoinOrCreate)) SendRoomRequest(RecordKind.JoinOrCreate, settings);
    }

    public void JoinRoom(string name)
    {
        if (!CanRequestRoom(RecordKind.Join)) return;
        BeginRecord(RecordKind.Join).WriteText(name);
        SendRoomRequest(RecordKind.Join);
    }

    /// <summary>Joins any visible, open room that has a free slot and exactly these property values.</summary>
    public void JoinRandomRoom(Dictionary<string, Value>? expectedValues = null)
    {
        if (!CanRequestRoom(RecordKind.JoinRandom)) return;
        BeginRecord(RecordKind.JoinRandom).WriteProperties(expectedValues ?? []);
        SendRoomRequest(RecordKind.JoinRandom);
    }

    /// <summary>
    /// Joins a random room like <see cref="JoinRandomRoom"/>, or creates one if none matches. The server does both in one step, so that
    /// two clients that search at the same time end up in the same room.
    /// </summary>
    public void JoinRandomOrCreateRoom(Dictionary<string, Value> expectedValues, RoomSettings settings)
    {
        if (CanRequestRoom(RecordKind.JoinRandomOrCreate)) SendRoomRequest(RecordKind.JoinRandomOrCreate, settings, expectedValues);
    }

    /// <summary>Leaves the room, after sending all pending messages.</summary>
    public void LeaveRoom()
    {
        if (State != ClientState.Room)
        {
            WriteLog($"There is no room to leave ({State}).");
            return;
        }
        BeginRecord(RecordKind.Leave);
        EndRecord();
        Flush();
        ForgetRoom();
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
        var record = BeginRecord(RecordKind.Write);
        record.WriteProperties(changes);
        record.WriteProperties(expectedValues ?? []);
        EndRecord();
    }

    public void Write(string key, Value value) => Write(new() { [key] = value });

    private bool CanRequestRoom(RecordKind requestKind)
    {
        if (State is ClientState.ConnectedToMaster or ClientState.Lobby) return true;
        if (State == ClientState.Joining) WriteLog($"{requestKind} was ignored: this client is already joining a room.");
        else QueueLocalRecord(RecordKind.NotNow, (byte)requestKind);
        return false;
    }

    private void SendRoomRequest(RecordKind requestKind, RoomSettings settings, Dictionary<string, Value>? expectedValues = null)
    {
        var record = BeginRecord(requestKind);
        record.WriteText(settings.Name);
        record.WriteBool(settings.IsVisible);
        record.WriteBool(settings.IsOpen);
        record.WriteInt(settings.MaxPlayers);
        record.WriteBool(settings.KeepsObjects);
        record.WriteKeys(settings.LobbyKeys);
        record.WriteProperties(settings.Properties);
        if (expectedValues != null) record.WriteProperties(expectedValues);
        SendRoomRequest(requestKind);
    }

    private void SendRoomRequest(RecordKind requestKind)
    {
        EndRecord();
        Flush();
        _pendingRequest = requestKind;
        State = ClientState.Joining;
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

    private void ForgetRoom()
    {
        Room = null;
        foreach (var view in _objects) _views.Remove(view.Id);
    }
}
