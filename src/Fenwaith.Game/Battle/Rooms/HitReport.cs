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
            defender.DefenceHits += defencePoints;
            changes[VehicleProperties.GetKey(shooter.PlayerId, RoomKeys.DefencePoints)] = defender.DefenceHits;
        }
        var catchesFire = isEngineHit && target.Stats.FireChance >= Dice.NextInteger(1, 101);
        if (catchesFire) changes[VehicleProperties.GetKey(target.PlayerId, RoomKeys.IsBurningKey)] = RoomKeys.Yes;
        if (changes.Count > 0) client.Write(changes);
        BattleLog.Write(shooter, target.NickName, BattleLog.Hit, $"{target.CurrentHP} left {string.Join(' ', changes)}");
    }
}

/// <summary>Sends events of the battle to the server's log, so that developers can track down differences between clients.</summary>
internal static class BattleLog
{
    // Types of events, as numbered in the log
    public const int Hit = 0, Result = 1;

    public static void Write(VehicleController? vehicle, string otherNick, int type, string details)
    {
        if (!DebugOptions.ReportsBattleEvents || vehicle == null || GameManager.Instance is not { } battle) return;
        var (ownCount, enemyCount) = battle.FightingVehicles.Count();
        var score = $"{ownCount}:{enemyCount}";
        var roomName = GameNetwork.GetJoinedRoomName();
        BackEndManager.Instance?.Developers.SendNetworkEvent(
            roomName, vehicle.NickName, otherNick, type, details, score, vehicle.isTeamA, vehicle.IsAI);
    }
}
