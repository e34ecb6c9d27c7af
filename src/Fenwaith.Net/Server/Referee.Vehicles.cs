namespace Fenwaith.Net;

// The vehicles, and what hits, fire, magma and mines take from them.
internal sealed partial class Referee
{
    /// <summary>
    /// Seconds for which the shells of a destroyed vehicle may still fly,
    /// and after a hit in which it can be told that the target burns.
    /// </summary>
    private const double ShellsFlyFor = 12, CatchesFireWithin = 5;

    /// <summary>Seconds in which a driver hears that he no longer is one; after a longer silence his connection is lost.</summary>
    private const double HearsWithin = 10;

    /// <summary>Bots fire two shells at a time.</summary>
    private const int ShellsOfBot = 2;

    /// <summary>Takes a vehicle in, when it is that of somebody on the list and the first one.</summary>
    /// <param name="given">Its record, its number and its hit points.</param>
    public bool TryBring(Session bringer, RoomObject vehicle, ReadOnlySpan<Value> given, double now)
    {
        if (given is not [{ Kind: ValueKind.Bytes }, { Int: var number }, { Int: > 0 and var hitPoints }]) return false;
        if (Find(number) is not { Vehicle: null } seat) return false;
        if (seat.User != bringer.User && !IsSubstitute(bringer, seat, now)) return false;
        if (seat.IsBot && hitPoints < BattleLevel.LeastOfBot(seat.Tier)) return false;
        vehicle.Seat = seat;
        seat.Vehicle = vehicle;
        seat.HitPoints = Math.Min(hitPoints, Level.HitPoints);
        return true;
    }

    /// <summary>
    /// Whoever should bring a bot and has left, or has not come until the start,
    /// is stood in for by the first one beside him in the room. Games go by the same rule, so to be quick helps nobody.
    /// </summary>
    private bool IsSubstitute(Session bringer, Seat bot, double now)
    {
        if (!bot.IsBot || !IsOnList(bringer.User!) || !HasStarted(now) && room.Find(bot.Actor) != null) return false;
        return room.Members.Find(member => member.Actor != bot.Actor) == bringer;
    }

    /// <summary>His vehicle is destroyed, or somebody else has his bot. Until he hears of it, he acts as before.</summary>
    public bool HasJustLostVehicle(Session driver, double now) => Array.Exists(_seats, seat =>
    {
        if (!seat.IsAlive && IsDriver(driver, seat)) return now < seat.DestroyedAt + HearsWithin;
        return seat.Vehicle is { Former: var (actor, until) } && actor == driver.Actor && now < until + HearsWithin;
    });

    /// <summary>What the room holds of a vehicle that has just come.</summary>
    public static Dictionary<string, Value> Describe(Seat seat) => new()
    {
        [RoomKeys.Of(seat.Number, RoomKeys.FullHitPoints)] = seat.HitPoints,
        [seat.HitPointsKey] = seat.HitPoints,
        [RoomKeys.Of(seat.Number, RoomKeys.IsDestroyed)] = 0,
        [RoomKeys.Of(seat.Number, RoomKeys.Destroyer)] = 0,
        [seat.DamageKey] = 0,
        [RoomKeys.Of(seat.Number, RoomKeys.Rest)] = "",
    };

    /// <summary>Whoever fires tells what he has hit. It counts when his weapons can have done it by now.</summary>
    /// <returns>What it has changed in the room.</returns>
    public Dictionary<string, Value>? Hit(Seat shooter, Seat target, int force, double now)
    {
        if (shooter.IsTeamA == target.IsTeamA || !target.IsAlive) return null;
        if (!HasStarted(now) || now > shooter.DestroyedAt + ShellsFlyFor || !HasPowerFor(shooter, force, now)) return null;
        target.LastHit = (shooter, now);
        shooter.Damage += Math.Min(force, target.HitPoints);
        Dictionary<string, Value> changes = new(4) { [shooter.DamageKey] = shooter.Damage };
        Take(target, force, shooter.Number, now, changes);
        return changes;
    }

    /// <summary>What drivers tell of fire, magma and mines.</summary>
    /// <returns>What it has changed besides; mostly nothing.</returns>
    private Dictionary<string, Value>? TakeHarm(Dictionary<string, Value> written, double now)
    {
        Dictionary<string, Value>? changes = null;
        foreach (var (key, value) in written)
        {
            if (value.Int <= 0) continue;
            if (RoomKeys.Find(key, out var vehicle) is not { Name: RoomKeys.Magma or RoomKeys.Mine or RoomKeys.Fire }) continue;
            if (Find(vehicle) is { IsAlive: true } seat) Take(seat, value.Int, by: 0, now, changes ??= []);
        }
        return changes;
    }

    private static void Take(Seat seat, int hitPoints, int by, double now, Dictionary<string, Value> changes)
    {
        seat.HitPoints -= Math.Min(hitPoints, seat.HitPoints);
        changes[seat.HitPointsKey] = seat.HitPoints;
        if (seat.IsAlive) return;
        seat.DestroyedAt = now;
        changes[RoomKeys.Of(seat.Number, RoomKeys.IsDestroyed)] = 1;
        changes[RoomKeys.Of(seat.Number, RoomKeys.Destroyer)] = by;
    }

    /// <summary>
    /// Each hit takes the seconds in which the best weapons would do as much.
    /// They must have passed since the one before, or while the line was silent.
    /// </summary>
    private bool HasPowerFor(Seat shooter, int force, double now)
    {
        if (force < 0 || force > Level.HardestHit) return false;
        var mayFireSince = Math.Max(now - BattleLevel.LongestSilence, StartsAt - Tolerance) - Level.SalvoSeconds;
        var since = Math.Max(shooter.HasFiredUntil, mayFireSince);
        var hitPointsPerSecond = Level.HitPointsPerSecond * (shooter.IsBot ? ShellsOfBot : 1);
        var until = since + (double)force / hitPointsPerSecond;
        if (until > now) return false;
        shooter.HasFiredUntil = until;
        return true;
    }

    /// <summary>Of a wreck that nobody drives any more, the room's master says it.</summary>
    private bool MaySayWhereItRests(Session writer, Seat? wreck)
    {
        if (wreck is not { IsAlive: false }) return false;
        var isAbandoned = wreck.Vehicle is { Owner: 0 };
        return IsDriver(writer, wreck) || isAbandoned && room.Members[0] == writer;
    }

    private static bool MaySetOnFire(Session writer, Seat? target, double now) =>
        target?.LastHit is ({ } shooter, var at) && now < at + CatchesFireWithin && IsDriver(writer, shooter);
}
