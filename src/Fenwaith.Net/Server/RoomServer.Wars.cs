using System.Threading.Tasks;

namespace Fenwaith.Net;

/// <summary>Clan wars: only players whom their clan has chosen may fight, and only on its side.</summary>
public sealed partial class RoomServer
{
    private readonly List<(Session Session, ServerRoom Room, Task<WarPlace?> Answer)> _fighters = [];

    private void AskForPlace(Session session, ServerRoom room)
    {
        // A player who comes back to a running battle is already on its list.
        if (room.Referee is { IsWar: true, HasBegun: false }) _fighters.Add((session, room, Ask()));

        async Task<WarPlace?> Ask() => await _settings.Accounts.PlaceInWar(session.User!, room.Name);
    }

    /// <summary>Assigns players to their sides. If the accounts can't tell a player's place, the player may stay.</summary>
    private void TakePlaces()
    {
        for (var i = _fighters.Count - 1; i >= 0; i--)
        {
            var (session, room, answer) = _fighters[i];
            if (!answer.IsCompleted) continue;
            _fighters.RemoveAt(i);
            if (answer.IsFaulted) _log.Tell(_now, session.Peer, Unknown, answer.Exception.GetBaseException().Message);
            else if (answer.IsCompletedSuccessfully && answer.Result is { } place && session.Room == room) Place(session, room, place);
        }
    }

    private void Place(Session session, ServerRoom room, WarPlace place)
    {
        session.Side = place.Side;
        if (place.Side == 0 || !MayBeCalled(session, session.Name)) TurnOut(session, "has no place in this war");
        // Otherwise players who come long before the war could begin it as soon as the first player of the other clan joins.
        else if (place.SecondsToWar > 0) Change(room, new() { [RoomKeys.MadeAt] = _now + place.SecondsToWar });
    }
}
