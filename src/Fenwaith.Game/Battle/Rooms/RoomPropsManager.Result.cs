using Fenwaith.Net;

namespace Fenwaith.Game;

// The result: the room keeps one, and each machine ends its battle when it sees the same.
// And what the room knows at the end and on the way back.
public sealed partial class RoomPropsManager
{
    /// <summary>What the room holds when a battle begins.</summary>
    internal static Dictionary<string, Value> Beginning => new()
    {
        [RoomKeys.Result] = (int)RoomGameResultEnum.InGame,
        [RoomKeys.Aim] = 0,
        [FlagKey(isTeamA: true)] = 0,
        [FlagKey(isTeamA: false)] = 0,
    };

    /// <summary>Counts only when nobody was quicker.</summary>
    public static void SetGameResultProperties(RoomGameResultEnum result)
    {
        Write(new() { [RoomKeys.Result] = (int)result }, WhileUndecided());
        Report(GameManager.Instance?.GetMyTankController(), other: "", type: 1, $"{result}");
    }

    /// <summary>Tells the makers, while they look for a fault between machines.</summary>
    private static void Report(VehicleController? own, string other, int type, string text)
    {
        if (!AppManager.IsDebugNet || own == null || GameManager.Instance is not { } battle) return;
        var (friends, enemies) = battle.StillFighting();
        var left = $"{friends}:{enemies}";
        var room = GameNetwork.GetJoinedRoomName();
        BackEndManager.Instance?.LogDebugNet(room, own.NickName, other, type, text, left, own.isTeamA, own.IsAI);
    }

    /// <summary>
    /// For what counts only until the room has a result. While the battle goes on here, whatever the room holds is no result that this
    /// machine believes, and the next one replaces it.
    /// </summary>
    private static Dictionary<string, Value> WhileUndecided() => new()
    {
        [RoomKeys.Result] = GameNetwork.Client.Room?[RoomKeys.Result] ?? default,
    };

    /// <summary>
    /// Takes the room's result over. The server has counted vehicles and time; whether an aim of the map is reached, it can't know, so
    /// that must be seen here too.
    /// </summary>
    public void SetGameResult(RoomGameResultEnum result, bool hasEveryoneLeft = false)
    {
        if (GameManager.Instance is not { IsGameOver: false } battle) return;
        // After a lost connection the result may come before the own vehicle.
        var isTeamA = battle.GetMyTankController()?.isTeamA ?? GameConfig.Player.IsTeamA;
        var outcome = result switch
        {
            RoomGameResultEnum.VictoryA => isTeamA ? GameResultEnum.Victory : GameResultEnum.Defeat,
            RoomGameResultEnum.VictoryB => isTeamA ? GameResultEnum.Defeat : GameResultEnum.Victory,
            RoomGameResultEnum.Draw => GameResultEnum.Draw,
            _ => GameResultEnum.NA,
        };
        if (outcome == GameResultEnum.NA) return;
        var isByAim = GameNetwork.Client.Room?[RoomKeys.Aim].Int == (int)result;
        var isSeenHere = !isByAim || HasObjectiveResult || IsDecidedByVehicles(battle, outcome);
        if (!isSeenHere && !hasEveryoneLeft) return;
        if (!isSeenHere) CtfManager.Instance?.Win(result); // as the others have seen it
        battle.GameOverFromPropsChange(outcome);
    }

    private static bool IsDecidedByVehicles(GameManager battle, GameResultEnum outcome)
    {
        var (own, enemies) = battle.StillFighting();
        return (outcome == GameResultEnum.Victory ? enemies : own) == 0;
    }

    /// <summary>Somebody has found the battle decided.</summary>
    internal static bool HasResult => GameNetwork.Client.Room is { } room && room[RoomKeys.Result].Int != (int)RoomGameResultEnum.InGame;

    /// <summary>
    /// Looks at the room's result again, once all vehicles are back after a lost connection. When all others have gone,
    /// they have believed it.
    /// </summary>
    /// <returns>Whether the room holds a result that this machine still doesn't believe.</returns>
    internal bool IsResultOpen()
    {
        if (!HasResult || GameNetwork.Client.Room is not { } room) return false;
        SetGameResult((RoomGameResultEnum)room[RoomKeys.Result].Int, hasEveryoneLeft: room.Others.Count == 0);
        return GameManager.Instance is { IsGameOver: false };
    }

    /// <summary>Whether a vehicle that this machine does not have is alive in the room, or its player still loads the map.</summary>
    internal static bool IsVehicleToCome(int playerId)
    {
        if (GameNetwork.Client.Room is not { } room) return false;
        var fate = room[Key(playerId, RoomKeys.IsDestroyed)];
        return fate.Kind == ValueKind.Int ? fate.Int == 0 : GameNetwork.IsBringerInRoom(playerId);
    }

