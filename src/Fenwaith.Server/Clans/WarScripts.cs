using System.Security.Cryptography;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Handles the game's requests about clan wars. The operator can change the minutes until a war starts, and the points for its result, in
/// the table "setting", scope "clan war".
/// </summary>
internal static class WarScripts
{
    private const string Scope = "clan war", MinutesToWar = "minutes";
    private const int MaxOldWars = 5, MaxInRanking = 10;

    /// <summary>
    /// After this many forfeited wars against the same clan within a day, the challenger can't declare another one. Otherwise, a single
    /// player could declare wars day and night, take the other clan's points, and keep it from other wars.
    /// </summary>
    private const int MaxMissedWars = 2;
    private const int SecondsOfDay = 24 * 3600;

    /// <summary>The numbers of the maps that clan wars use. The first map has the number 1.</summary>
    private static readonly int[] _maps =
        [.. Enumerable.Range(1, Maps.All.Length).Where(static number => Maps.All[number - 1].HasWars)];

    private static readonly Dictionary<string, int> _defaults = new()
    {
        [MinutesToWar] = 30,
        ["victory"] = 30, ["draw"] = 10, ["defeat"] = -10, ["forfeit"] = -20,
    };

    /// <summary>Shown in place of the tag of a clan that no longer exists, so that its opponents can still see the result.</summary>
    private const string NoTag = "---";

    private const string Wars = $"""
        SELECT clan_war.*, COALESCE(one.tag, '{NoTag}') AS challenger, COALESCE(other.tag, '{NoTag}') AS invited FROM clan_war
        LEFT JOIN clan AS one ON one.id = challenger_id LEFT JOIN clan AS other ON other.id = invited_id
        """;

    public static void Map(ScriptMap scripts, Database database)
    {
        scripts.Handle(Scripts.GetServerTime, static _ => Task.FromResult<ScriptReply>(Times.Format(Times.Now)));
        scripts.Handle(Scripts.GetClanWar, call => database.Write(transaction => ListWars(transaction, call)));
        scripts.Handle(
            Scripts.AddClanWar, call => call.WriteLocked(database, (transaction, sender) => Declare(transaction, sender, call)));
        scripts.Handle(Scripts.ControlClanBattleWar, call =>
            call.Write(database, (transaction, sender) => Enter(transaction, sender, call)));
        scripts.Handle(Scripts.UploadClanWarResult, call =>
            call.WriteLocked(database, (transaction, sender) => Report(transaction, sender, call)));
        scripts.Handle(Scripts.GetClanStatistic, call => database.Read<ScriptReply>(async transaction =>
            await Clan.FindById(transaction, call.Sender.ClanId) is { } clan ? FormatStatistics(clan) : ""));
        scripts.Handle(Scripts.GetClanLadderBoard, call => database.Read<ScriptReply>(async transaction =>
            await Clan.FindById(transaction, call.Sender.ClanId) is { } clan ? await FormatRanking(transaction, clan) : ""));
    }

    private static string FormatStatistics(Clan clan) => string.Join(Separator.Field,
        clan.Wins, clan.Draws, clan.Forfeits, clan.Defeats, clan.Kills, clan.Damage, clan.Points);

    /// <summary>
    /// Lists the clan's next war and the previous ones. Only players in the team get the name of the war's room, because nobody else should
    /// join it.
    /// </summary>
    private static async Task<ScriptReply> ListWars(Transaction transaction, ScriptCall call)
    {
        var own = call.Sender.ClanId;
        if (own == 0) return "";
        var wars = await transaction.Query<ClanWar>(
            $"{Wars} WHERE challenger_id = @own OR invited_id = @own ORDER BY starts_at DESC LIMIT {MaxOldWars + 1}",
            new { own });
        var isFighter = await IsFighter(transaction, call.Sender);
        List<string> list = [];
        foreach (var war in wars)
        {
            var status = await SettleIfOver(transaction, war);
            var room = isFighter ? war.Room : $"{war.Id}";
            list.Add(string.Join(Separator.Field,
                war.Challenger, war.Invited, Times.Format(war.StartsAt), room, war.Era, war.Map, status));
        }
        return Records.JoinRecords(list);
    }

