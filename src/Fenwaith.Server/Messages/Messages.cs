using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>The kind of a message. The names are stored in the database, so they must never change.</summary>
internal enum MessageKind { Note, Public, Private, Platoon, Clan, ClanWar, Roster }

/// <summary>
/// Stores and finds messages between players, in chats and inboxes. The senders' names are looked up when a message is read, because they
/// can change.
/// </summary>
internal static class Messages
{
    private const string SelectMessagesSql = "SELECT nick, text, message.id FROM message JOIN account ON account.id = from_id ";

    /// <summary>
    /// SQL condition for messages between two players. Its second half would be enough, but SQLite would then search the messages of all
    /// players.
    /// </summary>
    private const string BetweenPlayersCondition =
        "to_id IN (@one, @other) AND (to_id = @one AND from_id = @other OR to_id = @other AND from_id = @one)";

    /// <summary>
    /// Maximum number of messages of one kind to a player, to a clan, or in the public chat. If there are more, old ones are deleted.
    /// </summary>
    private const int MaxMessages = 200;

    /// <summary>
    /// Maximum number of messages from one player in the public chat. A client that joins the chat requests twice as many. This way,
    /// players who have blocked somebody still see messages from others, however much the blocked player writes.
    /// </summary>
    private const int MaxPublicMessagesPerPlayer = 25;

    /// <summary>Two players who invite each other within this many seconds may not have seen the other's invitation yet.</summary>
    private const int InvitationDelaySeconds = 30;

    /// <summary>The start of the year 2026, in seconds since 1970.</summary>
    private const long MessageIdEpoch = 1_767_225_600;

    /// <summary>
    /// Maximum number of message ids that can be skipped. Clients store ids in 32 bits, so half of the ids remain even if the server starts
    /// with a clock that is far ahead.
    /// </summary>
    private const int MaxSkippedIds = int.MaxValue / 2;

    /// <summary>
    /// Skips message ids that may have been used before. After a backup is restored, the server would otherwise use some ids again, but
    /// clients only ask for messages with higher ids than they know. New ids are therefore at least the number of seconds since 2026.
    /// </summary>
    public static Task SkipUsedIds(Database database) => database.Write(async transaction =>
    {
        // Give smaller ids to messages whose ids don't fit into 32 bits, because clients can't read them. An older server that was started
        // with a wrong clock may have used such ids.
        await transaction.Execute("""
            UPDATE message SET id = id - @MaxValue + (SELECT COALESCE(MAX(id), 0) FROM message WHERE id <= @MaxValue) WHERE id > @MaxValue
            """, new { int.MaxValue });
        await transaction.Execute(
            database.RaiseMessageIdsSql, new { least = Math.Min(Timestamps.Now - MessageIdEpoch, MaxSkippedIds), int.MaxValue });
    });

    /// <summary>Stores a message for a player, a clan or everybody.</summary>
    /// <param name="receiverId">The id of the player or clan that may read the message, or 0 for everybody.</param>
    public static async Task<long> AddMessage(
        Transaction transaction, MessageKind kind, Account sender, long receiverId, string text, string extra = "", string code = "")
    {
        var id = await transaction.QueryFirst<long>("""
            INSERT INTO message (time, kind, code, from_id, to_id, text, extra)
            VALUES (@now, @kind, @code, @Id, @to, @text, @extra) RETURNING id
            """, new { now = Timestamps.Now, kind = $"{kind}", code, sender.Id, to = receiverId, text, extra });
        if (kind == MessageKind.Public) await transaction.Execute($"""
            DELETE FROM message WHERE id IN (
                SELECT id FROM message WHERE kind = 'Public' AND to_id = 0 AND from_id = @Id
                ORDER BY id DESC LIMIT {MaxMessages} OFFSET {MaxPublicMessagesPerPlayer})
            """, sender);
        var receiver = new { kind = $"{kind}", to = receiverId };
        var count = await transaction.QueryFirst<long>("SELECT COUNT(*) FROM message WHERE kind = @kind AND to_id = @to", receiver);
        if (count <= MaxMessages) return id;
        var isInbox = kind is MessageKind.Note or MessageKind.Private or MessageKind.Platoon;
        if (isInbox) await ShortenInbox(transaction, receiver.kind, receiverId);
        else await transaction.Execute($"""
            DELETE FROM message WHERE id IN (
                SELECT id FROM message WHERE kind = @kind AND to_id = @to ORDER BY id DESC LIMIT {MaxMessages} OFFSET {MaxMessages})
            """, receiver);
        return id;
    }

