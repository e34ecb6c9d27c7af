using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Finds clan wars, and gives both clans their points when a war is over. The operator can change the points for each result, and the
/// minutes until a war starts, in the table "setting", scope "clan war".
/// </summary>
internal static class Wars
{
    private const string SettingsScope = "clan war";
    private const string MinutesToWarSetting = "minutes";
    private const string VictorySetting = "victory", DrawSetting = "draw", DefeatSetting = "defeat", ForfeitSetting = "forfeit";

    private static readonly Dictionary<string, int> _defaultSettings = new()
    {
        [MinutesToWarSetting] = 30,
        [VictorySetting] = 30, [DrawSetting] = 10, [DefeatSetting] = -10, [ForfeitSetting] = -20,
    };

    /// <summary>Shown in place of the tag of a clan that no longer exists, so that its opponents can still see the result.</summary>
    private const string MissingTag = "---";

    private const string SelectWarsSql = $"""
        SELECT clan_war.*, COALESCE(one.tag, '{MissingTag}') AS challenger, COALESCE(other.tag, '{MissingTag}') AS invited FROM clan_war
        LEFT JOIN clan AS one ON one.id = challenger_id LEFT JOIN clan AS other ON other.id = invited_id
        """;

    public static Task<ClanWar?> FindByRoom(Transaction transaction, string room) =>
        transaction.QueryFirst<ClanWar>(SelectWarsSql + " WHERE room = @room", new { room = room.Trim() });

    /// <summary>Returns a clan's latest wars, newest first.</summary>
    public static Task<IReadOnlyList<ClanWar>> FindLatest(Transaction transaction, long clanId, int maxWars) =>
        transaction.Query<ClanWar>(
            $"{SelectWarsSql} WHERE challenger_id = @own OR invited_id = @own ORDER BY starts_at DESC LIMIT {maxWars}",
            new { own = clanId });

    private static Task<IReadOnlyList<ClanWar>> FindOpenWars(Transaction transaction, long clanId) => transaction.Query<ClanWar>(
        $"{SelectWarsSql} WHERE (challenger_id = @clan OR invited_id = @clan) AND {ClanWar.OpenCondition}", new { clan = clanId });

    /// <summary>Finishes all wars of a clan whose time has run out. Returns false if another war isn't over yet.</summary>
    public static async Task<bool> TryFinishAll(Transaction transaction, long clanId)
    {
        foreach (var war in await FindOpenWars(transaction, clanId))
            if (await FinishIfOver(transaction, war) is WarStates.NotStarted or WarStates.Processing) return false;
        return true;
    }

    /// <summary>Returns how many seconds after its declaration a war starts.</summary>
    public static async Task<int> GetSecondsToWar(Transaction transaction) => 60 * await GetSetting(transaction, MinutesToWarSetting);

    /// <summary>Stores a clan's report, unless there already is one that counts; see <see cref="WarEndpoints"/>.</summary>
    public static async Task StoreReport(Transaction transaction, ClanWar war, bool isChallenger, string report)
    {
        var column = isChallenger ? "challenger_report" : "invited_report";
        await transaction.Execute($"""
            UPDATE clan_war SET {column} = @report, status = @status, reported_at = CASE WHEN reported_at = 0 THEN @now ELSE reported_at END
            WHERE id = @Id AND ({column} = '' OR {column} LIKE 'Forfeit%' AND @report NOT LIKE 'Forfeit%')
            """, new { report, status = WarStates.Processing, now = Timestamps.Now, war.Id });
        if (await FindByRoom(transaction, war.Room) is { } updatedWar) await FinishIfOver(transaction, updatedWar);
    }

    /// <summary>Ends the wars of a clan that is disbanded. The clan loses a war that has begun. Other wars are cancelled.</summary>
    public static async Task CancelWars(Transaction transaction, long clanId)
    {
        foreach (var war in await FindOpenWars(transaction, clanId))
        {
            if (war.StartsAt <= Timestamps.Now) await Finish(transaction, war, war.GetStatusWithoutClan(clanId));
            else
            {
                await transaction.Execute("DELETE FROM clan_war WHERE id = @Id", war);
                await Rosters.DeleteTeams(transaction, war);
            }
        }
    }

    /// <summary>Gives both clans their points if the war is over. This is called whenever somebody loads the war.</summary>
    /// <returns>The war's status.</returns>
    public static async Task<string> FinishIfOver(Transaction transaction, ClanWar war)
    {
        var status = war.GetStatusAt(Timestamps.Now);
        if (!war.IsOpen || status is WarStates.NotStarted or WarStates.Processing) return status;
        await transaction.LockGlobally(); // the caller may not have this lock yet
        await Finish(transaction, war, status);
        return status;
    }

    private static async Task Finish(Transaction transaction, ClanWar war, string status)
    {
        var changedRows = await transaction.Execute("UPDATE clan_war SET status = @status WHERE id = @Id AND status = @before",
            new { status, war.Id, before = war.Status });
        if (changedRows != 1) return;
        await Rosters.DeleteTeams(transaction, war);
        await AddResult(transaction, war.ChallengerId, war.ChallengerReport, GetOutcome(status, isChallenger: true));
        await AddResult(transaction, war.InvitedId, war.InvitedReport, GetOutcome(status, isChallenger: false));
    }

    /// <returns>The column in which the clan's result is counted, and the setting with the points for it.</returns>
    private static (string Column, string PointsSetting) GetOutcome(string status, bool isChallenger)
    {
        var (ownVictory, ownForfeit, enemyForfeit) = isChallenger
            ? (WarStates.VictoryChallenger, WarStates.ForfeitChallenger, WarStates.ForfeitInvited)
            : (WarStates.VictoryInvited, WarStates.ForfeitInvited, WarStates.ForfeitChallenger);
        if (status == ownVictory || status == enemyForfeit) return ("wins", VictorySetting);
        if (status == ownForfeit || status == WarStates.ForfeitBoth) return ("forfeits", ForfeitSetting);
        return status == WarStates.Draw ? ("draws", DrawSetting) : ("defeats", DefeatSetting);
    }

    private static async Task AddResult(
        Transaction transaction, long clanId, string report, (string Column, string PointsSetting) outcome)
    {
        var fields = new FieldReader(report);
        fields.ReadText();
        var (kills, damage) = fields.RemainingFields == 2 ? (fields.ReadInt(), fields.ReadInt()) : (0, 0);
        await transaction.Execute($"""
            UPDATE clan SET {outcome.Column} = {outcome.Column} + 1, kills = kills + @kills, damage = damage + @damage,
            points = CASE WHEN points + @gain > 0 THEN points + @gain ELSE 0 END WHERE id = @clan
            """, new { kills, damage, gain = await GetSetting(transaction, outcome.PointsSetting), clan = clanId });
    }

    private static async Task<int> GetSetting(Transaction transaction, string name)
    {
        var storedValue = await transaction.QueryFirst<string>(
            "SELECT value FROM setting WHERE scope = @Scope AND name = @name", new { Scope = SettingsScope, name });
        return int.TryParse(storedValue, NumberStyles.Integer, CultureInfo.InvariantCulture, out var value)
            ? value : _defaultSettings[name];
    }
}
