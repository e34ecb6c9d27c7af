namespace Fenwaith.Net;

/// <summary>
/// A battle on the server. It begins when a client's starting list is accepted. While the clients load the map, one of them announces when
/// the battle starts. From then on, everybody can fire.
/// </summary>
/// <param name="participants">The participants in order of their numbers.</param>
/// <param name="beganAt">When the starting list was accepted.</param>
internal sealed class ServerBattle(ServerRoom room, Participant[] participants, double beganAt)
{
    /// <summary>How far the clients' clocks may differ, in seconds.</summary>
    public const double ClockTolerance = 1;

    /// <summary>Seconds after the start within which slow clients may still join the battle.</summary>
    public const double LateJoinSeconds = 60;

    /// <summary>If no client announces a start, the battle starts this many seconds after it began, so that it can't get stuck.</summary>
    private const double MaxLoadingSeconds = 60;

    public Participant[] Participants => participants;
    public double BeganAt => beganAt;

    public double StartsAt =>
        room.Properties.TryGetValue(RoomKeys.StartsAt, out var announcedStart) ? announcedStart.Double : beganAt + MaxLoadingSeconds;

    public bool HasStarted(double now) => now >= StartsAt - ClockTolerance;

    public bool IsOnList(string user) => Array.Exists(participants, participant => participant.User == user);

    /// <summary>Finds the participant with this number, which starts at 1; null if there is none.</summary>
    public Participant? FindParticipant(int number) => number > 0 && number <= participants.Length ? participants[number - 1] : null;

    /// <summary>Returns the room properties that tell which client creates which vehicle.</summary>
    public IEnumerable<KeyValuePair<string, Value>> GetVehicleCreators() => participants.Select(static participant =>
        KeyValuePair.Create(RoomKeys.GetVehicleKey(participant.Number, RoomKeys.SpawnedBy), (Value)participant.PlayerId));
}

/// <summary>The teams of a battle. Their numbers identify them in room properties, and as the sides of a clan war.</summary>
internal enum BattleTeam { None, A, B }

/// <summary>A player or bot on the starting list of a battle, with the state of their vehicle.</summary>
/// <param name="number">The participant's number, starting at 1. The keys of their vehicle's properties begin with it.</param>
internal sealed class Participant(int number)
{
    public int Number => number;

    /// <summary>The user whose client adds the vehicle: the participant, or the player who drives a bot.</summary>
    public required string User { get; init; }

    /// <summary>That user's id in the room when the battle began.</summary>
    public required int PlayerId { get; init; }
    public required bool IsBot { get; init; }
    public required BattleTeam Team { get; init; }

    /// <summary>The tier of the vehicle.</summary>
    public required int Tier { get; init; }

    // Cached, because every hit writes these properties.
    public string HitPointsKey { get; } = RoomKeys.GetVehicleKey(number, RoomKeys.HitPoints);
    public string DamageKey { get; } = RoomKeys.GetVehicleKey(number, RoomKeys.Damage);

    /// <summary>The participant's vehicle; null until they have loaded the map.</summary>
    public RoomObject? Vehicle { get; set; }

    /// <summary>The vehicle's hit points; 0 until it exists, and again once it is destroyed.</summary>
    public int HitPoints { get; set; }
    public bool IsAlive => HitPoints > 0;

    /// <summary>When the vehicle was destroyed; infinite until then.</summary>
    public double DestroyedAt { get; set; } = double.PositiveInfinity;

    /// <summary>Who hit the vehicle last, and when.</summary>
    public (Participant? Shooter, double Time) LastHit { get; set; }

    /// <summary>Detects cheating: the earliest time by which the best weapons could have done all of this participant's damage.</summary>
    public double FiringTimeUsedUntil { get; set; } = double.NegativeInfinity;

    /// <summary>The total damage that this participant has dealt, in hit points.</summary>
    public int Damage { get; set; }

    /// <summary>Whether the client drives the vehicle, or created it and may therefore take it back at any time.</summary>
    public bool CanBeDrivenBy(ClientSession session) =>
        Vehicle is { } vehicle && (vehicle.OwnerId == session.PlayerId || vehicle.Creator == session.User);

    /// <summary>The initial room properties of the participant's vehicle.</summary>
    public Dictionary<string, Value> GetInitialProperties() => new()
    {
        [RoomKeys.GetVehicleKey(Number, RoomKeys.FullHitPoints)] = HitPoints,
        [HitPointsKey] = HitPoints,
        [RoomKeys.GetVehicleKey(Number, RoomKeys.IsDestroyedKey)] = 0,
        [RoomKeys.GetVehicleKey(Number, RoomKeys.Destroyer)] = 0,
        [DamageKey] = 0,
        [RoomKeys.GetVehicleKey(Number, RoomKeys.WreckPosition)] = "",
    };
}
