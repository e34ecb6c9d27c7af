namespace Fenwaith.Net;

/// <summary>
/// Checks what clients may change while a room waits for its battle: the bots that fill free slots, and the slots that are reserved for a
/// platoon.
/// </summary>
internal sealed class WaitingRules(ServerRoom room)
{
    /// <summary>
    /// Whether a player has already reserved slots for a platoon. This is only possible once per room, so that nobody can keep other
    /// players out forever.
    /// </summary>
    private bool _haveSlotsBeenReserved;

    /// <summary>Whether the slots are full, or the client has waited long enough to begin the battle without more players.</summary>
    public bool IsTimeToStart(ClientSession writer, double now)
    {
        var waitingSince = room.IsWar ? room.Properties[RoomKeys.CreatedAt].Double : writer.JoinedRoomAt;
        return now >= waitingSince + BattleStart.StartGameWithMinPlayersInTime - BattleRecord.ClockTolerance
            || BattleStart.IsFull(room.Members.Count + room.BotCount, room.Settings.MaxPlayers);
    }

    /// <param name="name">The property's name in <see cref="RoomKeys"/>, which is its key without the number.</param>
    public bool MayWrite(string name, string key, Value value, in PropertyWrite write) => name switch
    {
        RoomKeys.IsReservedKey => value.Int == 0 || !_haveSlotsBeenReserved,
        RoomKeys.Bot when !RoomKeys.BotKeys.Contains(key) => false,
        RoomKeys.Bot => value.Text == "" ? MayRemoveBot(key, write) : MayAddBot(key, value.Text, write),
        RoomKeys.HasBotsKey => value.Int == 1 == (CountBots(write.Changes, static bot => bot != "") > 0),
        _ => true,
    };

    public void OnPropertiesChanged(Dictionary<string, Value> changes) =>
        _haveSlotsBeenReserved |= changes.GetValueOrDefault(RoomKeys.IsReservedKey).Int != 0;

    /// <summary>Clients remove their own bots, and any client may remove a bot whose client has left.</summary>
    private bool MayRemoveBot(string slot, in PropertyWrite write)
    {
        var bot = room.GetBot(slot);
        // Bots that aren't on the starting list are removed when the battle begins.
        if (bot == "" || write.BeginsBattle) return true;
        var hostId = PlayerNames.GetBotHostId(bot);
        return hostId == write.Writer.PlayerId || room.Find(hostId) == null;
    }

    private bool MayAddBot(string slot, string bot, in PropertyWrite write)
    {
        // Names are cleaned before they are put on a starting list. The server wouldn't recognise this bot there if its name weren't clean.
        if (PlayerNames.CleanName(bot) != bot || PlayerNames.GetBotHostId(bot) != write.Writer.PlayerId) return false;
        var isTimeForBots = room.Properties.TryGetValue(RoomKeys.BotsJoinAt, out var botTime)
            && write.Now >= botTime.Double - BattleRecord.ClockTolerance;
        var mayAddBots = isTimeForBots || write.Writer.IsBotHost || room.Members.Count == 1;
        // The server rejects the hits of bots that are too strong for the room, so don't let them in.
        var isTooStrong = Math.Max(PlayerNames.GetVehicleTier(bot), PlayerNames.GetCannonTier(bot)) > room.Level.MaxTier;
        var isDuplicate = CountBots(write.Changes, otherBot => otherBot == bot) > 1;
        return room.GetBot(slot) == "" && mayAddBots && !isTooStrong && !isDuplicate;
    }

    /// <summary>Counts the slots whose bot fulfils the condition after these changes. A free slot has an empty string.</summary>
    private int CountBots(Dictionary<string, Value> changes, Func<string, bool> condition) =>
        RoomKeys.BotKeys.Count(slot => condition(changes.TryGetValue(slot, out var bot) ? bot.Text : room.GetBot(slot)));
}
