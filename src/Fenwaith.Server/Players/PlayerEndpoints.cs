using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>Finds players, reports what they are doing, and stores their lists of friends and blocked players.</summary>
internal static class PlayerEndpoints
{
    private const int FriendListCode = 1;
    private const int BlockedListCode = 2;
    private const int ClanMemberListCode = 3;
    private const int MaxSearchResults = 50, MaxListedNicks = 100;

    /// <param name="getFightingUsers">Returns the names of players who are in a battle or waiting for one.</param>
    public static void RegisterHandlers(
        EndpointRouter endpoints, Accounts accounts, Database database, Func<IReadOnlySet<string>> getFightingUsers)
    {
        endpoints.Handle(Endpoints.FindUser, request => database.Read(transaction => FindPlayers(transaction, request["findNick"])));
        endpoints.Handle(Endpoints.GetNewNicks, request => database.Read(transaction => FindNewNicks(transaction, request["nicks"])));
        endpoints.Handle(Endpoints.GetBusyList, request => database.Read<EndpointReply>(async transaction =>
        {
            var nicks = await ListNicks(transaction, request.Sender, listCode: request.GetInteger("listtype"));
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
            _ => Task.FromResult(request.Refusal),
        });
    }

    /// <summary>Finds players by part of their name.</summary>
    private static async Task<EndpointReply> FindPlayers(Transaction transaction, string partOfName)
    {
        var searchText = AccountTable.GetNameKey(partOfName.Trim());
        if (searchText == "") return "";
        return Records.JoinRecords(await transaction.Query<string>(
            $"SELECT nick FROM account WHERE nick_key LIKE @part ESCAPE '!' ORDER BY nick_key LIMIT {MaxSearchResults}",
            new { part = Transaction.CreateLikePattern(searchText) }));
    }

    /// <summary>Returns the old and new names of those players on a list who have been renamed.</summary>
    private static async Task<EndpointReply> FindNewNicks(Transaction transaction, string nickList)
    {
        var players = await AccountTable.FindByNicks(transaction, Records.SplitRecords(nickList));
        var renamedPlayers = players.Where(static player => player.Nick != player.Account.Nick);
        return Records.JoinRecords(
            renamedPlayers.Select(static player => Records.Join(Separator.Field, player.Nick, player.Account.Nick)));
    }

    /// <summary>Returns the names of a player's friends or fellow clan members.</summary>
    private static async Task<IEnumerable<string>> ListNicks(Transaction transaction, Account player, int listCode) => listCode switch
    {
        FriendListCode => Records.SplitRecords((await Profiles.LoadProfile(transaction, player))?[ProfileKeys.FriendListForChat]),
        ClanMemberListCode when player.ClanId != 0 =>
            await transaction.Query<string>("SELECT nick FROM account WHERE clan_id = @ClanId", player),
        _ => [],
    };

    private static Task<EndpointReply> SaveNickList(
        Database database, EndpointRequest request, string key) => ProfileChanges.Apply(database, request, profile =>
    {
        var nicks = Records.SplitRecords(request["ul"]).Where(TextRules.IsNick).Take(MaxListedNicks);
        profile[key] = Records.JoinRecords(nicks);
    });
}
