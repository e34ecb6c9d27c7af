namespace Fenwaith.Game;

/// <summary>Everyone's achievements, which the room keeps for the results screen and for players who reconnect.</summary>
internal static class RoomStatistics
{
    /// <summary>Replaces everyone's kills, and the other statistics of the player's team, with the values stored in the room.</summary>
    public static void ReadAll(Room room, GameStats stats)
    {
        ReadKills(room, stats);
        ReadCapturePoints(room, stats);
        foreach (var player in stats.GetMyTeamPlayers())
        {
            if (Read(RoomKeys.DefencePoints).Int is > 0 and var points) player.DefenceHits = points;
            player.HasCapturedEnemyFlag = Read(RoomKeys.HasWonByFlagKey).Int == 1;
            player.HasReturnedOwnFlag = Read(RoomKeys.HasReturnedFlagKey).Int == 1;
            if (Read(RoomKeys.Damage) is { Kind: ValueKind.Int } damage) player.Damage = damage.Int;

            Value Read(string keySuffix) => room[VehicleProperties.GetKey(player.PlayerId, keySuffix)];
        }
    }

    public static void ReadKills(Room room, GameStats stats)
    {
        var allPlayers = stats.Players.Values;
        foreach (var player in allPlayers) player.Kills = 0;
        foreach (var player in allPlayers)
        {
            var destroyerId = room[VehicleProperties.GetKey(player.PlayerId, RoomKeys.Destroyer)].Int;
            if (destroyerId >= 1) stats.GetPlayerStats(destroyerId).Kills++;
        }
    }

    /// <summary>Calculates how much each player on this team has contributed to capturing the base, in per cent.</summary>
    public static void ReadCapturePoints(Room room, GameStats stats)
    {
        var team = stats.GetMyTeamPlayers();
        var isCaptured = CtfManager.Instance is { CtfGameResult: GameResultEnum.Victory };
        var totalPoints = 0;
        foreach (var player in team)
        {
            var points = room[VehicleProperties.GetKey(player.PlayerId, RoomKeys.CapturePoints)].Int;
            if (points < 1) continue;
            player.CapturedPercent = isCaptured ? points : 0;
            totalPoints += points;
        }
        if (!isCaptured || totalPoints == 0) return;
        foreach (var player in team)
            player.CapturedPercent = (int)MathF.Round(player.CapturedPercent * 100f / totalPoints);
    }
}
