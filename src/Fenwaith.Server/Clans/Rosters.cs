using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Stores the teams for clan wars. Each change adds the clan's whole team as a new list, and only the newest list counts.
/// </summary>
internal static class Rosters
{
    private const string AddAction = "AddUserToWar";
    private const int MaxTeamSize = 6;
    private const int ListSeconds = 2 * 3600;

    public static void Map(ScriptMap scripts, Database database)
    {
        scripts.Handle(Scripts.SaveRpc, call => call.WriteLocked(database, (transaction, sender) => Change(transaction, sender, call)));
        // Members who have missed the notifications send the number 0, and get the newest list.
        scripts.Handle(Scripts.GetRpc, call => database.Read<ScriptReply>(async transaction =>
        {
            var list = await LoadNewest(transaction, call.Sender.ClanId, call.GetInteger("random"));
            return list is var (about, team) ? Format(about, team) : Answers.NoMessage;
        }));
    }

    /// <summary>
    /// Adds a player to the team or removes one. The game sends only this change instead of the whole team, because two commanders may
    /// change the team at the same time.
    /// </summary>
    /// <returns>The number of the new list, or an empty text if nothing has changed.</returns>
    private static async Task<ScriptReply> Change(Transaction transaction, Account sender, ScriptCall call)
    {
        if (!sender.IsCommander) return "";
        if (await Accounts.Find(transaction, Records.Split(call["msg"], Separator.Clan)[0].Trim()) is not { } player) return "";
        var team = (await LoadNewest(transaction, sender.ClanId))?.Team.Where(member => member.Id != player.Id).ToList() ?? [];
        if (call["msgid"] == AddAction && player.ClanId == sender.ClanId) team.Add(player);
        if (team.Count > MaxTeamSize) return "";
        var list = Format(player.Nick, team);
        var number = await Messages.Add(
            transaction, MessageKind.Roster, sender, sender.ClanId, list, extra: call.GetSanitized("msgid"));
        return number.ToString(CultureInfo.InvariantCulture);
    }

    /// <returns>The name of the player whom the latest change affected, and the team without players who have left the clan.</returns>
    public static async Task<(string About, IReadOnlyList<Account> Team)?> LoadNewest(
        Transaction transaction, long clan, long number = 0)
    {
        if (clan == 0) return null;
        var text = await transaction.QueryFirst<string>("""
            SELECT text FROM message WHERE kind = 'Roster' AND to_id = @clan AND (@number = 0 OR id = @number) AND time > @since
            ORDER BY id DESC LIMIT 1
            """, new { clan, number, since = Times.Now - ListSeconds });
        if (Records.Split(text, Separator.Clan) is not [var about, ..] parts) return null;
        var nicks = Records.SplitRecords(parts[^1]).Select(static entry => Records.Split(entry, Separator.Field)[0]);
        var team = (await Accounts.FindAll(transaction, nicks)).Select(static fighter => fighter.Account);
        return (about, [.. team.Where(fighter => fighter.ClanId == clan)]);
    }

    /// <summary>Deletes both clans' teams when a war is over or cancelled, because each war has its own teams.</summary>
    public static Task DeleteTeams(Transaction transaction, ClanWar war) =>
        transaction.Execute("DELETE FROM message WHERE kind = 'Roster' AND to_id IN (@ChallengerId, @InvitedId)", war);

    private static string Format(string about, IEnumerable<Account> team) =>
        about + Separator.Clan
        + Records.JoinRecords(team.Select(static member => string.Join(Separator.Field, member.Nick, member.ClanRole)));
}
