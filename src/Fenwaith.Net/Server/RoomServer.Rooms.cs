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
    private readonly Queue<(ServerRoom Room, double Since)> _emptyRooms = [];

    /// <summary>Seconds for which an empty room is kept.</summary>
    private const int EmptySeconds = 60;
    private const int MaxEmptyRooms = 1000;

    /// <summary>Battles that have just begun, with their starting times.</summary>
    private readonly Queue<(ServerRoom Room, double Since)> _startedBattles = [];

    /// <summary>Seconds within which honest clients leave a battle if they aren't on its starting list.</summary>
    private const int SecondsToLeave = 15;

    /// <summary>
    /// Rooms that wait for a platoon, with the time at which the wait began. They have reserved places, or are kept while they are empty.
    /// </summary>
    private readonly Queue<(ServerRoom Room, double Since)> _platoonRooms = [];

    /// <summary>
    /// Seconds within which a platoon usually arrives. After that, other players may take the reserved places, and an empty room is closed.
    /// </summary>
    private const int PlatoonArrivalSeconds = 3;

    private bool HandleCreate(Session session, RecordKind request, ref WireReader reader)
    {
        var wanted = new RoomSettings
        {
            Name = reader.Text(Wire.MaxNameBytes),
            IsVisible = reader.Bool(),
            IsOpen = reader.Bool(),
            MaxPlayers = reader.Int(),
            KeepsObjects = reader.Bool(),
            LobbyKeys = reader.Keys(),
        };
        var properties = reader.Properties();
        var expected = request == RecordKind.JoinRandomOrCreate ? reader.Properties(most: Wire.MaxSearchKeys) : null;
        if (reader.HasFailed || wanted.MaxPlayers < 0 || wanted.LobbyKeys.Count > Wire.MaxLobbyKeys) return false;
        if (wanted.Name == Wire.LobbyRoom)
        {
            // The menu's room always has the same settings, no matter who joins it first.
            wanted = new() { Name = wanted.Name, MaxPlayers = Wire.MaxLobbyPlayers };
            properties.Clear();
        }
        else if (wanted.Name.StartsWith(Wire.WarRoomPrefix, StringComparison.Ordinal))
        {
            // These settings are fixed too. Otherwise, a player could create the room full or closed, and the other clan would lose the
            // war.
            wanted = wanted with { IsOpen = true, MaxPlayers = RoomKeys.Players };
            properties[RoomKeys.IsWar] = 1;
            properties[RoomKeys.StartingList] = "";
        }
        else if (wanted.MaxPlayers is 0 or > Wire.MaxRoomPlayers) wanted = wanted with { MaxPlayers = Wire.MaxRoomPlayers };

        if (session.Room != null) SendFailure(session, RoomFailure.NotNow, "This client is already in a room.");
        else if (expected != null && FindRoom(session, expected) is { } match) EnterRoom(session, match);
        else if (!_rooms.TryGetValue((session.Version, wanted.Name), out var room)) CreateRoom(session, wanted, properties);
        else if (request != RecordKind.JoinOrCreate)
            SendFailure(session, RoomFailure.NameTaken, $"The room \"{wanted.Name}\" already exists.");
        else TryEnterRoom(session, room);
        return true;
    }

    private void CreateRoom(Session session, RoomSettings wanted, Dictionary<string, Value> properties)
    {
        if (wanted.Name == "") wanted = wanted with { Name = _settings.NewRoomName() };
        var room = new ServerRoom(session.Version, wanted, isForBattle: properties.ContainsKey(RoomKeys.StartingList))
        {
            IsKept = properties.GetValueOrDefault(RoomKeys.IsKept).Int != 0,
        };
        var mayBegin = room.Referee == null || Referee.MayCreate(properties);
        if (room.Referee != null)
        {
            properties[RoomKeys.MadeAt] = _now;
            // Clients rely on these two properties. Without them, they could neither add bots nor enter the battle.
            properties.TryAdd(RoomKeys.Map, 0);
            properties.TryAdd(RoomKeys.HasBots, 0);
        }
        if (!mayBegin || !room.TryWrite(session.User!, properties))
        {
            SendFailure(session, RoomFailure.NotNow, "Players can't create a room with these properties.");
            return;
        }
        _rooms.Add((room.Version, room.Name), room);
        if (room.IsKept) _platoonRooms.Enqueue((room, _now));
        EnterRoom(session, room);
    }

    private bool HandleJoin(Session session, ref WireReader reader)
    {
        var name = reader.Text(Wire.MaxNameBytes);
        if (reader.HasFailed) return false;
        if (session.Room != null) SendFailure(session, RoomFailure.NotNow, "This client is already in a room.");
        else if (_rooms.TryGetValue((session.Version, name), out var room)) TryEnterRoom(session, room);
        else SendFailure(session, RoomFailure.NoSuchRoom, $"There is no room \"{name}\".");
        return true;
    }

    private bool HandleJoinRandom(Session session, ref WireReader reader)
    {
        var expected = reader.Properties(most: Wire.MaxSearchKeys);
        if (reader.HasFailed) return false;
        if (session.Room != null) SendFailure(session, RoomFailure.NotNow, "This client is already in a room.");
        else if (FindRoom(session, expected) is { } room) EnterRoom(session, room);
        else SendFailure(session, RoomFailure.NoMatch, "No room matches.");
        return true;
    }

    private ServerRoom? FindRoom(Session session, Dictionary<string, Value> expected)
    {
        var replaced = FindReplaced(session);
        foreach (var room in _rooms.Values)
        {
            Charge(bytes: 0);
            if (session.IsHost && room.Members.Count == 0) continue; // nobody waits for bots in an empty room
            if (room.Version == session.Version && room.IsSearchable && room.HasPlace(replaced) && room.Matches(expected))
                return room;
        }
        return null;
    }

    private bool HandleLeave(Session session)
    {
        // The client may no longer be in a room when its request arrives.
        LeaveRoom(session);
        BeginRecord(RecordKind.Left);
        Send(session);
        return true;
    }

    private void TryEnterRoom(Session session, ServerRoom room)
    {
        // Players of this battle can always rejoin it after losing the connection. Nobody else can join once it has begun. Players who come
        // from the menu don't count as rejoining. Their name there is a plain nick, without their vehicle.
        var isBack = PlayerNames.IsRecord(session.Name) && room.Referee?.IsOnList(session.User!) == true;
        var isClosed = !room.Settings.IsOpen || room.Referee is { HasBegun: true } && !isBack;
        if (isClosed) SendFailure(session, RoomFailure.Closed, $"The room \"{room.Name}\" is closed.");
        else if (!isBack && !room.HasPlace(FindReplaced(session)))
            SendFailure(session, RoomFailure.Full, $"The room \"{room.Name}\" is full.");
        else EnterRoom(session, room);
    }

    private void SendFailure(Session session, RoomFailure failure, string text)
    {
        var record = BeginRecord(RecordKind.Failed);
        record.Byte((byte)failure);
        record.Text(text);
        Send(session);
    }

    /// <summary>The same client's previous connection, if it was lost but hasn't timed out yet.</summary>
    private Session? FindReplaced(Session session)
    {
        var previous = _connections.GetValueOrDefault(session.PreviousConnection);
        return previous?.User == session.User ? previous : null;
    }

    private void EnterRoom(Session session, ServerRoom room)
    {
        // Join before the old connection is closed. Otherwise, a room with no other players would be removed.
        session.Room = room;
        room.Members.Add(session);
        if (FindReplaced(session) is { } replaced) Close(replaced);
        session.Actor = ++room.LastActor;
        session.JoinedRoomAt = _now;
        _hasMenu |= room.Name == Wire.LobbyRoom;
        session.CountNameChange();
        SendRoomState(session, room);

        var joined = BeginRecord(RecordKind.PlayerJoined);
        joined.Int(session.Actor);
        joined.Text(GetVisibleName(room, session));
        SendToRoom(room, except: session);
        foreach (var made in room.Objects.Values)
        {
            WriteObject(made, isReceivers: made.Creator == session.User);
            Send(session);
            if (made.State.IsEmpty) continue;
            WriteState(made);
            Send(session);
        }
        BeginWarPlaceLookup(session, room);
        CallBotsIfComplete(room);
    }

    private void SendRoomState(Session session, ServerRoom room)
    {
        var record = BeginRecord(RecordKind.Joined);
        record.Text(room.Name);
        record.Bool(room.Settings.IsVisible);
        record.Bool(room.Settings.IsOpen);
        record.Int(room.Settings.MaxPlayers);
        record.Keys(room.Settings.LobbyKeys);
        record.Int(session.Actor);
        record.Int(room.Members.Count);
        foreach (var member in room.Members)
        {
            record.Int(member.Actor);
            record.Text(GetVisibleName(room, member));
        }
        record.Properties(room.Properties);
        Send(session);
    }

    /// <param name="isLost">Whether the client lost its connection and may come back.</param>
    private void LeaveRoom(Session session, bool isLost = false)
    {
        if (session.Room is not { } room) return;
        room.Members.Remove(session);
        SendPendingChatCall(room, session);
        session.Room = null;
        session.Side = 0;
        session.OwnershipRequests.Clear();
        if (room.Members.Count == 0)
        {
            room.EmptySince = _now;
            // Keep the room, so that players who lost their connection in a battle can see its result, even if all others have left.
            if (isLost || room.Referee is { HasBegun: true }) _emptyRooms.Enqueue((room, _now));
            else if (!room.IsKept) RemoveRoom(room);
        }
        for (var i = room.Objects.Count - 1; i >= 0; i--)
        {
            var made = room.Objects.GetAt(i).Value;
            if (made.Owner != session.Actor) continue;
            made.Owner = 0;
            if (!room.KeepsObjects) room.Objects.RemoveAt(i);
        }
        var left = BeginRecord(RecordKind.PlayerLeft);
        left.Int(session.Actor);
        SendToRoom(room);
    }

    private void RemoveEmptyRooms()
    {
        while (_emptyRooms.TryPeek(out var first) && (_now >= first.Since + EmptySeconds || _emptyRooms.Count > MaxEmptyRooms))
        {
            _emptyRooms.Dequeue();
            if (first.Room.Members.Count == 0 && first.Room.EmptySince == first.Since) RemoveRoom(first.Room);
        }
    }

    private void RemoveRoom(ServerRoom room)
    {
        // A newer room may have the same name by now.
        if (_rooms.GetValueOrDefault((room.Version, room.Name)) == room) _rooms.Remove((room.Version, room.Name));
    }

    private bool HandleWrite(Session session, ref WireReader reader)
    {
        var changes = reader.Properties();
        var expected = reader.Properties();
        if (reader.HasFailed) return false;
        if (session.Room is not { } room || !room.HasValues(expected)) return true;
        // Checking all names and bots of a starting list takes time.
        if (changes.ContainsKey(RoomKeys.StartingList)) Charge(RequestCost);
        Referee.ClampTimes(changes, _now);
        if (room.Name == Wire.LobbyRoom || room.Referee?.MayWrite(session, changes, _now) == false)
        {
            LogRefusedWrite(session, room, changes);
            return true;
        }
        if (!room.TryWrite(session.User!, changes))
        {
            _log.Write(_now, session.Peer, "can't write more room properties: the limit is reached.");
            return true;
        }
        BeginRecord(RecordKind.Changed).Properties(changes);
        SendToRoom(room);
        var hasWaited = room.Referee is { HasBegun: false };
        if (room.Referee?.OnPropertiesChanged(changes, _now) is { } more) SetProperties(room, more);
        if (hasWaited && room.IsClosed && changes.ContainsKey(RoomKeys.IsClosed)) _platoonRooms.Enqueue((room, _now));
        if (hasWaited && room.Referee is { HasBegun: true }) _startedBattles.Enqueue((room, _now));
        CallBotsIfComplete(room);
        return true;
    }

    private void LogRefusedWrite(Session session, ServerRoom room, Dictionary<string, Value> changes)
    {
        if (changes.Keys.FirstOrDefault(static key => RoomKeys.Find(key, out _) == null) is { } unknown)
        {
            _log.Write(
                _now, session.Peer, $"tried to write a key without a row in {nameof(RoomKeys)}: ", ServerLog.ToPrintable(unknown));
            return;
        }
        // Some rejected writes are normal. Before a battle starts, honest clients repeat their requests. During it, two players may hit the
        // same obstacle or vehicle. With a poor connection, a player may take a flag before learning that their vehicle is destroyed, or
        // report a fire on a bot that another client drives by now.
        var isUsual = changes.Keys.Any(MayConflict)
            || room.Referee is { } referee && (!referee.HasBegun || referee.HasJustLostVehicle(session, _now));
        if (isUsual) return;
        _log.Write(_now, session.Peer, "tried to write protected keys: ", ServerLog.ToPrintable(string.Join(' ', changes.Keys)));
    }

    /// <summary>Whether two honest players may write this property at the same time, in which case the second write is rejected.</summary>
    private static bool MayConflict(string key) => RoomKeys.Find(key, out _)
        is { Name: RoomKeys.StartsAt or RoomKeys.Broken or RoomKeys.BurstMine or RoomKeys.Burns };

    /// <summary>Writes properties that the server itself has determined.</summary>
    private void SetProperties(ServerRoom room, Dictionary<string, Value> changes)
    {
        room.TryWrite(user: "", changes);
        BeginRecord(RecordKind.Changed).Properties(changes);
        SendToRoom(room);
    }

    private void ReleasePlatoonRooms()
    {
        while (_platoonRooms.TryPeek(out var first) && _now >= first.Since + PlatoonArrivalSeconds)
        {
            var room = _platoonRooms.Dequeue().Room;
            if (room is { IsKept: true, Members.Count: 0 }) RemoveRoom(room);
            room.IsKept = false;
            if (room is { IsClosed: true, Referee.HasBegun: false }) SetProperties(room, new() { [RoomKeys.IsClosed] = 0 });
        }
    }

    /// <summary>
    /// Disconnects clients that stay in a battle without being on its starting list. Honest clients leave by themselves. One that stays
    /// could take up a place or become the room's master.
    /// </summary>
    private void KickNonParticipants()
    {
        while (_startedBattles.TryPeek(out var first) && _now >= first.Since + SecondsToLeave)
        {
            _startedBattles.Dequeue();
            var strangers = first.Room.Members.FindAll(member => !first.Room.Referee!.IsOnList(member.User!));
            foreach (var stranger in strangers) Kick(stranger, "stayed in a battle without being on its starting list");
        }
    }
}
