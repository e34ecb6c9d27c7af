namespace Fenwaith.Server;

/// <summary>Lets moderators ban players from the game or from its chats. Moderators can't be banned.</summary>
internal static class ModeratorEndpoints
{
    public static void RegisterHandlers(EndpointRouter endpoints)
    {
        endpoints.HandleLockedWrite(Endpoints.BanPlayer, BanFromGame);
        endpoints.HandleLockedWrite(Endpoints.BanPlayerForNick, BanFromGame);
        endpoints.HandleLockedWrite(Endpoints.BanFromChats, BanFromChats);
    }

    private static async Task<EndpointReply> BanFromGame(Transaction transaction, Account sender, EndpointRequest request)
    {
        var nick = request["chnick"];
        if (!sender.IsModerator || await AccountTable.FindByNick(transaction, nick) is not { } player)
            return request.Refusal;
        var bannedCount = await transaction.Execute(
            "UPDATE account SET banned = 1, ban_reason = @reason WHERE id = @Id AND is_moderator = 0",
            new { reason = request.GetSanitizedValue("reason"), player.Id });
        return bannedCount == 1 ? Replies.BannedNick + nick : request.Refusal;
    }

    private static async Task<EndpointReply> BanFromChats(Transaction transaction, Account sender, EndpointRequest request)
    {
        if (!sender.IsModerator || await AccountTable.FindByNick(transaction, request["chatuser"]) is not { } player) return Replies.No;
        var bannedCount = await transaction.Execute("UPDATE account SET chat_banned = 1 WHERE id = @Id AND is_moderator = 0", player);
        return bannedCount == 1 ? Replies.Ok : Replies.No;
    }
}
