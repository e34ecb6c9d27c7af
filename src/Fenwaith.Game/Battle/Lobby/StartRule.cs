using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Decides when a client starts the battle for everyone in its room. The waiting times are in <see cref="BattleStart"/>.</summary>
internal sealed class StartRule(RoomClient client)
{
    /// <summary>Seconds to wait for the server's response before trying to start the battle again.</summary>
    private const double ResponseTimeoutSeconds = 1;

    private readonly ConditionTimer _roomFullTimer = new(), _unknownVehicleTimer = new();
    private double _nextStartTime;

    /// <summary>Whether the battle can start now.</summary>
    /// <param name="waitedSeconds">Seconds that this client has been in the room.</param>
    public bool CanStart(Room room, double waitedSeconds)
    {
        var isAnyVehicleUnknown = room.Players.Any(static player => !PlayerNames.IsRecord(player.Name));
        if (_unknownVehicleTimer.Update(isAnyVehicleUnknown) is >= 0 and < BattleStart.VehicleWaitSeconds) return false;
        var playerCount = room.CountParticipants();
        var secondsSinceFull = _roomFullTimer.Update(BattleStart.IsFull(playerCount, room.MaxPlayers));
        if (secondsSinceFull >= (client.IsMaster ? 0 : BattleStart.HowLongWaitForSlowMaster)) return true;
        if (TeamPlay.IsBrigadeWar) return GetSecondsToClanWar(room, waitedSeconds) < 0;
        return playerCount >= BattleStart.MinPlayersForGame && waitedSeconds > BattleStart.StartGameWithMinPlayersInTime;
    }

    /// <summary>Starts the battle, unless the server hasn't responded to the last attempt yet.</summary>
    public bool TryStart(Room room)
    {
        if (Clock.Now < _nextStartTime) return false;
        new BattleStarter(client).Start(room);
        _nextStartTime = Clock.Now + ResponseTimeoutSeconds;
        return true;
    }

    /// <summary>
    /// Seconds until a clan war starts. The countdown begins when the room is created. A client that joins after the countdown still waits
    /// briefly, so that others can reconnect.
    /// </summary>
    /// <param name="waitedSeconds">Seconds that this client has been in the room.</param>
    public double GetSecondsToClanWar(Room room, double waitedSeconds)
    {
        var startTime = room[RoomKeys.CreatedAt].Double + BattleStart.StartGameWithMinPlayersInTime;
        var secondsLeft = startTime - client.ToSharedTime(Clock.RealTime);
        return secondsLeft > 0 ? secondsLeft : BattleStart.ReconnectWaitSeconds - waitedSeconds;
    }

    private sealed class ConditionTimer
    {
        private double _startTime = double.PositiveInfinity;

        /// <returns>How long the condition has been true, in seconds. Negative if it is false.</returns>
        public double Update(bool condition)
        {
            _startTime = condition ? Math.Min(_startTime, Clock.Now) : double.PositiveInfinity;
            return Clock.Now - _startTime;
        }
    }
}
