namespace Fenwaith.Server;

/// <summary>Handles requests about clans. <see cref="ClanMembership"/> decides what each member is allowed to do.</summary>
internal static class ClanEndpoints
{
    public static void RegisterHandlers(EndpointRouter endpoints)
    {
        endpoints.HandleRead(Endpoints.GetClanList, GetClan);
        endpoints.HandleRead(Endpoints.FindClan, FindClans);
        endpoints.HandleRead(Endpoints.FindClanForWar, FindOpponents);
        endpoints.HandleRead(Endpoints.IsUserInClan, static (transaction, request) =>
            CheckEligibility(transaction, request["user"], replyIfFree: Replies.No, replyIfUnavailable: Replies.Yes));
        endpoints.HandleRead(Endpoints.IsUserFreeForClan, static (transaction, request) =>
            CheckEligibility(transaction, request["user"], replyIfFree: Replies.Yes, replyIfUnavailable: Replies.No));
        endpoints.HandleLockedWrite(Endpoints.CreateClan, CreateClan);
        endpoints.HandleLockedWrite(Endpoints.DeleteClan, DisbandClan);
        // The requests below return nothing. The game sees the result when it loads the clan again.
        HandleMemberChange(Endpoints.AddClanUser, static (transaction, sender, request) =>
            ClanAdmission.AcceptMember(transaction, sender, request["clanname"], request["newuser"]));
        HandleMemberChange(Endpoints.DeleteClanUser, static (transaction, sender, request) =>
            ClanMembership.RemoveMember(transaction, sender, request["clanuser"]));
        HandleMemberChange(Endpoints.SetClanRole, static (transaction, sender, request) =>
            ClanMembership.SetRole(transaction, sender, request["clanuser"], request.GetInteger("clanrole")));

        void HandleMemberChange(Endpoint endpoint, Func<Transaction, Account, EndpointRequest, Task> makeChange) =>
            endpoints.HandleLockedWrite(endpoint, async (transaction, sender, request) =>
            {
                await makeChange(transaction, sender, request);
                return "";
            });
    }

    /// <summary>Returns the requested clan, or the sender's own clan if the request doesn't name one.</summary>
    private static async Task<EndpointReply> GetClan(Transaction transaction, EndpointRequest request)
    {
        var name = request.FindValue("clanname") ?? "";
        var isOwnClan = name == "";
        var clan = isOwnClan
            ? await Clan.FindById(transaction, request.Sender.ClanId)
            : await Clan.FindByName(transaction, name);
        if (clan == null) return isOwnClan ? Replies.NoClan : Replies.NoSuchClan;
        return await clan.FormatWithMembers(transaction);
    }

    private static async Task<EndpointReply> FindClans(Transaction transaction, EndpointRequest request)
    {
        var clans = await ClanSearch.FindByText(transaction, request["findClan"]);
        return Records.JoinRecords(clans.Select(static clan => $"{clan.Name}[{clan.Tag}]"));
    }

    private static async Task<EndpointReply> FindOpponents(Transaction transaction, EndpointRequest request)
    {
        List<string> clans = [];
        foreach (var clan in await ClanSearch.FindOpponents(transaction, request["findClan"], request.Sender.ClanId))
            clans.Add(await clan.FormatWithMembers(transaction));
        return Records.JoinRecords(clans, Separator.Clan);
    }

    private static async Task<EndpointReply> CheckEligibility(
        Transaction transaction, string nick, string replyIfFree, string replyIfUnavailable) =>
        ClanAdmission.GetEligibility(await AccountTable.FindByNick(transaction, nick)) switch
        {
            ClanEligibility.CanJoin => replyIfFree,
            ClanEligibility.LeftRecently => Replies.LeftClanRecently,
            _ => replyIfUnavailable,
        };

    private static async Task<EndpointReply> CreateClan(Transaction transaction, Account sender, EndpointRequest request)
    {
        var (name, tag) = (request["name"].Trim(), request["label"].Trim());
        if (!TextRules.IsClanName(name) || !TextRules.IsClanTag(tag) || sender.ClanId != 0) return Replies.No;
        if (ClanAdmission.GetEligibility(sender) != ClanEligibility.CanJoin) return Replies.LeftClanRecently;
        var profile = await Profiles.LoadProfile(transaction, sender);
        if (profile == null || profile.GetInteger(ProfileKeys.Coins) < SharedPrices.Clan) return Replies.No;
        if (await Clan.FindByName(transaction, name) != null) return Replies.ClanNameTaken;
        if (await Clan.TryCreate(transaction, name, tag) is not { } clanId) return Replies.ClanTagTaken;
        await ClanAdmission.Join(transaction, sender, clanId, ClanRoles.General);
        profile.SetInteger(ProfileKeys.Coins, profile.GetInteger(ProfileKeys.Coins) - SharedPrices.Clan);
        await Profiles.SaveProfile(transaction, sender, profile);
        return Replies.Ok;
    }

    private static async Task<EndpointReply> DisbandClan(Transaction transaction, Account sender, EndpointRequest request)
    {
        if (sender is not { ClanId: not 0, ClanRole: ClanRoles.General }) return request.Refusal;
        await ClanMembership.Disband(transaction, sender);
        return "";
    }
}
