namespace Fenwaith.Server;

/// <summary>
/// Manages requests to join clans, and invitations to clans. Both are notes in the receivers' inboxes, and expire after
/// a month. Every officer of a clan (its general and its recruiters) has a copy of each request. The first answer
/// deletes all copies, so that nobody can answer twice.
/// </summary>
internal static class JoinRequests
{
    private const int ValiditySeconds = 30 * 24 * 3600; // how many seconds an invitation or a request can be answered
    private const int MaxRequests = 100; // per clan; the oldest are deleted

    // Parts of SQL statements. The last one finds all members of the clan @clan.
    private const string RequestCondition = $"kind = 'Note' AND code = '{NoteCodes.ClanRequest}'";
    private const string InvitationCondition = $"kind = 'Note' AND code = '{NoteCodes.ClanInvitation}'";
    private const string MemberIdsSql = "(SELECT id FROM account WHERE clan_id = @clan)";

    /// <summary>Deletes one player's earlier request or invitation to another, before the new one is stored.</summary>
    public static Task DeletePrevious(Transaction transaction, long senderId, long receiverId, string code) =>
        transaction.Execute(
            "DELETE FROM message WHERE kind = 'Note' AND code = @code AND from_id = @from AND to_id = @to",
            new { code, from = senderId, to = receiverId });

    /// <summary>
    /// Gives each officer of a clan a copy of the requests that they don't have yet, and deletes the copies of members
    /// who can't answer them. Members' roles change, so a player may have sent the request to a former officer.
    /// </summary>
    public static async Task ForwardToOfficers(Transaction transaction, long clanId)
    {
        var values = new { clan = clanId };
        // Keep only the newest requests. The inner SELECT finds those to delete, not those to keep: otherwise, PostgreSQL
        // would read the requests to all clans.
        await transaction.Execute($"""
            DELETE FROM message WHERE {RequestCondition} AND to_id IN {MemberIdsSql} AND from_id IN (
                SELECT from_id FROM message WHERE {RequestCondition} AND to_id IN {MemberIdsSql}
                GROUP BY from_id ORDER BY MAX(time) DESC, from_id DESC LIMIT {int.MaxValue} OFFSET {MaxRequests})
            """, values);

        // Copy the requests that an officer doesn't have yet. The copies of a request usually have the same text, so any
        // of them will do, such as MAX(text).
        await transaction.Execute($"""
            INSERT INTO message (time, kind, code, from_id, to_id, text, extra)
            SELECT MAX(time), 'Note', '{NoteCodes.ClanRequest}', from_id, officer.id, MAX(text), ''
            FROM message JOIN account AS officer ON clan_id = @clan AND {ClanNotifications.OfficersCondition}
            WHERE {RequestCondition} AND to_id IN {MemberIdsSql}
            AND from_id NOT IN (SELECT from_id FROM message WHERE {RequestCondition} AND to_id = officer.id)
            GROUP BY from_id, officer.id
            """, values);

        await transaction.Execute($"""
            DELETE FROM message WHERE {RequestCondition}
            AND to_id IN (SELECT id FROM account WHERE clan_id = @clan AND NOT {ClanNotifications.OfficersCondition})
            """, values);
    }

    /// <summary>Deletes all copies of a player's request to join a clan, because an officer has answered it.</summary>
    /// <returns>Whether the player was still waiting for an answer.</returns>
    public static async Task<bool> TryAnswerRequest(Transaction transaction, long clanId, long playerId) =>
        await transaction.Execute($"""
            DELETE FROM message WHERE {RequestCondition}
            AND from_id = @player AND to_id IN {MemberIdsSql} AND time > @since
            """, new { clan = clanId, player = playerId, since = Timestamps.Now - ValiditySeconds }) > 0;

    /// <summary>Deletes a clan's invitations to a player, because the player has answered.</summary>
    /// <returns>Whether a member of the clan has invited the player.</returns>
    public static async Task<bool> TryAnswerInvitation(Transaction transaction, long clanId, long playerId) =>
        await transaction.Execute($"""
            DELETE FROM message WHERE {InvitationCondition}
            AND to_id = @player AND from_id IN {MemberIdsSql} AND time > @since
            """, new { clan = clanId, player = playerId, since = Timestamps.Now - ValiditySeconds }) > 0;

    /// <summary>Deletes the requests of a player who has joined a clan, and all invitations to them.</summary>
    public static async Task DeleteForPlayer(Transaction transaction, long playerId)
    {
        var values = new { playerId };
        await transaction.Execute($"DELETE FROM message WHERE {RequestCondition} AND from_id = @playerId", values);
        await transaction.Execute($"DELETE FROM message WHERE {InvitationCondition} AND to_id = @playerId", values);
    }

    /// <summary>Deletes the requests to a member who has left the clan, and the member's invitations.</summary>
    public static async Task DeleteForFormerMember(Transaction transaction, long memberId)
    {
        var values = new { memberId };
        await transaction.Execute($"DELETE FROM message WHERE {RequestCondition} AND to_id = @memberId", values);
        await transaction.Execute($"DELETE FROM message WHERE {InvitationCondition} AND from_id = @memberId", values);
    }

    /// <summary>Deletes a disbanded clan's requests and invitations. Call this before removing its members.</summary>
    public static async Task DeleteForClan(Transaction transaction, long clanId)
    {
        var memberIds = await transaction.Query<long>(
            "SELECT id FROM account WHERE clan_id = @clan", new { clan = clanId });
        // Handle one member at a time. With a single statement for all, SQLite would search the notes of all players.
        foreach (var memberId in memberIds) await DeleteForFormerMember(transaction, memberId);
    }
}
