namespace Fenwaith.Server;

/// <summary>
/// Stores and returns chat messages. After a message has been stored, the sender's game notifies the readers' games,
/// which then request it from here.
/// </summary>
internal static class ChatEndpoints
{
    public static void RegisterHandlers(EndpointRouter endpoints)
    {
        endpoints.HandleWrite(Endpoints.AddGlobalChat, static (transaction, sender, request) =>
            PostMessage(transaction, sender, request, MessageKind.Public, Messages.Everybody));
        endpoints.HandleWrite(Endpoints.AddPrivateChat, static (transaction, sender, request) =>
            PostToPlayer(transaction, sender, request, MessageKind.Private));
        endpoints.HandleWrite(Endpoints.AddPlatoonChat, static (transaction, sender, request) =>
            PostToPlayer(transaction, sender, request, MessageKind.Platoon));
        // Players can only write to their own clan, even if the request names another one.
        endpoints.HandleWrite(Endpoints.AddClanChat, static (transaction, sender, request) =>
            PostMessage(transaction, sender, request, MessageKind.Clan, GetClanId(sender)));
        endpoints.HandleWrite(Endpoints.AddClanWarChat, static (transaction, sender, request) =>
            PostMessage(transaction, sender, request, MessageKind.ClanWar, GetClanId(sender)));

        endpoints.HandleRead(Endpoints.GetNewGlobalChatMessage, static (transaction, request) =>
            ReadGroupChat(transaction, request, MessageKind.Public, Messages.Everybody));
        endpoints.HandleRead(Endpoints.GetLastClanChat, static (transaction, request) =>
            ReadGroupChat(transaction, request, MessageKind.Clan, GetClanId(request.Sender)));
        endpoints.HandleRead(Endpoints.GetLastClanWarChat, static (transaction, request) =>
            ReadGroupChat(transaction, request, MessageKind.ClanWar, GetClanId(request.Sender)));
        endpoints.HandleRead(Endpoints.GetPrivateChatMessage, ReadPrivateChat);
        endpoints.HandleWrite(Endpoints.GetPlatoonChatMessage, TakeNextPlatoonMessage);
    }

    private static async Task<EndpointReply> PostToPlayer(
        Transaction transaction, Account sender, EndpointRequest request, MessageKind kind)
    {
        var receiver = await AccountTable.FindByNick(transaction, request["tonick"]);
        return await PostMessage(transaction, sender, request, kind, receiver?.Id);
    }

    /// <param name="receiverId">The id of the player or clan that may read the message, <see
    /// cref="Messages.Everybody"/>, or null if there is no such player or clan.</param>
    private static async Task<EndpointReply> PostMessage(
        Transaction transaction, Account sender, EndpointRequest request, MessageKind kind, long? receiverId)
    {
        var text = request.GetSanitizedValue("text");
        if (sender.ChatBanned) return Replies.Banned;
        if (receiverId == null || !TextRules.IsChatMessage(text)) return Replies.No;
        await Messages.AddMessage(transaction, kind, sender, receiverId.Value, text);
        return Replies.Ok;
    }

    private static long? GetClanId(Account player) => player.ClanId == 0 ? null : player.ClanId;

    /// <summary>Returns the new messages of a chat in the format that the game reads, newest first.</summary>
    /// <param name="receiverId">Whose chat this is: a clan's id, <see cref="Messages.Everybody"/>, or null if the
    /// sender has no clan.</param>
    private static async Task<EndpointReply> ReadGroupChat(
        Transaction transaction, EndpointRequest request, MessageKind kind, long? receiverId)
    {
        if (receiverId == null) return "";
        var isFirstRequest = request.FindValue("lastmessage") == null;
        var lastMessageId = isFirstRequest ? 0 : request.GetInteger("lastmessage");
        // Most clients already show the player's own messages. A client that has just joined a war's team doesn't, and
        // asks for messages after number 0.
        var hasJustJoinedTeam = kind == MessageKind.ClanWar && lastMessageId == 0;
        var excludedSenderId = isFirstRequest || hasJustJoinedTeam ? Messages.Nobody : request.Sender.Id;
        return await Messages.ListGroupMessages(transaction, kind, receiverId.Value, lastMessageId, excludedSenderId);
    }

    /// <summary>Returns the other player's new private messages: at first, those since the chat's invitation.</summary>
    private static async Task<EndpointReply> ReadPrivateChat(Transaction transaction, EndpointRequest request)
    {
        if (await AccountTable.FindByNick(transaction, request["fromuser"]) is not { } otherPlayer) return "";
        var lastMessageId = (long)request.GetInteger("lastmessage");
        if (lastMessageId == 0)
            lastMessageId = await Conversations.FindLastInvitation(transaction, request.Sender, otherPlayer);
        return await Messages.ListPrivateMessages(transaction, otherPlayer, request.Sender, lastMessageId);
    }

    /// <summary>Returns the oldest unread message from the platoon's chat, and marks it as read.</summary>
    private static async Task<EndpointReply> TakeNextPlatoonMessage(
        Transaction transaction, Account sender, EndpointRequest request)
    {
        if (await AccountTable.FindByNick(transaction, request["fromnick"]) is not { } otherPlayer) return "";
        var message = await Conversations.TakePlatoonMessage(transaction, otherPlayer, sender);
        // The server adds a space, which the game removes. Without it, the game could mistake a message for one of the
        // server's own replies.
        return message == null ? "" : message + ' ';
    }
}
