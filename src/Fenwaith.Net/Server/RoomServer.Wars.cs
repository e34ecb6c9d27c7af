using System.Threading.Tasks;

namespace Fenwaith.Net;

/// <summary>Clan wars: only players chosen by their clan may fight, and only on its side.</summary>
public sealed partial class RoomServer
{
    private readonly List<(Session Session, ServerRoom Room, Task<WarPlace?> Answer)> _warPlaceLookups = [];

    private void BeginWarPlaceLookup(Session session, ServerRoom room)
    {
        // A player who rejoins a running battle is already on its starting list.
        if (room.Referee is { IsWar: true, HasBegun: false }) _warPlaceLookups.Add((session, room, Ask()));

        async Task<WarPlace?> Ask() => await _settings.Accounts.GetWarPlace(session.User!, room.Name);
    }

    /// <summary>Assigns players to their sides in a clan war. If a player's side can't be looked up, the player may stay.</summary>
    private void FinishWarPlaceLookups()
    {
        for (var i = _warPlaceLookups.Count - 1; i >= 0; i--)
        {
            var (session, room, answer) = _warPlaceLookups[i];
            if (!answer.IsCompleted) continue;
            _warPlaceLookups.RemoveAt(i);
            if (answer.IsFaulted) _log.Write(_now, session.Peer, AccountLoadError, answer.Exception.GetBaseException().Message);
            else if (answer.IsCompletedSuccessfully && answer.Result is { } place && session.Room == room)
                ApplyWarPlace(session, room, place);
        }
    }

    private void ApplyWarPlace(Session session, ServerRoom room, WarPlace place)
    {
        session.Side = place.Side;
        if (place.Side == 0 || !IsNameAllowed(session, session.Name)) Kick(session, "has no place in this war");
        // Count the waiting time from the start of the war. Otherwise, players who arrive early could begin it as soon as one enemy joins.
        else if (place.SecondsToWar > 0) SetProperties(room, new() { [RoomKeys.MadeAt] = _now + place.SecondsToWar });
    }
}
