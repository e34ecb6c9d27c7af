namespace Fenwaith.Game;

/// <summary>The bots in the client's room. Each takes a slot, a room property with its record, and is driven by whoever added it.</summary>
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
            if (IsTaken(room, slot)) count++;
        return count;
    }

    public string? FindFreeSlot() => client.Room is { } room ? Array.Find(_slots, slot => !IsTaken(room, slot)) : null;

    /// <summary>Fills free slots with bots that this client will drive, unless another client has just added the first bots.</summary>
    public void Add(Room room, IEnumerable<string> records)
    {
        Dictionary<string, Value> changes = [];
        var freeSlots = _slots.Where(slot => !IsTaken(room, slot));
        foreach (var (slot, record) in freeSlots.Zip(records)) changes[slot] = record;
        changes[RoomKeys.HasBotsKey] = 1;
        // The server rejects the write if the room no longer has these values.
        client.Write(changes, expectedValues: new()
        {
            [RoomKeys.HasBotsKey] = room[RoomKeys.HasBotsKey], // unchanged, so no other client has added the first bots
            [RoomKeys.StartingList] = "", // the battle hasn't started
        });
    }

    /// <summary>Frees the slots of bots whose host left before the battle, so that another host can take over.</summary>
    public void RemoveWithoutHost()
    {
        if (!client.IsMaster || client.Room is not { } room) return;
        var takenSlots = _slots.Where(slot => IsTaken(room, slot)).ToArray();
        var abandonedSlots = takenSlots.Where(slot => !IsHostInRoom(room, bot: room[slot].Text)).ToArray();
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
            if (IsTaken(room, slot) && !startingList.Has(room[slot].Text)) changes[slot] = "";
    }

    public bool IsOwn(string record) => PlayerNames.GetBotHostId(record) == (client.Room?.LocalPlayer.Id ?? 0);

    /// <summary>Whether a participant is a bot. That includes the vehicle of a client that only drives bots.</summary>
    public bool IsBot(int playerId, StartingList startingList)
    {
        var isHostsVehicle = startingList.GetPlatoonId(playerId) == ParticipantRecord.BotHostPlatoonId;
        return isHostsVehicle || Records.Any(bot => startingList.Has(bot) && startingList.GetPlayerId(bot) == playerId);
    }

    private static bool IsTaken(Room room, string slot) => room[slot].Text != "";
    private static bool IsHostInRoom(Room room, string bot) => room.Find(PlayerNames.GetBotHostId(bot)) != null;
}
