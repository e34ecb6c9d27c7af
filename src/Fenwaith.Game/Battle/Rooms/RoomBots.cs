using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The bots in the client's room: which slots they take, and which clients spawn and drive them.</summary>
internal sealed class RoomBots(RoomClient client)
{
    private static readonly string[] _slots = [.. RoomKeys.BotKeys];

    /// <summary>The records of all bots. Empty outside rooms.</summary>
    public string[] Records => client.Room is { } room
        ? [.. _slots.Select(slot => room[slot].Text).Where(static record => record != "")]
        : [];

    public static int Count(Room room)
    {
        var count = 0;
        foreach (var slot in _slots)
            if (room[slot].Text != "") count++;
        return count;
    }

    public string? FindFreeSlot() => client.Room is { } room ? Array.Find(_slots, slot => room[slot].Text == "") : null;

    /// <summary>Fills free slots with bots that this client will drive, unless another client has just filled them.</summary>
    public void Add(Room room, IEnumerable<string> records)
    {
        var freeSlots = _slots.Where(slot => room[slot].Text == "");
        var changes = freeSlots.Zip(records).ToDictionary(static pair => pair.First, static pair => (Value)pair.Second);
        changes[RoomKeys.HasBotsKey] = 1;
        client.Write(changes, expectedValues: new()
        {
            [RoomKeys.HasBotsKey] = room[RoomKeys.HasBotsKey],
            [RoomKeys.StartingList] = "", // the battle hasn't started
        });
    }

    /// <summary>Frees the slots of bots whose host left before the battle, so that another host can take over.</summary>
    public void RemoveWithoutHost()
    {
        if (!client.IsMaster || client.Room is not { } room) return;
        var takenSlots = _slots.Where(slot => room[slot].Text != "").ToArray();
        var abandonedSlots = takenSlots.Where(slot => room.Find(PlayerNames.GetBotHostId(room[slot].Text)) == null).ToArray();
        if (abandonedSlots.Length == 0) return;
        var changes = abandonedSlots.ToDictionary(static slot => slot, static _ => (Value)"");
        if (abandonedSlots.Length == takenSlots.Length) changes[RoomKeys.HasBotsKey] = 0;
        // The server rejects this write if another client starts the battle or fills a slot at the same moment.
        var expectedValues = abandonedSlots.ToDictionary(static slot => slot, slot => room[slot]);
        expectedValues[RoomKeys.StartingList] = "";
        client.Write(changes, expectedValues);
    }

    /// <summary>Adds changes that free the slots of all bots that aren't on the starting list.</summary>
    public static void AddRemovalOfUnlisted(Room room, StartingList startingList, Dictionary<string, Value> changes)
    {
        foreach (var slot in _slots)
            if (room[slot].Text is { Length: > 0 } bot && !startingList.Has(bot)) changes[slot] = "";
    }

    /// <summary>Whether this client drives the bot.</summary>
    public bool IsOwn(string record) => PlayerNames.GetBotHostId(record) == (client.Room?.LocalPlayer.Id ?? 0);

    /// <summary>Whether a participant is a bot, or a bot host's own vehicle, which joins the room like a player.</summary>
    public bool IsBot(int playerId, StartingList startingList) =>
        startingList.GetTeamID(playerId) == ParticipantRecord.BotHostPlatoonId
        || Records.Any(bot => startingList.Has(bot) && startingList.GetPlayerId(bot) == playerId);
}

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
