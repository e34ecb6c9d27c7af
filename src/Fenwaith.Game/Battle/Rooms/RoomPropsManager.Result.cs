using Fenwaith.Net;

namespace Fenwaith.Game;

// The result of the battle. The room stores it, and each client ends its battle once it has seen the same outcome. This part also reads the
// data that the room keeps for the statistics and for players who reconnect.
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
        LogEvent(GameManager.Instance?.GetMyTankController(), otherNick: "", type: 1, $"{result}");
    }

    /// <summary>Logs an event for the developers, to track down differences between clients.</summary>
    private static void LogEvent(VehicleController? vehicle, string otherNick, int type, string details)
    {
        if (!AppManager.IsDebugNet || vehicle == null || GameManager.Instance is not { } battle) return;
        var (ownCount, enemyCount) = battle.CountFightingVehicles();
        var score = $"{ownCount}:{enemyCount}";
        var roomName = GameNetwork.GetJoinedRoomName();
        BackEndManager.Instance?.LogDebugNet(roomName, vehicle.NickName, otherNick, type, details, score, vehicle.isTeamA, vehicle.IsAI);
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
        var isTeamA = battle.GetMyTankController()?.isTeamA ?? GameConfig.Player.IsTeamA;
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
        battle.GameOverFromPropsChange(outcome);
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

    /// <summary>Whether a vehicle that is missing on this client is alive in the room, or its player is still loading the map.</summary>
    internal static bool IsVehicleExpected(int playerId)
    {
        if (GameNetwork.Client.Room is not { } room) return false;
        var destroyedValue = room[Key(playerId, RoomKeys.IsDestroyedKey)];
        return destroyedValue.Kind == ValueKind.Int ? destroyedValue.Int == 0 : GameNetwork.IsSpawnerInRoom(playerId);
    }

    /// <summary>Whether the vehicle has been spawned, even if it hasn't arrived on this client yet.</summary>
    internal static bool IsVehicleInRoom(int playerId) =>
        GameNetwork.Client.Room is { } room && room[Key(playerId, RoomKeys.IsDestroyedKey)].Kind != ValueKind.None;

    /// <summary>Replaces everyone's kills, and the other statistics of the player's team, with the values stored in the room.</summary>
    public void GetResultGameFromRoom()
    {
        if (GameNetwork.Client.Room is not { } room) return;
        CountKills(room);
        CheckCapturePoints();
        foreach (var player in GameStats.Instance.GetMyTeamPlayers())
        {
            if (room[Key(player.PlayerId, RoomKeys.DefencePoints)].Int is > 0 and var points) player.DecapturedPoints = points;
            player.HasCapturedEnemyFlag = room[Key(player.PlayerId, RoomKeys.HasWonByFlagKey)].Int == 1;
            player.HasReturnedYouFlag = room[Key(player.PlayerId, RoomKeys.HasReturnedFlagKey)].Int == 1;
            if (room[Key(player.PlayerId, RoomKeys.Damage)] is { Kind: ValueKind.Int } damage) player.Damage = damage.Int;
        }
    }

    /// <summary>Reads everyone's kills from the room, including those that this client missed while it was disconnected.</summary>
    internal static void CountKills(Room room)
    {
        var stats = GameStats.Instance;
        var allPlayers = stats.PlayerStatsDict.Values;
        foreach (var player in allPlayers) player.Kills = 0;
        foreach (var player in allPlayers)
            if (room[Key(player.PlayerId, RoomKeys.Destroyer)].Int is >= 1 and var destroyerId) stats.GetPlayerStats(destroyerId).Kills++;
    }

    /// <summary>Calculates how much each player on this team has contributed to capturing the base, in per cent.</summary>
    public void CheckCapturePoints()
    {
        if (GameNetwork.Client.Room is not { } room) return;
        var team = GameStats.Instance.GetMyTeamPlayers();
        var isCaptured = CtfManager.Instance is { CtfGameResult: GameResultEnum.Victory };
        var totalPoints = 0;
        foreach (var player in team)
        {
            var points = room[Key(player.PlayerId, RoomKeys.CapturePoints)].Int;
            if (points < 1) continue;
            player.CapturedPoints = isCaptured ? points : 0;
            totalPoints += points;
        }
        if (!isCaptured || totalPoints == 0) return;
        foreach (var player in team) player.CapturedPoints = (int)MathF.Round(player.CapturedPoints * 100f / totalPoints);
    }

    /// <returns>The vehicle's hit points. -1 if the room doesn't know the vehicle yet.</returns>
    public int GetHPTankFromRoomProp(int playerId)
    {
        if (GetStoredValue(playerId, RoomKeys.IsDestroyedKey, defaultValue: 0) == 1) return 0;
        return GetStoredValue(playerId, RoomKeys.HitPoints, defaultValue: -1);
    }

    /// <returns>Id of the player who destroyed the vehicle. 0 if nobody gets the kill. Null until the room has recorded the
    /// destruction.</returns>
    internal static int? GetDestroyerId(int playerId) => GetStoredValue(playerId, RoomKeys.IsDestroyedKey, defaultValue: 0) == 1
        ? GetStoredValue(playerId, RoomKeys.Destroyer, defaultValue: 0)
        : null;

    /// <summary>How much of the base the vehicle has captured, in per cent.</summary>
    internal static int GetCapturePoints(int playerId) => GetStoredValue(playerId, RoomKeys.CapturePoints, defaultValue: 0);

    public int GetDamageTankFromRoomProp(int playerId) => GetStoredValue(playerId, RoomKeys.Damage, defaultValue: 0);

    /// <summary>
    /// Whether the vehicle is on fire according to the room. The fire may have started before the vehicle arrived on this client.
    /// </summary>
    public bool IsBurning(int playerId) => GameNetwork.Client.Room?[Key(playerId, RoomKeys.IsBurningKey)].Text == RoomKeys.Yes;

    /// <summary>Where a wreck has come to rest. Null while it is still moving.</summary>
    internal static (Vector3 Position, Quaternion Rotation)? GetWreckPose(int playerId)
    {
        if (GameNetwork.Client.Room?[Key(playerId, RoomKeys.WreckPosition)].Text is not { Length: > 0 } poseText) return null;
        var fields = new FieldReader(poseText, " ");
        var position = new Vector3(fields.ReadFloat(), fields.ReadFloat(), fields.ReadFloat());
        var angles = new Vector3(fields.ReadFloat(), fields.ReadFloat(), fields.ReadFloat());
        return fields.HasFailed ? null : (position, Rotations.FromAngles(angles));
    }

    private static bool IsDecidedByObjective => CtfManager.Instance is { CtfGameResult: not GameResultEnum.NA };

    private static int GetStoredValue(int playerId, string keySuffix, int defaultValue) =>
        GameNetwork.Client.Room?[Key(playerId, keySuffix)] is { Kind: ValueKind.Int } value ? value.Int : defaultValue;
}
