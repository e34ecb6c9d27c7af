namespace Fenwaith.Game;

/// <summary>Sends events of the battle to the server's log, so that developers can track down differences between clients.</summary>
public sealed class BattleLog(NetworkSession network, FightingVehicles fightingVehicles)
{
    /// <summary>Types of events, as numbered in the log.</summary>
    private enum EventType { Hit = 0, Result = 1 }

    public void WriteHit(VehicleController shooter, VehicleController target, string details) =>
        Write(EventType.Hit, shooter, target.NickName, details);

    public void WriteResult(VehicleController? ownVehicle, string result) =>
        Write(EventType.Result, ownVehicle, targetNick: "", result);

    private void Write(EventType type, VehicleController? vehicle, string targetNick, string details)
    {
        if (!DebugOptions.ReportsBattleEvents || vehicle == null) return;
        var (ownCount, enemyCount) = fightingVehicles.Count();
        var score = $"{ownCount}:{enemyCount}";
        var roomName = network.Room?.Name ?? "";
        BackEndManager.Instance?.Battles.SendBattleEvent(new(
            roomName, vehicle.NickName, targetNick, (int)type, details, score, vehicle.Owner.IsTeamA, vehicle.IsLocalBot));
    }
}