    /// <summary>Whether somebody has brought the vehicle, even when it has not come here yet.</summary>
    internal static bool IsVehicleInRoom(int playerId) =>
        GameNetwork.Client.Room is { } room && room[Key(playerId, RoomKeys.IsDestroyed)].Kind != ValueKind.None;

    /// <summary>Corrects everybody's kills by what the room has counted, and the own side's other records.</summary>
    public void GetResultGameFromRoom()
    {
        if (GameNetwork.Client.Room is not { } room) return;
        CountKills(room);
        CheckCapturePoints();
        foreach (var player in GameStats.Instance.GetMyTeamPlayers())
        {
            if (room[Key(player.PlayerId, RoomKeys.Defence)].Int is > 0 and var points) player.DecapturedPoints = points;
            player.HasCapturedEnemyFlag = room[Key(player.PlayerId, RoomKeys.HasWonByFlag)].Int == 1;
            player.HasReturnedYouFlag = room[Key(player.PlayerId, RoomKeys.HasSavedFlag)].Int == 1;
            if (room[Key(player.PlayerId, RoomKeys.Damage)] is { Kind: ValueKind.Int } damage) player.Damage = damage.Int;
        }
    }

    /// <summary>Also those that this machine has missed while its line was lost.</summary>
    internal static void CountKills(Room room)
    {
        var stats = GameStats.Instance;
        var all = stats.PlayerStatsDict.Values;
        foreach (var player in all) player.Kills = 0;
        foreach (var player in all)
            if (room[Key(player.PlayerId, RoomKeys.Destroyer)].Int is >= 1 and var destroyer) stats.GetPlayerStats(destroyer).Kills++;
    }

    /// <summary>Each player's share of the captured base, in percent.</summary>
    public void CheckCapturePoints()
    {
        if (GameNetwork.Client.Room is not { } room) return;
        var team = GameStats.Instance.GetMyTeamPlayers();
        var isCaptured = CtfManager.Instance is { CtfGameResult: GameResultEnum.Victory };
        var sum = 0;
        foreach (var player in team)
        {
            var points = room[Key(player.PlayerId, RoomKeys.Taken)].Int;
            if (points < 1) continue;
            player.CapturedPoints = isCaptured ? points : 0;
            sum += points;
        }
        if (!isCaptured || sum == 0) return;
        foreach (var player in team) player.CapturedPoints = (int)MathF.Round(player.CapturedPoints * 100f / sum);
    }

    /// <returns>-1 when the room does not know the vehicle yet.</returns>
    public int GetHPTankFromRoomProp(int playerId)
    {
        if (Remembered(playerId, RoomKeys.IsDestroyed, absent: 0) == 1) return 0;
        return Remembered(playerId, RoomKeys.HitPoints, absent: -1);
    }

    /// <returns>Whose kill the vehicle is; 0 for nobody's, none while the room does not know that it is destroyed.</returns>
    internal static int? DestroyerOf(int playerId) => Remembered(playerId, RoomKeys.IsDestroyed, absent: 0) == 1
        ? Remembered(playerId, RoomKeys.Destroyer, absent: 0)
        : null;

    /// <summary>What the vehicle has taken of the base in which it stands, in percent.</summary>
    internal static int GetCapturePoints(int playerId) => Remembered(playerId, RoomKeys.Taken, absent: 0);

    public int GetDamageTankFromRoomProp(int playerId) => Remembered(playerId, RoomKeys.Damage, absent: 0);

    /// <summary>For a vehicle that has just come; its fire may have broken out before.</summary>
    public bool IsBurning(int playerId) => GameNetwork.Client.Room?[Key(playerId, RoomKeys.Burns)].Text == RoomKeys.Yes;

    /// <summary>Where a wreck has come to rest; none while it still moves.</summary>
    internal static (Vector3 Place, Quaternion Turn)? RestOf(int playerId)
    {
        if (GameNetwork.Client.Room?[Key(playerId, RoomKeys.Rest)].Text is not { Length: > 0 } told) return null;
        var fields = new FieldReader(told, " ");
        var place = new Vector3(fields.Real(), fields.Real(), fields.Real());
        var angles = new Vector3(fields.Real(), fields.Real(), fields.Real());
        return fields.HasFailed ? null : (place, Turns.FromAngles(angles));
    }

    private static bool HasObjectiveResult => CtfManager.Instance is { CtfGameResult: not GameResultEnum.NA };

    private static int Remembered(int playerId, string suffix, int absent) =>
        GameNetwork.Client.Room?[Key(playerId, suffix)] is { Kind: ValueKind.Int } value ? value.Int : absent;
}
