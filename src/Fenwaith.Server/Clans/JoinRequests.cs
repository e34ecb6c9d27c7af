namespace Fenwaith.Server;

/// <summary>
/// Manages requests to join clans, and invitations to clans. Each officer of a clan has a copy of a request in their inbox. The first
/// answer deletes all copies, so that nobody can answer twice. An invitation is also deleted when it is answered. Requests and invitations
/// that nobody can answer any more are deleted too.
/// </summary>
internal static class JoinRequests
{
    /// <summary>How many seconds an invitation or a request can be answered.</summary>
    private const int ValiditySeconds = 30 * 24 * 3600;

    /// <summary>Maximum number of players who can be waiting for a clan's answer. The oldest requests are deleted.</summary>
    private const int MaxRequests = 100;

    // Parts of the statements below. Those about members need the parameters @clan, @General and @Recruiter.
    private const string RequestCondition = $"kind = 'Note' AND code = '{NoteCodes.ClanRequest}'";
    private const string DeleteRequestsSql = $"DELETE FROM message WHERE {RequestCondition}";
    private const string DeleteInvitationsSql = $"DELETE FROM message WHERE kind = 'Note' AND code = '{NoteCodes.ClanInvitation}'";
    private const string MemberIdsSql = "(SELECT id FROM account WHERE clan_id = @clan)";
    private const string OfficerCondition = "clan_role IN (@General, @Recruiter)";

    /// <summary>Deletes an earlier request or invitation from one player to another, before the new one is stored.</summary>
    public static Task DeletePrevious(Transaction transaction, long senderId, long receiverId, string code) =>
        transaction.Execute(
            "DELETE FROM message WHERE kind = 'Note' AND code = @code AND from_id = @from AND to_id = @to",
            new { code, from = senderId, to = receiverId });

    /// <summary>
    /// Gives each officer of a clan a copy of the requests that they don't have yet, and deletes the copies of members who can't answer
    /// them. Members' roles change, so a player may have sent the request to a former officer.
    /// </summary>
    public static async Task ForwardToOfficers(Transaction transaction, long clanId)
    {
        var values = new { clan = clanId, ClanRoles.General, ClanRoles.Recruiter };
        // Select the requests to delete, not those to keep. Otherwise, PostgreSQL would read the requests to all clans.
        await transaction.Execute($"""
            {DeleteRequestsSql} AND to_id IN {MemberIdsSql} AND from_id IN (
                SELECT from_id FROM message WHERE {RequestCondition} AND to_id IN {MemberIdsSql}
                GROUP BY from_id ORDER BY MAX(time) DESC, from_id DESC LIMIT {int.MaxValue} OFFSET {MaxRequests})
            """, values);
        await transaction.Execute($"""
            INSERT INTO message (time, kind, code, from_id, to_id, text, extra)
            SELECT MAX(time), 'Note', '{NoteCodes.ClanRequest}', from_id, officer.id, MAX(text), ''
            FROM message JOIN account AS officer ON clan_id = @clan AND {OfficerCondition}
            WHERE {RequestCondition} AND to_id IN {MemberIdsSql}
            AND from_id NOT IN (SELECT from_id FROM message WHERE {RequestCondition} AND to_id = officer.id)
            GROUP BY from_id, officer.id
            """, values);
        await transaction.Execute(
            $"{DeleteRequestsSql} AND to_id IN (SELECT id FROM account WHERE clan_id = @clan AND NOT {OfficerCondition})", values);
    }

    /// <summary>Deletes a player's request to join a clan, because it has been answered, with all officers' copies.</summary>
    /// <returns>Whether the player was still waiting for an answer.</returns>
    public static Task<bool> AnswerRequest(Transaction transaction, long clanId, long playerId) =>
        DeleteAnswered(transaction, $"{DeleteRequestsSql} AND from_id = @player AND to_id IN {MemberIdsSql}", clanId, playerId);

    /// <summary>Deletes a clan's invitations to a player, because the player has answered.</summary>
    /// <returns>Whether a member of the clan has invited the player.</returns>
    public static Task<bool> AnswerInvitation(Transaction transaction, long clanId, long playerId) =>
        DeleteAnswered(transaction, $"{DeleteInvitationsSql} AND to_id = @player AND from_id IN {MemberIdsSql}", clanId, playerId);

    /// <param name="deleteSql">The SQL that deletes the request or invitation, without the condition for its age.</param>
    private static async Task<bool> DeleteAnswered(Transaction transaction, string deleteSql, long clanId, long playerId) =>
        await transaction.Execute(
            deleteSql + " AND time > @since", new { clan = clanId, player = playerId, since = Timestamps.Now - ValiditySeconds }) > 0;

    /// <summary>Deletes the requests of a player who has joined a clan, and all invitations to them.</summary>
    public static async Task DeleteForPlayer(Transaction transaction, long playerId)
    {
        await transaction.Execute($"{DeleteRequestsSql} AND from_id = @player", new { player = playerId });
        await transaction.Execute($"{DeleteInvitationsSql} AND to_id = @player", new { player = playerId });
    }

    /// <summary>Deletes the requests to a member who has left the clan, and the invitations that this member has sent.</summary>
    public static async Task DeleteForMember(Transaction transaction, long memberId)
    {
        await transaction.Execute($"{DeleteRequestsSql} AND to_id = @member", new { member = memberId });
        await transaction.Execute($"{DeleteInvitationsSql} AND from_id = @member", new { member = memberId });
    }

    /// <summary>Deletes the requests and invitations of a clan that is disbanded. Call this before removing its members.</summary>
    public static async Task DeleteForClan(Transaction transaction, long clanId)
    {
        // Handle one member at a time. With a single statement for all members, SQLite would search the notes of all players.
        foreach (var memberId in await transaction.Query<long>("SELECT id FROM account WHERE clan_id = @clan", new { clan = clanId }))
            await DeleteForMember(transaction, memberId);
    }
}
