using System.Security.Cryptography;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Handles the game's requests about clan wars. The operator can change the minutes until a war starts, and the points for its result, in
/// the table "setting", scope "clan war".
/// </summary>
internal static class WarEndpoints
{
    private const string SettingsScope = "clan war", MinutesToWarSetting = "minutes";
    private const int MaxPreviousWars = 5, MaxRankingClans = 10;

    /// <summary>
    /// After this many forfeited wars against the same clan within a day, the challenger can't declare another one. Otherwise, a single
    /// player could declare wars day and night, take the other clan's points, and keep it from other wars.
    /// </summary>
    private const int MaxForfeitedWars = 2;
    private const int SecondsPerDay = 24 * 3600;

    /// <summary>The numbers of the maps that clan wars use. The first map has the number 1.</summary>
    private static readonly int[] _mapNumbers =
        [.. Enumerable.Range(1, Maps.All.Length).Where(static number => Maps.All[number - 1].HasWars)];

    private static readonly Dictionary<string, int> _defaultSettings = new()
    {
        [MinutesToWarSetting] = 30,
        ["victory"] = 30, ["draw"] = 10, ["defeat"] = -10, ["forfeit"] = -20,
    };

    /// <summary>Shown in place of the tag of a clan that no longer exists, so that its opponents can still see the result.</summary>
    private const string MissingTag = "---";

