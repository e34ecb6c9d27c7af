namespace Fenwaith.Server;

/// <summary>Lets players lead and leave clans. Changes that aren't allowed are ignored: the game doesn't offer them.</summary>
internal static class ClanMembership
{
    /// <summary>Removes a member from a clan. A general has to hand over the clan or disband it instead.</summary>
    public static async Task RemoveMember(Transaction transaction, Account sender, string nick)
    {
        var member = await FindFellowMember(transaction, sender, nick);
        if (member == null || member.ClanRole == ClanRoles.General) return;
        var isLeaving = member.Id == sender.Id;
        if (!isLeaving && sender.ClanRole != ClanRoles.General) return;

        await transaction.Execute("UPDATE account SET clan_id = 0, clan_role = 0, clan_left_at = @now WHERE id = @Id",
            new { now = Timestamps.Now, member.Id });
        await JoinRequests.DeleteForFormerMember(transaction, member.Id);

        if (isLeaving)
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
        await Clan.DeleteIfEmpty(transaction, member.ClanId);
    }

    /// <summary>Gives a member another role. If a general makes another member the general, they become a soldier.</summary>
    public static async Task SetRole(Transaction transaction, Account sender, string nick, int role)
    {
        if (sender.ClanRole != ClanRoles.General) return;
        var member = await FindFellowMember(transaction, sender, nick);
        if (member == null || member.Id == sender.Id) return;
        if (role == ClanRoles.General) await AssignRole(transaction, sender, ClanRoles.Soldier);
        else if (await CountMembersWithRole(transaction, member.ClanId, role) >= ClanRoles.GetMaxMembers(role)) return;
        await AssignRole(transaction, member, role);
        await JoinRequests.ForwardToOfficers(transaction, member.ClanId);
    }

    /// <summary>Removes all members of the general's clan, tells them, and deletes the clan.</summary>
    public static async Task Disband(Transaction transaction, Account general)
    {
        await JoinRequests.DeleteForClan(transaction, general.ClanId);
        await Wars.CancelWars(transaction, general.ClanId);
        await ClanNotifications.SendNotification(
            transaction, general, general.ClanId, ClanNotifications.AllButGeneralCondition, NoteTemplate.ClanDisbanded);
        await transaction.Execute("UPDATE account SET clan_id = 0, clan_role = 0 WHERE clan_id = @ClanId", general);
        await Clan.DeleteIfEmpty(transaction, general.ClanId);
    }

    private static Task<int> AssignRole(Transaction transaction, Account member, int role) =>
        transaction.Execute("UPDATE account SET clan_role = @role WHERE id = @Id", new { role, member.Id });

    /// <summary>Finds a player by name. Returns null if this player isn't in the sender's clan.</summary>
    private static async Task<Account?> FindFellowMember(Transaction transaction, Account sender, string nick)
    {
        if (sender.ClanId == 0) return null;
        var player = await AccountTable.FindByNick(transaction, nick);
        return player?.ClanId == sender.ClanId ? player : null;
    }

    private static Task<long> CountMembersWithRole(Transaction transaction, long clanId, int role) =>
        transaction.QueryFirst<long>(
            "SELECT COUNT(*) FROM account WHERE clan_id = @clanId AND clan_role = @role", new { clanId, role });
}
