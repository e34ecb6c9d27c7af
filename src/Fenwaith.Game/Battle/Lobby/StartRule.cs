using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Decides when a client starts the battle for everyone in its room. The waiting times are in <see cref="BattleStart"/>.</summary>
internal sealed class StartRule
{
    private double _fullSince = double.PositiveInfinity, _unknownSince = double.PositiveInfinity;

    /// <summary>Whether the battle can start now.</summary>
    /// <param name="waited">Seconds that this client has been in the room.</param>
    public bool CanStart(Room room, double waited)
    {
        var isAnyUnknown = room.Players.Any(static player => GameNetwork.IsFromMenu(player.Name));
        if (SecondsSince(ref _unknownSince, isAnyUnknown) is >= 0 and < BattleStart.VehicleWaitSeconds) return false;
        var players = GameNetwork.RoomPlayerCount;
        var fullFor = SecondsSince(ref _fullSince, BattleStart.IsFull(players, room.MaxPlayers));
        if (fullFor >= (GameNetwork.IsMaster ? 0 : BattleStart.HowLongWaitForSlowMaster)) return true;
        if (TeamPlay.IsBrigadeWar) return SecondsToWar(room, waited) < 0;
        return players >= BattleStart.MinPlayersForGame && waited > BattleStart.StartGameWithMinPlayersInTime;
    }

    /// <summary>
    /// Seconds until a clan war starts, counted from the creation of its room. A client that joins later still waits briefly for others to
    /// reconnect.
    /// </summary>
    /// <param name="waited">Seconds that this client has been in the room.</param>
    public static double SecondsToWar(Room room, double waited)
    {
        var startTime = room[GameNetwork.RoomParam_CreatedTime].Double + BattleStart.StartGameWithMinPlayersInTime;
        var left = startTime - GameNetwork.GetTime();
        return left > 0 ? left : BattleStart.ReconnectWaitSeconds - waited;
    }

    /// <returns>Seconds for which the condition has been true. Negative if it is false.</returns>
    private static double SecondsSince(ref double since, bool isSo)
    {
        since = isSo ? Math.Min(since, Clock.Now) : double.PositiveInfinity;
        return Clock.Now - since;
    }
}
