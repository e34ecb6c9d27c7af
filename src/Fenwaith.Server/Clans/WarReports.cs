namespace Fenwaith.Server;

/// <summary>
/// Stores the clans' reports about a war. All players of a team send the same result, so the first report counts.
/// However, a report that the other clan didn't come can be replaced: its sender may have been late, and a player who
/// was in the battle knows better.
/// </summary>
internal static class WarReports
{
    private const int MaxDamage = 1_000_000;

    /// <summary>Stores the report of a player who was in the team, while the war's result is still open.</summary>
    /// <param name="result">One of the results in <see cref="WarStates"/>.</param>
    public static async Task Accept(Transaction transaction, ClanWar war, Account sender, string result, int kills, int damage)
    {
        var now = Timestamps.Now;
        if (now < war.StartsAt || !WarStates.IsOpen(war.GetStatusAt(now))) return;
        var isChallenger = sender.ClanId == war.ChallengerId;
        if (!isChallenger && sender.ClanId != war.InvitedId) return;
        if (!await Rosters.IsInTeam(transaction, sender)) return;
        // A clan without a team can't have fought, no matter what the game reports.
        var enemyRoster = await Rosters.LoadRoster(transaction, isChallenger ? war.InvitedId : war.ChallengerId);
        if (enemyRoster?.Team is { Count: > 0 })
            await Store(transaction, war, isChallenger, FormatReport(result, kills, damage));
        else
            await Store(transaction, war, isChallenger, isChallenger ? WarStates.ForfeitInvited : WarStates.ForfeitChallenger);
    }

    private static async Task Store(Transaction transaction, ClanWar war, bool isChallenger, string report)
    {
        var column = isChallenger ? "challenger_report" : "invited_report";
        await transaction.Execute($"""
            UPDATE clan_war SET {column} = @report, status = @status, reported_at = CASE WHEN reported_at = 0 THEN @now ELSE reported_at END
            WHERE id = @Id AND ({column} = '' OR {column} LIKE 'Forfeit%' AND @report NOT LIKE 'Forfeit%')
            """, new { report, status = WarStates.Processing, now = Timestamps.Now, war.Id });
        if (await Wars.FindByRoom(transaction, war.Room) is { } updatedWar) await Wars.FinishIfOver(transaction, updatedWar);
    }

    private static string FormatReport(string result, int kills, int damage) => string.Join(
        Separator.Field, result, Math.Clamp(kills, 0, Rosters.MaxTeamSize), Math.Clamp(damage, 0, MaxDamage));

    /// <summary>Returns how many vehicles and hit points the clan has destroyed. Both are 0 if the clan hasn't fought.</summary>
    public static (int Kills, int Damage) ParseScore(string report)
    {
        var fields = new FieldReader(report);
        fields.ReadText(); // the result
        return fields.RemainingFields == 2 ? (fields.ReadInt(), fields.ReadInt()) : (0, 0);
    }
}
