namespace Fenwaith.Net;

/// <summary>Handles the clients' changes to room properties. In a battle's room, its referee decides about them.</summary>
internal sealed class PropertyRequests(
    Transport transport, RoomList rooms, RoomAnnouncements announcements, OnlineUsers onlineUsers, BattleAttendance battleAttendance,
    ServerLog log)
{
    public void HandleWrite(ClientSession session, ref WireReader reader)
    {
        var changes = reader.ReadProperties();
        var expectedValues = reader.ReadProperties();
        if (reader.HasFailed) return;
        // If another client was faster, ignore the request. Its sender gets the newer values anyway.
        if (session.Room is not { } room || !room.HasValues(expectedValues)) return;
        // Checking all names and bots of a starting list takes time, so its sender is charged more.
        if (changes.ContainsKey(RoomKeys.StartingList)) transport.ChargeRecord(Transport.RequestCost);
        Referee.ClampTimes(changes, transport.Now);

        var acceptedWrite = TryAccept(session, room, changes);
        if (acceptedWrite == null)
        {
            LogRejectedWrite(session, room, changes);
            return;
        }
        if (!room.TryWrite(session.User!, acceptedWrite.Changes))
        {
            log.Write(session.PeerId, "can't write more room properties: the limit is reached.");
            return;
        }
        announcements.AnnounceProperties(room, acceptedWrite.Changes);
        if (room.Referee != null) UpdateBattle(room, room.Referee, acceptedWrite);
    }

    /// <returns>What to write; null if the client may not write one of the properties.</returns>
    private AcceptedWrite? TryAccept(ClientSession session, ServerRoom room, Dictionary<string, Value> changes)
    {
        if (room.IsMenu) return null;
        return room.Referee == null ? new(changes) : room.Referee.Review(session, changes, transport.Now);
    }

    private void UpdateBattle(ServerRoom room, Referee referee, AcceptedWrite write)
    {
        // Check this first, because the battle may begin with this write.
        var areSlotsNewlyReserved = !referee.HasBegun
            && room.BattleSetup.HasReservedSlots
            && write.Changes.ContainsKey(RoomKeys.IsReservedKey);
        if (referee.OnPropertiesChanged(write, transport.Now) is { } furtherChanges)
            announcements.ChangeProperties(room, furtherChanges);
        if (areSlotsNewlyReserved) rooms.AwaitPlatoon(room);
        if (write.NewBattle != null) battleAttendance.OnBattleBegun(room);
        onlineUsers.CallBotsIfAllPresent(room);
    }

    private void LogRejectedWrite(ClientSession session, ServerRoom room, Dictionary<string, Value> changes)
    {
        var unknownKey = changes.Keys.FirstOrDefault(static key => RoomKeyRules.Find(key, out _) == null);
        if (unknownKey != null)
        {
            var reason = $"tried to write a key without a row in {nameof(RoomKeyRules)}: ";
            log.Write(session.PeerId, reason, ServerLog.ToPrintable(unknownKey));
            return;
        }
        if (room.Referee?.IsHonestMistake(session, changes, transport.Now) == true) return;
        log.Write(session.PeerId, "tried to write protected keys: ", ServerLog.ToPrintable(string.Join(' ', changes.Keys)));
    }
}
