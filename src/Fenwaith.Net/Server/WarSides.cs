namespace Fenwaith.Net;

/// <summary>Assigns players to their sides in clan wars.</summary>
/// <remarks>Only players chosen by their clan may fight, and only on its side.</remarks>
internal sealed class WarSides(
    Transport transport, ConnectedClients clients, RoomAnnouncements announcements, IAccounts accounts, ServerLog log)
{
    private readonly List<(ClientSession Session, ServerRoom Room, Task<WarAssignment?> Result)> _lookups = [];

    public void BeginLookup(ClientSession session, ServerRoom room)
    {
        // A player who rejoins a running battle is already on its starting list.
        if (room is { BattleSetup.IsWar: true, Referee.HasBegun: false })
            _lookups.Add((session, room, GetWarAssignment()));

        // An async method, so that an exception always ends up in the task.
        async Task<WarAssignment?> GetWarAssignment() => await accounts.GetWarAssignment(session.User!, room.Name);
    }

    /// <summary>Handles all sides that have been looked up by now.</summary>
    /// <remarks>If that has failed for a player, the player may stay.</remarks>
    public void FinishLookups()
    {
        for (var i = _lookups.Count - 1; i >= 0; i--)
        {
            var (session, room, result) = _lookups[i];
            if (!result.IsCompleted) continue;
            _lookups.RemoveAt(i);
            if (result.IsFaulted)
                log.Write(session.PeerId, ServerLog.AccountLoadError, result.Exception.GetBaseException().Message);
            else if (result.IsCompletedSuccessfully && result.Result is { } assignment && session.Room == room)
                Apply(assignment, session, room);
        }
    }

    private void Apply(WarAssignment assignment, ClientSession session, ServerRoom room)
    {
        session.WarTeam = (BattleTeam)assignment.WarSide;
        if (session.WarTeam == BattleTeam.None || !session.MayUseName(session.Name))
        {
            clients.Kick(session, "has no place in this war");
            return;
        }
        // Players may arrive before the war starts. Their waiting time only counts from its start, so that they can't begin the battle as
        // soon as one enemy joins.
        if (assignment.SecondsToWar > 0)
            announcements.ChangeProperties(room, new() { [RoomKeys.CreatedAt] = transport.Now + assignment.SecondsToWar });
    }
}
