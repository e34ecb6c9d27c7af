namespace Fenwaith.Net;

/// <summary>Handles the clients' changes to room properties, and enforces what follows when such a change begins a battle.</summary>
internal sealed class PropertyRequests(
    Transport transport, ConnectedClients clients, RoomList rooms, OnlineUsers onlineUsers, ServerLog log)
{
    /// <summary>Seconds within which honest clients leave a battle if they aren't on its starting list.</summary>
    private const int LeaveTimeoutSeconds = 15;

    /// <summary>Battles that have just begun, with their starting times.</summary>
    private readonly Queue<(ServerRoom Room, double StartedAt)> _startedBattles = [];

    /// <summary>Handles a write. Returns false if no honest client would send it.</summary>
    public bool HandleWrite(ClientSession session, ref WireReader reader)
    {
        var changes = reader.ReadProperties();
        var expectedValues = reader.ReadProperties();
        if (reader.HasFailed) return false;
        if (session.Room is not { } room || !room.HasValues(expectedValues)) return true;
        // Checking all names and bots of a starting list takes time.
        if (changes.ContainsKey(RoomKeys.StartingList)) transport.ChargeRecord(Transport.RequestCost);
        Referee.ClampTimes(changes, transport.Now);
        if (Review(session, room, changes) is not { } write) LogRejectedWrite(session, room, changes);
        else if (!room.TryWrite(session.User!, write.Changes))
            log.Write(transport.Now, session.PeerId, "can't write more room properties: the limit is reached.");
        else
        {
            rooms.AnnounceChanges(room, write.Changes);
            if (room.Referee != null) UpdateBattle(room, room.Referee, write);
        }
        return true;
    }

    /// <returns>What to write; null if the client may not write one of the properties.</returns>
    private AcceptedWrite? Review(ClientSession session, ServerRoom room, Dictionary<string, Value> changes)
    {
        if (room.IsMenu) return null;
        return room.Referee != null ? room.Referee.Review(session, changes, transport.Now) : new(changes, NewBattle: null);
    }

    /// <summary>
    /// Disconnects clients that stay in a battle without being on its starting list. Honest clients leave by themselves. One that stays
    /// could take up a slot or become the room's master.
    /// </summary>
    public void KickNonParticipants()
    {
        while (_startedBattles.TryPeek(out var oldest) && transport.Now >= oldest.StartedAt + LeaveTimeoutSeconds)
        {
            _startedBattles.Dequeue();
            var nonParticipants = oldest.Room.Members.FindAll(member => !oldest.Room.Referee!.IsOnList(member.User!));
            foreach (var session in nonParticipants) clients.Kick(session, "stayed in a battle without being on its starting list");
        }
    }

    private void UpdateBattle(ServerRoom room, Referee referee, AcceptedWrite write)
    {
        var wasWaiting = !referee.HasBegun;
        if (referee.OnPropertiesChanged(write, transport.Now) is { } furtherChanges) rooms.SetProperties(room, furtherChanges);
        if (wasWaiting && room.HasReservedSlots && write.Changes.ContainsKey(RoomKeys.IsReservedKey)) rooms.AwaitPlatoon(room);
        if (write.NewBattle != null) _startedBattles.Enqueue((room, transport.Now));
        onlineUsers.CallBotsIfAllPresent(room);
    }

    private void LogRejectedWrite(ClientSession session, ServerRoom room, Dictionary<string, Value> changes)
    {
        var unknownKey = changes.Keys.FirstOrDefault(static key => RoomKeys.FindRule(key, out _) == null);
        if (unknownKey != null)
        {
            var reason = $"tried to write a key without a row in {nameof(RoomKeys)}: ";
            log.Write(transport.Now, session.PeerId, reason, ServerLog.ToPrintable(unknownKey));
            return;
        }
        if (room.Referee?.IsHonestMistake(session, changes, transport.Now) == true) return;
        log.Write(transport.Now, session.PeerId, "tried to write protected keys: ", ServerLog.ToPrintable(string.Join(' ', changes.Keys)));
    }
}
