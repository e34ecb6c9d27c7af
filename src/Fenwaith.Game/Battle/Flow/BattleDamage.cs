namespace Fenwaith.Game;

/// <summary>
/// Applies damage to vehicles. The shooter's client determines the damage of a hit, and a vehicle's own client that of hazards such as
/// fire. They notify the other clients, which apply the same damage.
/// </summary>
public sealed class BattleDamage(NetworkSession network, BattlePhase phase, BattleVehicles vehicles, GameStats stats, BattleLog log)
{
    public Ballistics Ballistics { get; } = new();
    internal HitReports Reports { get; } = new(network, phase, stats, log);

    /// <summary>Applies a hit by a vehicle that this client simulates, and notifies the other clients.</summary>
    /// <returns>Whether this hit has destroyed the target.</returns>
    public bool HitByLocalVehicle(VehicleController shooter, VehicleController target, int hitDamage, bool isEngineHit)
    {
        if (shooter.Owner.IsTeamA == target.Owner.IsTeamA || target.IsDestroyed) return false;
        // Round up or down at random, so that armour that absorbs less than one hit point per shot still helps on average.
        var damage = Dice.RoundRandomly(hitDamage * (100 - target.Stats.Armour) / 100f);
        target.EnergyShield.ShowHit();
        shooter.HitEnemies++;
        if (!network.IsOffline) Reports.Send(shooter, target, damage, isEngineHit);
        else if (isEngineHit && HitReports.DecideToBurn(target)) target.EngineFire.Start();
        return Hit(target.Node, damage, shooter.Node);
    }

    /// <summary>Applies a hit whose damage the shooter's client has determined.</summary>
    /// <returns>Whether the target is destroyed, by this hit or an earlier one.</returns>
    public bool Hit(Node targetNode, int hitDamage, Node shooterNode)
    {
        if (vehicles.Find(targetNode) is not { } target) return false;
        if (target.IsDestroyed) return true;
        target.Health.ForceField.Play();
        target.EnergyShield.ShowHit();
        var shooter = vehicles.Find(shooterNode);
        var isTeammate = !network.IsOffline && shooter?.Owner.IsTeamA == target.Owner.IsTeamA;
        var lostHP = isTeammate ? 0 : Math.Clamp(hitDamage, 0, target.Health.Current);
        if (lostHP > 0)
        {
            target.Health.SetAfterHit(target.Health.Current - lostHP);
            if (shooter != null) target.BotParts.Driver?.Vision.OnHit(shooter);
        }
        if (!phase.IsOver && shooter != null) stats.AddHit(shooter.PlayerId, lostHP);
        NotifyListeners(new(target, lostHP, DamageKind.Shot, shooter));
        if (target.IsDestroyed) target.Explode(shooterNode);
        return target.IsDestroyed;
    }

    /// <summary>Applies damage from fire, magma or a mine. If this client simulates the vehicle, it notifies the others.</summary>
    /// <returns>Whether the vehicle is destroyed.</returns>
    public bool HitByHazard(VehicleController vehicle, int hitDamage, DamageKind kind)
    {
        if (vehicle.IsDestroyed) return true;
        var previousHP = vehicle.Health.Current;
        vehicle.Health.TakeHazardDamage(hitDamage);
        if (vehicle.IsLocal && !network.IsOffline) network.GetVehicle(vehicle.PlayerId).ReportHazard(kind, hitDamage);
        if (kind == DamageKind.Mine) vehicle.Health.ForceField.Play(); // mines trigger the force field, just as shots do
        NotifyListeners(new(vehicle, previousHP - vehicle.Health.Current, kind));
        if (!vehicle.IsDestroyed) return false;
        vehicle.Explode(shooter: vehicle.Node); // nobody gets the kill
        vehicle.HazardDamage = null; // a wreck takes no more damage from the magma
        return true;
    }

    private static void NotifyListeners(in DamageInfo damage)
    {
        foreach (var listener in IBattleListener.All) listener.OnVehicleDamaged(damage);
    }

    /// <summary>Corrects all hit points when a bot gets a new driver, because hits that the old driver applied may not count.</summary>
    /// <param name="isNewDriver">Whether this client now drives the bot. It has seen all hits that count, so no vehicle gets hit points
    /// back.</param>
    internal void ApplyRoomHitPoints(bool isNewDriver)
    {
        foreach (var vehicle in vehicles.All)
        {
            var roomHitPoints = network.GetVehicle(vehicle.PlayerId).HitPoints ?? 0; // 0 also if the room doesn't know the vehicle
            if (vehicle.IsDestroyed || roomHitPoints <= 0) continue;
            if (roomHitPoints < vehicle.Health.Current || !isNewDriver) vehicle.Health.SetAfterHit(roomHitPoints);
        }
    }

    public void Extinguish(VehicleController vehicle)
    {
        if (network.IsOffline) vehicle.EngineFire.Stop();
        else network.GetVehicle(vehicle.PlayerId).StopBurning();
    }
}
