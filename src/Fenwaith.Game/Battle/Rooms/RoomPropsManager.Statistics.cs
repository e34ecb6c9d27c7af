using Fenwaith.Net;

namespace Fenwaith.Game;

// Everyone's achievements in the battle. The room keeps them for the results screen and for players who reconnect.
public sealed partial class RoomPropsManager
{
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

    /// <summary>How much of the base the vehicle has captured, in per cent.</summary>
    internal static int GetCapturePoints(int playerId) => GetStoredValue(playerId, RoomKeys.CapturePoints, defaultValue: 0);

    public int GetDamageTankFromRoomProp(int playerId) => GetStoredValue(playerId, RoomKeys.Damage, defaultValue: 0);
}
