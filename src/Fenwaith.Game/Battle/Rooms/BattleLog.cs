namespace Fenwaith.Game;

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
