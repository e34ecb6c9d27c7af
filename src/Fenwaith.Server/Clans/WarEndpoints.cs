using System.Security.Cryptography;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>Handles the game's requests about clan wars: declaring them, joining them and reporting their results.</summary>
internal static class WarEndpoints
{
    private const int MaxPreviousWars = 5;
    private const int MaxDamage = 1_000_000;

    /// <summary>
    /// After this many forfeited wars against the same clan within a day, the challenger can't declare another one. Otherwise, a single
    /// player could declare wars day and night, take the other clan's points, and keep it from other wars.
    /// </summary>
    private const int MaxForfeitedWars = 2;
    private const int SecondsPerDay = 24 * 3600;

    /// <summary>The numbers of the maps that clan wars use. The first map has the number 1.</summary>
    private static readonly int[] _mapNumbers =
        [.. Enumerable.Range(1, Maps.All.Length).Where(static number => Maps.All[number - 1].HasWars)];

    public static void RegisterHandlers(EndpointRouter endpoints, Database database)
    {
        endpoints.Handle(Endpoints.GetServerTime, static _ => Task.FromResult<EndpointReply>(Timestamps.Format(Timestamps.Now)));
        endpoints.Handle(Endpoints.GetClanWar, request => database.Write(transaction => ListWars(transaction, request)));
        endpoints.Handle(
            Endpoints.AddClanWar, request =>
                request.WriteLocked(database, (transaction, sender) => DeclareWar(transaction, sender, request)));
        endpoints.Handle(Endpoints.ControlClanBattleWar, request =>
            request.Write(database, (transaction, sender) => EnterWar(transaction, sender, request)));
        endpoints.Handle(Endpoints.UploadClanWarResult, request =>
            request.WriteLocked(database, (transaction, sender) => ReportResult(transaction, sender, request)));
    }

    /// <summary>
    /// Lists the clan's next war and the previous ones. Only players in the team get the name of the war's room, because nobody else should
    /// join it.
    /// </summary>
    private static async Task<EndpointReply> ListWars(Transaction transaction, EndpointRequest request)
    {
        var ownClanId = request.Sender.ClanId;
        if (ownClanId == 0) return "";
        var wars = await Wars.FindLatest(transaction, ownClanId, maxWars: MaxPreviousWars + 1);
        var isFighter = await Rosters.IsInTeam(transaction, request.Sender);
        List<string> entries = [];
        foreach (var war in wars)
        {
            var status = await Wars.FinishIfOver(transaction, war);
            var room = isFighter ? war.Room : $"{war.Id}";
            entries.Add(string.Join(Separator.Field,
                war.Challenger, war.Invited, Timestamps.Format(war.StartsAt), room, war.Era, war.Map, status));
        }
        return Records.JoinRecords(entries);
    }