    /// <summary>
    /// Deletes messages from an inbox that is too full. Half of the space is reserved for friends and clan members, and the other half for
    /// strangers. Players who have sent the most lose their oldest messages first, so spammers can't push out other players' messages.
    /// </summary>
    private static async Task ShortenInbox(Transaction transaction, string kind, long receiverId)
    {
        var profile = Profile.FromJson(
            await transaction.QueryFirst<string>("SELECT body FROM profile WHERE account_id = @to", new { to = receiverId }));
        var friendAccounts = await Accounts.FindByNicks(transaction, Records.SplitRecords(profile?[ProfileKeys.FriendListForChat]));
        var friendIds = $" {string.Join(' ', friendAccounts.Select(static friend => friend.Account.Id))} ";
        await transaction.Execute($"""
            DELETE FROM message WHERE id IN (
                SELECT id FROM (
                    SELECT message.id, ROW_NUMBER() OVER (PARTITION BY from_id ORDER BY message.id DESC) AS turn, CASE
                        WHEN REPLACE(@friends, ' ' || from_id || ' ', '') <> @friends THEN 1
                        WHEN clan_id <> 0 AND clan_id = (SELECT clan_id FROM account WHERE id = @to) THEN 1 ELSE 0 END AS is_known
                    FROM message JOIN account ON account.id = from_id WHERE kind = @kind AND to_id = @to
                ) AS letter
                ORDER BY ROW_NUMBER() OVER (PARTITION BY is_known ORDER BY turn, id DESC), is_known DESC
                LIMIT {MaxMessages} OFFSET {MaxMessages}
            )
            """, new { kind, to = receiverId, friends = friendIds });
    }

    /// <summary>Returns the new messages of a chat in the format that the game reads, newest first.</summary>
    /// <param name="request">The request. It contains the id of the last message that the client has, unless this is the client's first
    /// request.</param>
    public static Task<EndpointReply> ReadChat(Database database, EndpointRequest request, MessageKind kind, long receiverId)
    {
        var lastMessageText = request.FindValue("lastmessage");
        var lastMessageId = lastMessageText == null ? 0 : int.Parse(lastMessageText, CultureInfo.InvariantCulture);
        // Most clients already show the player's own messages. A client that has just joined a war's team doesn't, and asks for messages
        // after number 0.
        var hasOwnMessages = lastMessageText != null && (lastMessageId != 0 || kind != MessageKind.ClanWar);
        var values = new { kind = $"{kind}", to = receiverId, last = lastMessageId, own = hasOwnMessages ? request.Sender.Id : 0 };
        return database.Read<EndpointReply>(async transaction =>
            await ListMessages(transaction, "WHERE kind = @kind AND to_id = @to AND message.id > @last AND from_id <> @own", values));
    }

    /// <returns>The id of the invitation that began the two players' last conversation, no matter who sent it, or 0 if there is none. If
    /// both players sent one at the same time, the first one counts, because its sender may already have written something.</returns>
    public static Task<long> FindLastInvitation(Transaction transaction, Account firstPlayer, Account secondPlayer)
    {
        const string invitationCondition = $"kind = 'Note' AND code = @code AND {BetweenPlayersCondition}";
        return transaction.QueryFirst<long>($"""
            SELECT COALESCE(MAX(id), 0) FROM message AS asked WHERE {invitationCondition} AND NOT EXISTS (
                SELECT 1 FROM message
                WHERE {invitationCondition} AND from_id = asked.to_id AND id < asked.id AND time > asked.time - {InvitationDelaySeconds})
            """, new { code = NoteCodes.PrivateInvitation, one = firstPlayer.Id, other = secondPlayer.Id });
    }

    /// <summary>Marks the unread messages of the two players' last platoon as read, so that they don't appear in the next one.</summary>
    public static Task MarkPlatoonMessagesRead(Transaction transaction, Account firstPlayer, Account secondPlayer) => transaction.Execute(
        $"UPDATE message SET is_read = 1 WHERE kind = 'Platoon' AND is_read = 0 AND {BetweenPlayersCondition}",
        new { one = firstPlayer.Id, other = secondPlayer.Id });

    public static async Task<string> ListMessages(Transaction transaction, string condition, object values)
    {
        const int maxMessages = 50;
        var messages = await transaction.Query<(string Nick, string Text, long Id)>(
            $"{SelectMessagesSql}{condition} ORDER BY message.id DESC LIMIT {maxMessages}", values);
        return Records.JoinRecords(messages.Select(static message =>
            Records.Join(Separator.Field, message.Nick, message.Text, message.Id.ToString(CultureInfo.InvariantCulture))));
    }
}
