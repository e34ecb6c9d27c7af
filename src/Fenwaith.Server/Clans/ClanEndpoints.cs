using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Handles requests about clans and their members. The server checks what each member is allowed to do; the game only displays it.
/// </summary>
internal static class ClanEndpoints
{
    private const int ClanCreationPrice = 1_000_000;

    /// <summary>
    /// How many seconds players who have left a clan have to wait before joining another one. The game tells them that it is an hour.
    /// </summary>
    private const int RejoinDelaySeconds = 3600;

    /// <summary>Whether a player can join a clan.</summary>
    private enum Eligibility
    {
        CanJoin,

        /// <summary>The player has left a clan a short while ago, and has to wait before joining another one.</summary>
        LeftRecently,
        InClanOrUnknown,
    }

    public static void RegisterHandlers(EndpointRouter endpoints, Database database)
    {
        endpoints.Handle(Endpoints.GetClanList, request => database.Read(transaction => GetClan(transaction, request)));
        endpoints.Handle(
            Endpoints.CreateClan,
            request => request.WriteLocked(database, (transaction, sender) => CreateClan(transaction, sender, request)));
        endpoints.Handle(
            Endpoints.DeleteClan,
            request => request.WriteLocked(database, (transaction, sender) => DisbandClan(transaction, sender, request)));
        endpoints.Handle(Endpoints.AddClanUser, request => ChangeClan(database, request, AddMember));
        endpoints.Handle(Endpoints.DeleteClanUser, request => ChangeClan(database, request, RemoveMember));
        endpoints.Handle(Endpoints.SetClanRole, request => ChangeClan(database, request, SetRole));
        endpoints.Handle(Endpoints.FindClan, request => database.Read<EndpointReply>(async transaction =>
            Records.JoinRecords((await ClanSearch.FindByText(transaction, request["findClan"])).Select(static clan => $"{clan.Name}[{clan.Tag}]"))));
        endpoints.Handle(Endpoints.FindClanForWar, request => database.Read<EndpointReply>(async transaction =>
        {
            List<string> clans = [];
            foreach (var clan in await ClanSearch.FindOpponents(transaction, request["findClan"], request.Sender.ClanId))
                clans.Add(await clan.FormatWithMembers(transaction));
            return Records.JoinRecords(clans, Separator.Clan);
        }));
        HandleEligibility(Endpoints.IsUserInClan, replyIfFree: Replies.No, replyIfTaken: Replies.Yes);
        HandleEligibility(Endpoints.IsUserFreeForClan, replyIfFree: Replies.Yes, replyIfTaken: Replies.No);

        void HandleEligibility(Endpoint endpoint, string replyIfFree, string replyIfTaken) =>
            endpoints.Handle(endpoint, request => database.Read<EndpointReply>(async transaction =>
                GetEligibility(await Accounts.FindByNick(transaction, request["user"])) switch
                {
                    Eligibility.CanJoin => replyIfFree,
                    Eligibility.LeftRecently => Replies.LeftClanRecently,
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
        if (GetEligibility(sender) != Eligibility.CanJoin) return Replies.LeftClanRecently;
        if (await Profiles.LoadProfile(transaction, sender) is not { } profile
            || profile.GetInteger(ProfileKeys.Coins) < ClanCreationPrice) return Replies.No;
        if (await Clan.FindByName(transaction, name) != null) return Replies.ClanNameTaken;
        var clanId = await transaction.QueryFirst<long?>(
            "INSERT INTO clan (name, name_key, tag, tag_key) VALUES (@name, @nameKey, @tag, @tagKey) ON CONFLICT DO NOTHING RETURNING id",
            new { name, nameKey = Accounts.GetNameKey(name), tag, tagKey = Accounts.GetNameKey(tag) });
        if (clanId == null) return Replies.ClanTagTaken;
        await transaction.Execute("UPDATE account SET clan_id = @clan, clan_role = @role WHERE id = @Id",
            new { clan = clanId, role = ClanRoles.General, sender.Id });
        await JoinRequests.DeleteForPlayer(transaction, sender.Id);
        // The game subtracts the price from its own copy of the balance too.
        profile.SetInteger(ProfileKeys.Coins, profile.GetInteger(ProfileKeys.Coins) - ClanCreationPrice);
        await Profiles.SaveProfile(transaction, sender, profile);
        return Replies.Ok;
    }

    private static async Task<EndpointReply> DisbandClan(Transaction transaction, Account sender, EndpointRequest request)
    {
        if (sender is not { ClanId: not 0, ClanRole: ClanRoles.General }) return EndpointRequest.CreateRefusal(request.Endpoint);
        await JoinRequests.DeleteForClan(transaction, sender.ClanId);
        await Wars.CancelWars(transaction, sender.ClanId);
        await ClanNotifications.SendNotification(
            transaction, sender, sender.ClanId, ClanNotifications.AllButGeneralCondition, NoteTemplate.ClanDisbanded);
        await transaction.Execute("UPDATE account SET clan_id = 0, clan_role = 0 WHERE clan_id = @ClanId", sender);
        await Clan.DeleteEmptyClans(transaction, sender.ClanId);
        return "";
    }

    /// <summary>Changes a clan without returning anything. The game sees the result when it loads the clan again.</summary>
    private static Task<EndpointReply> ChangeClan(
        Database database, EndpointRequest request, Func<Transaction, Account, EndpointRequest, Task> makeChange) =>
        request.WriteLocked(database, async (transaction, sender) =>
        {
            await makeChange(transaction, sender, request);
            return "";
        });

    /// <summary>
    /// Adds a member to a clan. This is only possible in answer to an invitation or to a request to join, so that both sides have agreed.
    /// </summary>
    private static async Task AddMember(Transaction transaction, Account sender, EndpointRequest request)
    {
        if (await Clan.FindByName(transaction, request["clanname"]) is not { } clan) return;
        if (await Accounts.FindByNick(transaction, request["newuser"]) is not { } player) return;
        if (GetEligibility(player) != Eligibility.CanJoin) return;
        var isSenderJoining = player.Id == sender.Id;
        if (!isSenderJoining && !(sender.IsRecruiter && sender.ClanId == clan.Id)) return;
        if (await CountMembers(transaction, clan.Id) >= ClanRoles.MaxMembers) return;
        var hasPendingRequest = isSenderJoining
            ? await JoinRequests.AnswerInvitation(transaction, clan.Id, player.Id)
            : await JoinRequests.AnswerRequest(transaction, clan.Id, player.Id);
        if (!hasPendingRequest) return;
        await JoinRequests.DeleteForPlayer(transaction, player.Id);
        await transaction.Execute("UPDATE account SET clan_id = @clan, clan_role = @role WHERE id = @player AND clan_id = 0",
            new { clan = clan.Id, role = ClanRoles.Soldier, player = player.Id });
    }

    /// <summary>Removes a member from a clan. Generals can't leave until they have handed over the clan, but they can disband it.</summary>
    private static async Task RemoveMember(Transaction transaction, Account sender, EndpointRequest request)
    {
        if (await FindFellowMember(transaction, sender, request) is not { } member || member.ClanRole == ClanRoles.General) return;
        if (member.Id != sender.Id && sender.ClanRole != ClanRoles.General) return;
        await transaction.Execute("UPDATE account SET clan_id = 0, clan_role = 0, clan_left_at = @now WHERE id = @Id",
            new { now = Timestamps.Now, member.Id });
        await JoinRequests.DeleteForMember(transaction, member.Id);
        if (member.Id == sender.Id)
        {
            await ClanNotifications.SendNotification(
                transaction, sender, sender.ClanId, ClanNotifications.OfficersCondition, NoteTemplate.MemberLeft, sender.Nick);
        }
        else if (await Clan.FindById(transaction, sender.ClanId) is { } clan)
        {
            await Messages.AddMessage(
                transaction, MessageKind.Note, sender, member.Id,
                NoteTemplate.ClanExclusion.Format(clan.Name), code: NoteCodes.ClanExclusion);
        }
        await Clan.DeleteEmptyClans(transaction, member.ClanId);
    }

    private static async Task SetRole(Transaction transaction, Account sender, EndpointRequest request)
    {
        var role = request.GetInteger("clanrole");
        if (sender.ClanRole != ClanRoles.General) return;
        if (await FindFellowMember(transaction, sender, request) is not { } member || member.Id == sender.Id) return;
        if (role != ClanRoles.General && await CountMembers(transaction, member.ClanId, role) >= ClanRoles.GetMaxMembers(role)) return;
        if (role == ClanRoles.General) await AssignRole(sender, ClanRoles.Soldier);
        await AssignRole(member, role);
        await JoinRequests.ForwardToOfficers(transaction, member.ClanId);

        Task<int> AssignRole(Account player, int role) =>
            transaction.Execute("UPDATE account SET clan_role = @role WHERE id = @Id", new { role, player.Id });
    }

    /// <summary>Finds the player that a request is about. Returns null if this player isn't in the sender's clan.</summary>
    private static async Task<Account?> FindFellowMember(Transaction transaction, Account sender, EndpointRequest request)
    {
        if (sender.ClanId == 0) return null;
        var player = await Accounts.FindByNick(transaction, request["clanuser"]);
        return player?.ClanId == sender.ClanId ? player : null;
    }

    private static Task<long> CountMembers(Transaction transaction, long clanId, int role = 0) =>
        transaction.QueryFirst<long>(
            "SELECT COUNT(*) FROM account WHERE clan_id = @clan AND (@role = 0 OR clan_role = @role)", new { clan = clanId, role });

    private static Eligibility GetEligibility(Account? player)
    {
        if (player is not { ClanId: 0 }) return Eligibility.InClanOrUnknown;
        return player.ClanLeftAt < Timestamps.Now - RejoinDelaySeconds ? Eligibility.CanJoin : Eligibility.LeftRecently;
    }
}
