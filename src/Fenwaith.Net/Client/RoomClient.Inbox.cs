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
        _inbox.WriteRecord(record);
        _inbox.WriteByte(detail);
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
        var reader = new WireReader(_inbox.WrittenBytes[_readPosition..]);
        switch ((RecordKind)reader.ReadByte())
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
        reader.ReadLong();
        reader.ReadDouble();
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
        _rejectionCause = (ConnectionError)reader.ReadByte();
        TryAdvance(reader);
    }

    private void HandleEnded(WireReader reader)
    {
        var cause = (ConnectionError)reader.ReadByte();
        if (!TryAdvance(reader)) return;
        NotifyDisconnected(cause);
    }

    private void HandleNotNow(WireReader reader)
    {
        var request = (RecordKind)reader.ReadByte();
        if (!TryAdvance(reader)) return;
        RaiseFailure(request, RoomFailure.NotNow, "This client is already in a room, or not connected.");
    }

    private void HandleFailed(WireReader reader)
    {
        var failure = (RoomFailure)reader.ReadByte();
        var text = reader.ReadText();
        if (!TryAdvance(reader)) return;
        State = _settings!.AutoJoinLobby ? ClientState.Lobby : ClientState.ConnectedToMaster;
        RaiseFailure(_pendingRequest, failure, text);
    }

    private void HandleJoined(WireReader reader)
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
        if (!TryAdvance(reader)) return;
        foreach (var (key, value) in properties) room.SetProperty(key, value);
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
        var player = new Player(reader.ReadInt(), reader.ReadText(), isLocal: false);
        if (!TryAdvance(reader)) return;
        if (Room == null) return;
        Room.AddPlayer(player);
        PlayerJoined?.Invoke(player);
    }

    private void HandlePlayerLeft(WireReader reader)
    {
        var playerId = reader.ReadInt();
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
        var playerId = reader.ReadInt();
        var name = reader.ReadText();
        if (!TryAdvance(reader)) return;
        if (Room?.Find(playerId) is { } player) player.Name = name;
    }

    private void HandleChanged(WireReader reader)
    {
        var changes = reader.ReadProperties();
        if (!TryAdvance(reader)) return;
        if (Room == null) return;
        foreach (var (key, value) in changes) Room.SetProperty(key, value);
        PropertiesChanged?.Invoke(changes);
    }

    private void HandleCreated(WireReader reader)
    {
        var (viewId, ownerId) = (reader.ReadInt(), reader.ReadInt());
        var isLocallyCreated = reader.ReadBool();
        var path = reader.ReadText();
        var (position, rotation) = (reader.ReadVector(), reader.ReadRotation());
        var data = reader.ReadValues();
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
        var (senderId, viewId) = (reader.ReadInt(), reader.ReadInt());
        var method = reader.ReadText();
        var arguments = reader.ReadValues();
        var time = reader.ReadDouble();
        if (!TryAdvance(reader)) return;
        if (Room != null && TryFindView(viewId, out var view)) view.ReceiveCall(method, arguments, new(Room.Find(senderId), view, time));
    }

    private void HandleOwnershipRequested(WireReader reader)
    {
        var (viewId, playerId) = (reader.ReadInt(), reader.ReadInt());
        if (!TryAdvance(reader)) return;
        if (TryFindView(viewId, out var view) && Room?.Find(playerId) is { } player) OwnershipRequested?.Invoke(view, player);
    }

    private void HandleOwnerChanged(WireReader reader)
    {
        var (viewId, playerId) = (reader.ReadInt(), reader.ReadInt());
        if (!TryAdvance(reader)) return;
        if (Room != null && TryFindView(viewId, out var view)) view.Owner = Room.Find(playerId);
    }

    private void HandleState(WireReader reader)
    {
        var (viewId, stateNumber) = (reader.ReadInt(), reader.ReadInt());
        var state = reader.ReadBytes(Protocol.MaxStateBytes);
        if (!TryAdvance(reader)) return;
        if (Room == null || !TryFindView(viewId, out var view) || view.IsLocallyOwned || stateNumber <= view.NewestStateNumber) return;
        view.NewestStateNumber = stateNumber;
        view.ReadState?.Invoke(state);
    }
}
