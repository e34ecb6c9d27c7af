namespace Fenwaith.Game;

/// <summary>
/// Applies damage to vehicles. The shooter's client determines the damage of a hit, and a vehicle's own client that of hazards such as
/// fire. They notify the other clients, which apply the same damage.
/// </summary>
public sealed class BattleDamage(
    NetworkSession network, BattlePhase phase, BattleVehicles vehicles, GameStats stats, BattleLog log)
{
    public Ballistics Ballistics { get; } = new();
    internal HitReports Reports { get; } = new(network, phase, stats, log);

    /// <summary>Applies a hit by a vehicle that this client simulates, and notifies the other clients.</summary>
    /// <param name="hitDamage">Damage before the target's armour has absorbed its share.</param>
    /// <returns>Whether this hit has destroyed the target.</returns>
    public bool HitByLocalVehicle(VehicleController shooter, VehicleController target, int hitDamage, bool isEngineHit)
    {
        if (shooter.Owner.IsTeamA == target.Owner.IsTeamA || target.IsDestroyed) return false;
        // Round up or down at random, so that armour that absorbs less than one hit point per shot still helps on average.
        var damage = Dice.RoundRandomly(hitDamage * (100 - target.Stats.Armour) / 100f);
        target.EnergyShield.ShowHit();
        shooter.HitEnemies++;
        if (!network.IsOffline) Reports.ReportHit(shooter, target, damage, isEngineHit);
        else if (isEngineHit && HitReports.RollForFire(target)) target.EngineFire.Start();

        return Hit(target.Node, damage, shooter.Node);
    }

    /// <summary>Applies a hit whose damage the shooter's client has determined. Ignores targets that are no longer in the battle.</summary>
    /// <returns>Whether the target is destroyed, by this hit or an earlier one.</returns>
    public bool Hit(Node targetNode, int damage, Node shooterNode)
    {
        if (vehicles.Find(targetNode) is not { } target) return false;
        if (target.IsDestroyed) return true;
        target.Health.ForceField.Play();
        target.EnergyShield.ShowHit();

        var shooter = vehicles.Find(shooterNode);
        var isFriendlyFire = !network.IsOffline && shooter?.Owner.IsTeamA == target.Owner.IsTeamA;
        var lostHitPoints = isFriendlyFire ? 0 : Math.Clamp(damage, 0, target.Health.Current);
        if (lostHitPoints > 0)
        {
            target.Health.SetAfterHit(target.Health.Current - lostHitPoints);
            if (shooter != null) target.BotParts.Driver?.Vision.OnHit(shooter);
        }

        if (!phase.IsOver && shooter != null) stats.AddHit(shooter.PlayerId, lostHitPoints);
        NotifyListeners(new(target, lostHitPoints, DamageKind.Shot, shooter));
        if (target.IsDestroyed) target.Explode(shooterNode);
        return target.IsDestroyed;
    }

    /// <summary>Applies damage from fire, magma or a mine. If this client simulates the vehicle, it notifies the others.</summary>
    /// <returns>Whether the vehicle is destroyed, by this damage or earlier.</returns>
    public bool HitByHazard(VehicleController vehicle, int damage, DamageKind kind)
    {
        if (vehicle.IsDestroyed) return true;
        var previousHitPoints = vehicle.Health.Current;
        vehicle.Health.TakeHazardDamage(damage);
        if (vehicle.IsLocal && !network.IsOffline)
            network.GetVehicle(vehicle.PlayerId).ReportHazardDamage(kind, damage);
        // Mines trigger the force field, just as shots do.
        if (kind == DamageKind.Mine) vehicle.Health.ForceField.Play();
        NotifyListeners(new(vehicle, previousHitPoints - vehicle.Health.Current, kind));

        if (!vehicle.IsDestroyed) return false;
        vehicle.Explode(shooter: vehicle.Node); // nobody gets the kill
        vehicle.HazardDamage = null; // a wreck takes no more damage from the magma
        return true;
    }

    /// <summary>Corrects all hit points when a bot gets a new driver, because hits that the old driver applied may not count.</summary>
    /// <param name="isNewDriver">Whether this client is the new driver.</param>
    internal void ApplyRoomHitPoints(bool isNewDriver)
    {
        foreach (var vehicle in vehicles.All)
        {
            if (vehicle.IsDestroyed) continue;
            if (network.GetVehicle(vehicle.PlayerId).HitPoints is not { } roomHitPoints) continue;
            if (roomHitPoints <= 0) continue; // the message about its destruction makes the vehicle explode

            // The new driver has seen all hits that count, so it never raises hit points.
            var isLowerInRoom = roomHitPoints < vehicle.Health.Current;
            if (isLowerInRoom || !isNewDriver) vehicle.Health.SetAfterHit(roomHitPoints);
        }
    }

    /// <summary>Puts out a vehicle's engine fire. In a room, it does so by updating the room's properties.</summary>
    public void Extinguish(VehicleController vehicle)
    {
        if (network.IsOffline) vehicle.EngineFire.OnEndReported();
        else network.GetVehicle(vehicle.PlayerId).StopBurning();
    }

    private static void NotifyListeners(in DamageInfo damage)
    {
        foreach (var listener in IBattleListener.All) listener.OnVehicleDamaged(damage);
    }
}
