namespace Fenwaith.Net;

/// <summary>The rooms and who is in them.</summary>
public sealed partial class RoomServer
{
    /// <summary>
    /// All rooms, oldest first, so that random joins fill up the oldest ones first. Clients of different versions never see each other's
    /// rooms.
    /// </summary>
    private readonly OrderedDictionary<(string Version, string Name), ServerRoom> _rooms = [];

    /// <summary>Empty rooms that are kept for players who may come back, with the time at which each became empty.</summary>
    private readonly Queue<(ServerRoom Room, double EmptySince)> _emptyRooms = [];

    /// <summary>Seconds for which an empty room is kept.</summary>
    private const int EmptyRoomSeconds = 60;
    private const int MaxEmptyRooms = 1000;

    /// <summary>Battles that have just begun, with their starting times.</summary>
    private readonly Queue<(ServerRoom Room, double StartedAt)> _startedBattles = [];

    /// <summary>Seconds within which honest clients leave a battle if they aren't on its starting list.</summary>
    private const int LeaveTimeoutSeconds = 15;

    /// <summary>
    /// Rooms that are waiting for a platoon, with the time at which the wait began. Either some of their slots are reserved, or they are
    /// empty but kept open.
    /// </summary>
    private readonly Queue<(ServerRoom Room, double WaitingSince)> _platoonRooms = [];

    /// <summary>
    /// Seconds within which a platoon usually arrives. After that, other players can take the reserved slots, and an empty room is closed.
    /// </summary>
    private const int PlatoonArrivalSeconds = 3;

    private bool HandleCreate(ClientSession session, RecordKind requestKind, ref WireReader reader)
    {
        var settings = new RoomSettings
        {
            Name = reader.ReadText(Protocol.MaxNameBytes),
            IsVisible = reader.ReadBool(),
            IsOpen = reader.ReadBool(),
            MaxPlayers = reader.ReadInt(),
            KeepsObjects = reader.ReadBool(),
            LobbyKeys = reader.ReadKeys(),
        };
        var properties = reader.ReadProperties();
        var expectedValues = requestKind == RecordKind.JoinRandomOrCreate ? reader.ReadProperties(maxLength: Protocol.MaxSearchKeys) : null;
        if (reader.HasFailed || settings.MaxPlayers < 0 || settings.LobbyKeys.Count > Protocol.MaxLobbyKeys) return false;
        if (settings.Name == Protocol.LobbyRoom)
        {
            // The menu's room always has the same settings, no matter who joins it first.
            settings = new() { Name = settings.Name, MaxPlayers = Protocol.MaxLobbyPlayers };
            properties.Clear();
        }
        else if (settings.Name.StartsWith(Protocol.WarRoomPrefix, StringComparison.Ordinal))
        {
            // Don't let the creator choose these settings. Otherwise, they could create a closed or tiny room that the other clan can't
            // enter, and win the war without a fight.
            settings = settings with { IsOpen = true, MaxPlayers = RoomKeys.MaxParticipants };
            properties[RoomKeys.IsWarKey] = 1;
            properties[RoomKeys.StartingList] = "";
        }
        else if (settings.MaxPlayers is 0 or > Protocol.MaxRoomPlayers) settings = settings with { MaxPlayers = Protocol.MaxRoomPlayers };

        if (session.Room != null) SendFailure(session, RoomFailure.NotNow, "This client is already in a room.");
        else if (expectedValues != null && FindRoom(session, expectedValues) is { } matchingRoom) EnterRoom(session, matchingRoom);
        else if (!_rooms.TryGetValue((session.Version, settings.Name), out var room)) CreateRoom(session, settings, properties);
        else if (requestKind != RecordKind.JoinOrCreate)
            SendFailure(session, RoomFailure.NameTaken, $"The room \"{settings.Name}\" already exists.");
        else TryEnterRoom(session, room);
        return true;
    }

