namespace Fenwaith.Net;

/// <summary>Checks and applies the damage that vehicles take from hits, fire, magma and mines.</summary>
internal sealed class VehicleDamage(ServerRoom room, BattleRecord battle)
{
    /// <summary>Seconds for which the last shells of a destroyed vehicle may still hit.</summary>
    private const double ShellFlightSeconds = 12;

    /// <summary>Seconds after a hit within which the shooter may report that the target has caught fire.</summary>
    private const double FireReportSeconds = 5;

    /// <summary>How many shells a bot fires with each shot.</summary>
    private const int BotShellsPerShot = 2;

    /// <summary>
    /// Applies a hit that the shooter's client reports. It is rejected if even the best weapons couldn't have done that much damage by now.
    /// </summary>
    /// <returns>The changed room properties; null if the hit was rejected.</returns>
    public Dictionary<string, Value>? ApplyHit(Participant shooter, Participant target, int damage, double now)
    {
        if (shooter.IsTeamA == target.IsTeamA || !target.IsAlive) return null;
        if (!battle.HasStarted(now) || now > shooter.DestroyedAt + ShellFlightSeconds) return null;
        if (!TryUseFiringTime(shooter, damage, now)) return null;
        target.LastHit = (shooter, now);
        shooter.Damage += Math.Min(damage, target.HitPoints);
        Dictionary<string, Value> changes = new(4) { [shooter.DamageKey] = shooter.Damage };
        ApplyDamage(target, damage, shooter.Number, now, changes);
        return changes;
    }

    /// <summary>Applies damage from fire, magma and mines, which is reported by the client that drives the vehicle.</summary>
    /// <returns>Other properties that changed as a result; usually null.</returns>
    public Dictionary<string, Value>? ApplyReportedDamage(Dictionary<string, Value> writtenValues, double now)
    {
        Dictionary<string, Value>? changes = null;
        foreach (var (key, value) in writtenValues)
        {
            if (value.Int <= 0) continue;
            if (RoomKeys.FindRule(key, out var vehicleNumber)
                is not { Name: RoomKeys.MagmaDamage or RoomKeys.MineDamage or RoomKeys.FireDamage })
                continue;
            if (battle.FindParticipant(vehicleNumber) is { IsAlive: true } participant)
                ApplyDamage(participant, value.Int, destroyer: 0, now, changes ??= []);
        }
        return changes;
    }

    /// <summary>Whether the client has just hit the target, and may therefore report that it has caught fire.</summary>
    public static bool MaySetOnFire(ClientSession writer, Participant target, double now) =>
        target.LastHit is ({ } shooter, var hitTime) && now < hitTime + FireReportSeconds && shooter.IsDrivenBy(writer);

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
    /// Uses up the time that the best weapons need for this much damage. Fails if the shooter hasn't had that much time since their earlier
    /// hits. Several hits can arrive together after a lag, so the limit applies to the last few seconds as a whole.
    /// </summary>
    private bool TryUseFiringTime(Participant shooter, int damage, double now)
    {
        var level = room.Level;
        if (damage < 0 || damage > level.MaxHitDamage) return false;
        var earliestHitTime = Math.Max(now - BattleLevel.MaxLagSeconds, battle.StartsAt - BattleRecord.ClockTolerance);
        var firingStart = Math.Max(shooter.FiringTimeUsedUntil, earliestHitTime - level.SalvoSeconds);
        var hitPointsPerSecond = level.HitPointsPerSecond * (shooter.IsBot ? BotShellsPerShot : 1);
        var firingEnd = firingStart + (double)damage / hitPointsPerSecond;
        if (firingEnd > now) return false;
        shooter.FiringTimeUsedUntil = firingEnd;
        return true;
    }
}
