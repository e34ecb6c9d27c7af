namespace Fenwaith.Game;

/// <summary>Lets other players join a room until it is full or the time set by the master client is up, and then adds bots.</summary>
internal sealed class RoomFiller(RoomClient client)
{
    private readonly BotRecruiter _botRecruiter = new(client);
    private readonly ResponseWait _writeWait = new();

    /// <param name="secondsToBots">Seconds until bots take the free slots. Null while no time is set.</param>
    public void Update(Room room, double? secondsToBots, double waitedSeconds)
    {
        if (!_writeWait.IsOver) return;
        // First, the master client sets the time at which bots join, and later it adds the bots. Others step in if it is too slow.
        var overdueSeconds = secondsToBots == null ? waitedSeconds : -secondsToBots.Value;
        var isMasterSlow = overdueSeconds > BattleStart.HowLongWaitForSlowMaster;
        if (!client.IsMaster && !isMasterSlow) return;
        // A platoon's room is reserved until another player has joined it.
        var mustOpenRoom = room.CountParticipants() > 1 && room[RoomKeys.IsReservedKey].Int != 0;
        if (mustOpenRoom) OpenRoom(client, room);
        if (secondsToBots == null)
            client.Write(RoomKeys.BotsJoinAt, client.ToSharedTime(Clock.RealTime) + BattleStart.BotDelaySeconds);
        else if (secondsToBots <= 0) _botRecruiter.FillFreeSlots(room);
        else if (!mustOpenRoom) return; // nothing was written
        _writeWait.Begin();
    }

    public static void OpenRoom(RoomClient client, Room room)
    {
        Log.Info($"Open room for new players:  '{room.Name}'");
        client.Write(RoomKeys.IsReservedKey, 0);
    }

    /// <summary>Called when the server has processed the last write, so that the next one doesn't have to wait.</summary>
    public void OnResponse() => _writeWait.End();
}