    private void CreateRoom(ClientSession session, RoomSettings settings, Dictionary<string, Value> properties)
    {
        if (settings.Name == "") settings = settings with { Name = _settings.GenerateRoomName() };
        var room = new ServerRoom(session.Version, settings, isForBattle: properties.ContainsKey(RoomKeys.StartingList))
        {
            IsKeptWhileEmpty = properties.GetValueOrDefault(RoomKeys.IsKeptOpenKey).Int != 0,
        };
        var areSettingsAllowed = room.Referee == null || Referee.MayCreate(properties);
        if (room.Referee != null)
        {
            properties[RoomKeys.CreatedAt] = _now;
            // Clients rely on these two properties. Without them, they could neither add bots nor enter the battle.
            properties.TryAdd(RoomKeys.Map, 0);
            properties.TryAdd(RoomKeys.HasBotsKey, 0);
        }
        if (!areSettingsAllowed || !room.TryWrite(session.User!, properties))
        {
            SendFailure(session, RoomFailure.NotNow, "Players can't create a room with these properties.");
            return;
        }
        _rooms.Add((room.Version, room.Name), room);
        if (room.IsKeptWhileEmpty) _platoonRooms.Enqueue((room, _now));
        EnterRoom(session, room);
    }

    private bool HandleJoin(ClientSession session, ref WireReader reader)
    {
        var name = reader.ReadText(Protocol.MaxNameBytes);
        if (reader.HasFailed) return false;
        if (session.Room != null) SendFailure(session, RoomFailure.NotNow, "This client is already in a room.");
        else if (_rooms.TryGetValue((session.Version, name), out var room)) TryEnterRoom(session, room);
        else SendFailure(session, RoomFailure.NoSuchRoom, $"There is no room \"{name}\".");
        return true;
    }

    private bool HandleJoinRandom(ClientSession session, ref WireReader reader)
    {
        var expectedValues = reader.ReadProperties(maxLength: Protocol.MaxSearchKeys);
        if (reader.HasFailed) return false;
        if (session.Room != null) SendFailure(session, RoomFailure.NotNow, "This client is already in a room.");
        else if (FindRoom(session, expectedValues) is { } room) EnterRoom(session, room);
        else SendFailure(session, RoomFailure.NoMatch, "No room matches.");
        return true;
    }

    private ServerRoom? FindRoom(ClientSession session, Dictionary<string, Value> expectedValues)
    {
        var replacedSession = FindReplacedSession(session);
        foreach (var room in _rooms.Values)
        {
            ChargeTraffic(bytes: 0);
            if (session.IsBotHost && room.Members.Count == 0) continue; // nobody waits for bots in an empty room
            if (room.Version == session.Version && room.IsSearchable && room.HasFreeSlot(replacedSession) && room.Matches(expectedValues))
                return room;
        }
        return null;
    }

    private bool HandleLeave(ClientSession session)
    {
        // The client may no longer be in a room when its request arrives.
        LeaveRoom(session);
        BeginRecord(RecordKind.Left);
        Send(session);
        return true;
    }

    private void TryEnterRoom(ClientSession session, ServerRoom room)
    {
        // Once a battle has begun, only its own players can join, after losing the connection. Their names still contain a vehicle, unlike
        // the names of players who come from the menu.
        var isRejoining = PlayerNames.IsRecord(session.Name) && room.Referee?.IsOnList(session.User!) == true;
        var isClosed = !room.Settings.IsOpen || room.Referee is { HasBegun: true } && !isRejoining;
        if (isClosed) SendFailure(session, RoomFailure.Closed, $"The room \"{room.Name}\" is closed.");
        else if (!isRejoining && !room.HasFreeSlot(FindReplacedSession(session)))
            SendFailure(session, RoomFailure.Full, $"The room \"{room.Name}\" is full.");
        else EnterRoom(session, room);
    }

    private void SendFailure(ClientSession session, RoomFailure failure, string text)
    {
        var record = BeginRecord(RecordKind.Failed);
        record.WriteByte((byte)failure);
        record.WriteText(text);
        Send(session);
    }

    /// <summary>The same client's previous connection, if it was lost but hasn't timed out yet.</summary>
    private ClientSession? FindReplacedSession(ClientSession session)
    {
        var previousSession = _sessionsByConnectionId.GetValueOrDefault(session.PreviousConnectionId);
        return previousSession?.User == session.User ? previousSession : null;
    }

