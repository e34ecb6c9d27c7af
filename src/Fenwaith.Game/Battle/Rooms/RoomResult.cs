using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The result of the battle. The room stores it, and each client ends its battle once it has seen the same outcome.</summary>
internal static class RoomResult
{
    /// <summary>Whether the room already contains the battle's result.</summary>
    public static bool IsDecided =>
        GameNetwork.Client.Room is { } room && room[RoomKeys.Result].Int != (int)RoomGameResultEnum.InGame;

    /// <summary>The room's properties at the start of a battle.</summary>
    public static Dictionary<string, Value> CreateInitialProperties() => new()
    {
        [RoomKeys.Result] = (int)RoomGameResultEnum.InGame,
        [RoomKeys.Objective] = 0,
        [RoomKeys.FlagA] = 0,
        [RoomKeys.FlagB] = 0,
    };

    /// <summary>
    /// Reports the result of the battle. The report is ignored if another client was quicker, and has changed the result that this client
    /// last saw.
    /// </summary>
    public static void Report(RoomGameResultEnum result, VehicleController? ownVehicle)
    {
        Dictionary<string, Value> changes = new() { [RoomKeys.Result] = (int)result };
        Dictionary<string, Value> expectedValues = new() { [RoomKeys.Result] = GameNetwork.Client.Room?[RoomKeys.Result] ?? default };
        GameNetwork.Client.Write(changes, expectedValues);
        BattleLog.Write(ownVehicle, otherNick: "", BattleLog.Result, $"{result}");
    }

    /// <summary>
    /// Ends the battle with the room's result, if this client agrees. The server can't know whether a team has reached the map's objective,
    /// so each client checks that itself.
    /// </summary>
    /// <param name="hasEveryoneLeft">Whether all other players have left, and have therefore accepted the result.</param>
    public static void Accept(RoomGameResultEnum result, GameManager battle, bool hasEveryoneLeft = false)
    {
        if (battle.IsGameOver || GetOutcome(result, battle) is not { } outcome) return;
        var objectives = CtfManager.Instance;
        var isWonByObjective = GameNetwork.Client.Room?[RoomKeys.Objective].Int == (int)result;
        var isConfirmed = !isWonByObjective || objectives is { CtfGameResult: not GameResultEnum.NA } || IsLastTeam(battle, outcome);
        if (!isConfirmed && !hasEveryoneLeft) return;
        // Everyone else has accepted the result, so the objective was reached, even though this client hasn't seen it.
        if (!isConfirmed) objectives?.SetWinner(result);
        battle.End.Finish(outcome);
    }

    /// <summary>
    /// Checks the room's result again once all vehicles are back after a reconnect. If all other players have left, they have accepted the
    /// result, so this client accepts it too.
    /// </summary>
    /// <returns>Whether the room has a result that this client still rejects.</returns>
    public static bool Recheck(GameManager battle)
    {
        if (!IsDecided || GameNetwork.Client.Room is not { } room) return false;
        Accept((RoomGameResultEnum)room[RoomKeys.Result].Int, battle, hasEveryoneLeft: room.OtherPlayers.Count == 0);
        return !battle.IsGameOver;
    }

    /// <summary>What the room's result means for the player. Null if the battle isn't decided.</summary>
    private static GameResultEnum? GetOutcome(RoomGameResultEnum result, GameManager battle)
    {
        if (result == RoomGameResultEnum.Draw) return GameResultEnum.Draw;
        if (result is not (RoomGameResultEnum.VictoryA or RoomGameResultEnum.VictoryB)) return null;
        // After a reconnect, the result may arrive before the player's vehicle.
        var isTeamA = battle.Vehicles.Own?.isTeamA ?? GameConfig.Player.IsTeamA;
        return isTeamA == (result == RoomGameResultEnum.VictoryA) ? GameResultEnum.Victory : GameResultEnum.Defeat;
    }

    /// <summary>Whether the losing team has no vehicles left.</summary>
    private static bool IsLastTeam(GameManager battle, GameResultEnum outcome)
    {
        var (ownCount, enemyCount) = battle.CountFightingVehicles();
        return (outcome == GameResultEnum.Victory ? enemyCount : ownCount) == 0;
    }
}
