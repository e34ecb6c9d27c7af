namespace Fenwaith.Net;

// Those who wait, the bots that fill their places, and the list that begins the battle.
internal sealed partial class Referee
{
    /// <summary>Seconds by which clocks may differ.</summary>
    private const double Tolerance = 1;

    private const int SideOfWar = RoomKeys.Players / 2;

    /// <summary>Somebody has kept places for his platoon. That goes once: whoever waits here must not stay alone.</summary>
    private bool _hasBeenClosed;

    private int BotCount => RoomKeys.Bots.Count(slot => BotIn(slot) != "");

    private string BotIn(string slot) => room.Properties.GetValueOrDefault(slot).Text;

    private string BotAfter(Dictionary<string, Value> changes, string slot) =>
        changes.TryGetValue(slot, out var bot) ? bot.Text : BotIn(slot);

    private bool MayPrepare(
        Session writer, string name, string key, Value value, Dictionary<string, Value> changes, double now) => name switch
        {
            RoomKeys.IsClosed => value.Int == 0 || !_hasBeenClosed,
            RoomKeys.Bot => MayChangeBot(writer, key, value.Text, changes, now),
            RoomKeys.HasBots => value.Int == 1 == RoomKeys.Bots.Any(slot => BotAfter(changes, slot) != ""),
            _ => true,
        };

    /// <summary>Each brings and takes away his own, and those that nobody would drive any more go.</summary>
    private bool MayChangeBot(Session writer, string slot, string bot, Dictionary<string, Value> changes, double now)
    {
        if (!RoomKeys.Bots.Contains(slot)) return false;
        if (PlayerNames.Clean(bot) != bot) return false; // on the list it would be another one
        var held = BotIn(slot);
        if (bot == "")
        {
            if (held == "" || _next.Length > 0) return true; // those that the list leaves out
            var host = PlayerNames.HostOf(held);
            return host == writer.Actor || room.Find(host) == null;
        }
        var isTime = room.Properties.TryGetValue(RoomKeys.BotsComeAt, out var time) && now >= time.Double - Tolerance;
        var mayBring = isTime || writer.IsHost || room.Members.Count == 1;
        // Whoever drives a stronger one would see hits that do not count.
        var isTooStrong = Math.Max(PlayerNames.TierOf(bot), PlayerNames.CannonTierOf(bot)) > Level.LastTier;
        var isThereTwice = RoomKeys.Bots.Count(other => BotAfter(changes, other) == bot) > 1;
        return held == "" && mayBring && !isTooStrong && !isThereTwice && PlayerNames.HostOf(bot) == writer.Actor;
    }

    /// <summary>The list must name those who are here, and all of them.</summary>
    /// <returns>None when the battle can't begin with it. Honest games try again: somebody may just have come.</returns>
    private Seat[] FindSeats(Session writer, string list, double now)
    {
        var waitsSince = IsWar ? room.Properties[RoomKeys.MadeAt].Double : writer.EnteredAt;
        var isTime = now >= waitsSince + BattleStart.StartGameWithMinPlayersInTime - Tolerance
            || BattleStart.IsFull(room.Members.Count + BotCount, room.Settings.MaxPlayers);
        var records = list.Split(Separator.Line);
        if (!isTime || records.Length > RoomKeys.Players) return [];
        var players = Array.ConvertAll(records, FindPlayer);
        var bots = RoomKeys.Bots.Select(BotIn).Where(static bot => bot != "").ToArray();
        var seats = new Seat[records.Length];
        for (var i = 0; i < records.Length; i++)
        {
            var record = records[i];
            var isBot = players[i] == null;
            if (isBot && !bots.Contains(record)) return [];
            var bringer = players[i] ?? BringerOf(record, IsOnSideA(i), players);
            seats[i] = new(i + 1, bringer?.User ?? "", bringer?.Actor ?? 0, isBot, IsOnSideA(i), PlayerNames.TierOf(record));
        }
        var ready = room.Members.Select(static member => member.Name).Where(PlayerNames.IsRecord).Union(bots).Count();
        var isComplete = IsWar || seats.Length >= Math.Min(ready, RoomKeys.Players);
        if (!isComplete) return [];
        return room.Members.TrueForAll(member => IsListed(member) || IsLeftOut(member, seats)) ? seats : [];

        bool IsListed(Session member) => Array.Exists(players, player => player?.User == member.User);
        bool IsOnSideA(int place) => IsWar ? PlayerNames.TeamOf(records[place]) == 1 : place % 2 == 0;
    }

    /// <summary>Whoever tells only for moments what he drives, or always something else, stands on the list as the others knew him.</summary>
    private Session? FindPlayer(string record)
    {
        return room.Members.Find(member => member.Name == record) ?? room.Members.Find(IsSeldomKnown);

        bool IsSeldomKnown(Session member) =>
            (member.IsRestless || !PlayerNames.IsRecord(member.Name)) && PlayerNames.NickOf(record) == member.User;
    }

    /// <summary>A host drives all of its bots. Otherwise players do so for their own side: nobody can let the enemies' bots lose.</summary>
    private Session? BringerOf(string bot, bool isTeamA, Session?[] players)
    {
        var inviter = room.Find(PlayerNames.HostOf(bot));
        if (inviter is { IsHost: true }) return inviter;
        var ownSide = players.Where((player, place) => player != null && place % 2 == 0 == isTeamA).ToArray();
        return ownSide.Length == 0 || ownSide.Contains(inviter) ? inviter : ownSide[0];
    }

    /// <summary>Who has not told yet what he drives, and those for whom there is no place.</summary>
    private bool IsLeftOut(Session member, Seat[] seats)
    {
        if (!PlayerNames.IsRecord(member.Name)) return true;
        if (!IsWar) return seats.Length == RoomKeys.Players && !Array.Exists(seats, static seat => seat.IsBot);
        var side = PlayerNames.TeamOf(member.Name);
        return side is not (1 or 2) || seats.Count(seat => seat.IsTeamA == (side == 1)) == SideOfWar;
    }
}