    private void EnterRoom(ClientSession session, ServerRoom room)
    {
        // Join before the old connection is closed. Otherwise, a room with no other players would be removed.
        session.Room = room;
        room.Members.Add(session);
        if (FindReplacedSession(session) is { } replacedSession) Close(replacedSession);
        session.PlayerId = ++room.LastPlayerId;
        session.JoinedRoomAt = _now;
        _hostsMenu |= room.Name == Protocol.LobbyRoom;
        session.CountNameChange();
        SendRoomState(session, room);

        var record = BeginRecord(RecordKind.PlayerJoined);
        record.WriteInt(session.PlayerId);
        record.WriteText(GetVisibleName(room, session));
        SendToRoom(room, excludedClient: session);
        foreach (var roomObject in room.Objects.Values)
        {
            WriteObject(roomObject, isCreatedByReceiver: roomObject.Creator == session.User);
            Send(session);
            if (roomObject.State.IsEmpty) continue;
            WriteState(roomObject);
            Send(session);
        }
        BeginWarAssignmentLookup(session, room);
        CallBotsIfAllPresent(room);
    }

    private void SendRoomState(ClientSession session, ServerRoom room)
    {
        var record = BeginRecord(RecordKind.Joined);
        record.WriteText(room.Name);
        record.WriteBool(room.Settings.IsVisible);
        record.WriteBool(room.Settings.IsOpen);
        record.WriteInt(room.Settings.MaxPlayers);
        record.WriteKeys(room.Settings.LobbyKeys);
        record.WriteInt(session.PlayerId);
        record.WriteInt(room.Members.Count);
        foreach (var member in room.Members)
        {
            record.WriteInt(member.PlayerId);
            record.WriteText(GetVisibleName(room, member));
        }
        record.WriteProperties(room.Properties);
        Send(session);
    }

    /// <param name="isLost">Whether the client lost its connection and may come back.</param>
    private void LeaveRoom(ClientSession session, bool isLost = false)
    {
        if (session.Room is not { } room) return;
        room.Members.Remove(session);
        SendPendingChatCall(room, session);
        session.Room = null;
        session.WarSide = 0;
        session.OwnershipRequests.Clear();
        if (room.Members.Count == 0)
        {
            room.EmptySince = _now;
            // Keep the room, so that players who lost their connection in a battle can see its result, even if all others have left.
            if (isLost || room.Referee is { HasBegun: true }) _emptyRooms.Enqueue((room, _now));
            else if (!room.IsKeptWhileEmpty) RemoveRoom(room);
        }
        for (var i = room.Objects.Count - 1; i >= 0; i--)
        {
            var roomObject = room.Objects.GetAt(i).Value;
            if (roomObject.OwnerId != session.PlayerId) continue;
            roomObject.OwnerId = 0;
            if (!room.KeepsObjects) room.Objects.RemoveAt(i);
        }
        var record = BeginRecord(RecordKind.PlayerLeft);
        record.WriteInt(session.PlayerId);
        SendToRoom(room);
    }

    private void RemoveEmptyRooms()
    {
        while (_emptyRooms.TryPeek(out var oldest) && (_now >= oldest.EmptySince + EmptyRoomSeconds || _emptyRooms.Count > MaxEmptyRooms))
        {
            _emptyRooms.Dequeue();
            if (oldest.Room.Members.Count == 0 && oldest.Room.EmptySince == oldest.EmptySince) RemoveRoom(oldest.Room);
        }
    }

    private void RemoveRoom(ServerRoom room)
    {
        // A newer room may have the same name by now.
        if (_rooms.GetValueOrDefault((room.Version, room.Name)) == room) _rooms.Remove((room.Version, room.Name));
    }

