namespace Fenwaith.Game;

/// <summary>Which client has to spawn each vehicle: players spawn their own, and those that they have added as bots.</summary>
internal readonly struct SpawnDuties(Room room)
{
    /// <summary>Whether the client that has to spawn a vehicle is in the room.</summary>
    /// <param name="playerId">The participant's number on the starting list.</param>
    public bool IsSpawnerPresent(int playerId) => room.Find(GetSpawnerId(playerId)) != null;

    /// <summary>Whether this client has to spawn a vehicle if the client responsible for it doesn't.</summary>
    public bool IsSubstitute(int playerId)
    {
        var spawnerId = GetSpawnerId(playerId);
        return room.Players.FirstOrDefault(player => player.Id != spawnerId) is { IsLocal: true };
    }

    public IEnumerable<GCPlayer> FindOwnBots(StartingList startingList)
    {
        foreach (var record in startingList.All)
        {
            if (record == startingList.OwnRecord) continue;
            var participant = startingList.GetPlayer(record);
            if (GetSpawnerId(participant.ID) == room.LocalPlayer.Id) yield return participant;
        }
    }

    private int GetSpawnerId(int playerId) => room[RoomKeys.GetVehicleKey(playerId, RoomKeys.SpawnedBy)].Int;
}
