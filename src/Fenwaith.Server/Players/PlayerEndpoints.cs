namespace Fenwaith.Server;

/// <summary>Finds players, reports what they are doing, and stores their lists of friends and blocked players.</summary>
/// <param name="getFightingUsers">Returns the names of players who are in a battle or waiting for one.</param>
internal sealed class PlayerEndpoints(Func<IReadOnlySet<string>> getFightingUsers)
{
    // The numbers with which the game identifies lists of players
    private const int FriendList = 1, BlockedList = 2, ClanMemberList = 3;
    private const int MaxSearchResults = 50, MaxListedNicks = 100;

    public void RegisterHandlers(EndpointRouter endpoints)
    {
        endpoints.HandleRead(Endpoints.FindUser, FindPlayers);
        endpoints.HandleRead(Endpoints.GetNewNicks, FindNewNicks);
        endpoints.HandleRead(Endpoints.GetBusyList, FindFightingPlayers);
        endpoints.HandleRead(Endpoints.GetLastActivity, static async (transaction, request) =>
            await AccountTable.FindByNick(transaction, request["nickf"]) is { } account ? Timestamps.Format(account.LastSeen) : "");
        endpoints.HandleWrite(Endpoints.SaveUserList, SaveNickList);
    }

    private static async Task<EndpointReply> FindPlayers(Transaction transaction, EndpointRequest request)
    {
        var searchText = AccountTable.GetNameKey(request["findNick"].Trim());
        if (searchText == "") return "";
        return Records.JoinRecords(await transaction.Query<string>(
            $"SELECT nick FROM account WHERE nick_key LIKE @part ESCAPE '!' ORDER BY nick_key LIMIT {MaxSearchResults}",
            new { part = Transaction.CreateLikePattern(searchText) }));
    }

    /// <summary>Returns the old and new names of those players on a list who have been renamed.</summary>
    private static async Task<EndpointReply> FindNewNicks(Transaction transaction, EndpointRequest request)
    {
        var players = await AccountTable.FindByNicks(transaction, Records.SplitRecords(request["nicks"]));
        var renamedPlayers = players.Where(static player => player.StoredNick != player.Account.Nick);
        return Records.JoinRecords(
            renamedPlayers.Select(static player => Records.Join(Separator.Field, player.StoredNick, player.Account.Nick)));
    }

    /// <summary>Returns which of the sender's friends or fellow clan members are in a battle.</summary>
    private async Task<EndpointReply> FindFightingPlayers(Transaction transaction, EndpointRequest request)
    {
        IEnumerable<string> nicks = request.GetInteger("listtype") switch
        {
            FriendList => await LoadFriends(transaction, request.Sender),
            ClanMemberList when request.Sender.ClanId != 0 =>
                await transaction.Query<string>("SELECT nick FROM account WHERE clan_id = @ClanId", request.Sender),
            _ => [],
        };
        var fightingNicks = nicks.Where(getFightingUsers().Contains).ToArray();
        // If nobody is in a battle, reply with a separator: after an empty reply, the game would keep its old list.
        return fightingNicks.Length == 0 ? Separator.Record : Records.JoinRecords(fightingNicks);
    }

    private static async Task<string[]> LoadFriends(Transaction transaction, Account player) =>
        Records.SplitRecords((await Profiles.LoadProfile(transaction, player))?[ProfileKeys.Friends]);

    private static async Task<EndpointReply> SaveNickList(Transaction transaction, Account sender, EndpointRequest request)
    {
        var key = request.GetInteger("ult") switch
        {
            FriendList => ProfileKeys.Friends,
            BlockedList => ProfileKeys.BlockedPlayers,
            _ => null,
        };
        if (key == null) return request.Refusal;
        var nicks = Records.SplitRecords(request["ul"]).Where(TextRules.IsNick).Take(MaxListedNicks);
        return await ProfileChanges.Apply(transaction, sender, request, (profile, _) => profile[key] = Records.JoinRecords(nicks));
    }
}
