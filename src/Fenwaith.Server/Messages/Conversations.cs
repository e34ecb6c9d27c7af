namespace Fenwaith.Server;

/// <summary>Keeps the messages between two players apart: those of their last private chat, and those of their platoon.</summary>
internal static class Conversations
{
    /// <summary>Selects messages between two players. The second half would be enough, but slow in SQLite.</summary>
    private const string BetweenPlayersCondition =
        "to_id IN (@one, @other) AND (to_id = @one AND from_id = @other OR to_id = @other AND from_id = @one)";

    /// <summary>Two players who invite each other within this many seconds may not have seen the other's invitation yet.</summary>
    private const int InvitationDelaySeconds = 30;

    /// <returns>The id of the invitation that began the two players' last conversation, no matter who sent it, or 0 if
    /// there is none. If both players sent one at the same time, the first one counts, because its sender may already
    /// have written something.</returns>
    public static Task<long> FindLastInvitation(Transaction transaction, Account firstPlayer, Account secondPlayer)
    {
        const string invitationCondition = $"kind = 'Note' AND code = @code AND {BetweenPlayersCondition}";
        return transaction.QueryFirst<long>($"""
            SELECT COALESCE(MAX(id), 0) FROM message AS asked WHERE {invitationCondition} AND NOT EXISTS (
                SELECT 1 FROM message
                WHERE {invitationCondition} AND from_id = asked.to_id AND id < asked.id AND time > asked.time - {InvitationDelaySeconds})
            """, new { code = NoteCodes.PrivateInvitation, one = firstPlayer.Id, other = secondPlayer.Id });
    }

    /// <summary>Marks the oldest unread message from one player to another in their platoon's chat as read, and returns it.</summary>
    public static Task<string?> TakePlatoonMessage(Transaction transaction, Account sender, Account receiver) =>
        transaction.QueryFirst<string>("""
            UPDATE message SET is_read = 1
            WHERE id = (SELECT MIN(id) FROM message WHERE kind = 'Platoon' AND to_id = @me AND from_id = @from AND is_read = 0)
            RETURNING text
            """, new { me = receiver.Id, from = sender.Id });

    /// <summary>Marks the unread messages of the two players' last platoon as read, so that they don't appear in the next one.</summary>
    public static Task MarkPlatoonMessagesRead(Transaction transaction, Account firstPlayer, Account secondPlayer) => transaction.Execute(
        $"UPDATE message SET is_read = 1 WHERE kind = 'Platoon' AND is_read = 0 AND {BetweenPlayersCondition}",
        new { one = firstPlayer.Id, other = secondPlayer.Id });
}
