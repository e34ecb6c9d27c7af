namespace Fenwaith.Net;

/// <summary>Checks what clients do in a battle: which vehicles they add, and which properties they write.</summary>
internal sealed class BattleRules(ServerRoom room, ServerBattle battle)
{
    /// <summary>Seconds for which a client may not know yet that it has lost a vehicle.</summary>
    private const double NotificationSeconds = 10;

    private readonly BattleObjectives _objectives = new(room, battle);

    public VehicleDamage Damage { get; } = new(room, battle);

    /// <summary>Whether the user is on the starting list: as a player, or because their client brings a bot.</summary>
    public bool IsOnList(string user) => battle.IsOnList(user);

    /// <summary>Accepts a new vehicle if it belongs to a participant who doesn't have one yet.</summary>
    /// <param name="creationData">The participant's record, their number and the vehicle's hit points.</param>
    public bool TryAddVehicle(ClientSession creator, RoomObject vehicle, ReadOnlySpan<Value> creationData, double now)
    {
        var isComplete = creationData is [{ Kind: ValueKind.Bytes }, { Kind: ValueKind.Int }, { Kind: ValueKind.Int }];
        if (!isComplete) return false; // the server doesn't need the record, but the other clients do

        var (participantNumber, hitPoints) = (creationData[1].Int, creationData[2].Int);
        if (hitPoints <= 0) return false;
        if (battle.FindParticipant(participantNumber) is not { Vehicle: null } participant) return false;
        if (participant.User != creator.User && !MayAddBotOfOther(creator, participant, now)) return false;
        if (participant.IsBot && hitPoints < BattleLevel.GetMinBotHitPoints(participant.Tier)) return false;

        participant.AddVehicle(vehicle, Math.Min(hitPoints, room.BattleSetup.Level.HitPoints));
        return true;
    }

    /// <param name="vehicleNumber">The vehicle that the property belongs to; 0 for a property of the room.</param>
    public bool MayWrite(RoomKeyRule rule, int vehicleNumber, Value value, in PropertyWrite write) => rule.Writer switch
    {
        AllowedWriter.Participant => battle.IsOnList(write.Writer.User!)
            && _objectives.MayWrite(rule.Name, value, write),
        AllowedWriter.Driver => battle.FindParticipant(vehicleNumber) is { } participant
            && MayWriteVehicle(participant, rule.Name, value, write),
        _ => false,
    };

    /// <summary>Whether the client has just lost a vehicle, so that it may still send changes for it.</summary>
    public bool HasJustLostVehicle(ClientSession driver, double now) =>
        Array.Exists(battle.Participants, participant => HasJustLost(driver, participant, now));

    private static bool HasJustLost(ClientSession driver, Participant participant, double now)
    {
        if (participant.Vehicle is not { } vehicle) return false;
        var wasDestroyed = !participant.IsAlive && participant.CanBeDrivenBy(driver);
        if (wasDestroyed) return now < participant.DestroyedAt + NotificationSeconds;
        var wasTakenOver = vehicle.PreviousOwner.PlayerId == driver.PlayerId;
        return wasTakenOver && now < vehicle.PreviousOwner.LostAt + NotificationSeconds;
    }

    /// <param name="name">The property's name in <see cref="RoomKeys"/>.</param>
    private bool MayWriteVehicle(Participant participant, string name, Value value, in PropertyWrite write)
    {
        if (name == RoomKeys.WreckPosition) return MayWriteWreckPosition(write.Writer, participant);
        if (participant.CanBeDrivenBy(write.Writer)) return true;
        // Other clients may only report that they have set the vehicle on fire.
        var isFireReport = name == RoomKeys.IsBurningKey && value.Text == RoomKeys.Yes;
        return isFireReport && VehicleDamage.MaySetOnFire(write.Writer, participant, write.Now);
    }

    /// <summary>A wreck's driver may write its position, or the room's master once nobody drives it.</summary>
    private bool MayWriteWreckPosition(ClientSession writer, Participant wreck)
    {
        if (wreck.IsAlive || wreck.Vehicle == null) return false;
        return wreck.CanBeDrivenBy(writer) || (!wreck.Vehicle.HasOwner && room.Master == writer);
    }

    /// <summary>
    /// Whether the client may add another client's bot to the battle. This is allowed if the other client has left, or
    /// hasn't added the bot by the time the battle starts. Only the first remaining client in the room may do so.
    /// Clients follow the same rule, so they never add the same bot twice.
    /// </summary>
    private bool MayAddBotOfOther(ClientSession creator, Participant bot, double now)
    {
        if (!bot.IsBot || !battle.IsOnList(creator.User!)) return false;
        var isDriverPresent = room.Find(bot.PlayerId) != null;
        if (isDriverPresent && !battle.HasStarted(now)) return false;
        var firstOtherClient = room.Members.Find(member => member.PlayerId != bot.PlayerId);
        return firstOtherClient == creator;
    }
}
