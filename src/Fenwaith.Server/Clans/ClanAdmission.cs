namespace Fenwaith.Server;

/// <summary>Whether a player can join a clan.</summary>
internal enum ClanEligibility
{
    CanJoin,

    /// <summary>The player has left a clan a short while ago, and has to wait before joining another one.</summary>
    LeftRecently,

    /// <summary>The player is already in a clan, or no player has this name.</summary>
    Unavailable,
}

/// <summary>Decides who can join a clan, and adds new members.</summary>
internal static class ClanAdmission
{
    private const int RejoinDelaySeconds = 3600; // the game tells players that it is an hour

    public static ClanEligibility GetEligibility(Account? player)
    {
        if (player is not { ClanId: 0 }) return ClanEligibility.Unavailable;
        return player.ClanLeftAt < Timestamps.Now - RejoinDelaySeconds ? ClanEligibility.CanJoin : ClanEligibility.LeftRecently;
    }

    /// <summary>Adds a member in answer to an invitation or a request to join, so that both sides have agreed.</summary>
    public static async Task AcceptMember(Transaction transaction, Account sender, string clanName, string nick)
    {
        var clan = await Clan.FindByName(transaction, clanName);
        var player = await AccountTable.FindByNick(transaction, nick);
        if (clan == null || player == null || GetEligibility(player) != ClanEligibility.CanJoin) return;
        if (await CountMembers(transaction, clan.Id) >= ClanRoles.MaxMembers) return;
        var isAgreed = await TryAnswer(transaction, sender, player, clan.Id);
        if (isAgreed) await Join(transaction, player, clan.Id, ClanRoles.Soldier);
    }

    /// <summary>Deletes the invitation or request that the sender accepts.</summary>
    /// <returns>False if there is none, or if the sender isn't allowed to answer it.</returns>
    private static async Task<bool> TryAnswer(Transaction transaction, Account sender, Account player, long clanId)
    {
        var acceptsInvitation = player.Id == sender.Id;
        if (acceptsInvitation) return await JoinRequests.TryAnswerInvitation(transaction, clanId, player.Id);
        var mayAnswerRequests = sender.IsRecruiter && sender.ClanId == clanId;
        return mayAnswerRequests && await JoinRequests.TryAnswerRequest(transaction, clanId, player.Id);
    }

    /// <summary>Makes a player without a clan a member of one, and deletes the player's other requests and invitations.</summary>
    public static async Task Join(Transaction transaction, Account player, long clanId, int role)
    {
        await JoinRequests.DeleteForPlayer(transaction, player.Id);
        await transaction.Execute("UPDATE account SET clan_id = @clanId, clan_role = @role WHERE id = @Id AND clan_id = 0",
            new { clanId, role, player.Id });
    }

    private static Task<long> CountMembers(Transaction transaction, long clanId) =>
        transaction.QueryFirst<long>("SELECT COUNT(*) FROM account WHERE clan_id = @clanId", new { clanId });
}
