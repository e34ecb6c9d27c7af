using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>What a message is. It is written in the database, so none of them may change its name.</summary>
internal enum MessageKind { Note, Public, Private, Platoon, Clan, ClanWar, Roster }

/// <summary>
/// All that players leave for each other: lines of chats and notes in the inbox. Names are looked up when somebody reads them.
/// </summary>
internal static class Messages
{
    private const string Lines = "SELECT nick, text, message.id FROM message JOIN account ON account.id = from_id ";

    /// <summary>By its second half alone SQLite would look through what all players have written.</summary>
    private const string BetweenThem =
        "to_id IN (@one, @other) AND (to_id = @one AND from_id = @other OR to_id = @other AND from_id = @one)";

    /// <summary>An inbox, and a talk, has room for so many. Then the oldest go.</summary>
    private const int Most = 200;

    /// <summary>
    /// So many lines of one player stay in the public chat, half of what games fetch when they come there:
    /// whoever has blocked him finds others there too, however much he has written meanwhile.
    /// </summary>
    private const int MostOfOne = 25;

    /// <summary>So long somebody may not have heard yet that he is invited to talk, and invite the other one himself.</summary>
    private const int SecondsToHear = 30;

    /// <summary>The start of 2026, in seconds since 1970.</summary>
    private const long FirstSecond = 1_767_225_600;

    /// <summary>Games count messages with 32 bits. A start with a calendar that is far ahead leaves half of them.</summary>
    private const int MostLeftOut = int.MaxValue / 2;

    /// <summary>
    /// Games ask for what is newer than the last message that they know. When a backup has come back, that one is lost here,
    /// and its number would be given out again. So a server that starts leaves as many out as there were seconds.
    /// </summary>
    public static Task LeaveNumbersOut(Database database) => database.Write(async transaction =>
    {
        // An older server may have left out all of them, so that games read nothing any more.
        await transaction.Do("""
            UPDATE message SET id = id - @MaxValue + (SELECT COALESCE(MAX(id), 0) FROM message WHERE id <= @MaxValue) WHERE id > @MaxValue
            """, new { int.MaxValue });
        await transaction.Do(
            database.RaiseMessages, new { least = Math.Min(Times.Now - FirstSecond, MostLeftOut), int.MaxValue });
    });

    /// <summary>Stores it for one player, for a clan, or for everybody.</summary>
    /// <param name="to">The number of whoever may read it; 0 is everybody.</param>
    public static async Task<long> Add(
        Transaction transaction, MessageKind kind, Account from, long to, string text, string extra = "", string code = "")
    {
        var id = await transaction.Row<long>("""
            INSERT INTO message (time, kind, code, from_id, to_id, text, extra)
            VALUES (@now, @kind, @code, @Id, @to, @text, @extra) RETURNING id
            """, new { now = Times.Now, kind = $"{kind}", code, from.Id, to, text, extra });
        if (kind == MessageKind.Public) await transaction.Do($"""
            DELETE FROM message WHERE id IN (
                SELECT id FROM message WHERE kind = 'Public' AND to_id = 0 AND from_id = @Id ORDER BY id DESC LIMIT {Most} OFFSET {MostOfOne})
            """, from);
        var place = new { kind = $"{kind}", to };
        var count = await transaction.Row<long>("SELECT COUNT(*) FROM message WHERE kind = @kind AND to_id = @to", place);
        if (count <= Most) return id;
        var isInbox = kind is MessageKind.Note or MessageKind.Private or MessageKind.Platoon;
        if (isInbox) await ShortenInbox(transaction, place.kind, to);
        else await transaction.Do($"""
            DELETE FROM message WHERE id IN (
                SELECT id FROM message WHERE kind = @kind AND to_id = @to ORDER BY id DESC LIMIT {Most} OFFSET {Most})
            """, place);
        return id;
    }

