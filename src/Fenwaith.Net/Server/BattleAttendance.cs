namespace Fenwaith.Net;

/// <summary>Disconnects clients that stay in a battle without being on its starting list. They could become its master.</summary>
internal sealed class BattleAttendance(Transport transport, ConnectedClients clients)
{
    /// <summary>Seconds within which honest clients leave a battle if they aren't on its starting list.</summary>
    private const int LeaveTimeoutSeconds = 15;

    /// <summary>Rooms whose battle has just begun, with the time at which it did.</summary>
    private readonly Queue<(ServerRoom Room, double BeganAt)> _newBattles = [];

    public void OnBattleBegun(ServerRoom room) => _newBattles.Enqueue((room, transport.Now));

    public void KickNonParticipants()
    {
        while (_newBattles.TryPeek(out var oldest) && transport.Now >= oldest.BeganAt + LeaveTimeoutSeconds)
        {
            _newBattles.Dequeue();
            var nonParticipants = oldest.Room.Members.FindAll(member => !oldest.Room.Referee!.Battle!.IsOnList(member.User!));
            foreach (var session in nonParticipants) clients.Kick(session, "stayed in a battle without being on its starting list");
        }
    }
}
