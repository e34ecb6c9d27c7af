using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>Finds players, tells what they are doing, and stores their lists of friends and blocked players.</summary>
internal static class PlayerScripts
{
    private const int FriendList = 1;
    private const int BlockedList = 2;
    private const int ClanMemberList = 3;

    /// <param name="getFightingUsers">Returns the names of players who are in a battle or waiting for one.</param>
    public static void RegisterHandlers(
        ScriptRouter scripts, Accounts accounts, Database database, Func<IReadOnlySet<string>> getFightingUsers)
    {
        scripts.Handle(Scripts.FindUser, call => database.Read<ScriptReply>(async transaction =>
        {
            var searchText = Accounts.GetNameKey(call["findNick"].Trim());
            if (searchText == "") return "";
            return Records.JoinRecords(await transaction.Query<string>(
                "SELECT nick FROM account WHERE nick_key LIKE @part ESCAPE '!' ORDER BY nick_key LIMIT 50",
                new { part = Transaction.CreateLikePattern(searchText) }));
        }));
        scripts.Handle(Scripts.GetNewNicks, call => database.Read<ScriptReply>(async transaction =>
        {
            var players = await Accounts.FindByNicks(transaction, Records.SplitRecords(call["nicks"]));
            var renamedPlayers = players.Where(static player => player.Nick != player.Account.Nick);
            return Records.JoinRecords(
                renamedPlayers.Select(static player => Records.Join(Separator.Field, player.Nick, player.Account.Nick)));
        }));
        scripts.Handle(Scripts.GetBusyList, call => database.Read<ScriptReply>(async transaction =>
        {
            IEnumerable<string> nicks = call.GetInteger("listtype") switch
            {
                FriendList => Records.SplitRecords((await Profiles.LoadProfile(transaction, call.Sender))?[ProfileKeys.FriendListForChat]),
                ClanMemberList when call.Sender.ClanId != 0 => await transaction.Query<string>(
                    "SELECT nick FROM account WHERE clan_id = @ClanId", call.Sender),
                _ => [],
            };
            var busyNicks = nicks.Where(getFightingUsers().Contains).ToArray();
            // If nobody is in a battle, reply with a separator: after an empty reply, the game would keep its old list.
            return busyNicks.Length == 0 ? Separator.Record : Records.JoinRecords(busyNicks);
        }));
        scripts.Handle(Scripts.GetLastActivity, async call =>
            await accounts.FindByNick(call["nickf"]) is { } account ? Timestamps.Format(account.LastSeen) : "");
        scripts.Handle(Scripts.SaveUserList, call => call.GetInteger("ult") switch
        {
            FriendList => SaveNickList(database, call, ProfileKeys.FriendListForChat),
            BlockedList => SaveNickList(database, call, ProfileKeys.BlackListForChat),
            _ => Task.FromResult(ScriptCall.CreateRefusal(call.Script)),
        });
        scripts.Handle(Scripts.AddCheatCheater, call => call.WriteLocked(database, async (transaction, sender) =>
        {
            if (!sender.IsModerator || await Accounts.FindByNick(transaction, call["chatuser"]) is not { } player) return Replies.No;
            var bannedCount = await transaction.Execute("UPDATE account SET chat_banned = 1 WHERE id = @Id AND is_moderator = 0", player);
            return bannedCount == 1 ? Replies.Ok : Replies.No;
        }));
    }

    private static Task<ScriptReply> SaveNickList(
        Database database, ScriptCall call, string key) => Profiles.ChangeProfile(database, call, profile =>
    {
        var nicks = Records.SplitRecords(call["ul"]).Where(TextRules.IsNick).Take(100);
        profile[key] = Records.JoinRecords(nicks);
    });
}
