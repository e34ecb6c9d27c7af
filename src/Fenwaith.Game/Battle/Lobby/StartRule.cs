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

    private double _fullSince = double.PositiveInfinity;

    /// <param name="waited">Seconds in the room.</param>
    public bool Holds(Room room, double waited)
    {
        var players = GameNetwork.RoomPlayerCount;
        _fullSince = players < Math.Min(room.MaxPlayers, GameNetwork.MaxGamePlayers) ? double.PositiveInfinity : Math.Min(_fullSince, Clock.Now);
        return _fullSince <= Clock.Now && GameNetwork.IsMaster || Clock.Now - _fullSince > HowLongWaitForSlowMaster || players >= MinPlayersForGame && waited > StartGameWithMinPlayersInTime;
    }
}
