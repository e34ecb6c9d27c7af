namespace Fenwaith.Net;

// This part of the referee checks the waiting players, the bots that fill free places, and the starting list that begins the battle.
internal sealed partial class Referee
{
    /// <summary>How far the clients' clocks may differ, in seconds.</summary>
    private const double ClockTolerance = 1;

    private const int PlayersPerWarSide = RoomKeys.Players / 2;

    /// <summary>
    /// Whether a player has already reserved places for a platoon. This is only possible once per room, so that nobody can keep other
    /// players out forever.
    /// </summary>
    private bool _hasBeenClosed;

    private int BotCount => RoomKeys.Bots.Count(slot => GetBot(slot) != "");

    private string GetBot(string slot) => room.Properties.GetValueOrDefault(slot).Text;

    private string GetBotAfter(Dictionary<string, Value> changes, string slot) =>
        changes.TryGetValue(slot, out var bot) ? bot.Text : GetBot(slot);

    private bool MayWriteBeforeBattle(
        Session writer, string name, string key, Value value, Dictionary<string, Value> changes, double now) => name switch
        {
            RoomKeys.IsClosed => value.Int == 0 || !_hasBeenClosed,
            RoomKeys.Bot => MayChangeBot(writer, key, value.Text, changes, now),
            RoomKeys.HasBots => value.Int == 1 == RoomKeys.Bots.Any(slot => GetBotAfter(changes, slot) != ""),
            _ => true,
        };

    /// <summary>
    /// Whether the client may add or remove a bot. Clients manage their own bots, and any client may remove a bot whose client has left.
    /// </summary>
    private bool MayChangeBot(Session writer, string slot, string bot, Dictionary<string, Value> changes, double now)
    {
        if (!RoomKeys.Bots.Contains(slot)) return false;
        // Starting lists only contain cleaned names, so the server couldn't find any other bot on them.
        if (PlayerNames.Clean(bot) != bot) return false;
        var held = GetBot(slot);
        if (bot == "")
        {
            // Bots that aren't on the starting list are removed when the battle begins.
            if (held == "" || _nextParticipants.Length > 0) return true;
            var host = PlayerNames.HostOf(held);
            return host == writer.Actor || room.Find(host) == null;
        }
        var isTime = room.Properties.TryGetValue(RoomKeys.BotsComeAt, out var time) && now >= time.Double - ClockTolerance;
        var mayBring = isTime || writer.IsHost || room.Members.Count == 1;
        // The server would reject the hits of a stronger bot, but its driver would still see them.
        var isTooStrong = Math.Max(PlayerNames.TierOf(bot), PlayerNames.CannonTierOf(bot)) > Level.MaxTier;
        var isThereTwice = RoomKeys.Bots.Count(other => GetBotAfter(changes, other) == bot) > 1;
        return held == "" && mayBring && !isTooStrong && !isThereTwice && PlayerNames.HostOf(bot) == writer.Actor;
    }

    /// <summary>Reads a starting list, which must contain all players and bots of this room and no others.</summary>
    /// <returns>The participants; empty if the battle can't begin with this list. Honest clients then try again, because a player may have
    /// just joined.</returns>
    private Participant[] FindParticipants(Session writer, string list, double now)
    {
        var waitsSince = IsWar ? room.Properties[RoomKeys.MadeAt].Double : writer.JoinedRoomAt;
        var isTime = now >= waitsSince + BattleStart.StartGameWithMinPlayersInTime - ClockTolerance
            || BattleStart.IsFull(room.Members.Count + BotCount, room.Settings.MaxPlayers);
        var records = list.Split(Separator.Line);
        if (!isTime || records.Length > RoomKeys.Players) return [];
        var players = Array.ConvertAll(records, FindPlayer);
        var bots = RoomKeys.Bots.Select(GetBot).Where(static bot => bot != "").ToArray();
        var seats = new Participant[records.Length];
        for (var i = 0; i < records.Length; i++)
        {
            var record = records[i];
            var isBot = players[i] == null;
            if (isBot && !bots.Contains(record)) return [];
            var bringer = players[i] ?? FindBotDriver(record, IsOnSideA(i), players);
            seats[i] = new(
                i + 1, bringer?.User ?? "", bringer?.Actor ?? 0, isBot, IsOnSideA(i), PlayerNames.TierOf(record));
        }
        var ready = room.Members.Select(static member => member.Name).Where(PlayerNames.IsRecord).Union(bots).Count();
        var isComplete = IsWar || seats.Length >= Math.Min(ready, RoomKeys.Players);
        if (!isComplete) return [];
        return room.Members.TrueForAll(member => IsListed(member) || MayBeMissing(member, seats)) ? seats : [];

        bool IsListed(Session member) => Array.Exists(players, player => player?.User == member.User);
        bool IsOnSideA(int place) => IsWar ? PlayerNames.TeamOf(records[place]) == 1 : place % 2 == 0;
    }

    /// <summary>
    /// Finds the player for a record of the starting list. Players who haven't announced their vehicle, or change it too often, are found
    /// by their nick.
    /// </summary>
    private Session? FindPlayer(string record)
    {
        return room.Members.Find(member => member.Name == record) ?? room.Members.Find(IsSeldomKnown);

        bool IsSeldomKnown(Session member) =>
            (member.ChangesNameTooOften || !PlayerNames.IsRecord(member.Name)) && PlayerNames.NickOf(record) == member.User;
    }

    /// <summary>
    /// Finds the client that drives a bot. Hosts drive all of their bots. Players only drive an enemy bot if no player is on its side, so
    /// that nobody can make the enemy's bots lose on purpose.
    /// </summary>
    private Session? FindBotDriver(string bot, bool isTeamA, Session?[] players)
    {
        var inviter = room.Find(PlayerNames.HostOf(bot));
        if (inviter is { IsHost: true }) return inviter;
        var ownSide = players.Where((player, place) => player != null && place % 2 == 0 == isTeamA).ToArray();
        return ownSide.Length == 0 || ownSide.Contains(inviter) ? inviter : ownSide[0];
    }

    /// <summary>
    /// Whether a player may be missing from the list, because they haven't announced their vehicle yet or there is no place for them.
    /// </summary>
    private bool MayBeMissing(Session member, Participant[] seats)
    {
        if (!PlayerNames.IsRecord(member.Name)) return true;
        if (!IsWar) return seats.Length == RoomKeys.Players && !Array.Exists(seats, static seat => seat.IsBot);
        var side = PlayerNames.TeamOf(member.Name);
        return side is not (1 or 2) || seats.Count(seat => seat.IsTeamA == (side == 1)) == PlayersPerWarSide;
    }
}
