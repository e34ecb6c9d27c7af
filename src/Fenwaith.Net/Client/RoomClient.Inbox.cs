namespace Fenwaith.Net;

/// <summary>Queues received records and raises their events.</summary>
public sealed partial class RoomClient
{
    private readonly WireWriter _inbox = new();
    private int _readPosition, _inboxLength;

    /// <summary>A second event to raise for the current record, before the next record is read.</summary>
    private Action? _followUpEvent;

    /// <summary>
    /// Queues a record from this client to itself, after everything that has arrived. The next <see cref="HandleRecords"/> handles it,
    /// because an event must never be raised inside the call that causes it.
    /// </summary>
    private void QueueLocalRecord(RecordKind record, byte detail)
    {
        _inbox.Record(record);
        _inbox.Byte(detail);
    }

    private void ClearInbox()
    {
        _inbox.Clear();
        _readPosition = 0;
        _inboxLength = 0;
        _followUpEvent = null;
    }

    private void HandleRecords()
    {
        _inboxLength = _inbox.Length;
        while (!ShouldHoldEvents())
        {
            if (_followUpEvent is { } raiseEvent)
            {
                _followUpEvent = null;
                raiseEvent();
            }
            else if (_readPosition < _inboxLength) HandleRecord();
            else break;
        }
        if (_readPosition != _inbox.Length || _readPosition == 0) return;
        _inbox.Clear();
        _readPosition = 0;
    }

    private void HandleRecord()
    {
        var reader = new WireReader(_inbox.Written[_readPosition..]);
        switch ((RecordKind)reader.Byte())
        {
            case RecordKind.Welcome: HandleWelcome(reader); break;
            case RecordKind.Refused: HandleRefused(reader); break;
            case RecordKind.NameChanged: HandleNameChanged(reader); break;
            case RecordKind.Joined: HandleJoined(reader); break;
            case RecordKind.Failed: HandleFailed(reader); break;
            case RecordKind.Left: HandleLeft(reader); break;
            case RecordKind.PlayerJoined: HandlePlayerJoined(reader); break;
            case RecordKind.PlayerLeft: HandlePlayerLeft(reader); break;
            case RecordKind.Changed: HandleChanged(reader); break;
            case RecordKind.Created: HandleCreated(reader); break;
            case RecordKind.Called: HandleCalled(reader); break;
            case RecordKind.OwnershipRequested: HandleOwnershipRequested(reader); break;
            case RecordKind.OwnerChanged: HandleOwnerChanged(reader); break;
            case RecordKind.State: HandleState(reader); break;
            case RecordKind.Ended: HandleEnded(reader); break;
            case RecordKind.NotNow: HandleNotNow(reader); break;
            default: RejectServer(); break;
        }
    }

    /// <summary>Moves on to the next record. Must be called before raising an event, because a handler may disconnect or throw.</summary>
    private bool TryAdvance(in WireReader reader)
    {
        if (reader.HasFailed) RejectServer();
        else _readPosition += reader.Position;
        return !reader.HasFailed;
    }

    /// <summary>Disconnects because the server has sent an invalid record. It probably uses another version of the protocol.</summary>
    private void RejectServer()
    {
        ClearInbox();
        CloseLink(ConnectionError.WrongProtocol);
    }

    private void HandleWelcome(WireReader reader)
    {
        reader.Long();
        reader.Double();
        if (!TryAdvance(reader)) return;
        if (_lastSentName != PlayerName) SendName();
        OnConnectedToMaster();
    }

    private void OnConnectedToMaster()
    {
        State = ClientState.ConnectedToMaster;
        _followUpEvent = EnterLobby;
        ConnectedToMaster?.Invoke();
    }

    private void EnterLobby()
    {
        if (State != ClientState.ConnectedToMaster || !_settings!.AutoJoinLobby) return;
        State = ClientState.Lobby;
        JoinedLobby?.Invoke();
    }

    private void HandleRefused(WireReader reader)
    {
        _rejectionCause = (ConnectionError)reader.Byte();
        TryAdvance(reader);
    }

    private void HandleEnded(WireReader reader)
    {
        var cause = (ConnectionError)reader.Byte();
        if (!TryAdvance(reader)) return;
        NotifyDisconnected(cause);
    }

    private void HandleNotNow(WireReader reader)
    {
        var request = (RecordKind)reader.Byte();
        if (!TryAdvance(reader)) return;
        RaiseFailure(request, RoomFailure.NotNow, "This client is already in a room, or not connected.");
    }

    private void HandleFailed(WireReader reader)
    {
        var failure = (RoomFailure)reader.Byte();
        var text = reader.Text();
        if (!TryAdvance(reader)) return;
        State = _settings!.AutoJoinLobby ? ClientState.Lobby : ClientState.ConnectedToMaster;
        RaiseFailure(_pendingRequest, failure, text);
    }

