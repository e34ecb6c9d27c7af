using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>Who fights for a clan in its next war: each change makes a whole list, and the newest one since the last war counts.</summary>
internal static class Rosters
{
    private const string Adds = "AddUserToWar";
    private const int Fighters = 6, SecondsOfList = 2 * 3600;

    public static void Map(ScriptMap scripts, Database database)
    {
        scripts.Answer(Scripts.SaveRpc, call => call.WriteInTurn(database, (transaction, sender) => Change(transaction, sender, call)));
        // Without a number it is the newest, for a member who has missed the calls.
        scripts.Answer(Scripts.GetRpc, call => database.Read<ScriptReply>(async transaction =>
            await Newest(transaction, call.Sender.ClanId, call.Whole("random")) ?? Answers.NoMessage));
    }

    /// <summary>Two commanders may change the list at the same moment, so a change names one player and is made here.</summary>
    /// <returns>The number of the new list; nothing when it stays as it is.</returns>
    private static async Task<ScriptReply> Change(Transaction transaction, Account sender, ScriptCall call)
    {
        if (!sender.IsCommander) return "";
        var nick = Records.Split(call["msg"], Separator.Clan)[0].Trim();
        var members = (await transaction.Rows<(string Nick, int Role)>("SELECT nick, clan_role FROM account WHERE clan_id = @ClanId", sender)).ToDictionary();
        var team = NicksIn(await Newest(transaction, sender.ClanId)).Where(member => member != nick).ToList();
        if (call["msgid"] == Adds) team.Add(nick);
        team.RemoveAll(member => !members.ContainsKey(member));
        if (team.Count > Fighters) return "";
        var change = nick + Separator.Clan + Records.List(team.Select(member => string.Join(Separator.Field, member, members[member])));
        var number = await Messages.Add(transaction, MessageKind.Roster, sender, sender.ClanId, change, call.Kept("msgid"));
        return number.ToString(CultureInfo.InvariantCulture);
    }

    public static async Task<string?> Newest(Transaction transaction, long clan, long number = 0) => clan == 0 ? null : await transaction.Row<string>($"""
        SELECT text FROM message WHERE kind = 'Roster' AND to_id = @clan AND (@number = 0 OR id = @number) AND time > @since
        AND time > (SELECT COALESCE(MAX(starts_at), 0) FROM clan_war
            WHERE (challenger_id = @clan OR invited_id = @clan) AND status NOT IN ('{WarStates.NotStarted}', '{WarStates.Processing}'))
        ORDER BY id DESC LIMIT 1
        """, new { clan, number, since = Times.Now - SecondsOfList });

    /// <summary>A list begins with whom it is about.</summary>
    public static IReadOnlyList<string> NicksIn(string? change) =>
        [.. Records.Items(Records.Split(change, Separator.Clan).LastOrDefault()).Select(static entry => Records.Split(entry, Separator.Field)[0].Trim())];
}