    private bool HandleWrite(ClientSession session, ref WireReader reader)
    {
        var changes = reader.ReadProperties();
        var expectedValues = reader.ReadProperties();
        if (reader.HasFailed) return false;
        if (session.Room is not { } room || !room.HasValues(expectedValues)) return true;
        // Checking all names and bots of a starting list takes time.
        if (changes.ContainsKey(RoomKeys.StartingList)) ChargeTraffic(RequestCost);
        Referee.ClampTimes(changes, _now);
        if (room.Name == Protocol.LobbyRoom || room.Referee?.MayWrite(session, changes, _now) == false)
        {
            LogRefusedWrite(session, room, changes);
            return true;
        }
        if (!room.TryWrite(session.User!, changes))
        {
            _log.Write(_now, session.PeerId, "can't write more room properties: the limit is reached.");
            return true;
        }
        BeginRecord(RecordKind.Changed).WriteProperties(changes);
        SendToRoom(room);
        var wasWaiting = room.Referee is { HasBegun: false };
        if (room.Referee?.OnPropertiesChanged(changes, _now) is { } furtherChanges) SetProperties(room, furtherChanges);
        if (wasWaiting && room.HasReservedSlots && changes.ContainsKey(RoomKeys.IsReservedKey)) _platoonRooms.Enqueue((room, _now));
        if (wasWaiting && room.Referee is { HasBegun: true }) _startedBattles.Enqueue((room, _now));
        CallBotsIfAllPresent(room);
        return true;
    }

    private void LogRefusedWrite(ClientSession session, ServerRoom room, Dictionary<string, Value> changes)
    {
        if (changes.Keys.FirstOrDefault(static key => RoomKeys.FindRule(key, out _) == null) is { } unknownKey)
        {
            _log.Write(
                _now, session.PeerId, $"tried to write a key without a row in {nameof(RoomKeys)}: ", ServerLog.ToPrintable(unknownKey));
            return;
        }
        // Don't log writes that honest clients make too. Before a battle, they repeat their requests. During it, they may not know yet that
        // another player has changed the same property, or that they have lost their vehicle.
        var isExpected = changes.Keys.Any(MayConflict)
            || room.Referee is { } referee && (!referee.HasBegun || referee.HasJustLostVehicle(session, _now));
        if (isExpected) return;
        _log.Write(_now, session.PeerId, "tried to write protected keys: ", ServerLog.ToPrintable(string.Join(' ', changes.Keys)));
    }

    /// <summary>Whether two honest players may write this property at the same time, in which case the second write is rejected.</summary>
    private static bool MayConflict(string key) => RoomKeys.FindRule(key, out _)
        is { Name: RoomKeys.StartsAt or RoomKeys.BrokenObject or RoomKeys.ExplodedMine or RoomKeys.IsBurningKey };

    /// <summary>Writes properties that the server itself has determined.</summary>
    private void SetProperties(ServerRoom room, Dictionary<string, Value> changes)
    {
        room.TryWrite(user: "", changes);
        BeginRecord(RecordKind.Changed).WriteProperties(changes);
        SendToRoom(room);
    }

    private void ReleasePlatoonRooms()
    {
        while (_platoonRooms.TryPeek(out var oldest) && _now >= oldest.WaitingSince + PlatoonArrivalSeconds)
        {
            var room = _platoonRooms.Dequeue().Room;
            if (room is { IsKeptWhileEmpty: true, Members.Count: 0 }) RemoveRoom(room);
            room.IsKeptWhileEmpty = false;
            if (room is { HasReservedSlots: true, Referee.HasBegun: false }) SetProperties(room, new() { [RoomKeys.IsReservedKey] = 0 });
        }
    }

    /// <summary>
    /// Disconnects clients that stay in a battle without being on its starting list. Honest clients leave by themselves. One that stays
    /// could take up a slot or become the room's master.
    /// </summary>
    private void KickNonParticipants()
    {
        while (_startedBattles.TryPeek(out var oldest) && _now >= oldest.StartedAt + LeaveTimeoutSeconds)
        {
            _startedBattles.Dequeue();
            var nonParticipants = oldest.Room.Members.FindAll(member => !oldest.Room.Referee!.IsOnList(member.User!));
            foreach (var session in nonParticipants) Kick(session, "stayed in a battle without being on its starting list");
        }
    }
}
