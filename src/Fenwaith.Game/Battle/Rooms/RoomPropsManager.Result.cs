using Fenwaith.Net;

namespace Fenwaith.Game;

// The result of the battle. The room stores it, and each client ends its battle once it has seen the same outcome.
public sealed partial class RoomPropsManager
{
    /// <summary>The room's properties at the start of a battle.</summary>
    internal static Dictionary<string, Value> InitialProperties => new()
    {
        [RoomKeys.Result] = (int)RoomGameResultEnum.InGame,
        [RoomKeys.Objective] = 0,
        [GetFlagKey(isTeamA: true)] = 0,
        [GetFlagKey(isTeamA: false)] = 0,
    };

    /// <summary>Reports the result of the battle. The report is ignored if another client was quicker.</summary>
    public static void SetGameResultProperties(RoomGameResultEnum result)
    {
        Write(new() { [RoomKeys.Result] = (int)result }, GetResultPrecondition());
        LogEvent(GameManager.Instance?.Vehicles.Own, otherNick: "", type: 1, $"{result}");
    }

    /// <summary>Logs an event for the developers, to track down differences between clients.</summary>
    private static void LogEvent(VehicleController? vehicle, string otherNick, int type, string details)
    {
        if (!AppManager.IsDebugNet || vehicle == null || GameManager.Instance is not { } battle) return;
        var (ownCount, enemyCount) = battle.CountFightingVehicles();
        var score = $"{ownCount}:{enemyCount}";
        var roomName = GameNetwork.GetJoinedRoomName();
        BackEndManager.Instance?.Developers.SendNetworkEvent(
            roomName, vehicle.NickName, otherNick, type, details, score, vehicle.isTeamA, vehicle.IsAI);
    }

    /// <summary>Condition for writing a new result: the room's result hasn't changed since this client last saw it.</summary>
    private static Dictionary<string, Value> GetResultPrecondition() => new()
    {
        [RoomKeys.Result] = GameNetwork.Client.Room?[RoomKeys.Result] ?? default,
    };

    /// <summary>
    /// Ends the battle with the room's result, if this client agrees. The server can't know whether a team has reached the map's objective,
    /// so each client checks that itself.
    /// </summary>
    public void SetGameResult(RoomGameResultEnum result, bool hasEveryoneLeft = false)
    {
        if (GameManager.Instance is not { IsGameOver: false } battle) return;
        // After a reconnect, the result may arrive before the player's vehicle.
        var isTeamA = battle.Vehicles.Own?.isTeamA ?? GameConfig.Player.IsTeamA;
        var outcome = result switch
        {
            RoomGameResultEnum.VictoryA => isTeamA ? GameResultEnum.Victory : GameResultEnum.Defeat,
            RoomGameResultEnum.VictoryB => isTeamA ? GameResultEnum.Defeat : GameResultEnum.Victory,
            RoomGameResultEnum.Draw => GameResultEnum.Draw,
            _ => GameResultEnum.NA,
        };
        if (outcome == GameResultEnum.NA) return;
        var isWonByObjective = GameNetwork.Client.Room?[RoomKeys.Objective].Int == (int)result;
        var isConfirmed = !isWonByObjective || IsDecidedByObjective || IsDecidedByVehicles(battle, outcome);
        if (!isConfirmed && !hasEveryoneLeft) return;
        // Everyone else has accepted the result, so the objective was reached, even though this client hasn't seen it.
        if (!isConfirmed) CtfManager.Instance?.SetWinner(result);
        battle.End.Finish(outcome);
    }

    private static bool IsDecidedByVehicles(GameManager battle, GameResultEnum outcome)
    {
        var (ownCount, enemyCount) = battle.CountFightingVehicles();
        return (outcome == GameResultEnum.Victory ? enemyCount : ownCount) == 0;
    }

    /// <summary>Whether the room already contains the battle's result.</summary>
    internal static bool HasResult =>
        GameNetwork.Client.Room is { } room && room[RoomKeys.Result].Int != (int)RoomGameResultEnum.InGame;

    /// <summary>
    /// Checks the room's result again once all vehicles are back after a reconnect. If all other players have left, they have accepted the
    /// result, so this client accepts it too.
    /// </summary>
    /// <returns>Whether the room has a result that this client still rejects.</returns>
    internal bool RecheckResult()
    {
        if (!HasResult || GameNetwork.Client.Room is not { } room) return false;
        SetGameResult((RoomGameResultEnum)room[RoomKeys.Result].Int, hasEveryoneLeft: room.OtherPlayers.Count == 0);
        return GameManager.Instance is { IsGameOver: false };
    }

    private static bool IsDecidedByObjective => CtfManager.Instance is { CtfGameResult: not GameResultEnum.NA };
}
