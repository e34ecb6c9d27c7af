using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Lets other players join a room until it is full or the time set by the master client is up, and then adds bots.</summary>
internal sealed class RoomFiller(RoomClient client)
{
    /// <summary>Seconds to wait for the server's response before writing to the room again.</summary>
    private const double ResponseTimeoutSeconds = 1;

    private readonly BotRecruiter _botRecruiter = new(client);
    private double _nextWriteTime;

    /// <param name="secondsToBots">Seconds until bots take the free slots. NaN while no time is set.</param>
    /// <param name="waitedSeconds">Seconds that this client has been in the room.</param>
    public void Update(Room room, double secondsToBots, double waitedSeconds)
    {
        var isTimeSet = !double.IsNaN(secondsToBots);
        var overdueSeconds = isTimeSet ? -secondsToBots : waitedSeconds;
        var isMasterSlow = overdueSeconds > BattleStart.HowLongWaitForSlowMaster;
        if (Clock.Now < _nextWriteTime || !(client.IsMaster || isMasterSlow)) return;
        // A platoon's room is closed until another player has joined it.
        var isClosed = room.CountParticipants() > 1 && room[RoomKeys.IsReservedKey].Int != 0;
        if (isClosed) GameNetwork.OpenRoomForNewPlayers(room);
        var botJoinTime = client.ToSharedTime(Clock.RealTime) + BattleStart.BotDelaySeconds;
        if (!isTimeSet) client.Write(RoomKeys.BotsJoinAt, botJoinTime);
        else if (secondsToBots <= 0) _botRecruiter.FillFreeSlots(room);
        else if (!isClosed) return;
        _nextWriteTime = Clock.Now + ResponseTimeoutSeconds;
    }

    /// <summary>Called when the server has processed the last write, so that the next one doesn't have to wait.</summary>
    public void OnResponse() => _nextWriteTime = 0;
}