    private const string SelectWarsSql = $"""
        SELECT clan_war.*, COALESCE(one.tag, '{MissingTag}') AS challenger, COALESCE(other.tag, '{MissingTag}') AS invited FROM clan_war
        LEFT JOIN clan AS one ON one.id = challenger_id LEFT JOIN clan AS other ON other.id = invited_id
        """;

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
        endpoints.Handle(Endpoints.GetClanStatistic, request => database.Read<EndpointReply>(async transaction =>
            await Clan.FindById(transaction, request.Sender.ClanId) is { } clan ? FormatStatistics(clan) : ""));
        endpoints.Handle(Endpoints.GetClanLadderBoard, request => database.Read<EndpointReply>(async transaction =>
            await Clan.FindById(transaction, request.Sender.ClanId) is { } clan ? await FormatRanking(transaction, clan) : ""));
    }

    private static string FormatStatistics(Clan clan) => string.Join(Separator.Field,
        clan.Wins, clan.Draws, clan.Forfeits, clan.Defeats, clan.Kills, clan.Damage, clan.Points);

    /// <summary>
    /// Lists the clan's next war and the previous ones. Only players in the team get the name of the war's room, because nobody else should
    /// join it.
    /// </summary>
    private static async Task<EndpointReply> ListWars(Transaction transaction, EndpointRequest request)
    {
        var ownClanId = request.Sender.ClanId;
        if (ownClanId == 0) return "";
        var wars = await transaction.Query<ClanWar>(
            $"{SelectWarsSql} WHERE challenger_id = @own OR invited_id = @own ORDER BY starts_at DESC LIMIT {MaxPreviousWars + 1}",
            new { own = ownClanId });
        var isFighter = await IsInWarTeam(transaction, request.Sender);
        List<string> entries = [];
        foreach (var war in wars)
        {
            var status = await FinishIfOver(transaction, war);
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
        if (await IsAtWar(transaction, sender.ClanId) || await IsAtWar(transaction, enemyClanId)) return Replies.ClanNotReady;
        if (await CountForfeits(transaction, sender.ClanId, enemyClanId) >= MaxForfeitedWars) return Replies.ClanNotReady;
        var startTime = Timestamps.Now + 60 * await GetSetting(transaction, MinutesToWarSetting);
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

    private static async Task<bool> IsAtWar(Transaction transaction, long clanId)
    {
        foreach (var war in await FindOpenWars(transaction, clanId))
            if (await FinishIfOver(transaction, war) is WarStates.NotStarted or WarStates.Processing) return true;
        return false;
    }

    private static Task<long> CountForfeits(Transaction transaction, long challengerId, long invitedId) => transaction.QueryFirst<long>("""
        SELECT COUNT(*) FROM clan_war
        WHERE challenger_id = @challenger AND invited_id = @invited AND status LIKE 'Forfeit%' AND starts_at > @since
        """, new { challenger = challengerId, invited = invitedId, since = Timestamps.Now - SecondsPerDay });

    private static Task<IReadOnlyList<ClanWar>> FindOpenWars(Transaction transaction, long clanId) => transaction.Query<ClanWar>(
        $"{SelectWarsSql} WHERE (challenger_id = @clan OR invited_id = @clan) AND {ClanWar.OpenCondition}", new { clan = clanId });

    /// <summary>
    /// Lets a player of the team join the war. This extends the time for reporting the result, because the battle may only be starting.
    /// </summary>
    private static async Task<EndpointReply> EnterWar(Transaction transaction, Account sender, EndpointRequest request)
    {
        if (await FindByRoom(transaction, request["roomName"]) is not { } war || !war.IsJoinableAt(Timestamps.Now)) return Replies.No;
        if (!await IsInWarTeam(transaction, sender)) return Replies.No;
        var changedRows = await transaction.Execute(
            $"UPDATE clan_war SET entered_at = @now WHERE id = @Id AND status = '{WarStates.NotStarted}'",
            new { now = Timestamps.Now, war.Id });
        return changedRows == 1 ? Replies.Ok : Replies.No;
    }

    /// <summary>Returns a player's team and the seconds until the war starts, for the room server that lets the player in.</summary>
    public static async Task<WarAssignment> GetWarAssignment(Transaction transaction, string nick, string room)
    {
        if (await FindByRoom(transaction, room) is not { } war
            || await Accounts.FindByNick(transaction, nick) is not { } player) return default;
        var team = player.ClanId == war.ChallengerId ? 1 : player.ClanId == war.InvitedId ? 2 : 0;
        return new(await IsInWarTeam(transaction, player) ? team : 0, war.StartsAt - Timestamps.Now);
    }

    /// <summary>Ends the wars of a clan that is disbanded. The clan loses a war that has begun. Other wars are cancelled.</summary>
    public static async Task CancelWars(Transaction transaction, long clanId)
    {
        foreach (var war in await FindOpenWars(transaction, clanId))
        {
            if (war.StartsAt <= Timestamps.Now) await FinishWar(transaction, war, war.GetStatusWithoutClan(clanId));
            else
            {
                await transaction.Execute("DELETE FROM clan_war WHERE id = @Id", war);
                await Rosters.DeleteTeams(transaction, war);
            }
        }
    }

    /// <summary>
    /// Stores a clan's report of the result. All players of a team send the same result, so the first report counts. However, a report that
    /// the other clan didn't come can be replaced: its sender may have been late, and a player who was in the battle knows better.
    /// </summary>
    private static async Task<EndpointReply> ReportResult(Transaction transaction, Account sender, EndpointRequest request)
    {
        if (!WarStates.IsResult(request["result"]) || await FindByRoom(transaction, request["room"]) is not { } war) return "";
        if (war.GetStatusAt(Timestamps.Now) is not (WarStates.NotStarted or WarStates.Processing) || Timestamps.Now < war.StartsAt)
            return "";
        var isChallenger = sender.ClanId == war.ChallengerId;
        if (!isChallenger && sender.ClanId != war.InvitedId) return "";
        if (!await IsInWarTeam(transaction, sender)) return "";
        var column = isChallenger ? "challenger_report" : "invited_report";
        var kills = Math.Clamp(request.GetInteger("kill"), 0, 6);
        var damage = Math.Clamp(request.GetInteger("damage"), 0, 1_000_000);
        var report = string.Join(Separator.Field, request["result"], kills, damage);
        // A clan without a team can't have fought, no matter what the game reports.
        var enemyRoster = await Rosters.LoadNewestRoster(transaction, isChallenger ? war.InvitedId : war.ChallengerId);
        if (enemyRoster?.Team is not { Count: > 0 }) report = isChallenger ? WarStates.ForfeitInvited : WarStates.ForfeitChallenger;
        await transaction.Execute($"""
            UPDATE clan_war SET {column} = @report, status = @status, reported_at = CASE WHEN reported_at = 0 THEN @now ELSE reported_at END
            WHERE id = @Id AND ({column} = '' OR {column} LIKE 'Forfeit%' AND @report NOT LIKE 'Forfeit%')
            """, new { report, status = WarStates.Processing, now = Timestamps.Now, war.Id });
        if (await FindByRoom(transaction, war.Room) is { } updatedWar) await FinishIfOver(transaction, updatedWar);
        return "";
    }

    /// <summary>Gives both clans their points if the war is over. This is called whenever somebody loads the war.</summary>
    /// <returns>The war's status.</returns>
    private static async Task<string> FinishIfOver(Transaction transaction, ClanWar war)
    {
        var status = war.GetStatusAt(Timestamps.Now);
        if (!war.IsOpen || status is WarStates.NotStarted or WarStates.Processing) return status;
        await transaction.LockGlobally(); // the caller may not have this lock yet
        await FinishWar(transaction, war, status);
        return status;
    }

    private static async Task FinishWar(Transaction transaction, ClanWar war, string status)
    {
        var changedRows = await transaction.Execute("UPDATE clan_war SET status = @status WHERE id = @Id AND status = @before",
            new { status, war.Id, before = war.Status });
        if (changedRows != 1) return;
        await Rosters.DeleteTeams(transaction, war);
        await AddResultToClan(war.ChallengerId, war.ChallengerReport,
            hasWon: status is WarStates.VictoryChallenger or WarStates.ForfeitInvited,
            hasForfeited: status is WarStates.ForfeitChallenger or WarStates.ForfeitBoth);
        await AddResultToClan(war.InvitedId, war.InvitedReport,
            hasWon: status is WarStates.VictoryInvited or WarStates.ForfeitChallenger,
            hasForfeited: status is WarStates.ForfeitInvited or WarStates.ForfeitBoth);

        async Task AddResultToClan(long clanId, string report, bool hasWon, bool hasForfeited)
        {
            var isDraw = status == WarStates.Draw;
            var (column, pointsSetting) = (hasWon, hasForfeited, isDraw) switch
            {
                (true, _, _) => ("wins", "victory"),
                (_, true, _) => ("forfeits", "forfeit"),
                (_, _, true) => ("draws", "draw"),
                _ => ("defeats", "defeat"),
            };
            var fields = new FieldReader(report);
            fields.ReadText();
            var (kills, damage) = fields.RemainingFields == 2 ? (fields.ReadInt(), fields.ReadInt()) : (0, 0);
            await transaction.Execute($"""
                UPDATE clan SET {column} = {column} + 1, kills = kills + @kills, damage = damage + @damage,
                points = CASE WHEN points + @gain > 0 THEN points + @gain ELSE 0 END WHERE id = @clan
                """, new { kills, damage, gain = await GetSetting(transaction, pointsSetting), clan = clanId });
        }
    }

    private static Task<ClanWar?> FindByRoom(Transaction transaction, string room) =>
        transaction.QueryFirst<ClanWar>(SelectWarsSql + " WHERE room = @room", new { room = room.Trim() });

    /// <summary>Whether a commander has put the player into the clan's team for its war.</summary>
    private static async Task<bool> IsInWarTeam(Transaction transaction, Account player) =>
        await Rosters.LoadNewestRoster(transaction, player.ClanId) is var (_, team) && team.Any(fighter => fighter.Id == player.Id);

    /// <summary>Returns the clan's rank by points, and the clans ranked just above and below it.</summary>
    private static async Task<string> FormatRanking(Transaction transaction, Clan ownClan)
    {
        const string aboveCondition = "points > @Points OR points = @Points AND id < @Id";
        const string belowCondition = "points < @Points OR points = @Points AND id > @Id";
        var rank = 1 + await transaction.QueryFirst<long>($"SELECT COUNT(*) FROM clan WHERE {aboveCondition}", ownClan);
        var clansAbove = await transaction.Query<Clan>(
            $"SELECT * FROM clan WHERE {aboveCondition} ORDER BY points, id DESC LIMIT {MaxRankingClans}", ownClan);
        var clansBelow = await transaction.Query<Clan>(
            $"SELECT * FROM clan WHERE {belowCondition} ORDER BY points DESC, id LIMIT {MaxRankingClans}", ownClan);
        var ownEntry = $"{rank}{Separator.Field}{ownClan.Points}{Separator.Record}";
        return string.Join(Separator.Ranking, ownEntry, FormatClans(clansAbove.Reverse()), FormatClans(clansBelow));

        static string FormatClans(IEnumerable<Clan> clans) =>
            Records.JoinRecords(clans.Select(static clan => string.Join(Separator.Field, clan.Tag, clan.Points, clan.Star ? "1" : "0")));
    }

    private static async Task<int> GetSetting(Transaction transaction, string name)
    {
        var storedValue = await transaction.QueryFirst<string>(
            "SELECT value FROM setting WHERE scope = @Scope AND name = @name", new { Scope = SettingsScope, name });
        return int.TryParse(storedValue, NumberStyles.Integer, CultureInfo.InvariantCulture, out var value)
            ? value : _defaultSettings[name];
    }
}
