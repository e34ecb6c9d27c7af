namespace Fenwaith.Server;

/// <summary>Finds notes in players' inboxes, and remembers what the players have done with them.</summary>
internal static class Notes
{
    private const string SelectNotesSql = """
        SELECT nick, time, code, text, extra, message.id, is_read, is_viewed FROM message JOIN account ON account.id = from_id
        WHERE kind = 'Note' AND is_deleted = 0 AND
        """;

    /// <summary>
    /// Returns the notes to a player and those from the operator to all players, oldest first. The operator writes one
    /// by adding a row with the code 1 and the receiver 0 to the table "message".
    /// </summary>
    public static Task<IReadOnlyList<Note>> FindAll(Transaction transaction, Account receiver) =>
        // Begin with the condition for the receivers. With "to_id = @Id OR ...", SQLite would search the notes of all players.
        transaction.Query<Note>(
            SelectNotesSql + " to_id IN (@Id, 0) AND (to_id <> 0 OR code = '1') ORDER BY message.id", receiver);

    /// <summary>Finds the newest note with a certain code from one player to another, or to everybody.</summary>
    /// <param name="earliestTime">Older notes don't count.</param>
    public static async Task<Note?> FindNewest(
        Transaction transaction, Account sender, Account receiver, string code, long earliestTime)
    {
        const string condition =
            " (to_id = @me OR to_id = 0) AND code = @code AND from_id = @from AND time > @since ORDER BY message.id DESC LIMIT 1";
        var notes = await transaction.Query<Note>(
            SelectNotesSql + condition, new { me = receiver.Id, code, from = sender.Id, since = earliestTime });
        return notes is [var note] ? note : null;
    }

    /// <summary>Hides a note. It stays in the table, because it still proves that a player was invited.</summary>
    public static Task MarkDeleted(Transaction transaction, Account receiver, int noteId) =>
        Update(transaction, "is_deleted = 1 WHERE id = @number", receiver, noteId);

    public static Task MarkRead(Transaction transaction, Account receiver, int noteId) =>
        Update(transaction, "is_read = 1 WHERE id = @number", receiver, noteId);

    /// <summary>Marks a note and all older ones as viewed.</summary>
    public static Task MarkViewed(Transaction transaction, Account receiver, int lastNoteId) =>
        Update(transaction, "is_viewed = 1 WHERE id <= @number AND is_viewed = 0", receiver, lastNoteId);

    private static Task Update(Transaction transaction, string changeSql, Account receiver, int number) =>
        transaction.Execute($"UPDATE message SET {changeSql} AND to_id = @Id AND kind = 'Note'", new { number, receiver.Id });
}
