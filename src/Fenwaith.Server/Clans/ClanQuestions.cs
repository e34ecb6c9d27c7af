using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Who wants to join which clan. Each officer has a note of a request in his inbox,
/// and the first answer counts for all of them: then all their notes are gone, so nobody answers twice.
/// The same goes for invitations, and for what nobody can answer any more.
/// </summary>
internal static class ClanQuestions
{
    /// <summary>How long an invitation or a request counts.</summary>
    private const int SecondsOfQuestion = 30 * 24 * 3600;

    /// <summary>So many players may wait for an answer of a clan. Then the oldest requests go, as in any inbox.</summary>
    private const int MostRequests = 100;

    private const string AreRequests = $"kind = 'Note' AND code = '{NoteCodes.ClanRequest}'";
    private const string Requests = $"DELETE FROM message WHERE {AreRequests}";
    private const string Invitations = $"DELETE FROM message WHERE kind = 'Note' AND code = '{NoteCodes.ClanInvitation}'";
    private const string Members = "(SELECT id FROM account WHERE clan_id = @clan)";
    private const string MayAnswer = "clan_role IN (@General, @Recruiter)";

    /// <summary>Whoever asks again takes back what he has asked before.</summary>
    public static Task Repeat(Transaction transaction, long from, long to, string code) =>
        transaction.Do(
            "DELETE FROM message WHERE kind = 'Note' AND code = @code AND from_id = @from AND to_id = @to", new { code, from, to });

    /// <summary>
    /// All who may answer now get the requests that they haven't yet, and nobody else keeps any:
    /// ranks change, and whoever asks may not know it.
    /// </summary>
    public static async Task HandOut(Transaction transaction, long clan)
    {
        var values = new { clan, ClanRoles.General, ClanRoles.Recruiter };
        // Names whom to delete: told whom to keep, PostgreSQL would read what all clans are asked.
        await transaction.Do($"""
            {Requests} AND to_id IN {Members} AND from_id IN (
                SELECT from_id FROM message WHERE {AreRequests} AND to_id IN {Members}
                GROUP BY from_id ORDER BY MAX(time) DESC, from_id DESC LIMIT {int.MaxValue} OFFSET {MostRequests})
            """, values);
        await transaction.Do($"""
            INSERT INTO message (time, kind, code, from_id, to_id, text, extra)
            SELECT MAX(time), 'Note', '{NoteCodes.ClanRequest}', from_id, officer.id, MAX(text), ''
            FROM message JOIN account AS officer ON clan_id = @clan AND {MayAnswer}
            WHERE {AreRequests} AND to_id IN {Members}
            AND from_id NOT IN (SELECT from_id FROM message WHERE {AreRequests} AND to_id = officer.id)
            GROUP BY from_id, officer.id
            """, values);
        await transaction.Do($"{Requests} AND to_id IN (SELECT id FROM account WHERE clan_id = @clan AND NOT {MayAnswer})", values);
    }

    /// <summary>The clan answers a player who has asked. A note that was put away counts as well.</summary>
    /// <returns>Whether he still waits for an answer.</returns>
    public static Task<bool> AnswerRequest(Transaction transaction, long clan, long player) =>
        Answer(transaction, $"{Requests} AND from_id = @player AND to_id IN {Members}", clan, player);

    /// <returns>Whether somebody of the clan has invited him.</returns>
    public static Task<bool> AnswerInvitation(Transaction transaction, long clan, long player) =>
        Answer(transaction, $"{Invitations} AND to_id = @player AND from_id IN {Members}", clan, player);

    /// <param name="delete">Deletes the question, whatever its age.</param>
    private static async Task<bool> Answer(Transaction transaction, string delete, long clan, long player) =>
        await transaction.Do(delete + " AND time > @since", new { clan, player, since = Times.Now - SecondsOfQuestion }) > 0;

    /// <summary>He has a clan now: whatever he has asked others, or they him, is over.</summary>
    public static async Task EndOf(Transaction transaction, long player)
    {
        await transaction.Do($"{Requests} AND from_id = @player", new { player });
        await transaction.Do($"{Invitations} AND to_id = @player", new { player });
    }

    /// <summary>He has left his clan, and speaks for it no longer.</summary>
    public static async Task EndOfMember(Transaction transaction, long member)
    {
        await transaction.Do($"{Requests} AND to_id = @member", new { member });
        await transaction.Do($"{Invitations} AND from_id = @member", new { member });
    }

    /// <summary>It is disbanded. Its members have to be known still.</summary>
    public static async Task EndOfClan(Transaction transaction, long clan)
    {
        // One by one: for all together SQLite would look through the notes of all players.
        foreach (var member in await transaction.Rows<long>("SELECT id FROM account WHERE clan_id = @clan", new { clan }))
            await EndOfMember(transaction, member);
    }
}
