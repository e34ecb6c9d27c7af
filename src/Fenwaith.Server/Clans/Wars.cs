namespace Fenwaith.Server;

/// <summary>Finds clan wars, and gives both clans their points when a war is over.</summary>
internal static class Wars
{
    public const string OpenCondition = $"status IN ('{WarStates.NotStarted}', '{WarStates.Processing}')";
    private const string MissingTag = "---"; // for a clan that no longer exists

    private const string SelectWarsSql = $"""
        SELECT clan_war.*,
            COALESCE(challenging_clan.tag, '{MissingTag}') AS challenger,
            COALESCE(invited_clan.tag, '{MissingTag}') AS invited
        FROM clan_war
        LEFT JOIN clan AS challenging_clan ON challenging_clan.id = challenger_id
        LEFT JOIN clan AS invited_clan ON invited_clan.id = invited_id
        """;

    public static Task<ClanWar?> FindByRoom(Transaction transaction, string room) =>
        transaction.QueryFirst<ClanWar>(SelectWarsSql + " WHERE room = @room", new { room = room.Trim() });

    /// <summary>Returns a clan's latest wars, newest first.</summary>
    public static Task<IReadOnlyList<ClanWar>> FindLatest(Transaction transaction, long clanId, int maxWars) =>
        transaction.Query<ClanWar>(
            $"""
            {SelectWarsSql} WHERE challenger_id = @clan OR invited_id = @clan
            ORDER BY starts_at DESC LIMIT {maxWars}
            """,
            new { clan = clanId });

    /// <summary>Gives both clans their points if the war is over. Called whenever somebody loads the war.</summary>
    /// <returns>The war's current status.</returns>
    public static async Task<string> FinishIfOver(Transaction transaction, ClanWar war)
    {
        var currentStatus = war.GetStatusAt(Timestamps.Now);
        if (!war.IsOpen || WarStates.IsOpen(currentStatus)) return currentStatus;
        await transaction.LockGlobally(); // the caller may not have this lock yet
        await Finish(transaction, war, currentStatus);
        return currentStatus;
    }

    /// <summary>Finishes a clan's wars whose time has run out. Returns false if one of them isn't over yet.</summary>
    public static async Task<bool> TryFinishAll(Transaction transaction, long clanId)
    {
        foreach (var war in await FindOpenWars(transaction, clanId))
            if (WarStates.IsOpen(await FinishIfOver(transaction, war))) return false;
        return true;
    }

    /// <summary>Records that a player joins the war now. The clans then get more time to report the result.</summary>
    /// <returns>Whether the players can still join: not once a clan has reported the result.</returns>
    public static async Task<bool> TryEnter(Transaction transaction, ClanWar war) => await transaction.Execute(
        $"UPDATE clan_war SET entered_at = @now WHERE id = @Id AND status = '{WarStates.NotStarted}'",
        new { now = Timestamps.Now, war.Id }) == 1;

    /// <summary>Ends a disbanded clan's wars: it loses one that has begun, and others are cancelled.</summary>
    public static async Task CancelWars(Transaction transaction, long clanId)
    {
        foreach (var war in await FindOpenWars(transaction, clanId))
        {
            var hasBegun = war.StartsAt <= Timestamps.Now;
            if (hasBegun)
            {
                await Finish(transaction, war, war.GetStatusWithoutClan(clanId));
                continue;
            }
            await transaction.Execute("DELETE FROM clan_war WHERE id = @Id", war);
            await Rosters.DeleteTeams(transaction, war);
        }
    }

    private static Task<IReadOnlyList<ClanWar>> FindOpenWars(Transaction transaction, long clanId) =>
        transaction.Query<ClanWar>(
            $"{SelectWarsSql} WHERE (challenger_id = @clan OR invited_id = @clan) AND {OpenCondition}",
            new { clan = clanId });

    private static async Task Finish(Transaction transaction, ClanWar war, string finalStatus)
    {
        // If another request has already finished the war, its status is no longer the one that was loaded.
        var changedRows = await transaction.Execute(
            "UPDATE clan_war SET status = @status WHERE id = @Id AND status = @before",
            new { status = finalStatus, war.Id, before = war.Status });
        if (changedRows != 1) return;

        await Rosters.DeleteTeams(transaction, war);
        var challengerOutcome = ClanWar.GetOutcome(finalStatus, isChallenger: true);
        await AddResult(transaction, war.ChallengerId, war.ChallengerReport, challengerOutcome);
        var invitedOutcome = ClanWar.GetOutcome(finalStatus, isChallenger: false);
        await AddResult(transaction, war.InvitedId, war.InvitedReport, invitedOutcome);
    }

    /// <summary>
    /// Adds a war's result to a clan's statistics. A defeat costs points, but never makes them negative.
    /// </summary>
    private static async Task AddResult(Transaction transaction, long clanId, string report, WarOutcome outcome)
    {
        var (kills, damage) = WarReports.ParseScore(report);
        var outcomeColumn = outcome switch
        {
            WarOutcome.Victory => "wins",
            WarOutcome.Draw => "draws",
            WarOutcome.Defeat => "defeats",
            WarOutcome.Forfeit => "forfeits",
            _ => throw new ArgumentOutOfRangeException(nameof(outcome)),
        };
        var gain = await WarSettings.LoadPoints(transaction, outcome); // negative if the clan loses points
        await transaction.Execute($"""
            UPDATE clan SET {outcomeColumn} = {outcomeColumn} + 1, kills = kills + @kills, damage = damage + @damage,
            points = CASE WHEN points + @gain > 0 THEN points + @gain ELSE 0 END WHERE id = @clan
            """, new { kills, damage, gain, clan = clanId });
    }
}
