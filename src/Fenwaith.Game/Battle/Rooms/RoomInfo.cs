namespace Fenwaith.Game;

/// <summary>Reads a room's properties. RoomKeyRules documents who may write them, and which values are valid.</summary>
internal static class RoomInfo
{
    public static int GetLevel(this Room room) => room[RoomKeys.Level].Int;
    public static bool IsModernEra(this Room room) => room.GetLevel() >= Matchmaking.FirstModernLevel;

    /// <summary>The scene of the room's map. Null if the room has no valid map.</summary>
    public static string? GetMapScene(this Room room)
    {
        var map = room[RoomKeys.Map];
        return map.Kind == ValueKind.Int ? AppConstant.SceneGames.ElementAtOrDefault(map.Int) : null;
    }

    public static int CountParticipants(this Room room) =>
        Math.Min(room.Players.Count + RoomBots.Count(room), AppConstant.MaxGamePlayers);

    /// <summary>Whether the battle has been started.</summary>
    public static bool HasStartingList(this Room room) => room[RoomKeys.StartingList].Text != "";

    public static StartingList ReadStartingList(this Room room, string playerRecord)
    {
        Log.Info("StartingList: " + room[RoomKeys.StartingList].Text);
        return StartingList.DeSerialize(playerRecord, room[RoomKeys.StartingList].Text);
    }

    /// <summary>A choice that is the same on all clients, because it only depends on the seed and the room. Random outside rooms.</summary>
    public static bool FlipCoin(this Room? room, int seed)
    {
        if (room == null) return Dice.NextInteger(0, 2) == 0;
        const uint fnvPrime = 16777619; // of the FNV hash
        var hash = (uint)seed;
        foreach (var character in room.Name) hash = (hash ^ character) * fnvPrime;
        var randomBit = hash >> 16 & 1; // the lower bits are less random
        return randomBit == 0;
    }

    /// <summary>Seconds until bots take the free slots. Negative if they are late, and null while no time is set.</summary>
    public static double? GetSecondsToBots(this Room room)
    {
        var botJoinTime = room[RoomKeys.BotsJoinAt];
        if (botJoinTime.Kind != ValueKind.Double) return null;
        return botJoinTime.Double - GameNetwork.Session.SharedTime;
    }
}
