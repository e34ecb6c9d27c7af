using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Reports the effects of a hit other than damage to the room: fires, and points for defending a base.</summary>
internal static class HitReport
{
    /// <param name="stats">The battle's statistics, which count the points.</param>
    /// <param name="defencePoints">Points for hitting an enemy who was capturing the shooter's base.</param>
    public static void Send(RoomClient client, VehicleController shooter, VehicleController target, GameStats stats, int defencePoints, bool isEngineHit)
    {
        if (client.Room == null)
        {
            Log.Info("SetRoomCustomPropertiesLocalTankHitTank - not joined in room");
            return;
        }
        Dictionary<string, Value> changes = [];
        if (defencePoints > 0)
        {
            var defender = stats.GetPlayerStats(shooter.PlayerId);
            defender.DecapturedPoints += defencePoints;
            changes[VehicleProperties.GetKey(shooter.PlayerId, RoomKeys.DefencePoints)] = defender.DecapturedPoints;
        }
        var catchesFire = isEngineHit && target.Stats.FireChance >= Dice.NextInteger(1, 101);
        if (catchesFire) changes[VehicleProperties.GetKey(target.PlayerId, RoomKeys.IsBurningKey)] = RoomKeys.Yes;
        if (changes.Count > 0) client.Write(changes);
        BattleLog.Write(shooter, target.NickName, BattleLog.Hit, $"{target.CurrentHP} left {string.Join(' ', changes)}");
    }
}
