namespace Fenwaith.Net;

/// <summary>Creates, joins and leaves rooms while the client is connected. It is in one room at most.</summary>
/// <remarks>
/// A connected client is in the state ConnectedToMaster, and then in Lobby if the game uses the lobby. On its way into
/// a room and out again, it passes through Joining, Room and Leaving, and is back in ConnectedToMaster.
/// </remarks>
internal sealed class RoomAccess(
    ServerConnection connection, Inbox inbox, Outbox outbox,
    NetViews views, RoomUpdates roomUpdates, Action<string> log)
{
    private RecordKind _lastRequest; // the latest request to create or join a room, which decides the event if it fails

    public event Action? ConnectedToMaster, JoinedLobby, JoinedRoom, LeftRoom;
    public event Action<RoomFailure, string>? CreateFailed, JoinFailed, RandomJoinFailed;

    /// <summary>Where the client is on the server; null if it isn't connected.</summary>
    public ClientState? State { get; private set; }

    /// <summary>Tells the game that the client is connected, but not in a room.</summary>
    public void AnnounceConnection()
    {
        State = ClientState.ConnectedToMaster;
        inbox.RaiseNext(JoinLobby);
        ConnectedToMaster?.Invoke();
    }

    public void OnDisconnected()
    {
        State = null;
        views.LeaveRoom();
    }

    /// <summary>Sends a request to create or join a room, unless another one is in progress.</summary>
    public void SendRequest(RecordKind requestKind, Action<WireWriter> writeContent)
    {
        if (State == ClientState.Joining)
        {
            log($"{requestKind} was ignored: this client is already joining a room.");
            return;
        }
        if (State is not (ClientState.ConnectedToMaster or ClientState.Lobby))
        {
            // HandleNotNow raises the event later, because the game doesn't expect it inside this call.
            inbox.AddOwnRecord(RecordKind.NotNow, (byte)requestKind);
            return;
        }
        var request = outbox.BeginRecord(requestKind);
        writeContent(request);
        outbox.Send(request);
        outbox.SendBatch();
        _lastRequest = requestKind;
        State = ClientState.Joining;
    }

    /// <summary>Leaves the room, after sending all pending messages.</summary>
    public void LeaveRoom()
    {
        outbox.Send(outbox.BeginRecord(RecordKind.Leave));
        outbox.SendBatch();
        views.LeaveRoom();
        State = ClientState.Leaving;
    }

    public void HandleJoined(ref WireReader reader)
    {
        if (Room.Read(ref reader) is not { } room)
        {
            reader.MarkAsFailed();
            return;
        }
        if (!inbox.TryFinishRecord(reader)) return;
        views.EnterRoom(room);
        State = ClientState.Room;
        inbox.RaiseNext(() => JoinedRoom?.Invoke()); // after the event for the properties
        roomUpdates.AnnounceProperties(room.Properties);
    }

    /// <summary>Handles the server's reply that the client can't create or join a room.</summary>
    public void HandleFailed(ref WireReader reader)
    {
        var failure = (RoomFailure)reader.ReadByte();
        var message = reader.ReadText();
        if (!inbox.TryFinishRecord(reader)) return;
        State = connection.JoinsLobby ? ClientState.Lobby : ClientState.ConnectedToMaster;
        AnnounceFailure(_lastRequest, failure, message);
    }

    /// <summary>Handles a request that <see cref="SendRequest"/> couldn't send.</summary>
    public void HandleNotNow(ref WireReader reader)
    {
        var requestKind = (RecordKind)reader.ReadByte();
        if (!inbox.TryFinishRecord(reader)) return;
        AnnounceFailure(requestKind, RoomFailure.NotNow, "This client is already in a room, or not connected.");
    }

    public void HandleLeft(ref WireReader reader)
    {
        if (!inbox.TryFinishRecord(reader)) return;
        State = ClientState.ConnectedToMaster;
        inbox.RaiseNext(AnnounceConnectionAfterRoom);
        LeftRoom?.Invoke();
    }

    private void AnnounceConnectionAfterRoom()
    {
        // When LeftRoom was raised, the game may already have asked for another room.
        if (State == ClientState.ConnectedToMaster) AnnounceConnection();
    }

    /// <summary>Enters the lobby, unless the game doesn't use it or has already asked for a room.</summary>
    private void JoinLobby()
    {
        if (State != ClientState.ConnectedToMaster || !connection.JoinsLobby) return;
        State = ClientState.Lobby;
        JoinedLobby?.Invoke();
    }

    private void AnnounceFailure(RecordKind requestKind, RoomFailure failure, string message)
    {
        var failureEvent = requestKind switch
        {
            RecordKind.Create or RecordKind.JoinRandomOrCreate => CreateFailed,
            RecordKind.JoinRandom => RandomJoinFailed,
            _ => JoinFailed,
        };
        failureEvent?.Invoke(failure, message);
    }
}
