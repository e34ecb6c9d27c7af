using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>Finds players, tells what they are doing, and stores their lists of friends and blocked players.</summary>
internal static class PlayerScripts
{
    private const int Friends = 1;
    private const int Blocked = 2;
    private const int Clan = 3;

    /// <param name="fighting">Returns the names of players who are in a battle or waiting for one.</param>
    public static void Map(
        ScriptMap scripts, Accounts accounts, Database database, Func<IReadOnlySet<string>> fighting)
    {
        scripts.Handle(Scripts.FindUser, call => database.Read<ScriptReply>(async transaction =>
        {
            var part = Accounts.GetNameKey(call["findNick"].Trim());
            if (part == "") return "";
            return Records.JoinRecords(await transaction.Query<string>(
                "SELECT nick FROM account WHERE nick_key LIKE @part ESCAPE '!' ORDER BY nick_key LIMIT 50",
                new { part = Transaction.CreateLikePattern(part) }));
        }));
        scripts.Handle(Scripts.GetNewNicks, call => database.Read<ScriptReply>(async transaction =>
        {
            var players = await Accounts.FindAll(transaction, Records.SplitRecords(call["nicks"]));
            var renamed = players.Where(static player => player.Nick != player.Account.Nick);
            return Records.JoinRecords(
                renamed.Select(static player => Records.Join(Separator.Field, player.Nick, player.Account.Nick)));
        }));
        scripts.Handle(Scripts.GetBusyList, call => database.Read<ScriptReply>(async transaction =>
        {
            IEnumerable<string> known = call.GetInteger("listtype") switch
            {
                Friends => Records.SplitRecords((await Profiles.Load(transaction, call.Sender))?[ProfileKeys.FriendListForChat]),
                Clan when call.Sender.ClanId != 0 => await transaction.Query<string>(
                    "SELECT nick FROM account WHERE clan_id = @ClanId", call.Sender),
                _ => [],
            };
            var busy = known.Where(fighting().Contains).ToArray();
            // If nobody is in a battle, reply with a separator: after an empty reply, the game would keep its old list.
            return busy.Length == 0 ? Separator.Record : Records.JoinRecords(busy);
        }));
        scripts.Handle(Scripts.GetLastActivity, async call =>
            await accounts.Find(call["nickf"]) is { } account ? Times.Format(account.LastSeen) : "");
        scripts.Handle(Scripts.SaveUserList, call => call.GetInteger("ult") switch
        {
            Friends => Save(database, call, ProfileKeys.FriendListForChat),
            Blocked => Save(database, call, ProfileKeys.BlackListForChat),
            _ => Task.FromResult(ScriptCall.Refuse(call.Script)),
        });
        scripts.Handle(Scripts.AddCheatCheater, call => call.WriteLocked(database, async (transaction, sender) =>
        {
            if (!sender.IsModerator || await Accounts.Find(transaction, call["chatuser"]) is not { } player) return Answers.No;
            var banned = await transaction.Execute("UPDATE account SET chat_banned = 1 WHERE id = @Id AND is_moderator = 0", player);
            return banned == 1 ? Answers.Ok : Answers.No;
        }));
    }

    private static Task<ScriptReply> Save(
        Database database, ScriptCall call, string key) => Profiles.Change(database, call, profile =>
    {
        var nicks = Records.SplitRecords(call["ul"]).Where(TextRules.IsNick).Take(100);
        profile[key] = Records.JoinRecords(nicks);
    });
}