    private void HandleJoined(WireReader reader)
    {
        var room = new Room(reader.Text())
        {
            IsVisible = reader.Bool(),
            IsOpen = reader.Bool(),
            MaxPlayers = reader.Int(),
            LobbyKeys = reader.Keys(),
        };
        var ownPlayerId = reader.Int();
        for (var count = reader.Int(); count > 0 && !reader.HasFailed; count--)
        {
            var playerId = reader.Int();
            room.Add(new(playerId, reader.Text(), isLocal: playerId == ownPlayerId));
        }
        var properties = reader.Properties(maxLength: ushort.MaxValue);
        if (!TryAdvance(reader)) return;
        foreach (var (key, value) in properties) room.Set(key, value);
        (Room, State, _createdObjectCount) = (room, ClientState.Room, 0);
        _followUpEvent = RaiseJoinedRoom;
        PropertiesChanged?.Invoke(properties);
    }

    private void RaiseJoinedRoom() => JoinedRoom?.Invoke();

    private void HandleLeft(WireReader reader)
    {
        if (!TryAdvance(reader)) return;
        State = ClientState.ConnectedToMaster;
        _followUpEvent = ReturnToMaster;
        LeftRoom?.Invoke();
    }

    private void ReturnToMaster()
    {
        if (State == ClientState.ConnectedToMaster) OnConnectedToMaster();
    }

    private void HandlePlayerJoined(WireReader reader)
    {
        var player = new Player(reader.Int(), reader.Text(), isLocal: false);
        if (!TryAdvance(reader)) return;
        if (Room == null) return;
        Room.Add(player);
        PlayerJoined?.Invoke(player);
    }

    private void HandlePlayerLeft(WireReader reader)
    {
        var playerId = reader.Int();
        if (!TryAdvance(reader)) return;
        if (Room?.Find(playerId) is not { } player) return;
        Room.RemovePlayer(player);
        foreach (var view in _objects)
        {
            if (view.Owner == player) view.Owner = null;
        }
        PlayerLeft?.Invoke(player);
    }

    private void HandleNameChanged(WireReader reader)
    {
        var playerId = reader.Int();
        var name = reader.Text();
        if (!TryAdvance(reader)) return;
        if (Room?.Find(playerId) is { } player) player.Name = name;
    }

    private void HandleChanged(WireReader reader)
    {
        var changes = reader.Properties();
        if (!TryAdvance(reader)) return;
        if (Room == null) return;
        foreach (var (key, value) in changes) Room.Set(key, value);
        PropertiesChanged?.Invoke(changes);
    }

    private void HandleCreated(WireReader reader)
    {
        var (viewId, ownerId) = (reader.Int(), reader.Int());
        var isLocallyCreated = reader.Bool();
        var path = reader.Text();
        var (position, rotation) = (reader.Vector(), reader.Rotation());
        var data = reader.Values();
        if (!TryAdvance(reader)) return;
        if (Room == null) return;
        if (!IsObjectPath(path))
        {
            WriteLog($"Can't create \"{path}\": only templates below {Protocol.ObjectPathPrefix} are allowed.");
            return;
        }
        AddView(new(this, viewId, Room.Find(ownerId))
        {
            Path = path,
            Position = position,
            Rotation = rotation,
            CreationData = data,
            IsLocallyCreated = isLocallyCreated,
        });
    }

    private void HandleCalled(WireReader reader)
    {
        var (senderId, viewId) = (reader.Int(), reader.Int());
        var method = reader.Text();
        var arguments = reader.Values();
        var time = reader.Double();
        if (!TryAdvance(reader)) return;
        if (Room != null && TryFindView(viewId, out var view)) view.ReceiveCall(method, arguments, new(Room.Find(senderId), view, time));
    }

    private void HandleOwnershipRequested(WireReader reader)
    {
        var (viewId, playerId) = (reader.Int(), reader.Int());
        if (!TryAdvance(reader)) return;
        if (TryFindView(viewId, out var view) && Room?.Find(playerId) is { } player) OwnershipRequested?.Invoke(view, player);
    }

    private void HandleOwnerChanged(WireReader reader)
    {
        var (viewId, playerId) = (reader.Int(), reader.Int());
        if (!TryAdvance(reader)) return;
        if (Room != null && TryFindView(viewId, out var view)) view.Owner = Room.Find(playerId);
    }

    private void HandleState(WireReader reader)
    {
        var (viewId, stateNumber) = (reader.Int(), reader.Int());
        var state = reader.Bytes(Protocol.MaxStateBytes);
        if (!TryAdvance(reader)) return;
        if (Room == null || !TryFindView(viewId, out var view) || view.IsLocallyOwned || stateNumber <= view.NewestStateNumber) return;
        view.NewestStateNumber = stateNumber;
        view.ReadState?.Invoke(state);
    }
}
