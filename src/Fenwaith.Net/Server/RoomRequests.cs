namespace Fenwaith.Net;

/// <summary>Lets clients create, join and leave rooms, and change their names there.</summary>
internal sealed class RoomRequests(
    Transport transport, ConnectedClients clients, RoomList rooms, RoomFactory roomFactory, RoomEntry roomEntry,
    RoomAnnouncements announcements, OnlineUsers onlineUsers, ServerLog log)
{
    /// <summary>Creates a room, or joins an existing one if the request allows that.</summary>
    public void HandleCreate(ClientSession session, RecordKind requestKind, ref WireReader reader)
    {
        var settings = RoomSettings.Read(ref reader);
        var mayJoinMatch = requestKind == RecordKind.JoinRandomOrCreate;
        var expectedValues = mayJoinMatch ? reader.ReadProperties(maxCount: Protocol.MaxSearchKeys) : [];
        if (settings.MaxPlayers < 0 || settings.LobbyKeys.Count > Protocol.MaxLobbyKeys) reader.MarkAsFailed();
        if (reader.HasFailed) return;

        if (session.Room != null)
        {
            SendAlreadyInRoom(session);
            return;
        }
        if (mayJoinMatch && FindMatch(session, expectedValues) is { } match)
        {
            roomEntry.Enter(session, match);
            return;
        }
        var namesake = rooms.Find(session.Version, settings.Name);
        if (namesake == null) Create(session, settings);
        else if (requestKind == RecordKind.JoinOrCreate) EnterIfAllowed(session, namesake);
        else SendFailure(session, RoomFailure.NameTaken, $"The room \"{settings.Name}\" already exists.");
    }

    public void HandleJoin(ClientSession session, ref WireReader reader)
    {
        var name = reader.ReadText(Protocol.MaxNameBytes);
        if (reader.HasFailed) return;
        if (session.Room != null) SendAlreadyInRoom(session);
        else if (rooms.Find(session.Version, name) is { } room) EnterIfAllowed(session, room);
        else SendFailure(session, RoomFailure.NoSuchRoom, $"There is no room \"{name}\".");
    }

    public void HandleJoinRandom(ClientSession session, ref WireReader reader)
    {
        var expectedValues = reader.ReadProperties(maxCount: Protocol.MaxSearchKeys);
        if (reader.HasFailed) return;
        if (session.Room != null) SendAlreadyInRoom(session);
        else if (FindMatch(session, expectedValues) is { } room) roomEntry.Enter(session, room);
        else SendFailure(session, RoomFailure.NoMatch, "No room matches.");
    }

    public void HandleLeave(ClientSession session)
    {
        // The client may no longer be in a room when its request arrives.
        rooms.RemoveFromRoom(session);
        transport.Send(transport.BeginRecord(RecordKind.Left), session);
    }

    public void HandleSetName(ClientSession session, ref WireReader reader)
    {
        var name = reader.ReadText(Protocol.MaxNameBytes);
        if (reader.HasFailed) return;
        if (!session.MayUseName(name))
        {
            log.Write(session.PeerId, "can't change its name: the new one doesn't match its account or its side.");
            return;
        }
        session.Name = name;
        if (session.Room is not { IsMenu: false } room) return;
        session.CountNameChange();
        announcements.AnnounceName(session, room);
        onlineUsers.CallBotsIfAllPresent(room);
    }

    private void Create(ClientSession session, RoomSettings settings)
    {
        if (roomFactory.TryCreate(session, settings) is not { } room)
        {
            SendFailure(session, RoomFailure.NotNow, "Players can't create a room with these properties.");
            return;
        }
        rooms.Add(room);
        roomEntry.Enter(session, room);
    }

    private ServerRoom? FindMatch(ClientSession session, Dictionary<string, Value> expectedValues) =>
        rooms.FindMatch(session, clients.FindPreviousSession(session), expectedValues);

    private void EnterIfAllowed(ClientSession session, ServerRoom room)
    {
        if (roomEntry.FindObstacle(session, room) is { } obstacle) SendFailure(session, obstacle.Failure, obstacle.Text);
        else roomEntry.Enter(session, room);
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
}
