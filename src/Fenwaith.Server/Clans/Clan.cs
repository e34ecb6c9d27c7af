namespace Fenwaith.Server;

/// <summary>A clan, which is a row of the table "clan".</summary>
public sealed class Clan
{
    public long Id { get; init; }
    public string Name { get; init; } = "";
    public string Tag { get; init; } = "";
    public bool Star { get; init; } // shown beside the name; only the operator can award it
    public int Wins { get; init; }
    public int Draws { get; init; }
    public int Forfeits { get; init; }
    public int Defeats { get; init; }
    public int Kills { get; init; }
    public long Damage { get; init; }
    public int Points { get; init; }

    public static Task<Clan?> FindById(Transaction transaction, long id) =>
        transaction.QueryFirst<Clan>("SELECT * FROM clan WHERE id = @id", new { id });

    public static Task<Clan?> FindByName(Transaction transaction, string name) =>
        transaction.QueryFirst<Clan>(
            "SELECT * FROM clan WHERE name_key = @key", new { key = AccountTable.GetNameKey(name.Trim()) });

    public static Task<long?> FindIdByTag(Transaction transaction, string tag) =>
        transaction.QueryFirst<long?>(
            "SELECT id FROM clan WHERE tag_key = @key", new { key = AccountTable.GetNameKey(tag.Trim()) });

    /// <returns>The new clan's id, or null if another clan has this name or tag.</returns>
    public static Task<long?> TryCreate(Transaction transaction, string name, string tag) =>
        transaction.QueryFirst<long?>("""
            INSERT INTO clan (name, name_key, tag, tag_key) VALUES (@name, @nameKey, @tag, @tagKey)
            ON CONFLICT DO NOTHING RETURNING id
            """, new { name, nameKey = AccountTable.GetNameKey(name), tag, tagKey = AccountTable.GetNameKey(tag) });

    /// <summary>Deletes all clans without members, and their messages, so that others can use their names.</summary>
    public static Task DeleteEmptyClans(Transaction transaction) => DeleteEmpty(transaction, condition: "TRUE");

    /// <summary>Deletes a clan and its messages if it has no members left.</summary>
    public static Task DeleteIfEmpty(Transaction transaction, long id) =>
        DeleteEmpty(transaction, condition: "id = @id", new { id });

    private static async Task DeleteEmpty(Transaction transaction, string condition, object? values = null)
    {
        var emptyClans = $"FROM clan WHERE {condition} AND NOT EXISTS (SELECT 1 FROM account WHERE clan_id = clan.id)";
        await transaction.Execute($"""
            DELETE FROM message WHERE kind IN ('Clan', 'ClanWar', 'Roster') AND to_id IN (SELECT id {emptyClans})
            """, values);
        await transaction.Execute($"DELETE {emptyClans}", values);
    }

    /// <summary>Returns the clan and its members in the format that the game reads.</summary>
    public async Task<string> FormatWithMembers(Transaction transaction)
    {
        var members = await transaction.Query<(string Nick, int Role)>(
            "SELECT nick, clan_role FROM account WHERE clan_id = @Id ORDER BY id", this);
        return Records.JoinRecords(
        [
            Records.Join(Separator.Field, Name, Tag, Star ? "1" : "0"),
            .. members.Select(static member =>
                Records.Join(Separator.Field, member.Nick, member.Role.ToString(CultureInfo.InvariantCulture))),
        ]);
    }
}

/// <summary>Searches for clans by name, and for opponents in a war.</summary>
internal static class ClanSearch
{
    private const int MaxResults = 20;

    /// <summary>Finds clans by part of their name or by their tag. Exact matches come first.</summary>
    public static Task<IReadOnlyList<Clan>> FindByText(Transaction transaction, string text)
    {
        var key = AccountTable.GetNameKey(text.Trim());
        return transaction.Query<Clan>($"""
            SELECT * FROM clan WHERE name_key LIKE @part ESCAPE '!' OR tag_key = @key
            ORDER BY CASE WHEN name_key = @key THEN 0 WHEN tag_key = @key THEN 1 ELSE 2 END, points DESC, id
            LIMIT {MaxResults}
            """, new { part = Transaction.CreateLikePattern(key), key });
    }

    /// <summary>Finds clans that have no open war. Clans with a similar number of points come first.</summary>
    /// <param name="name">Part of the clans' names, or an empty string for all clans.</param>
    public static async Task<IReadOnlyList<Clan>> FindOpponents(Transaction transaction, string name, long ownClanId)
    {
        var ownClan = await Clan.FindById(transaction, ownClanId);
        var points = ownClan?.Points ?? 0;
        var namePattern = Transaction.CreateLikePattern(AccountTable.GetNameKey(name.Trim()));
        // Wars that started earlier are over, even if their stored status is still open because nobody has loaded them.
        var earliestStart = Timestamps.Now - ClanWar.MaxWarSeconds;
        // Keep the two NOT EXISTS separate. Joined by OR, they would make PostgreSQL compare every clan with every war.
        return await transaction.Query<Clan>($"""
            SELECT * FROM clan WHERE name_key LIKE @part ESCAPE '!' AND id <> @own
            AND NOT EXISTS (
                SELECT 1 FROM clan_war WHERE challenger_id = clan.id AND {Wars.OpenCondition} AND starts_at > @since)
            AND NOT EXISTS (
                SELECT 1 FROM clan_war WHERE invited_id = clan.id AND {Wars.OpenCondition} AND starts_at > @since)
            ORDER BY ABS(points - @points), id LIMIT {MaxResults}
            """, new { part = namePattern, own = ownClanId, points, since = earliestStart });
    }
}
