using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>Finds players, reports what they are doing, and stores their lists of friends and blocked players.</summary>
internal static class PlayerEndpoints
{
    private const int FriendListCode = 1;
    private const int BlockedListCode = 2;
    private const int ClanMemberList = 3;

    /// <param name="getFightingUsers">Returns the names of players who are in a battle or waiting for one.</param>
    public static void RegisterHandlers(
        EndpointRouter endpoints, Accounts accounts, Database database, Func<IReadOnlySet<string>> getFightingUsers)
    {
        endpoints.Handle(Endpoints.FindUser, request => database.Read<EndpointReply>(async transaction =>
        {
            var searchText = Accounts.GetNameKey(request["findNick"].Trim());
            if (searchText == "") return "";
            return Records.JoinRecords(await transaction.Query<string>(
                "SELECT nick FROM account WHERE nick_key LIKE @part ESCAPE '!' ORDER BY nick_key LIMIT 50",
                new { part = Transaction.CreateLikePattern(searchText) }));
        }));
        endpoints.Handle(Endpoints.GetNewNicks, request => database.Read<EndpointReply>(async transaction =>
        {
            var players = await Accounts.FindByNicks(transaction, Records.SplitRecords(request["nicks"]));
            var renamedPlayers = players.Where(static player => player.Nick != player.Account.Nick);
            return Records.JoinRecords(
                renamedPlayers.Select(static player => Records.Join(Separator.Field, player.Nick, player.Account.Nick)));
        }));
        endpoints.Handle(Endpoints.GetBusyList, request => database.Read<EndpointReply>(async transaction =>
        {
            IEnumerable<string> nicks = request.GetInteger("listtype") switch
            {
                FriendListCode =>
                    Records.SplitRecords((await Profiles.LoadProfile(transaction, request.Sender))?[ProfileKeys.FriendListForChat]),
                ClanMemberList when request.Sender.ClanId != 0 => await transaction.Query<string>(
                    "SELECT nick FROM account WHERE clan_id = @ClanId", request.Sender),
                _ => [],
            };
            var busyNicks = nicks.Where(getFightingUsers().Contains).ToArray();
            // If nobody is in a battle, reply with a separator: after an empty reply, the game would keep its old list.
            return busyNicks.Length == 0 ? Separator.Record : Records.JoinRecords(busyNicks);
        }));
        endpoints.Handle(Endpoints.GetLastActivity, async request =>
            await accounts.FindByNick(request["nickf"]) is { } account ? Timestamps.Format(account.LastSeen) : "");
        endpoints.Handle(Endpoints.SaveUserList, request => request.GetInteger("ult") switch
        {
            FriendListCode => SaveNickList(database, request, ProfileKeys.FriendListForChat),
            BlockedListCode => SaveNickList(database, request, ProfileKeys.BlackListForChat),
            _ => Task.FromResult(EndpointRequest.CreateRefusal(request.Endpoint)),
        });
        endpoints.Handle(Endpoints.AddCheatCheater, request => request.WriteLocked(database, async (transaction, sender) =>
        {
            if (!sender.IsModerator || await Accounts.FindByNick(transaction, request["chatuser"]) is not { } player) return Replies.No;
            var bannedCount = await transaction.Execute("UPDATE account SET chat_banned = 1 WHERE id = @Id AND is_moderator = 0", player);
            return bannedCount == 1 ? Replies.Ok : Replies.No;
        }));
    }

    private static Task<EndpointReply> SaveNickList(
        Database database, EndpointRequest request, string key) => Profiles.ChangeProfile(database, request, profile =>
    {
        var nicks = Records.SplitRecords(request["ul"]).Where(TextRules.IsNick).Take(100);
        profile[key] = Records.JoinRecords(nicks);
    });
}