    private static async Task<ScriptReply> Declare(Transaction transaction, Account sender, ScriptCall call)
    {
        if (!sender.IsCommander) return ScriptCall.Refuse(call.Script);
        var invited = await transaction.QueryFirst<long?>(
            "SELECT id FROM clan WHERE tag_key = @key", new { key = Accounts.GetNameKey(call["invitedClanTag"].Trim()) });
        if (invited == sender.ClanId) return Answers.SameClans;
        if (invited is not { } enemy) return Answers.ClanNotReady;
        if (await IsAtWar(transaction, sender.ClanId) || await IsAtWar(transaction, enemy)) return Answers.ClanNotReady;
        if (await CountMissed(transaction, sender.ClanId, enemy) >= MaxMissedWars) return Answers.ClanNotReady;
        var startsAt = Times.Now + 60 * await GetSetting(transaction, MinutesToWar);
        var war = new
        {
            own = sender.ClanId,
            enemy,
            startsAt,
            room = Wire.WarRoomPrefix + Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(12)),
            era = call["era"] == "Modern" ? "Modern" : "WW2",
            map = RandomNumberGenerator.GetItems(_maps, 1)[0],
            status = WarStates.NotStarted,
        };
        await transaction.Execute("""
            INSERT INTO clan_war (challenger_id, invited_id, starts_at, room, era, map, status)
            VALUES (@own, @enemy, @startsAt, @room, @era, @map, @status)
            """, war);
        var time = Times.Format(startsAt);
        await NotifyBothClans(transaction, sender, enemy, time);
        return Answers.WarDate + time;
    }

    private static async Task NotifyBothClans(Transaction transaction, Account sender, long enemy, string time)
    {
        if (await Clan.FindById(transaction, sender.ClanId) is not { } own) return;
        if (await Clan.FindById(transaction, enemy) is not { } other) return;
        await ClanNotifications.Send(
            transaction, sender, own.Id, ClanNotifications.ToAll, NoteTemplate.WarOnOthers, other.Name, time);
        await ClanNotifications.Send(
            transaction, sender, other.Id, ClanNotifications.ToCommanders, NoteTemplate.WarOnUs, own.Name, time);
    }

    private static async Task<bool> IsAtWar(Transaction transaction, long clan)
    {
        foreach (var war in await FindOpenWars(transaction, clan))
            if (await SettleIfOver(transaction, war) is WarStates.NotStarted or WarStates.Processing) return true;
        return false;
    }

    private static Task<long> CountMissed(Transaction transaction, long challenger, long invited) => transaction.QueryFirst<long>("""
        SELECT COUNT(*) FROM clan_war
        WHERE challenger_id = @challenger AND invited_id = @invited AND status LIKE 'Forfeit%' AND starts_at > @since
        """, new { challenger, invited, since = Times.Now - SecondsOfDay });

    private static Task<IReadOnlyList<ClanWar>> FindOpenWars(Transaction transaction, long clan) => transaction.Query<ClanWar>(
        $"{Wars} WHERE (challenger_id = @clan OR invited_id = @clan) AND {ClanWar.OpenCondition}", new { clan });

    /// <summary>
    /// Lets a player of the team join the war. This extends the time for reporting the result, because the battle may only be starting.
    /// </summary>
    private static async Task<ScriptReply> Enter(Transaction transaction, Account sender, ScriptCall call)
    {
        if (await Find(transaction, call["roomName"]) is not { } war || !war.IsJoinableAt(Times.Now)) return Answers.No;
        if (!await IsFighter(transaction, sender)) return Answers.No;
        var entered = await transaction.Execute(
            $"UPDATE clan_war SET entered_at = @now WHERE id = @Id AND status = '{WarStates.NotStarted}'",
            new { now = Times.Now, war.Id });
        return entered == 1 ? Answers.Ok : Answers.No;
    }

    /// <summary>Returns a player's team and the seconds until the war starts, for the room server that lets the player in.</summary>
    public static async Task<WarPlace> GetWarPlace(Transaction transaction, string nick, string room)
    {
        if (await Find(transaction, room) is not { } war || await Accounts.Find(transaction, nick) is not { } player) return default;
        var side = player.ClanId == war.ChallengerId ? 1 : player.ClanId == war.InvitedId ? 2 : 0;
        return new(await IsFighter(transaction, player) ? side : 0, war.StartsAt - Times.Now);
    }

    /// <summary>Ends the wars of a clan that is disbanded. The clan loses a war that has begun. Other wars are cancelled.</summary>
    public static async Task CancelWars(Transaction transaction, long clan)
    {
        foreach (var war in await FindOpenWars(transaction, clan))
        {
            if (war.StartsAt <= Times.Now) await Finish(transaction, war, war.StatusWithout(clan));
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
    private static async Task<ScriptReply> Report(Transaction transaction, Account sender, ScriptCall call)
    {
        if (!WarStates.IsResult(call["result"]) || await Find(transaction, call["room"]) is not { } war) return "";
        if (war.StatusAt(Times.Now) is not (WarStates.NotStarted or WarStates.Processing) || Times.Now < war.StartsAt)
            return "";
        var isChallenger = sender.ClanId == war.ChallengerId;
        if (!isChallenger && sender.ClanId != war.InvitedId) return "";
        if (!await IsFighter(transaction, sender)) return "";
        var column = isChallenger ? "challenger_report" : "invited_report";
        var kills = Math.Clamp(call.GetInteger("kill"), 0, 6);
        var damage = Math.Clamp(call.GetInteger("damage"), 0, 1_000_000);
        var report = string.Join(Separator.Field, call["result"], kills, damage);
        // A clan without a team can't have fought, no matter what the game reports.
        var others = await Rosters.LoadNewest(transaction, isChallenger ? war.InvitedId : war.ChallengerId);
        if (others?.Team is not { Count: > 0 }) report = isChallenger ? WarStates.ForfeitInvited : WarStates.ForfeitChallenger;
        await transaction.Execute($"""
            UPDATE clan_war SET {column} = @report, status = @status, reported_at = CASE WHEN reported_at = 0 THEN @now ELSE reported_at END
            WHERE id = @Id AND ({column} = '' OR {column} LIKE 'Forfeit%' AND @report NOT LIKE 'Forfeit%')
            """, new { report, status = WarStates.Processing, now = Times.Now, war.Id });
        if (await Find(transaction, war.Room) is { } reported) await SettleIfOver(transaction, reported);
        return "";
    }

    /// <summary>Gives both clans their points if the war is over. This is called whenever somebody loads the war.</summary>
    /// <returns>The war's status.</returns>
    private static async Task<string> SettleIfOver(Transaction transaction, ClanWar war)
    {
        var status = war.StatusAt(Times.Now);
        if (!war.IsOpen || status is WarStates.NotStarted or WarStates.Processing) return status;
        await transaction.LockGlobally(); // callers that only read wars don't have this lock yet
        await Finish(transaction, war, status);
        return status;
    }

    private static async Task Finish(Transaction transaction, ClanWar war, string status)
    {
        var finished = await transaction.Execute("UPDATE clan_war SET status = @status WHERE id = @Id AND status = @before",
            new { status, war.Id, before = war.Status });
        if (finished != 1) return;
        await Rosters.DeleteTeams(transaction, war);
        await Credit(war.ChallengerId, war.ChallengerReport,
            hasWon: status is WarStates.VictoryChallenger or WarStates.ForfeitInvited,
            hasForfeited: status is WarStates.ForfeitChallenger or WarStates.ForfeitBoth);
        await Credit(war.InvitedId, war.InvitedReport,
            hasWon: status is WarStates.VictoryInvited or WarStates.ForfeitChallenger,
            hasForfeited: status is WarStates.ForfeitInvited or WarStates.ForfeitBoth);

        async Task Credit(long clan, string report, bool hasWon, bool hasForfeited)
        {
            var isDraw = status == WarStates.Draw;
            var (column, points) = (hasWon, hasForfeited, isDraw) switch
            {
                (true, _, _) => ("wins", "victory"),
                (_, true, _) => ("forfeits", "forfeit"),
                (_, _, true) => ("draws", "draw"),
                _ => ("defeats", "defeat"),
            };
            var fields = new FieldReader(report);
            fields.Text();
            var (kills, damage) = fields.Left == 2 ? (fields.Int(), fields.Int()) : (0, 0);
            await transaction.Execute($"""
                UPDATE clan SET {column} = {column} + 1, kills = kills + @kills, damage = damage + @damage,
                points = CASE WHEN points + @gain > 0 THEN points + @gain ELSE 0 END WHERE id = @clan
                """, new { kills, damage, gain = await GetSetting(transaction, points), clan });
        }
    }

    private static Task<ClanWar?> Find(Transaction transaction, string room) =>
        transaction.QueryFirst<ClanWar>(Wars + " WHERE room = @room", new { room = room.Trim() });

    /// <summary>Whether a commander has put the player into the clan's team for its war.</summary>
    private static async Task<bool> IsFighter(Transaction transaction, Account player) =>
        await Rosters.LoadNewest(transaction, player.ClanId) is var (_, team) && team.Any(fighter => fighter.Id == player.Id);

    /// <summary>Returns the clan's rank by points, and the clans ranked just above and below it.</summary>
    private static async Task<string> FormatRanking(Transaction transaction, Clan own)
    {
        const string isAbove = "points > @Points OR points = @Points AND id < @Id";
        const string isBelow = "points < @Points OR points = @Points AND id > @Id";
        var place = 1 + await transaction.QueryFirst<long>($"SELECT COUNT(*) FROM clan WHERE {isAbove}", own);
        var above = await transaction.Query<Clan>(
            $"SELECT * FROM clan WHERE {isAbove} ORDER BY points, id DESC LIMIT {MaxInRanking}", own);
        var below = await transaction.Query<Clan>(
            $"SELECT * FROM clan WHERE {isBelow} ORDER BY points DESC, id LIMIT {MaxInRanking}", own);
        var first = $"{place}{Separator.Field}{own.Points}{Separator.Record}";
        return string.Join(Separator.Ranking, first, Write(above.Reverse()), Write(below));

        static string Write(IEnumerable<Clan> clans) =>
            Records.JoinRecords(clans.Select(static clan => string.Join(Separator.Field, clan.Tag, clan.Points, clan.Star ? "1" : "0")));
    }

    private static async Task<int> GetSetting(Transaction transaction, string name)
    {
        var own = await transaction.QueryFirst<string>(
            "SELECT value FROM setting WHERE scope = @Scope AND name = @name", new { Scope, name });
        return int.TryParse(own, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number)
            ? number : _defaults[name];
    }
}
