namespace Fenwaith.Net;

// This part of the referee checks the vehicles, and the damage that they take from hits, fire, magma and mines.
internal sealed partial class Referee
{
    /// <summary>Seconds for which the last shells of a destroyed vehicle may still hit.</summary>
    private const double ShellFlightSeconds = 12;

    /// <summary>Seconds after a hit within which the shooter may report that the target has caught fire.</summary>
    private const double IgnitionSeconds = 5;

    /// <summary>
    /// Seconds within which a client learns that it no longer drives a vehicle. If it takes longer, the connection has timed out.
    /// </summary>
    private const double NotificationSeconds = 10;

    /// <summary>How many shells a bot fires with each shot.</summary>
    private const int BotShells = 2;

    /// <summary>Accepts a new vehicle if it belongs to a participant who doesn't have one yet.</summary>
    /// <param name="given">The participant's record, their number and the vehicle's hit points.</param>
    public bool TryAddVehicle(Session bringer, RoomObject vehicle, ReadOnlySpan<Value> given, double now)
    {
        if (given is not [{ Kind: ValueKind.Bytes }, { Int: var number }, { Int: > 0 and var hitPoints }]) return false;
        if (FindParticipant(number) is not { Vehicle: null } seat) return false;
        if (seat.User != bringer.User && !MayTakeOverBot(bringer, seat, now)) return false;
        if (seat.IsBot && hitPoints < BattleLevel.GetMinBotHitPoints(seat.Tier)) return false;
        vehicle.Participant = seat;
        seat.Vehicle = vehicle;
        seat.HitPoints = Math.Min(hitPoints, Level.HitPoints);
        return true;
    }

    /// <summary>
    /// Whether the client may add a bot whose own client has left, or hasn't added the bot by the start. Only the first other client in the
    /// room may do so. Clients follow the same rule, so they never add the same bot twice.
    /// </summary>
    private bool MayTakeOverBot(Session bringer, Participant bot, double now)
    {
        if (!bot.IsBot || !IsOnList(bringer.User!) || !HasStarted(now) && room.Find(bot.Actor) != null) return false;
        return room.Members.Find(member => member.Actor != bot.Actor) == bringer;
    }

    /// <summary>
    /// Whether the client has just lost a vehicle, because it was destroyed or another client took over the bot. Until the client is
    /// notified, it may still send changes for that vehicle.
    /// </summary>
    public bool HasJustLostVehicle(Session driver, double now) => Array.Exists(_participants, seat =>
    {
        if (!seat.IsAlive && IsDriver(driver, seat)) return now < seat.DestroyedAt + NotificationSeconds;
        return seat.Vehicle is { PreviousOwner: var (actor, until) } && actor == driver.Actor
            && now < until + NotificationSeconds;
    });

    /// <summary>The initial room properties of a new vehicle.</summary>
    public static Dictionary<string, Value> GetInitialProperties(Participant seat) => new()
    {
        [RoomKeys.ForVehicle(seat.Number, RoomKeys.FullHitPoints)] = seat.HitPoints,
        [seat.HitPointsKey] = seat.HitPoints,
        [RoomKeys.ForVehicle(seat.Number, RoomKeys.IsDestroyed)] = 0,
        [RoomKeys.ForVehicle(seat.Number, RoomKeys.Destroyer)] = 0,
        [seat.DamageKey] = 0,
        [RoomKeys.ForVehicle(seat.Number, RoomKeys.Rest)] = "",
    };

    /// <summary>
    /// Applies a hit that the shooter's client reports. It is rejected if even the best weapons couldn't have done that much damage by now.
    /// </summary>
    /// <returns>The changed room properties; null if the hit was rejected.</returns>
    public Dictionary<string, Value>? ApplyHit(Participant shooter, Participant target, int force, double now)
    {
        if (shooter.IsTeamA == target.IsTeamA || !target.IsAlive) return null;
        if (!HasStarted(now) || now > shooter.DestroyedAt + ShellFlightSeconds || !IsDamagePossible(shooter, force, now)) return null;
        target.LastHit = (shooter, now);
        shooter.Damage += Math.Min(force, target.HitPoints);
        Dictionary<string, Value> changes = new(4) { [shooter.DamageKey] = shooter.Damage };
        ApplyDamage(target, force, shooter.Number, now, changes);
        return changes;
    }

    /// <summary>Applies damage from fire, magma and mines, which is reported by the client that drives the vehicle.</summary>
    /// <returns>Other properties that changed as a result; usually null.</returns>
    private Dictionary<string, Value>? ApplyReportedDamage(Dictionary<string, Value> written, double now)
    {
        Dictionary<string, Value>? changes = null;
        foreach (var (key, value) in written)
        {
            if (value.Int <= 0) continue;
            if (RoomKeys.Find(key, out var vehicle) is not { Name: RoomKeys.Magma or RoomKeys.Mine or RoomKeys.Fire }) continue;
            if (FindParticipant(vehicle) is { IsAlive: true } seat)
                ApplyDamage(seat, value.Int, by: 0, now, changes ??= []);
        }
        return changes;
    }

    private static void ApplyDamage(Participant seat, int hitPoints, int by, double now, Dictionary<string, Value> changes)
    {
        seat.HitPoints -= Math.Min(hitPoints, seat.HitPoints);
        changes[seat.HitPointsKey] = seat.HitPoints;
        if (seat.IsAlive) return;
        seat.DestroyedAt = now;
        changes[RoomKeys.ForVehicle(seat.Number, RoomKeys.IsDestroyed)] = 1;
        changes[RoomKeys.ForVehicle(seat.Number, RoomKeys.Destroyer)] = by;
    }

    /// <summary>
    /// Whether the participant can have done this much damage by now. Each hit uses up the time that the best weapons would need for the
    /// same damage. Unused time is saved for a few seconds, because several hits can arrive together after a lag.
    /// </summary>
    private bool IsDamagePossible(Participant shooter, int force, double now)
    {
        if (force < 0 || force > Level.MaxHitDamage) return false;
        var mayFireSince = Math.Max(now - BattleLevel.LongestSilence, StartsAt - ClockTolerance) - Level.SalvoSeconds;
        var since = Math.Max(shooter.FiringUntil, mayFireSince);
        var hitPointsPerSecond = Level.HitPointsPerSecond * (shooter.IsBot ? BotShells : 1);
        var until = since + (double)force / hitPointsPerSecond;
        if (until > now) return false;
        shooter.FiringUntil = until;
        return true;
    }

    /// <summary>Whether the client may write a wreck's position: its driver may, or the room's master once nobody drives it.</summary>
    private bool MayWriteWreckPosition(Session writer, Participant? wreck)
    {
        if (wreck is not { IsAlive: false }) return false;
        var isAbandoned = wreck.Vehicle is { Owner: 0 };
        return IsDriver(writer, wreck) || isAbandoned && room.Members[0] == writer;
    }

    private static bool MaySetOnFire(Session writer, Participant? target, double now) =>
        target?.LastHit is ({ } shooter, var at) && now < at + IgnitionSeconds && IsDriver(writer, shooter);
}
