using System.Threading.Tasks;

namespace Fenwaith.Net;

/// <summary>Who fights in a war of clans: only whom his clan has chosen, and on its side.</summary>
public sealed partial class RoomServer
{
    private readonly List<(Session Session, ServerRoom Room, Task<WarPlace?> Answer)> _fighters = [];

    private void AskForPlace(Session session, ServerRoom room)
    {
        // Whoever comes back to his battle is on its list.
        if (room.Referee is { IsWar: true, HasBegun: false }) _fighters.Add((session, room, Ask()));

        async Task<WarPlace?> Ask() => await _settings.Accounts.PlaceInWar(session.User!, room.Name);
    }

    /// <summary>Where nobody knows, nobody is kept out.</summary>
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
        // Or whoever is there long before could begin the battle as soon as the first one of the other clan comes.
        else if (place.SecondsToWar > 0) Change(room, new() { [RoomKeys.MadeAt] = _now + place.SecondsToWar });
    }
}
