using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Which client in a room has to spawn each vehicle: players spawn their own, and the client that has added a bot spawns the bot.</summary>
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

    /// <summary>The bots that this client has to spawn and drive in the battle.</summary>
    public IEnumerable<GCPlayer> FindOwnBots(StartingList startingList)
    {
        var (localId, duties) = (room.LocalPlayer.Id, this);
        return startingList.All
            .Where(record => record != startingList.OwnRecord)
            .Select(startingList.GetPlayer)
            .Where(participant => duties.GetSpawnerId(participant.ID) == localId);
    }

    private int GetSpawnerId(int playerId) => room[RoomKeys.GetVehicleKey(playerId, RoomKeys.SpawnedBy)].Int;
}
