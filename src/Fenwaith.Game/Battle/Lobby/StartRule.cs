using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Says when the battle of a room begins: at once when all places are taken, and after a while with free ones.</summary>
internal sealed class StartRule
{
    /// <summary>Seconds after which any player does what the room's master should have done.</summary>
    public const double HowLongWaitForSlowMaster = 3;

    /// <summary>When a battle begins with free places, in seconds, and for how many at least.</summary>
    public const double StartGameWithMinPlayersInTime = 55;
    private const int MinPlayersForGame = 2;

    /// <summary>
    /// A platoon comes with the names that it has in the menu. So long the others wait until its players have told what they drive.
    /// </summary>
    private const double MostSecondsToTell = 5;

    private double _fullSince = double.PositiveInfinity, _unknownSince = double.PositiveInfinity;

    /// <param name="waited">Seconds in the room.</param>
    public bool Holds(Room room, double waited)
    {
        if (IsAnyUnknown(room)) return false;
        var players = GameNetwork.RoomPlayerCount;
        var isFull = players >= Math.Min(room.MaxPlayers, GameNetwork.MaxGamePlayers);
        _fullSince = isFull ? Math.Min(_fullSince, Clock.Now) : double.PositiveInfinity;
        if (_fullSince <= Clock.Now && GameNetwork.IsMaster) return true;
        if (Clock.Now - _fullSince > HowLongWaitForSlowMaster) return true;
        return players >= MinPlayersForGame && waited > StartGameWithMinPlayersInTime;
    }

    /// <summary>Somebody has just come from the menu, and will tell at once what he drives and, in a war, for whom.</summary>
    public bool IsAnyUnknown(Room room)
    {
        var isAnyFromMenu = room.Players.Any(static player => GameNetwork.IsFromMenu(player.Name));
        _unknownSince = isAnyFromMenu ? Math.Min(_unknownSince, Clock.Now) : double.PositiveInfinity;
        return Clock.Now - _unknownSince is >= 0 and < MostSecondsToTell;
    }
}