    private static async Task<EndpointReply> DeclareWar(Transaction transaction, Account sender, EndpointRequest request)
    {
        if (!sender.IsCommander) return EndpointRequest.CreateRefusal(request.Endpoint);
        var invitedClanId = await transaction.QueryFirst<long?>(
            "SELECT id FROM clan WHERE tag_key = @key", new { key = Accounts.GetNameKey(request["invitedClanTag"].Trim()) });
        if (invitedClanId == sender.ClanId) return Replies.SameClans;
        if (invitedClanId is not { } enemyClanId) return Replies.ClanNotReady;
        var isPeace = await Wars.TryFinishAll(transaction, sender.ClanId) && await Wars.TryFinishAll(transaction, enemyClanId);
        if (!isPeace) return Replies.ClanNotReady;
        if (await CountForfeits(transaction, sender.ClanId, enemyClanId) >= MaxForfeitedWars) return Replies.ClanNotReady;
        var startTime = Timestamps.Now + await Wars.GetSecondsToWar(transaction);
        var war = new
        {
            own = sender.ClanId,
            enemy = enemyClanId,
            startsAt = startTime,
            room = Protocol.WarRoomPrefix + Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(12)),
            era = request["era"] == "Modern" ? "Modern" : "WW2",
            map = RandomNumberGenerator.GetItems(_mapNumbers, 1)[0],
            status = WarStates.NotStarted,
        };
        await transaction.Execute("""
            INSERT INTO clan_war (challenger_id, invited_id, starts_at, room, era, map, status)
            VALUES (@own, @enemy, @startsAt, @room, @era, @map, @status)
            """, war);
        var startTimeText = Timestamps.Format(startTime);
        await NotifyBothClans(transaction, sender, enemyClanId, startTimeText);
        return Replies.WarDate + startTimeText;
    }

    private static async Task NotifyBothClans(Transaction transaction, Account sender, long enemyClanId, string startTime)
    {
        if (await Clan.FindById(transaction, sender.ClanId) is not { } ownClan) return;
        if (await Clan.FindById(transaction, enemyClanId) is not { } enemyClan) return;
        await ClanNotifications.SendNotification(
            transaction, sender, ownClan.Id, ClanNotifications.AllMembersCondition,
            NoteTemplate.OwnWarDeclaration, enemyClan.Name, startTime);
        await ClanNotifications.SendNotification(
            transaction, sender, enemyClan.Id, ClanNotifications.CommandersCondition,
            NoteTemplate.EnemyWarDeclaration, ownClan.Name, startTime);
    }

    private static Task<long> CountForfeits(Transaction transaction, long challengerId, long invitedId) => transaction.QueryFirst<long>("""
        SELECT COUNT(*) FROM clan_war
        WHERE challenger_id = @challenger AND invited_id = @invited AND status LIKE 'Forfeit%' AND starts_at > @since
        """, new { challenger = challengerId, invited = invitedId, since = Timestamps.Now - SecondsPerDay });

    /// <summary>
    /// Lets a player of the team join the war. This extends the time for reporting the result, because the battle may only be starting.
    /// </summary>
    private static async Task<EndpointReply> EnterWar(Transaction transaction, Account sender, EndpointRequest request)
    {
        if (await Wars.FindByRoom(transaction, request["roomName"]) is not { } war || !war.IsJoinableAt(Timestamps.Now)) return Replies.No;
        if (!await Rosters.IsInTeam(transaction, sender)) return Replies.No;
        var changedRows = await transaction.Execute(
            $"UPDATE clan_war SET entered_at = @now WHERE id = @Id AND status = '{WarStates.NotStarted}'",
            new { now = Timestamps.Now, war.Id });
        return changedRows == 1 ? Replies.Ok : Replies.No;
    }

    /// <summary>Returns a player's team and the seconds until the war starts, for the room server that lets the player in.</summary>
    public static async Task<WarAssignment> GetWarAssignment(Transaction transaction, string nick, string room)
    {
        if (await Wars.FindByRoom(transaction, room) is not { } war
            || await Accounts.FindByNick(transaction, nick) is not { } player) return default;
        var team = player.ClanId == war.ChallengerId ? 1 : player.ClanId == war.InvitedId ? 2 : 0;
        return new(await Rosters.IsInTeam(transaction, player) ? team : 0, war.StartsAt - Timestamps.Now);
    }

    /// <summary>
    /// Stores a clan's report of the result. All players of a team send the same result, so the first report counts. However, a report that
    /// the other clan didn't come can be replaced: its sender may have been late, and a player who was in the battle knows better.
    /// </summary>
    private static async Task<EndpointReply> ReportResult(Transaction transaction, Account sender, EndpointRequest request)
    {
        if (!WarStates.IsResult(request["result"]) || await Wars.FindByRoom(transaction, request["room"]) is not { } war) return "";
        if (war.GetStatusAt(Timestamps.Now) is not (WarStates.NotStarted or WarStates.Processing) || Timestamps.Now < war.StartsAt)
            return "";
        var isChallenger = sender.ClanId == war.ChallengerId;
        if (!isChallenger && sender.ClanId != war.InvitedId) return "";
        if (!await Rosters.IsInTeam(transaction, sender)) return "";
        var kills = Math.Clamp(request.GetInteger("kill"), 0, Rosters.MaxTeamSize);
        var damage = Math.Clamp(request.GetInteger("damage"), 0, MaxDamage);
        var report = string.Join(Separator.Field, request["result"], kills, damage);
        // A clan without a team can't have fought, no matter what the game reports.
        var enemyRoster = await Rosters.LoadNewestRoster(transaction, isChallenger ? war.InvitedId : war.ChallengerId);
        if (enemyRoster?.Team is not { Count: > 0 }) report = isChallenger ? WarStates.ForfeitInvited : WarStates.ForfeitChallenger;
        await Wars.StoreReport(transaction, war, isChallenger, report);
        return "";
    }
}
