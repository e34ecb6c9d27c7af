namespace Fenwaith.Net;

// This part of the referee checks the waiting players, the bots that fill free slots, and the starting list that begins the battle.
internal sealed partial class Referee
{
    /// <summary>How far the clients' clocks may differ, in seconds.</summary>
    private const double ClockTolerance = 1;

    private const int PlayersPerWarTeam = RoomKeys.MaxParticipants / 2;

    /// <summary>
    /// Whether a player has already reserved slots for a platoon. This is only possible once per room, so that nobody can keep other
    /// players out forever.
    /// </summary>
    private bool _haveSlotsBeenReserved;

    private int BotCount => RoomKeys.BotKeys.Count(slot => GetBot(slot) != "");

    private string GetBot(string slot) => room.Properties.GetValueOrDefault(slot).Text;

    private string GetBotAfterChanges(Dictionary<string, Value> changes, string slot) =>
        changes.TryGetValue(slot, out var bot) ? bot.Text : GetBot(slot);

    private bool MayWriteBeforeBattle(
        ClientSession writer, string name, string key, Value value, Dictionary<string, Value> changes, double now) => name switch
        {
            RoomKeys.IsReservedKey => value.Int == 0 || !_haveSlotsBeenReserved,
            RoomKeys.Bot => MayChangeBot(writer, key, value.Text, changes, now),
            RoomKeys.HasBotsKey => value.Int == 1 == RoomKeys.BotKeys.Any(slot => GetBotAfterChanges(changes, slot) != ""),
            _ => true,
        };

    /// <summary>
    /// Whether the client may add or remove a bot. Clients manage their own bots, and any client may remove a bot whose client has left.
    /// </summary>
    private bool MayChangeBot(ClientSession writer, string slot, string bot, Dictionary<string, Value> changes, double now)
    {
        if (!RoomKeys.BotKeys.Contains(slot)) return false;
        // Names are cleaned before they are put on a starting list. The server wouldn't recognise this bot there if its name weren't clean.
        if (PlayerNames.CleanName(bot) != bot) return false;
        var currentBot = GetBot(slot);
        if (bot == "")
        {
            // Bots that aren't on the starting list are removed when the battle begins.
            if (currentBot == "" || _nextParticipants.Length > 0) return true;
            var hostId = PlayerNames.GetBotHostId(currentBot);
            return hostId == writer.PlayerId || room.Find(hostId) == null;
        }
        var isTimeForBots = room.Properties.TryGetValue(RoomKeys.BotsJoinAt, out var botTime) && now >= botTime.Double - ClockTolerance;
        var mayAddBots = isTimeForBots || writer.IsBotHost || room.Members.Count == 1;
        // The server rejects the hits of bots that are too strong for the room, so don't let them in.
        var isTooStrong = Math.Max(PlayerNames.GetVehicleTier(bot), PlayerNames.GetCannonTier(bot)) > Level.MaxTier;
        var isDuplicate = RoomKeys.BotKeys.Count(otherSlot => GetBotAfterChanges(changes, otherSlot) == bot) > 1;
        return currentBot == "" && mayAddBots && !isTooStrong && !isDuplicate && PlayerNames.GetBotHostId(bot) == writer.PlayerId;
    }

    /// <summary>Reads a starting list, which must contain all players and bots of this room and no others.</summary>
    /// <returns>The participants; empty if the battle can't begin with this list. Honest clients then try again, because a player may have
    /// just joined.</returns>
    private Participant[] FindParticipants(ClientSession writer, string startingList, double now)
    {
        var waitingSince = IsWar ? room.Properties[RoomKeys.CreatedAt].Double : writer.JoinedRoomAt;
        var isTimeToStart = now >= waitingSince + BattleStart.StartGameWithMinPlayersInTime - ClockTolerance
            || BattleStart.IsFull(room.Members.Count + BotCount, room.Settings.MaxPlayers);
        var records = startingList.Split(Separator.Line);
        if (!isTimeToStart || records.Length > RoomKeys.MaxParticipants) return [];
        var players = Array.ConvertAll(records, FindPlayer);
        var bots = RoomKeys.BotKeys.Select(GetBot).Where(static bot => bot != "").ToArray();
        var participants = new Participant[records.Length];
        for (var i = 0; i < records.Length; i++)
        {
            var record = records[i];
            var isBot = players[i] == null;
            if (isBot && !bots.Contains(record)) return [];
            var driver = players[i] ?? FindBotDriver(record, IsInTeamA(i), players);
            participants[i] = new(
                i + 1, driver?.User ?? "", driver?.PlayerId ?? 0, isBot, IsInTeamA(i), PlayerNames.GetVehicleTier(record));
        }
        var readyCount = room.Members.Select(static member => member.Name).Where(PlayerNames.IsRecord).Union(bots).Count();
        var isComplete = IsWar || participants.Length >= Math.Min(readyCount, RoomKeys.MaxParticipants);
        if (!isComplete) return [];
        return room.Members.TrueForAll(member => IsListed(member) || MayBeMissing(member, participants)) ? participants : [];

        bool IsListed(ClientSession member) => Array.Exists(players, player => player?.User == member.User);
        bool IsInTeamA(int index) => IsWar ? PlayerNames.GetTeam(records[index]) == 1 : index % 2 == 0;
    }

    /// <summary>
    /// Finds the player for an entry of the starting list. If the server may not know the player's current vehicle, only the nick has to
    /// match.
    /// </summary>
    private ClientSession? FindPlayer(string record)
    {
        return room.Members.Find(member => member.Name == record) ?? room.Members.Find(MatchesByNick);

        bool MatchesByNick(ClientSession member) =>
            (member.ChangesNameTooOften || !PlayerNames.IsRecord(member.Name)) && PlayerNames.GetNick(record) == member.User;
    }

    /// <summary>
    /// Finds the client that drives a bot. Hosts drive all of their bots. Players only drive an enemy bot if no player is on its side, so
    /// that nobody can make the enemy's bots lose on purpose.
    /// </summary>
    private ClientSession? FindBotDriver(string bot, bool isTeamA, ClientSession?[] players)
    {
        var botOwner = room.Find(PlayerNames.GetBotHostId(bot));
        if (botOwner is { IsBotHost: true }) return botOwner;
        var teamPlayers = players.Where((player, index) => player != null && index % 2 == 0 == isTeamA).ToArray();
        return teamPlayers.Length == 0 || teamPlayers.Contains(botOwner) ? botOwner : teamPlayers[0];
    }

    /// <summary>
    /// Whether a player may be missing from the list, because they haven't announced their vehicle yet or all slots are taken.
    /// </summary>
    private bool MayBeMissing(ClientSession member, Participant[] participants)
    {
        if (!PlayerNames.IsRecord(member.Name)) return true;
        if (!IsWar)
            return participants.Length == RoomKeys.MaxParticipants && !Array.Exists(participants, static participant => participant.IsBot);
        var team = PlayerNames.GetTeam(member.Name);
        return team is not (1 or 2) || participants.Count(participant => participant.IsTeamA == (team == 1)) == PlayersPerWarTeam;
    }
}
