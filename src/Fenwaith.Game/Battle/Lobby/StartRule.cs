using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Watches a room from one of its games, and says when its battle begins, by <see cref="BattleStart"/>.</summary>
internal sealed class StartRule
{
    private double _fullSince = double.PositiveInfinity, _unknownSince = double.PositiveInfinity;

    /// <param name="waited">Seconds in the room.</param>
    public bool Holds(Room room, double waited)
    {
        var isAnyUnknown = room.Players.Any(static player => GameNetwork.IsFromMenu(player.Name));
        if (SecondsSince(ref _unknownSince, isAnyUnknown) is >= 0 and < BattleStart.WaitsForUnknown) return false;
        var players = GameNetwork.RoomPlayerCount;
        var fullFor = SecondsSince(ref _fullSince, BattleStart.IsFull(players, room.MaxPlayers));
        if (fullFor >= (GameNetwork.IsMaster ? 0 : BattleStart.HowLongWaitForSlowMaster)) return true;
        if (TeamPlay.IsBrigadeWar) return SecondsToWar(room, waited) < 0;
        return players >= BattleStart.MinPlayersForGame && waited > BattleStart.StartGameWithMinPlayersInTime;
    }

    /// <summary>
    /// Counted from when the first one came, also when he has left. Once it is overdue, each reads how long he still waits for others.
    /// </summary>
    /// <param name="waited">Seconds in the room.</param>
    public static double SecondsToWar(Room room, double waited)
    {
        var left = room[GameNetwork.RoomParam_CreatedTime].Double + BattleStart.StartGameWithMinPlayersInTime - GameNetwork.GetTime();
        return left > 0 ? left : BattleStart.WaitsForLost - waited;
    }

    /// <returns>Seconds for which it has been so, less than none when it is not.</returns>
    private static double SecondsSince(ref double since, bool isSo)
    {
        since = isSo ? Math.Min(since, Clock.Now) : double.PositiveInfinity;
        return Clock.Now - since;
    }
}
