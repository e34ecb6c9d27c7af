using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Handles requests about clans and their members. <see cref="ClanMembership"/> decides what each member is allowed to do.
/// </summary>
internal static class ClanEndpoints
{
    public static void RegisterHandlers(EndpointRouter endpoints, Database database)
    {
        endpoints.Handle(Endpoints.GetClanList, request => database.Read(transaction => GetClan(transaction, request)));
        endpoints.Handle(
            Endpoints.CreateClan,
            request => request.WriteLocked(database, (transaction, sender) => CreateClan(transaction, sender, request)));
        endpoints.Handle(
            Endpoints.DeleteClan,
            request => request.WriteLocked(database, (transaction, sender) => DisbandClan(transaction, sender, request)));
        HandleChange(Endpoints.AddClanUser, static (transaction, sender, request) =>
            ClanMembership.AddMember(transaction, sender, request["clanname"], request["newuser"]));
        HandleChange(Endpoints.DeleteClanUser, static (transaction, sender, request) =>
            ClanMembership.RemoveMember(transaction, sender, request["clanuser"]));
        HandleChange(Endpoints.SetClanRole, static (transaction, sender, request) =>
            ClanMembership.SetRole(transaction, sender, request["clanuser"], request.GetInteger("clanrole")));
        endpoints.Handle(Endpoints.FindClan, request => database.Read<EndpointReply>(async transaction =>
        {
            var clans = await ClanSearch.FindByText(transaction, request["findClan"]);
            return Records.JoinRecords(clans.Select(static clan => $"{clan.Name}[{clan.Tag}]"));
        }));
        endpoints.Handle(Endpoints.FindClanForWar, request => database.Read<EndpointReply>(async transaction =>
        {
            List<string> clans = [];
            foreach (var clan in await ClanSearch.FindOpponents(transaction, request["findClan"], request.Sender.ClanId))
                clans.Add(await clan.FormatWithMembers(transaction));
            return Records.JoinRecords(clans, Separator.Clan);
        }));
        HandleEligibility(Endpoints.IsUserInClan, replyIfFree: Replies.No, replyIfTaken: Replies.Yes);
        HandleEligibility(Endpoints.IsUserFreeForClan, replyIfFree: Replies.Yes, replyIfTaken: Replies.No);

        // These requests return nothing. The game sees the result when it loads the clan again.
        void HandleChange(Endpoint endpoint, Func<Transaction, Account, EndpointRequest, Task> makeChange) =>
            endpoints.Handle(endpoint, request => request.WriteLocked(database, async (transaction, sender) =>
            {
                await makeChange(transaction, sender, request);
                return "";
            }));

        void HandleEligibility(Endpoint endpoint, string replyIfFree, string replyIfTaken) =>
            endpoints.Handle(endpoint, request => database.Read<EndpointReply>(async transaction =>
                ClanMembership.GetEligibility(await AccountTable.FindByNick(transaction, request["user"])) switch
                {
                    ClanEligibility.CanJoin => replyIfFree,
                    ClanEligibility.LeftRecently => Replies.LeftClanRecently,
                    _ => replyIfTaken,
                }));
    }

    /// <summary>Returns the requested clan, or the sender's own clan if the request doesn't name one.</summary>
    private static async Task<EndpointReply> GetClan(Transaction transaction, EndpointRequest request)
    {
        if (request.FindValue("clanname") is { Length: > 0 } name)
            return await Clan.FindByName(transaction, name) is { } requestedClan
                ? await requestedClan.FormatWithMembers(transaction) : Replies.NoSuchClan;
        return await Clan.FindById(transaction, request.Sender.ClanId) is { } ownClan
            ? await ownClan.FormatWithMembers(transaction) : Replies.NoClan;
    }

    private static async Task<EndpointReply> CreateClan(Transaction transaction, Account sender, EndpointRequest request)
    {
        var (name, tag) = (request["name"].Trim(), request["label"].Trim());
        if (!TextRules.IsClanName(name) || !TextRules.IsClanTag(tag) || sender.ClanId != 0) return Replies.No;
        if (ClanMembership.GetEligibility(sender) != ClanEligibility.CanJoin) return Replies.LeftClanRecently;
        if (await Profiles.LoadProfile(transaction, sender) is not { } profile
            || profile.GetInteger(ProfileKeys.Coins) < Endpoints.ClanPrice) return Replies.No;
        if (await Clan.FindByName(transaction, name) != null) return Replies.ClanNameTaken;
        if (await Clan.TryCreate(transaction, name, tag) is not { } clanId) return Replies.ClanTagTaken;
        await ClanMembership.Join(transaction, sender, clanId, ClanRoles.General);
        profile.SetInteger(ProfileKeys.Coins, profile.GetInteger(ProfileKeys.Coins) - Endpoints.ClanPrice);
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
