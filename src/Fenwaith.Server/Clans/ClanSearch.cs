using System.Threading.Tasks;

namespace Fenwaith.Server;

/// <summary>Searches for clans by name, and for opponents in a war.</summary>
internal static class ClanSearch
{
    private const int MaxResults = 20;

    /// <summary>Finds clans by part of their name or by their tag. Exact matches come first.</summary>
    public static Task<IReadOnlyList<Clan>> FindByText(Transaction transaction, string name)
    {
        var key = AccountTable.GetNameKey(name.Trim());
        return transaction.Query<Clan>($"""
            SELECT * FROM clan WHERE name_key LIKE @part ESCAPE '!' OR tag_key = @key
            ORDER BY CASE WHEN name_key = @key THEN 0 WHEN tag_key = @key THEN 1 ELSE 2 END, points DESC, id LIMIT {MaxResults}
            """, new { part = Transaction.CreateLikePattern(key), key });
    }

    /// <summary>Finds clans that have no open war. Clans with a similar number of points come first.</summary>
    public static async Task<IReadOnlyList<Clan>> FindOpponents(Transaction transaction, string name, long ownClanId)
    {
        var points = await Clan.FindById(transaction, ownClanId) is { } clan ? clan.Points : 0;
        var namePattern = Transaction.CreateLikePattern(AccountTable.GetNameKey(name.Trim()));
        // Keep these two conditions separate. If they were joined by OR, PostgreSQL would compare every clan with every war.
        return await transaction.Query<Clan>($"""
            SELECT * FROM clan WHERE name_key LIKE @part ESCAPE '!' AND id <> @own
            AND NOT EXISTS (SELECT 1 FROM clan_war WHERE challenger_id = clan.id AND {Wars.OpenCondition} AND starts_at > @since)
            AND NOT EXISTS (SELECT 1 FROM clan_war WHERE invited_id = clan.id AND {Wars.OpenCondition} AND starts_at > @since)
            ORDER BY ABS(points - @points), id LIMIT {MaxResults}
            """, new { part = namePattern, own = ownClanId, points, since = Timestamps.Now - ClanWar.MaxWarSeconds });
    }
}
