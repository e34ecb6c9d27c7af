namespace Fenwaith.Net;

/// <summary>Checks what clients do before a battle: reserve slots, add bots, and begin the battle.</summary>
internal sealed class WaitingRules(ServerRoom room)
{
    /// <summary>Properties to reset when the battle begins, so that old values can't decide it.</summary>
    private static readonly Dictionary<string, Value> _initialValues = new()
    {
        [RoomKeys.Result] = RoomKeys.Undecided, [RoomKeys.Objective] = 0, [RoomKeys.FlagA] = 0, [RoomKeys.FlagB] = 0,
    };

    /// <summary>Whether slots have been reserved for a platoon, which is possible only once.</summary>
    private bool _haveSlotsBeenReserved;

    /// <summary>Whether the slots are full, or the client has waited long enough for more players.</summary>
    public bool IsTimeToStart(ClientSession writer, double now)
    {
        if (BattleStart.IsFull(room.Members.Count + room.BattleSetup.BotCount, room.Settings.MaxPlayers)) return true;
        // In a war, everybody sees the same countdown.
        var waitingSince = room.BattleSetup.IsWar ? room.Properties[RoomKeys.CreatedAt].Double : writer.JoinedRoomAt;
        return now >= waitingSince + BattleStart.StartGameWithMinPlayersInTime - ServerBattle.ClockTolerance;
    }

    public static bool HasAllInitialValues(Dictionary<string, Value> properties) =>
        _initialValues.Keys.All(properties.ContainsKey);

    /// <param name="value">The new value for this key. All changes are in <paramref name="write"/>.</param>
    public bool MayWrite(RoomKeyRule rule, string key, Value value, in PropertyWrite write) => rule.Writer switch
    {
        AllowedWriter.WaitingClient => MayWriteWhileWaiting(rule.Name, key, value, write),
        // Participants write these during the battle. When it begins, they have to be reset.
        AllowedWriter.Participant => write.BeginsBattle && _initialValues.GetValueOrDefault(key) == value,
        _ => false,
    };

    public void OnPropertiesChanged(Dictionary<string, Value> changes) =>
        _haveSlotsBeenReserved |= changes.GetValueOrDefault(RoomKeys.IsReservedKey).Int != 0;

    /// <param name="name">The property's name in <see cref="RoomKeys"/>, which is its key without the number.</param>
    private bool MayWriteWhileWaiting(string name, string key, Value value, in PropertyWrite write)
    {
        switch (name)
        {
            case RoomKeys.IsReservedKey:
                return value.Int == 0 || !_haveSlotsBeenReserved;
            case RoomKeys.HasBotsKey:
                var claimsBots = value.Int == 1;
                var hasBots = CountBots(write.Changes, static bot => bot != "") > 0;
                return claimsBots == hasBots;
            case RoomKeys.Bot:
                var isSlot = RoomKeys.BotKeys.Contains(key);
                return isSlot && MayChangeBot(key, value.Text, write);
            default:
                return true; // the referee has already checked the key's own rule
        }
    }

    /// <param name="slot">The key of the property that holds a bot's record, or "" if the slot is free.</param>
    private bool MayChangeBot(string slot, string newBot, in PropertyWrite write) =>
        newBot == "" ? MayRemoveBot(slot, write) : MayAddBot(slot, newBot, write);

    /// <summary>Clients remove their own bots, and any client may remove a bot whose client has left.</summary>
    private bool MayRemoveBot(string slot, in PropertyWrite write)
    {
        var bot = room.BattleSetup.GetBot(slot);
        // Bots that aren't on the starting list are removed when the battle begins.
        if (bot == "" || write.BeginsBattle) return true;
        var hostId = PlayerNames.GetBotHostId(bot);
        return hostId == write.Writer.PlayerId || room.Find(hostId) == null;
    }

    private bool MayAddBot(string slot, string bot, in PropertyWrite write)
    {
        if (room.BattleSetup.GetBot(slot) != "") return false;
        var isClean = PlayerNames.CleanName(bot) == bot; // or the server wouldn't recognise it on the starting list
        var isOwnBot = PlayerNames.GetBotHostId(bot) == write.Writer.PlayerId;
        if (!isClean || !isOwnBot) return false;
        // The server rejects the hits of bots that are too strong for the room, so don't let them in.
        var tier = Math.Max(PlayerNames.GetVehicleTier(bot), PlayerNames.GetCannonTier(bot));
        if (tier > room.BattleSetup.Level.MaxTier) return false;
        var isDuplicate = CountBots(write.Changes, otherBot => otherBot == bot) > 1;
        return !isDuplicate && IsTimeForBots(write);
    }

    /// <summary>Whether the writer may add bots yet. At first, bots leave their slots to other players.</summary>
    private bool IsTimeForBots(in PropertyWrite write)
    {
        if (write.Writer.IsBotHost || room.Members.Count == 1) return true;
        return room.Properties.TryGetValue(RoomKeys.BotsJoinAt, out var botTime)
            && write.Now >= botTime.Double - ServerBattle.ClockTolerance;
    }

    /// <summary>Counts the slots whose bot will fulfil the condition. A free slot has an empty string.</summary>
    private int CountBots(Dictionary<string, Value> changes, Func<string, bool> condition)
    {
        return RoomKeys.BotKeys.Count(slot => condition(GetBot(slot)));

        string GetBot(string slot) => changes.TryGetValue(slot, out var bot) ? bot.Text : room.BattleSetup.GetBot(slot);
    }
}
