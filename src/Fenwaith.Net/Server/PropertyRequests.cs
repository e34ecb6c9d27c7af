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
        BattleRecord? newBattle = null;
        if (room.IsMenu || room.Referee?.TryPrepareWrite(session, changes, transport.Now, out newBattle) == false)
        {
            LogRefusedWrite(session, room, changes);
            return true;
        }
        if (!room.TryWrite(session.User!, changes))
        {
            log.Write(transport.Now, session.PeerId, "can't write more room properties: the limit is reached.");
            return true;
        }
        rooms.AnnounceChanges(room, changes);
        if (room.Referee != null) UpdateBattle(room, room.Referee, changes, newBattle);
        return true;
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

    private void UpdateBattle(ServerRoom room, Referee referee, Dictionary<string, Value> changes, BattleRecord? newBattle)
    {
        var wasWaiting = !referee.HasBegun;
        if (referee.OnPropertiesChanged(changes, newBattle, transport.Now) is { } furtherChanges) rooms.SetProperties(room, furtherChanges);
        if (wasWaiting && room.HasReservedSlots && changes.ContainsKey(RoomKeys.IsReservedKey)) rooms.AwaitPlatoon(room);
        if (newBattle != null) _startedBattles.Enqueue((room, transport.Now));
        onlineUsers.CallBotsIfAllPresent(room);
    }

    private void LogRefusedWrite(ClientSession session, ServerRoom room, Dictionary<string, Value> changes)
    {
        if (changes.Keys.FirstOrDefault(static key => RoomKeys.FindRule(key, out _) == null) is { } unknownKey)
        {
            log.Write(
                transport.Now, session.PeerId, $"tried to write a key without a row in {nameof(RoomKeys)}: ",
                ServerLog.ToPrintable(unknownKey));
            return;
        }
        // Don't log writes that honest clients make too. Before a battle, they repeat their requests. During it, they may not know yet that
        // another player has changed the same property, or that they have lost their vehicle.
        var isExpected = changes.Keys.Any(MayConflict)
            || room.Referee is { } referee && (!referee.HasBegun || referee.HasJustLostVehicle(session, transport.Now));
        if (isExpected) return;
        log.Write(transport.Now, session.PeerId, "tried to write protected keys: ", ServerLog.ToPrintable(string.Join(' ', changes.Keys)));
    }

    /// <summary>Whether two honest players may write this property at the same time, in which case the second write is rejected.</summary>
    private static bool MayConflict(string key) => RoomKeys.FindRule(key, out _)
        is { Name: RoomKeys.StartsAt or RoomKeys.BrokenObject or RoomKeys.ExplodedMine or RoomKeys.IsBurningKey };
}
