namespace Fenwaith.Game;

/// <summary>Sends events of the battle to the server's log, so that developers can track down differences between clients.</summary>
public sealed class BattleLog(NetworkSession network, FightingVehicles fightingVehicles)
{
    // Types of events, as numbered in the log
    private const int Hit = 0, Result = 1;

    public void WriteHit(VehicleController shooter, VehicleController target, string details) =>
        Write(shooter, target.NickName, Hit, details);
    public void WriteResult(VehicleController? ownVehicle, string result) => Write(ownVehicle, otherNick: "", Result, result);

    private void Write(VehicleController? vehicle, string otherNick, int type, string details)
    {
        if (!DebugOptions.ReportsBattleEvents || vehicle == null) return;
        var (ownCount, enemyCount) = fightingVehicles.Count();
        var score = $"{ownCount}:{enemyCount}";
        var roomName = network.Room?.Name ?? "";
        BackEndManager.Instance?.Developers.SendBattleEvent(new(
            roomName, vehicle.NickName, otherNick, type, details, score, vehicle.Owner.IsTeamA, vehicle.IsLocalBot));
    }
}
