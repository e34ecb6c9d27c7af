namespace Fenwaith.Net;

/// <summary>Lets clients into rooms, and tells them and the other members what they need to know.</summary>
internal sealed class RoomEntry(
    Transport transport, ConnectedClients clients, RoomAnnouncements announcements, OnlineUsers onlineUsers, WarSides warSides)
{
    /// <summary>Returns why a client can't enter the room that it has asked for by name; null if it can.</summary>
    public (RoomFailure Failure, string Text)? FindObstacle(ClientSession session, ServerRoom room)
    {
        // Once a battle has begun, only its own players can join, after losing the connection. Their names still contain
        // a vehicle, unlike the names of players who come from the menu.
        var isRejoining = PlayerNames.IncludesVehicle(session.Name) && room.Referee?.Battle?.IsOnList(session.User!) == true;
        var hasBattleBegun = room.Referee is { HasBegun: true };
        if (!room.Settings.IsOpen || (hasBattleBegun && !isRejoining))
            return (RoomFailure.Closed, $"The room \"{room.Name}\" is closed.");
        if (!isRejoining && !room.HasFreeSlot(clients.FindPreviousSession(session)))
            return (RoomFailure.Full, $"The room \"{room.Name}\" is full.");
        return null;
    }

    public void Enter(ClientSession session, ServerRoom room)
    {
        // Join before the old connection is closed. Otherwise, a room with no other players would be removed.
        room.AddMember(session, transport.Now);
        if (clients.FindPreviousSession(session) is { } previousSession) clients.Close(previousSession);
        session.CountNameChange(); // because everybody in the room gets the name
        if (room.IsMenu) onlineUsers.HostsMenu = true; // then this server knows who is online

        announcements.DescribeRoom(session, room);
        announcements.AnnounceMember(session, room);
        announcements.DescribeObjects(session, room);
        warSides.BeginLookup(session, room);
        onlineUsers.CallBotsIfAllPresent(room);
    }
}
