namespace Fenwaith.Net;

// This part of the referee checks the vehicles, and the damage that they take from hits, fire, magma and mines.
internal sealed partial class Referee
{
    /// <summary>Seconds for which the last shells of a destroyed vehicle may still hit.</summary>
    private const double ShellFlightSeconds = 12;

    /// <summary>Seconds after a hit within which the shooter may report that the target has caught fire.</summary>
    private const double FireReportSeconds = 5;

    /// <summary>For this many seconds after losing a vehicle, a client may not know yet that it no longer drives it.</summary>
    private const double NotificationSeconds = 10;

    /// <summary>How many shells a bot fires with each shot.</summary>
    private const int BotShellsPerShot = 2;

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
        participant.HitPoints = Math.Min(hitPoints, Level.HitPoints);
        return true;
    }

    /// <summary>
    /// Whether the client may add another client's bot to the battle. This is allowed if the other client has left, or hasn't added the bot
    /// by the time the battle starts. Only the first remaining client in the room may do so. Clients follow the same rule, so they never
    /// add the same bot twice.
    /// </summary>
    private bool MayTakeOverBot(ClientSession creator, Participant bot, double now)
    {
        if (!bot.IsBot || !IsOnList(creator.User!) || !HasStarted(now) && room.Find(bot.PlayerId) != null) return false;
        return room.Members.Find(member => member.PlayerId != bot.PlayerId) == creator;
    }

    /// <summary>
    /// Whether the client has just lost a vehicle, because it was destroyed or another client took over the bot. Until the client is
    /// notified, it may still send changes for that vehicle.
    /// </summary>
    public bool HasJustLostVehicle(ClientSession driver, double now) => Array.Exists(_participants, participant =>
    {
        if (!participant.IsAlive && IsDriver(driver, participant)) return now < participant.DestroyedAt + NotificationSeconds;
        return participant.Vehicle is { PreviousOwner: var (playerId, lostAt) } && playerId == driver.PlayerId
            && now < lostAt + NotificationSeconds;
    });

    /// <summary>
    /// Applies a hit that the shooter's client reports. It is rejected if even the best weapons couldn't have done that much damage by now.
    /// </summary>
    /// <returns>The changed room properties; null if the hit was rejected.</returns>
    public Dictionary<string, Value>? ApplyHit(Participant shooter, Participant target, int damage, double now)
    {
        if (shooter.IsTeamA == target.IsTeamA || !target.IsAlive) return null;
        if (!HasStarted(now) || now > shooter.DestroyedAt + ShellFlightSeconds || !IsDamagePossible(shooter, damage, now)) return null;
        target.LastHit = (shooter, now);
        shooter.Damage += Math.Min(damage, target.HitPoints);
        Dictionary<string, Value> changes = new(4) { [shooter.DamageKey] = shooter.Damage };
        ApplyDamage(target, damage, shooter.Number, now, changes);
        return changes;
    }

    /// <summary>Applies damage from fire, magma and mines, which is reported by the client that drives the vehicle.</summary>
    /// <returns>Other properties that changed as a result; usually null.</returns>
    private Dictionary<string, Value>? ApplyReportedDamage(Dictionary<string, Value> writtenValues, double now)
    {
        Dictionary<string, Value>? changes = null;
        foreach (var (key, value) in writtenValues)
        {
            if (value.Int <= 0) continue;
            if (RoomKeys.FindRule(key, out var vehicleNumber)
                is not { Name: RoomKeys.MagmaDamage or RoomKeys.MineDamage or RoomKeys.FireDamage })
                continue;
            if (FindParticipant(vehicleNumber) is { IsAlive: true } participant)
                ApplyDamage(participant, value.Int, destroyer: 0, now, changes ??= []);
        }
        return changes;
    }

    private static void ApplyDamage(Participant participant, int damage, int destroyer, double now, Dictionary<string, Value> changes)
    {
        participant.HitPoints -= Math.Min(damage, participant.HitPoints);
        changes[participant.HitPointsKey] = participant.HitPoints;
        if (participant.IsAlive) return;
        participant.DestroyedAt = now;
        changes[RoomKeys.GetVehicleKey(participant.Number, RoomKeys.IsDestroyedKey)] = 1;
        changes[RoomKeys.GetVehicleKey(participant.Number, RoomKeys.Destroyer)] = destroyer;
    }

    /// <summary>
    /// Whether the participant could have done this much damage by now with the best weapons. Several hits can arrive together after a lag,
    /// so the limit applies to the last few seconds as a whole.
    /// </summary>
    private bool IsDamagePossible(Participant shooter, int damage, double now)
    {
        if (damage < 0 || damage > Level.MaxHitDamage) return false;
        var earliestFiringTime = Math.Max(now - BattleLevel.MaxLagSeconds, StartsAt - ClockTolerance) - Level.SalvoSeconds;
        var firingStart = Math.Max(shooter.FiringTimeUsedUntil, earliestFiringTime);
        var hitPointsPerSecond = Level.HitPointsPerSecond * (shooter.IsBot ? BotShellsPerShot : 1);
        var firingEnd = firingStart + (double)damage / hitPointsPerSecond;
        if (firingEnd > now) return false;
        shooter.FiringTimeUsedUntil = firingEnd;
        return true;
    }

    /// <summary>Whether the client may write a wreck's position: its driver may, or the room's master once nobody drives it.</summary>
    private bool MayWriteWreckPosition(ClientSession writer, Participant? wreck)
    {
        if (wreck is not { IsAlive: false }) return false;
        var isAbandoned = wreck.Vehicle is { OwnerId: 0 };
        return IsDriver(writer, wreck) || isAbandoned && room.Members[0] == writer;
    }

    private static bool MaySetOnFire(ClientSession writer, Participant? target, double now) =>
        target?.LastHit is ({ } shooter, var hitTime) && now < hitTime + FireReportSeconds && IsDriver(writer, shooter);
}
