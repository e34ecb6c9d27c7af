namespace Fenwaith.Net;

/// <summary>Checks and applies the damage that vehicles take from hits, fire, magma and mines.</summary>
internal sealed class VehicleDamage(ServerRoom room, ServerBattle battle)
{
    // Seconds for which the last shells of a destroyed vehicle may still hit.
    private const double ShellFlightSeconds = 12;

    /// <summary>Seconds after a hit within which the shooter may report that the target has caught fire.</summary>
    private const double FireReportSeconds = 5;

    /// <summary>A bot fires two shells with each shot, so it can do twice as much damage in the same time.</summary>
    private const int BotDamageFactor = 2;
    private const int Nobody = 0; // stands for the destroyer of a vehicle that wasn't destroyed by another one

    /// <summary>Applies a hit that the shooter's client reports, unless no weapon could have done it.</summary>
    /// <returns>The changed room properties; null if the hit was rejected.</returns>
    public Dictionary<string, Value>? ApplyHit(Participant shooter, Participant target, int damage, double now)
    {
        var isTarget = target.IsAlive && target.Team != shooter.Team;
        // DestroyedAt is infinite for living vehicles.
        var canShooterHit = battle.HasStarted(now) && now <= shooter.DestroyedAt + ShellFlightSeconds;
        if (!isTarget || !canShooterHit) return null;
        if (!TryUseFiringTime(shooter, damage, now)) return null;
        target.LastHitTaken = (shooter, now);
        shooter.DamageDone += Math.Min(damage, target.HitPoints);
        Dictionary<string, Value> changes = new(capacity: 4) { [shooter.DamageKey] = shooter.DamageDone };
        ApplyDamage(target, damage, shooter.Number, now, changes);
        return changes;
    }

    /// <summary>Applies damage from fire, magma and mines, which the vehicles' drivers report.</summary>
    /// <param name="writtenValues">All properties that a client has just written, whatever they are about.</param>
    /// <returns>Other properties that changed as a result; usually null.</returns>
    public Dictionary<string, Value>? ApplyReportedDamage(Dictionary<string, Value> writtenValues, double now)
    {
        Dictionary<string, Value>? changes = null;
        foreach (var (key, value) in writtenValues)
        {
            if (value.Int <= 0) continue; // no damage, or another kind of property
            var name = RoomKeyRules.Find(key, out var vehicleNumber)?.Name;
            var isDamage = name is RoomKeys.MagmaDamage or RoomKeys.MineDamage or RoomKeys.FireDamage;
            if (!isDamage || battle.FindParticipant(vehicleNumber) is not { IsAlive: true } participant) continue;
            changes ??= []; // most writes contain no damage
            ApplyDamage(participant, value.Int, destroyerNumber: Nobody, now, changes);
        }
        return changes;
    }

    /// <summary>Whether the client has just hit the target, and may therefore report that it has caught fire.</summary>
    public static bool MaySetOnFire(ClientSession writer, Participant target, double now) =>
        now < target.LastHitTaken.Time + FireReportSeconds
        && target.LastHitTaken.Shooter?.CanBeDrivenBy(writer) == true;

    private static void ApplyDamage(
        Participant participant, int damage, int destroyerNumber, double now, Dictionary<string, Value> changes)
    {
        participant.TakeDamage(damage, now);
        changes[participant.HitPointsKey] = participant.HitPoints;
        if (participant.IsAlive) return;
        changes[RoomKeys.GetVehicleKey(participant.Number, RoomKeys.IsDestroyedKey)] = 1;
        changes[RoomKeys.GetVehicleKey(participant.Number, RoomKeys.Destroyer)] = destroyerNumber;
    }

    /// <summary>Uses up the time that the best weapons need for this much damage.</summary>
    private bool TryUseFiringTime(Participant shooter, int damage, double now)
    {
        var level = room.BattleSetup.Level;
        if (damage < 0 || damage > level.MaxHitDamage) return false;
        var earliestHitTime = Math.Max(now - BattleLevel.MaxLagSeconds, battle.StartsAt - ServerBattle.ClockTolerance);
        // A whole salvo of rockets can hit at that moment, although it does as much damage as several seconds of
        // continuous fire.
        var earliestStart = earliestHitTime - level.SalvoSeconds;
        var hitPointsPerSecond = shooter.IsBot ? BotDamageFactor * level.HitPointsPerSecond : level.HitPointsPerSecond;
        return shooter.FiringTime.TryUse((double)damage / hitPointsPerSecond, earliestStart, now);
    }
}
