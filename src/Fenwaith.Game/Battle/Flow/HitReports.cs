namespace Fenwaith.Game;

/// <summary>Notifies the other clients of hits by the vehicles that this client simulates.</summary>
internal sealed class HitReports(NetworkSession network, BattlePhase phase, GameStats stats, BattleLog log)
{
    public CtfManager? Objectives { get; set; }

    /// <summary>Sends the damage directly to the other clients, and everything that has to last to the room.</summary>
    public void ReportHit(VehicleController shooter, VehicleController target, int damage, bool isEngineHit)
    {
        if (target.Network is { } targetNetwork) shooter.Network?.Calls?.SendHit(targetNetwork.NetId, damage);
        if (phase.IsOver) return;
        var isTakingBase = Objectives?.IsCapturingBase(target) == true;
        SaveLastingEffects(shooter, target, defencePoints: isTakingBase ? 1 : 0, isEngineHit);
    }

    /// <summary>Saves the effects of a hit other than damage in the room: fires, and points for defending a base.</summary>
    public void SaveLastingEffects(VehicleController shooter, VehicleController target, int defencePoints, bool isEngineHit)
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
        if (isEngineHit && RollForFire(target))
            changes[VehicleProperties.GetKey(target.PlayerId, RoomKeys.IsBurningKey)] = RoomKeys.Yes;
        if (changes.Count > 0) network.Client.Write(changes);
        log.WriteHit(shooter, target, $"{target.Health.Current} left {string.Join(' ', changes)}");
    }

    /// <summary>Decides at random whether a hit on the engine sets fire to the vehicle.</summary>
    public static bool RollForFire(VehicleController target) => Dice.NextInteger(1, 101) <= target.Stats.FireChance;
}
