using System.Threading.Tasks;

namespace Fenwaith.Net;

/// <summary>Clan wars: only players chosen by their clan may fight, and only on its side.</summary>
public sealed partial class RoomServer
{
    private readonly List<(ClientSession Session, ServerRoom Room, Task<WarAssignment?> Result)> _warAssignmentLookups = [];

    private void BeginWarAssignmentLookup(ClientSession session, ServerRoom room)
    {
        // A player who rejoins a running battle is already on its starting list.
        if (room.Referee is { IsWar: true, HasBegun: false }) _warAssignmentLookups.Add((session, room, GetWarAssignment()));

        async Task<WarAssignment?> GetWarAssignment() => await _settings.Accounts.GetWarAssignment(session.User!, room.Name);
    }

    /// <summary>Assigns players to their sides in a clan war. If a player's side can't be looked up, the player may stay.</summary>
    private void FinishWarAssignmentLookups()
    {
        for (var i = _warAssignmentLookups.Count - 1; i >= 0; i--)
        {
            var (session, room, result) = _warAssignmentLookups[i];
            if (!result.IsCompleted) continue;
            _warAssignmentLookups.RemoveAt(i);
            if (result.IsFaulted) _log.Write(_now, session.PeerId, AccountLoadError, result.Exception.GetBaseException().Message);
            else if (result.IsCompletedSuccessfully && result.Result is { } assignment && session.Room == room)
                ApplyWarAssignment(session, room, assignment);
        }
    }

    private void ApplyWarAssignment(ClientSession session, ServerRoom room, WarAssignment assignment)
    {
        session.WarSide = assignment.WarSide;
        if (assignment.WarSide == 0 || !IsNameAllowed(session, session.Name)) Kick(session, "has no place in this war");
        // Players may arrive before the war starts. Their waiting time only counts from its start, so that they can't begin the battle as
        // soon as one enemy joins.
        else if (assignment.SecondsToWar > 0) SetProperties(room, new() { [RoomKeys.CreatedAt] = _now + assignment.SecondsToWar });
    }
}
