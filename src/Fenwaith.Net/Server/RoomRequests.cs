namespace Fenwaith.Net;

/// <summary>
/// Handles requests to create, join and leave rooms. Each Handle method returns false if no honest client would send such a record.
/// </summary>
internal sealed class RoomRequests(
    Transport transport, ConnectedClients clients, RoomList rooms, OnlineUsers onlineUsers, WarSides warSides,
    Func<string> generateRoomName)
{
    public bool HandleCreate(ClientSession session, RecordKind requestKind, ref WireReader reader)
    {
        var settings = RoomSettings.Read(ref reader);
        var expectedValues = requestKind == RecordKind.JoinRandomOrCreate ? reader.ReadProperties(maxLength: Protocol.MaxSearchKeys) : null;
        if (reader.HasFailed || settings.MaxPlayers < 0 || settings.LobbyKeys.Count > Protocol.MaxLobbyKeys) return false;

        settings = ApplyRules(settings);
        if (session.Room != null) SendAlreadyInRoom(session);
        else if (expectedValues != null && FindMatch(session, expectedValues) is { } matchingRoom) Enter(session, matchingRoom);
        else if (rooms.Find(session.Version, settings.Name) is not { } room) Create(session, settings);
        else if (requestKind != RecordKind.JoinOrCreate)
            SendFailure(session, RoomFailure.NameTaken, $"The room \"{settings.Name}\" already exists.");
        else TryEnter(session, room);
        return true;
    }

    public bool HandleJoin(ClientSession session, ref WireReader reader)
    {
        var name = reader.ReadText(Protocol.MaxNameBytes);
        if (reader.HasFailed) return false;
        if (session.Room != null) SendAlreadyInRoom(session);
        else if (rooms.Find(session.Version, name) is { } room) TryEnter(session, room);
        else SendFailure(session, RoomFailure.NoSuchRoom, $"There is no room \"{name}\".");
        return true;
    }

    public bool HandleJoinRandom(ClientSession session, ref WireReader reader)
    {
        var expectedValues = reader.ReadProperties(maxLength: Protocol.MaxSearchKeys);
        if (reader.HasFailed) return false;
        if (session.Room != null) SendAlreadyInRoom(session);
        else if (FindMatch(session, expectedValues) is { } room) Enter(session, room);
        else SendFailure(session, RoomFailure.NoMatch, "No room matches.");
        return true;
    }

    public bool HandleLeave(ClientSession session)
    {
        // The client may no longer be in a room when its request arrives.
        rooms.Leave(session);
        transport.Send(transport.BeginRecord(RecordKind.Left), session);
        return true;
    }

    /// <summary>Replaces the settings that the creator of a room can't choose.</summary>
    private static RoomSettings ApplyRules(RoomSettings settings)
    {
        // The menu's room always has the same settings, no matter who joins it first.
        if (settings.Name == Protocol.LobbyRoom) return new() { Name = settings.Name, MaxPlayers = Protocol.MaxLobbyPlayers };
        if (settings.Name.StartsWith(Protocol.WarRoomPrefix, StringComparison.Ordinal))
        {
            // Otherwise, the creator could make a closed or tiny room that the other clan can't enter, and win the war without a fight.
            settings.Properties[RoomKeys.IsWarKey] = 1;
            settings.Properties[RoomKeys.StartingList] = "";
            return settings with { IsOpen = true, MaxPlayers = RoomKeys.MaxParticipants };
        }
        return settings.MaxPlayers is 0 or > Protocol.MaxRoomPlayers ? settings with { MaxPlayers = Protocol.MaxRoomPlayers } : settings;
    }

    private void Create(ClientSession session, RoomSettings settings)
    {
        if (settings.Name == "") settings = settings with { Name = generateRoomName() };
        var properties = settings.Properties;
        var room = new ServerRoom(session.Version, settings, isForBattle: properties.ContainsKey(RoomKeys.StartingList))
        {
            IsKeptWhileEmpty = properties.GetValueOrDefault(RoomKeys.IsKeptOpenKey).Int != 0,
        };
        var arePropertiesAllowed = room.Referee == null || Referee.MayCreate(properties);
        if (room.Referee != null)
        {
            properties[RoomKeys.CreatedAt] = transport.Now;
            // Clients rely on these two properties. Without them, they could neither add bots nor enter the battle.
            properties.TryAdd(RoomKeys.Map, 0);
            properties.TryAdd(RoomKeys.HasBotsKey, 0);
        }
        if (!arePropertiesAllowed || !room.TryWrite(session.User!, properties))
        {
            SendFailure(session, RoomFailure.NotNow, "Players can't create a room with these properties.");
            return;
        }
        rooms.Add(room);
        Enter(session, room);
    }

    private ServerRoom? FindMatch(ClientSession session, Dictionary<string, Value> expectedValues) =>
        rooms.FindMatch(session, clients.FindReplaced(session), expectedValues);

    private void TryEnter(ClientSession session, ServerRoom room)
    {
        // Once a battle has begun, only its own players can join, after losing the connection. Their names still contain a vehicle, unlike
        // the names of players who come from the menu.
        var isRejoining = PlayerNames.IsRecord(session.Name) && room.Referee?.IsOnList(session.User!) == true;
        var isClosed = !room.Settings.IsOpen || room.Referee is { HasBegun: true } && !isRejoining;
        if (isClosed) SendFailure(session, RoomFailure.Closed, $"The room \"{room.Name}\" is closed.");
        else if (!isRejoining && !room.HasFreeSlot(clients.FindReplaced(session)))
            SendFailure(session, RoomFailure.Full, $"The room \"{room.Name}\" is full.");
        else Enter(session, room);
    }

    private void SendAlreadyInRoom(ClientSession session) =>
        SendFailure(session, RoomFailure.NotNow, "This client is already in a room.");

    private void SendFailure(ClientSession session, RoomFailure failure, string text)
    {
        var record = transport.BeginRecord(RecordKind.Failed);
        record.WriteByte((byte)failure);
        record.WriteText(text);
        transport.Send(record, session);
    }

    private void Enter(ClientSession session, ServerRoom room)
    {
        // Join before the old connection is closed. Otherwise, a room with no other players would be removed.
        room.AddMember(session, transport.Now);
        if (clients.FindReplaced(session) is { } replacedSession) clients.Close(replacedSession);
        session.CountNameChange();
        if (room.IsMenu) onlineUsers.HostsMenu = true;

        SendRoom(session, room);
        AnnounceMember(session, room);
        SendObjects(session, room);
        warSides.BeginLookup(session, room);
        onlineUsers.CallBotsIfAllPresent(room);
    }

    private void SendRoom(ClientSession session, ServerRoom room)
    {
        var record = transport.BeginRecord(RecordKind.Joined);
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
            record.WriteText(room.GetVisibleName(member));
        }
        record.WriteProperties(room.Properties);
        transport.Send(record, session);
    }

    private void AnnounceMember(ClientSession session, ServerRoom room)
    {
        var record = transport.BeginRecord(RecordKind.PlayerJoined);
        record.WriteInt(session.PlayerId);
        record.WriteText(room.GetVisibleName(session));
        transport.SendToRoom(record, room, excludedClient: session);
    }

    private void SendObjects(ClientSession session, ServerRoom room)
    {
        foreach (var roomObject in room.Objects.Values)
        {
            var record = transport.BeginRecord(RecordKind.Created);
            roomObject.WriteDescription(record, isCreatedByReceiver: roomObject.Creator == session.User);
            transport.Send(record, session);
            if (roomObject.State.IsEmpty) continue;
            record = transport.BeginRecord(RecordKind.State);
            roomObject.WriteState(record);
            transport.Send(record, session);
        }
    }
}
