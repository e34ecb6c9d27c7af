namespace Fenwaith.Server;

/// <summary>The kind of a message. The names are stored in the database, so they must never change.</summary>
internal enum MessageKind { Note, Public, Private, Platoon, Clan, ClanWar, Roster }

/// <summary>Stores and finds the messages in chats and inboxes.</summary>
/// <remarks>A message has its sender's id, not the name, because players may change their names.</remarks>
internal static class Messages
{
    // 0 is never a player's id. As a receiver, it means everybody, and as an excluded sender, nobody.
    public const long Everybody = 0, Nobody = 0;

    private const int MaxMessages = 200; // of one kind to one receiver; older ones are deleted
    private const int MaxListedMessages = 50; // maximum number of messages that a client gets at a time

    /// <summary>
    /// Maximum number of messages from one player in the public chat: half of those that a client gets when it joins
    /// the chat. This way, players who have blocked somebody still see messages from others, however much the blocked
    /// player writes.
    /// </summary>
    private const int MaxPublicMessagesPerPlayer = MaxListedMessages / 2;

    private const string SelectMessagesSql =
        "SELECT nick, text, message.id FROM message JOIN account ON account.id = from_id";
    private static readonly string _newestFirstSql = $"ORDER BY message.id DESC LIMIT {MaxListedMessages}";

    /// <summary>Stores a message for a player, a clan or everybody. Deletes old ones if there are too many.</summary>
    /// <param name="receiverId">The id of the player or clan that may read the message, depending on its kind, or <see
    /// cref="Everybody"/>.</param>
    /// <param name="extra">Data that belongs to the text of a note or roster.</param>
    /// <param name="code">The kind of a note; see <see cref="NoteCodes"/>.</param>
    /// <returns>The message's id.</returns>
    public static async Task<long> AddMessage(
        Transaction transaction, MessageKind kind, Account sender, long receiverId,
        string text, string extra = "", string code = "")
    {
        var id = await transaction.QueryFirst<long>("""
            INSERT INTO message (time, kind, code, from_id, to_id, text, extra)
            VALUES (@now, @kind, @code, @Id, @to, @text, @extra) RETURNING id
            """, new { now = Timestamps.Now, kind = $"{kind}", code, sender.Id, to = receiverId, text, extra });
        if (kind == MessageKind.Public) await DeleteOldPublicMessagesFrom(transaction, sender);
        await DeleteOldMessagesTo(transaction, kind, receiverId);
        return id;
    }

    // In the two statements below, OFFSET skips the newest messages, which are kept. SQLite requires a LIMIT before it.
    private static Task DeleteOldPublicMessagesFrom(Transaction transaction, Account sender) => transaction.Execute($"""
        DELETE FROM message WHERE id IN (
            SELECT id FROM message WHERE kind = 'Public' AND to_id = 0 AND from_id = @Id
            ORDER BY id DESC LIMIT {MaxMessages} OFFSET {MaxPublicMessagesPerPlayer})
        """, sender);

    /// <summary>Deletes old messages to a receiver. In an inbox, it also matters who has sent them.</summary>
    private static async Task DeleteOldMessagesTo(Transaction transaction, MessageKind kind, long receiverId)
    {
        var receiver = new { kind = $"{kind}", to = receiverId };
        var count = await transaction.QueryFirst<long>(
            "SELECT COUNT(*) FROM message WHERE kind = @kind AND to_id = @to", receiver);
        if (count <= MaxMessages) return;
        if (kind is MessageKind.Note or MessageKind.Private or MessageKind.Platoon)
        {
            await Inbox.Shorten(transaction, kind, receiverId, MaxMessages);
            return;
        }
        await transaction.Execute($"""
            DELETE FROM message WHERE id IN (
                SELECT id FROM message WHERE kind = @kind AND to_id = @to
                ORDER BY id DESC LIMIT {MaxMessages} OFFSET {MaxMessages})
            """, receiver);
    }

    /// <summary>Returns the newest messages of a chat in the format that the game reads, newest first.</summary>
    /// <param name="receiverId">The id of the chat's clan, or <see cref="Everybody"/> for the public chat.</param>
    /// <param name="lastMessageId">Only messages with higher ids are returned.</param>
    /// <param name="excludedSenderId">The id of a player whose messages are left out, or <see cref="Nobody"/>.</param>
    public static Task<string> ListGroupMessages(
        Transaction transaction, MessageKind kind, long receiverId, long lastMessageId, long excludedSenderId) =>
        ListMessages(
            transaction,
            $"""
            {SelectMessagesSql} WHERE kind = @kind AND to_id = @to
            AND message.id > @last AND from_id <> @excluded {_newestFirstSql}
            """,
            new { kind = $"{kind}", to = receiverId, last = lastMessageId, excluded = excludedSenderId });

    /// <summary>Returns one player's newest private messages to another in the game's format, newest first.</summary>
    /// <param name="lastMessageId">Only messages with higher ids are returned.</param>
    public static Task<string> ListPrivateMessages(
        Transaction transaction, Account sender, Account receiver, long lastMessageId) =>
        ListMessages(
            transaction,
            $"""
            {SelectMessagesSql} WHERE kind = 'Private' AND to_id = @to
            AND from_id = @from AND message.id > @last {_newestFirstSql}
            """,
            new { to = receiver.Id, from = sender.Id, last = lastMessageId });

    private static async Task<string> ListMessages(Transaction transaction, string query, object values)
    {
        var messages = await transaction.Query<(string Nick, string Text, long Id)>(query, values);
        return Records.JoinRecords(messages.Select(static message => Records.Join(
            Separator.Field, message.Nick, message.Text, message.Id.ToString(CultureInfo.InvariantCulture))));
    }
}
