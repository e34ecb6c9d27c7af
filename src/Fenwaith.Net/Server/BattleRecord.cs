namespace Fenwaith.Net;

/// <summary>
/// The server's own record of a battle that has begun: who takes part, who drives which vehicle, and how many hit points each vehicle has
/// left.
/// </summary>
internal sealed class BattleRecord
{
    /// <summary>How far the clients' clocks may differ, in seconds.</summary>
    public const double ClockTolerance = 1;

    /// <summary>Seconds after the start within which slow clients may still join the battle.</summary>
    public const double LateJoinSeconds = 60;

    /// <summary>For this many seconds after losing a vehicle, a client may not know yet that it no longer drives it.</summary>
    private const double NotificationSeconds = 10;

    private readonly ServerRoom _room;

    /// <param name="participants">The participants in order of their numbers.</param>
    /// <param name="beganAt">When the starting list was accepted. The clients load the map after that.</param>
    public BattleRecord(ServerRoom room, Participant[] participants, double beganAt)
    {
        _room = room;
        Participants = participants;
        BeganAt = beganAt;
        Objectives = new(room, this);
        Damage = new(room, this);
    }

    public Participant[] Participants { get; }
    public double BeganAt { get; }
    public BattleObjectives Objectives { get; }
    public VehicleDamage Damage { get; }

    /// <summary>
    /// When the battle starts. If no client announces a time, the battle starts a minute after its starting list was accepted, so that it
    /// can't get stuck.
    /// </summary>
    public double StartsAt =>
        _room.Properties.TryGetValue(RoomKeys.StartsAt, out var startTime) ? startTime.Double : BeganAt + LateJoinSeconds;

    public bool HasStarted(double now) => now >= StartsAt - ClockTolerance;

    public bool IsOnList(string user) => Array.Exists(Participants, participant => participant.User == user);

    public Participant? FindParticipant(int number) => number > 0 && number <= Participants.Length ? Participants[number - 1] : null;

    /// <summary>Adds the properties that tell which client creates which vehicle.</summary>
    public void AddVehicleCreators(Dictionary<string, Value> properties)
    {
        foreach (var participant in Participants)
            properties[RoomKeys.GetVehicleKey(participant.Number, RoomKeys.SpawnedBy)] = participant.PlayerId;
    }

    /// <summary>Accepts a new vehicle if it belongs to a participant who doesn't have one yet.</summary>
    /// <param name="creationData">The participant's record, their number and the vehicle's hit points.</param>
    public bool TryAddVehicle(ClientSession creator, RoomObject vehicle, ReadOnlySpan<Value> creationData, double now)
    {
        if (creationData is not [{ Kind: ValueKind.Bytes }, { Int: var number }, { Int: > 0 and var hitPoints }]) return false;
        if (FindParticipant(number) is not { Vehicle: null } participant) return false;
        if (participant.User != creator.User && !MayTakeOverBot(creator, participant, now)) return false;
        if (participant.IsBot && hitPoints < BattleLevel.GetMinBotHitPoints(participant.Tier)) return false;
        vehicle.Participant = participant;
        participant.Vehicle = vehicle;
        participant.HitPoints = Math.Min(hitPoints, _room.Level.HitPoints);
        return true;
    }

    /// <summary>
    /// Whether the client has just lost a vehicle, because it was destroyed or another client took over the bot. Until the client is
    /// notified, it may still send changes for that vehicle.
    /// </summary>
    public bool HasJustLostVehicle(ClientSession driver, double now) => Array.Exists(Participants, participant =>
    {
        if (!participant.IsAlive && participant.IsDrivenBy(driver)) return now < participant.DestroyedAt + NotificationSeconds;
        return participant.Vehicle is { PreviousOwner: var (playerId, lostAt) } && playerId == driver.PlayerId
            && now < lostAt + NotificationSeconds;
    });

    /// <summary>Whether the client may write this property of a vehicle.</summary>
    /// <param name="name">The property's name in <see cref="RoomKeys"/>.</param>
    public bool MayWriteVehicle(int vehicleNumber, string name, Value value, in PropertyWrite write)
    {
        if (FindParticipant(vehicleNumber) is not { } participant) return false;
        if (name == RoomKeys.WreckPosition) return MayWriteWreckPosition(write.Writer, participant);
        if (participant.IsDrivenBy(write.Writer)) return true;
        var isFireReport = name == RoomKeys.IsBurningKey && value.Text == RoomKeys.Yes;
        return isFireReport && VehicleDamage.MaySetOnFire(write.Writer, participant, write.Now);
    }

    /// <summary>
    /// Whether the client may add another client's bot to the battle. This is allowed if the other client has left, or hasn't added the bot
    /// by the time the battle starts. Only the first remaining client in the room may do so. Clients follow the same rule, so they never
    /// add the same bot twice.
    /// </summary>
    private bool MayTakeOverBot(ClientSession creator, Participant bot, double now)
    {
        if (!bot.IsBot || !IsOnList(creator.User!) || !HasStarted(now) && _room.Find(bot.PlayerId) != null) return false;
        return _room.Members.Find(member => member.PlayerId != bot.PlayerId) == creator;
    }

    /// <summary>Whether the client may write a wreck's position: its driver may, or the room's master once nobody drives it.</summary>
    private bool MayWriteWreckPosition(ClientSession writer, Participant wreck)
    {
        if (wreck.IsAlive) return false;
        var isAbandoned = wreck.Vehicle is { OwnerId: 0 };
        return wreck.IsDrivenBy(writer) || isAbandoned && _room.Members[0] == writer;
    }
}
