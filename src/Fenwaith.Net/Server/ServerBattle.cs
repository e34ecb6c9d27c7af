namespace Fenwaith.Net;

/// <summary>A battle, from the starting list on.</summary>
/// <remarks>The clients load the map, and one of them announces when everybody can fire.</remarks>
internal sealed class ServerBattle(ServerRoom room, Participant[] participants, double beganAt)
{
    public const double ClockTolerance = 1; // how far the clients' clocks may differ, in seconds
    public const double LateJoinSeconds = 60; // how long after the start slow clients may still join the battle

    /// <summary>Seconds after which the battle starts even if no client has announced a start.</summary>
    private const double MaxLoadingSeconds = 60;

    public Participant[] Participants => participants;
    public double BeganAt => beganAt;

    public double StartsAt => room.Properties.TryGetValue(RoomKeys.StartsAt, out var announcedStart)
        ? announcedStart.Double
        : beganAt + MaxLoadingSeconds;

    public bool HasStarted(double now) => now >= StartsAt - ClockTolerance;

    public bool IsOnList(string user) => Array.Exists(participants, participant => participant.User == user);

    /// <summary>Finds the participant with this number, which starts at 1; null if there is none.</summary>
    public Participant? FindParticipant(int number) =>
        number > 0 && number <= participants.Length ? participants[number - 1] : null;

    /// <summary>Returns the room properties that tell which client creates which vehicle.</summary>
    public IEnumerable<KeyValuePair<string, Value>> GetVehicleCreators() => participants.Select(static participant =>
        KeyValuePair.Create(RoomKeys.GetVehicleKey(participant.Number, RoomKeys.SpawnedBy), (Value)participant.PlayerId));
}