    /// <summary>
    /// Friends and members of the clan have half of the room to themselves, if they need it, and strangers the other half.
    /// There whoever has written most loses his oldest.
    /// So neither one nuisance nor hundreds of them push out what others wrote.
    /// </summary>
    private static async Task ShortenInbox(Transaction transaction, string kind, long to)
    {
        var profile = Profile.Read(await transaction.Row<string>("SELECT body FROM profile WHERE account_id = @to", new { to }));
        var known = await Accounts.FindAll(transaction, Records.Items(profile?[ProfileKeys.FriendListForChat]));
        var friends = $" {string.Join(' ', known.Select(static friend => friend.Account.Id))} ";
        await transaction.Do($"""
            DELETE FROM message WHERE id IN (
                SELECT id FROM (
                    SELECT message.id, ROW_NUMBER() OVER (PARTITION BY from_id ORDER BY message.id DESC) AS turn, CASE
                        WHEN REPLACE(@friends, ' ' || from_id || ' ', '') <> @friends THEN 1
                        WHEN clan_id <> 0 AND clan_id = (SELECT clan_id FROM account WHERE id = @to) THEN 1 ELSE 0 END AS is_known
                    FROM message JOIN account ON account.id = from_id WHERE kind = @kind AND to_id = @to
                ) AS letter
                ORDER BY ROW_NUMBER() OVER (PARTITION BY is_known ORDER BY turn, id DESC), is_known DESC LIMIT {Most} OFFSET {Most}
            )
            """, new { kind, to, friends });
    }

    /// <summary>The newest lines first, as games read them.</summary>
    /// <param name="call">Has the number of the last line that the player knows, or how many he wants at first.</param>
    public static Task<ScriptReply> Read(Database database, ScriptCall call, MessageKind kind, long to)
    {
        var known = call.Find("lastmessage");
        var last = known == null ? 0 : int.Parse(known, CultureInfo.InvariantCulture);
        // Whoever asks for news shows his own lines already. Only who joins a war's team begins with 0 and has none.
        var hasOwn = known != null && (last != 0 || kind != MessageKind.ClanWar);
        var wanted = new { kind = $"{kind}", to, last, own = hasOwn ? call.Sender.Id : 0 };
        return database.Read<ScriptReply>(async transaction =>
            await List(transaction, "WHERE kind = @kind AND to_id = @to AND message.id > @last AND from_id <> @own", wanted));
    }

    /// <returns>
    /// The number of the invitation with which the last talk of the two began, whoever has asked; 0 when there is none.
    /// When both have asked at the same time it is the first one: who sent it may have written already.
    /// </returns>
    public static Task<long> LastInvitation(Transaction transaction, Account one, Account other)
    {
        const string isInvitation = $"kind = 'Note' AND code = @code AND {BetweenThem}";
        return transaction.Row<long>($"""
            SELECT COALESCE(MAX(id), 0) FROM message AS asked WHERE {isInvitation} AND NOT EXISTS (
                SELECT 1 FROM message
                WHERE {isInvitation} AND from_id = asked.to_id AND id < asked.id AND time > asked.time - {SecondsToHear})
            """, new { code = NoteCodes.PrivateInvitation, one = one.Id, other = other.Id });
    }

    /// <summary>A new platoon of the two doesn't hear what was left unread in their last one.</summary>
    public static Task EndPlatoon(Transaction transaction, Account one, Account other) => transaction.Do(
        $"UPDATE message SET is_read = 1 WHERE kind = 'Platoon' AND is_read = 0 AND {BetweenThem}",
        new { one = one.Id, other = other.Id });

    public static async Task<string> List(Transaction transaction, string which, object values)
    {
        const int most = 50;
        var lines = await transaction.Rows<(string Nick, string Text, long Id)>(
            $"{Lines}{which} ORDER BY message.id DESC LIMIT {most}", values);
        return Records.List(lines.Select(static line =>
            Records.Join(Separator.Field, line.Nick, line.Text, line.Id.ToString(CultureInfo.InvariantCulture))));
    }
}
