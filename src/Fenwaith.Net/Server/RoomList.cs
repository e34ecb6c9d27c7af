namespace Fenwaith.Net;

/// <summary>All rooms. Decides how long an empty room stays open, and how long one waits for a platoon.</summary>
/// <remarks>Empty rooms stay for a while if a player has lost the connection or is fetching a teammate.</remarks>
internal sealed class RoomList(Transport transport, RoomAnnouncements announcements, MenuCalls menuCalls)
{
    // Seconds for which an empty room is kept for players who lost their connection.
    private const int EmptyRoomSeconds = 60;
    private const int MaxEmptyRooms = 1000;

    /// <summary>Seconds within which a platoon usually arrives. After that, others get its slots.</summary>
    private const int PlatoonArrivalSeconds = 3;

    /// <summary>All rooms by version and name, oldest first, so that random joins fill up the oldest ones.</summary>
    private readonly OrderedDictionary<(string Version, string Name), ServerRoom> _rooms = [];

    /// <summary>Empty rooms that are kept for players who may come back.</summary>
    private readonly Queue<(ServerRoom Room, double EmptySince)> _emptyRooms = [];

    /// <summary>Rooms that are waiting for a platoon, with reserved slots or even without any member.</summary>
    private readonly Queue<(ServerRoom Room, double WaitingSince)> _platoonRooms = [];

    public int Count => _rooms.Count;

    public IEnumerable<string> FightingUsers => _rooms.Values
        .Where(static room => !room.IsMenu)
        .SelectMany(static room => room.Members)
        .Select(static member => member.User ?? "");

    public ServerRoom? Find(string version, string name) => _rooms.GetValueOrDefault((version, name));

    /// <summary>Finds the oldest room that a random join may enter.</summary>
    /// <param name="previousSession">The client's lost connection, whose slot counts as free.</param>
    public ServerRoom? FindMatch(
        ClientSession session, ClientSession? previousSession, Dictionary<string, Value> expectedValues)
    {
        foreach (var room in _rooms.Values)
        {
            transport.ChargeRecord(bytes: 0); // a long search costs its sender as much as many short requests
            if (session.IsBotHost && room.Members.Count == 0) continue; // nobody waits for bots in an empty room
            if (room.Version != session.Version || !room.IsSearchable) continue;
            if (room.HasFreeSlot(previousSession) && room.Matches(expectedValues)) return room;
        }
        return null;
    }

    public void Add(ServerRoom room)
    {
        _rooms.Add((room.Version, room.Name), room);
        if (room.IsKeptForTeammate) AwaitPlatoon(room);
    }

    public void AwaitPlatoon(ServerRoom room) => _platoonRooms.Enqueue((room, transport.Now));

    /// <summary>Removes a client from its room, if it is in one.</summary>
    /// <param name="isLost">Whether the client lost its connection and may come back.</param>
    public void RemoveFromRoom(ClientSession session, bool isLost = false)
    {
        if (session.Room is not { } room) return;
        room.RemoveMember(session, transport.Now);
        menuCalls.SendPendingAnnouncement(room, session);
        announcements.AnnounceDeparture(session, room);
        if (room.Members.Count == 0) KeepOrRemove(room, mayMemberReturn: isLost);
    }

    public void RemoveEmptyRooms()
    {
        while (_emptyRooms.TryPeek(out var oldest))
        {
            if (!HasElapsed(EmptyRoomSeconds, oldest.EmptySince) && _emptyRooms.Count <= MaxEmptyRooms) return;
            _emptyRooms.Dequeue();
            // If the room was used and left again in the meantime, it is in the queue a second time.
            var isStillEmpty = oldest.Room.Members.Count == 0;
            var hasStayedEmpty = isStillEmpty && oldest.Room.EmptySince == oldest.EmptySince;
            if (hasStayedEmpty) Remove(oldest.Room);
        }
    }

    /// <summary>Opens rooms to everybody if the platoon hasn't arrived, or removes them if they are empty.</summary>
    public void ReleasePlatoonRooms()
    {
        while (_platoonRooms.TryPeek(out var oldest) && HasElapsed(PlatoonArrivalSeconds, oldest.WaitingSince))
        {
            var room = _platoonRooms.Dequeue().Room;
            var isUnused = room is { IsKeptForTeammate: true, Members.Count: 0 };
            room.IsKeptForTeammate = false;
            if (isUnused) Remove(room);
            if (room is { BattleSetup.HasReservedSlots: true, Referee.HasBegun: false })
                announcements.ChangeProperties(room, new() { [RoomKeys.IsReservedKey] = 0 });
        }
    }

    private bool HasElapsed(double seconds, double startTime) => transport.Now >= startTime + seconds;

    private void KeepOrRemove(ServerRoom emptyRoom, bool mayMemberReturn)
    {
        // Keep the room, so that players who lost their connection in a battle can see its result, even if all others
        // have left.
        if (mayMemberReturn || emptyRoom.Referee is { HasBegun: true })
            _emptyRooms.Enqueue((emptyRoom, emptyRoom.EmptySince));
        else if (!emptyRoom.IsKeptForTeammate) Remove(emptyRoom);
    }

    private void Remove(ServerRoom room)
    {
        // A newer room may have the same name by now.
        if (Find(room.Version, room.Name) == room) _rooms.Remove((room.Version, room.Name));
    }
}
