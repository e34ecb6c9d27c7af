using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Applies damage. The shooter's client determines that of a hit, and the vehicle's client that of all hazards.</summary>
public sealed class BattleDamage(NetworkSession network, BattlePhase phase, BattleVehicles vehicles, GameStats stats, BattleLog log)
{
    /// <summary>Seconds to wait for the room to report who destroyed a vehicle. No report arrives while the connection is lost.</summary>
    private const double MaxKillReportSeconds = 2;

    /// <summary>The map's flags or bases, if it has any.</summary>
    internal CtfManager? Objectives { get; set; }

    /// <summary>Applies a hit by a vehicle that this client simulates, and notifies the other clients.</summary>
    /// <returns>Whether the target is destroyed.</returns>
    public bool HitByLocalVehicle(VehicleController shooter, VehicleController target, int hitDamage, bool isEngineHit)
    {
        if (shooter.Owner.IsTeamA == target.Owner.IsTeamA || target.IsDestroyed) return false;
        // Round up or down at random, so that armour that absorbs less than one hit point per shot still helps on average.
        var damage = Dice.RoundRandomly(hitDamage * (100 - target.Stats.Armour) / 100f);
        target.EnergyShield.ShowHit();
        shooter.HitEnemies++;
        if (!network.IsOffline) ReportHit(shooter, target, damage, isEngineHit);
        else if (isEngineHit && Dice.NextInteger(1, 101) <= target.Stats.FireChance) target.EngineFire.Start();
        return Hit(target.Node, damage, shooter.Node);
    }

    /// <summary>Sends the damage directly to the other clients, and everything that has to last to the room.</summary>
    private void ReportHit(VehicleController shooter, VehicleController target, int damage, bool isEngineHit)
    {
        if (target.Network is { } targetNetwork) shooter.Network?.SendEventEnemyTankIsHit(targetNetwork.NetId, damage);
        if (phase.IsOver) return;
        var isTakingBase = Objectives?.IsCapturingBase(target) == true;
        ReportEffects(shooter, target, defencePoints: isTakingBase ? 1 : 0, isEngineHit);
    }

    /// <summary>Reports the effects of a hit other than damage to the room: fires, and points for defending a base.</summary>
    internal void ReportEffects(VehicleController shooter, VehicleController target, int defencePoints, bool isEngineHit)
    {
        if (network.Room == null)
        {
            Log.Info("SetRoomCustomPropertiesLocalTankHitTank - not joined in room");
            return;
        }
        Dictionary<string, Value> changes = [];
        if (defencePoints > 0)
        {
            var defender = stats.GetPlayerStats(shooter.PlayerId);
            defender.DefenceHits += defencePoints;
            changes[VehicleProperties.GetKey(shooter.PlayerId, RoomKeys.DefencePoints)] = defender.DefenceHits;
        }
        var catchesFire = isEngineHit && target.Stats.FireChance >= Dice.NextInteger(1, 101);
        if (catchesFire) changes[VehicleProperties.GetKey(target.PlayerId, RoomKeys.IsBurningKey)] = RoomKeys.Yes;
        if (changes.Count > 0) network.Client.Write(changes);
        log.WriteHit(shooter, target, $"{target.Health.Current} left {string.Join(' ', changes)}");
    }

    /// <summary>Applies a hit. The shooter's client has already determined the damage.</summary>
    /// <returns>Whether the target is destroyed.</returns>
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
        var damageInfo = new DamageInfo(target, lostHP, DamageKind.Shot, shooter);
        foreach (var listener in IBattleListener.All) listener.OnVehicleDamaged(damageInfo);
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
        var damageInfo = new DamageInfo(vehicle, previousHP - vehicle.Health.Current, kind);
        foreach (var listener in IBattleListener.All) listener.OnVehicleDamaged(damageInfo);
        if (!vehicle.IsDestroyed) return false;
        vehicle.Explode(shooter: vehicle.Node); // nobody gets the kill
        vehicle.HazardDamage = null;
        return true;
    }

    /// <summary>Corrects all hit points when a bot gets a new driver, because hits that the old driver applied may not count.</summary>
    /// <param name="isNewDriver">Whether this client now drives the bot. It has seen all hits that count, so no vehicle gets hit points
    /// back.</param>
    internal void ApplyRoomHitPoints(bool isNewDriver)
    {
        foreach (var vehicle in vehicles.All)
        {
            var roomHitPoints = network.GetVehicle(vehicle.PlayerId).HitPoints ?? 0;
            if (roomHitPoints <= 0 || vehicle.IsDestroyed) continue;
            if (roomHitPoints < vehicle.Health.Current || !isNewDriver) vehicle.Health.SetAfterHit(roomHitPoints);
        }
    }

    public void Extinguish(VehicleController vehicle)
    {
        if (network.IsOffline) vehicle.EngineFire.Stop();
        else network.GetVehicle(vehicle.PlayerId).StopBurning();
    }

    /// <summary>Waits for the room to decide who gets the kill, because each client may have seen a different last shot.</summary>
    /// <param name="lastShooter">The vehicle that fired the last shot as seen by this client. It gets the kill if the room doesn't
    /// respond.</param>
    public IEnumerator<Wait> ConfirmKill(VehicleController vehicle, VehicleController? lastShooter)
    {
        var isAlone = network.IsOffline || network.Room is { OtherPlayers.Count: 0 };
        var deadline = isAlone ? Clock.Now : Clock.Now + MaxKillReportSeconds;
        var roomVehicle = network.GetVehicle(vehicle.PlayerId);
        while (Clock.Now < deadline && roomVehicle.DestroyerId == null) yield return Wait.ForFrames(1);
        var killer = FindKiller(roomVehicle.DestroyerId, lastShooter);
        // After the battle, everyone's kills are read from the room instead.
        if (!phase.IsOver && killer != null) stats.GetPlayerStats(killer.PlayerId).Kills++;
        foreach (var listener in IBattleListener.All) listener.OnKillConfirmed(vehicle, killer);
    }

    private VehicleController? FindKiller(int? destroyerId, VehicleController? lastShooter) => destroyerId switch
    {
        null => lastShooter,
        0 => null, // nobody gets the kill
        { } playerId => vehicles.FindByPlayerId(playerId) ?? lastShooter,
    };
}
