using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Handles chat messages. A message is stored here first. Then the sender's game notifies everybody who may read it, and their games
/// request it from the server.
/// </summary>
internal static class ChatEndpoints
{
    public static void RegisterHandlers(EndpointRouter endpoints, Database database)
    {
        endpoints.Handle(
            Endpoints.AddGlobalChat,
            request => PostMessage(database, request, MessageKind.Public, static (_, _) => Task.FromResult<long?>(0)));
        endpoints.Handle(
            Endpoints.GetNewGlobalChatMessage, request => ReadGroupChat(database, request, MessageKind.Public, receiverId: 0));

        endpoints.Handle(Endpoints.AddPrivateChat, request => PostToPlayer(request, MessageKind.Private));
        endpoints.Handle(
            Endpoints.GetPrivateChatMessage, request => database.Read<EndpointReply>(transaction => ReadPrivateChat(transaction, request)));
        endpoints.Handle(Endpoints.AddPlatoonChat, request => PostToPlayer(request, MessageKind.Platoon));
        endpoints.Handle(Endpoints.GetPlatoonChatMessage, request =>
            request.Write(database, (transaction, sender) => ReadNextPlatoonMessage(transaction, sender, request)));

        endpoints.Handle(Endpoints.AddClanChat, request => PostToClan(request, MessageKind.Clan));
        endpoints.Handle(Endpoints.AddClanWarChat, request => PostToClan(request, MessageKind.ClanWar));
        endpoints.Handle(Endpoints.GetLastClanChat, request => ReadClanChat(database, request, MessageKind.Clan));
        endpoints.Handle(Endpoints.GetLastClanWarChat, request => ReadClanChat(database, request, MessageKind.ClanWar));

        Task<EndpointReply> PostToPlayer(EndpointRequest request, MessageKind kind) =>
            PostMessage(database, request, kind, (transaction, _) => FindReceiverId(transaction, request));

        // Players can only write to their own clan, even if the request names another one.
        Task<EndpointReply> PostToClan(EndpointRequest request, MessageKind kind) =>
            PostMessage(database, request, kind, static (_, sender) => Task.FromResult(GetClanId(sender)));
    }

    /// <param name="findReceiverId">Finds the id of the player or clan that may read the message. Returns null if there is none.</param>
    private static Task<EndpointReply> PostMessage(
        Database database, EndpointRequest request, MessageKind kind, Func<Transaction, Account, Task<long?>> findReceiverId) =>
        request.Write(database, async (transaction, sender) =>
        {
            var text = request.GetSanitizedValue("text");
            if (sender.ChatBanned) return Replies.Banned;
            if (!TextRules.IsChatMessage(text) || await findReceiverId(transaction, sender) is not { } receiverId) return Replies.No;
            await Messages.AddMessage(transaction, kind, sender, receiverId, text);
            return Replies.Ok;
        });

    private static async Task<long?> FindReceiverId(Transaction transaction, EndpointRequest request) =>
        (await AccountTable.FindByNick(transaction, request["tonick"]))?.Id;

    private static long? GetClanId(Account player) => player.ClanId == 0 ? null : player.ClanId;

    private static async Task<EndpointReply> ReadClanChat(Database database, EndpointRequest request, MessageKind kind) =>
        GetClanId(request.Sender) is { } clanId ? await ReadGroupChat(database, request, kind, clanId) : "";

    /// <summary>Returns the new messages of a chat in the format that the game reads, newest first.</summary>
    /// <param name="request">The request. It contains the id of the last message that the client has, unless this is the client's first
    /// request.</param>
    private static Task<EndpointReply> ReadGroupChat(Database database, EndpointRequest request, MessageKind kind, long receiverId)
    {
        var lastMessageText = request.FindValue("lastmessage");
        var lastMessageId = lastMessageText == null ? 0 : int.Parse(lastMessageText, CultureInfo.InvariantCulture);
        // Most clients already show the player's own messages. A client that has just joined a war's team doesn't, and asks for messages
        // after number 0.
        var hasOwnMessages = lastMessageText != null && (lastMessageId != 0 || kind != MessageKind.ClanWar);
        var excludedSenderId = hasOwnMessages ? request.Sender.Id : 0;
        return database.Read<EndpointReply>(async transaction =>
            await Messages.ListGroupMessages(transaction, kind, receiverId, lastMessageId, excludedSenderId));
    }

    /// <summary>
    /// Returns the other player's new messages from a private chat. A client that has no messages yet gets those since the last invitation,
    /// which began the conversation.
    /// </summary>
    private static async Task<EndpointReply> ReadPrivateChat(Transaction transaction, EndpointRequest request)
    {
        if (await AccountTable.FindByNick(transaction, request["fromuser"]) is not { } otherPlayer) return "";
        var lastMessageId = (long)request.GetInteger("lastmessage");
        if (lastMessageId == 0) lastMessageId = await Conversations.FindLastInvitation(transaction, request.Sender, otherPlayer);
        return await Messages.ListPrivateMessages(transaction, otherPlayer, request.Sender, lastMessageId);
    }

    /// <summary>
    /// Returns the oldest unread message from the platoon's chat and marks it as read. The game sends one request per message.
    /// </summary>
    private static async Task<EndpointReply> ReadNextPlatoonMessage(Transaction transaction, Account sender, EndpointRequest request)
    {
        if (await AccountTable.FindByNick(transaction, request["fromnick"]) is not { } otherPlayer) return "";
        var message = await Conversations.TakePlatoonMessage(transaction, otherPlayer, sender);
        // The server adds a space, which the game removes. Without it, the game could mistake a message for one of the server's own
        // replies.
        return message == null ? "" : message + ' ';
    }
}
