using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Handles chat messages. A message is stored here first. Then the sender's game notifies everybody who may read it, and their games
/// request it from the server.
/// </summary>
internal static class ChatScripts
{
    public static void RegisterHandlers(ScriptRouter scripts, Database database)
    {
        scripts.Handle(Scripts.AddGlobalChat, call => PostMessage(database, call, MessageKind.Public, static (_, _) => Task.FromResult<long?>(0)));
        scripts.Handle(Scripts.GetNewGlobalChatMessage, call => Messages.ReadChat(database, call, MessageKind.Public, receiverId: 0));

        scripts.Handle(Scripts.AddPrivateChat, call => PostToPlayer(call, MessageKind.Private));
        scripts.Handle(
            Scripts.GetPrivateChatMessage, call => database.Read<ScriptReply>(transaction => ReadPrivateChat(transaction, call)));
        scripts.Handle(Scripts.AddPlatoonChat, call => PostToPlayer(call, MessageKind.Platoon));
        scripts.Handle(Scripts.GetPlatoonChatMessage, call =>
            call.Write(database, (transaction, sender) => ReadNextPlatoonMessage(transaction, sender, call)));

        scripts.Handle(Scripts.AddClanChat, call => PostToClan(call, MessageKind.Clan));
        scripts.Handle(Scripts.AddClanWarChat, call => PostToClan(call, MessageKind.ClanWar));
        scripts.Handle(Scripts.GetLastClanChat, call => ReadClanChat(database, call, MessageKind.Clan));
        scripts.Handle(Scripts.GetLastClanWarChat, call => ReadClanChat(database, call, MessageKind.ClanWar));

        Task<ScriptReply> PostToPlayer(ScriptCall call, MessageKind kind) =>
            PostMessage(database, call, kind, (transaction, _) => FindReceiverId(transaction, call));

        // Players can only write to their own clan, even if the request names another one.
        Task<ScriptReply> PostToClan(ScriptCall call, MessageKind kind) =>
            PostMessage(database, call, kind, static (_, sender) => Task.FromResult(GetClanId(sender)));
    }

    /// <param name="findReceiverId">Finds the id of the player or clan that may read the message. Returns null if there is none.</param>
    private static Task<ScriptReply> PostMessage(
        Database database, ScriptCall call, MessageKind kind, Func<Transaction, Account, Task<long?>> findReceiverId) =>
        call.Write(database, async (transaction, sender) =>
        {
            var text = call.GetSanitizedValue("text");
            if (sender.ChatBanned) return Replies.Banned;
            if (!TextRules.IsChatMessage(text) || await findReceiverId(transaction, sender) is not { } receiverId) return Replies.No;
            await Messages.AddMessage(transaction, kind, sender, receiverId, text);
            return Replies.Ok;
        });

    private static async Task<long?> FindReceiverId(Transaction transaction, ScriptCall call) =>
        (await Accounts.FindByNick(transaction, call["tonick"]))?.Id;

    private static long? GetClanId(Account player) => player.ClanId == 0 ? null : player.ClanId;

    private static async Task<ScriptReply> ReadClanChat(Database database, ScriptCall call, MessageKind kind) =>
        GetClanId(call.Sender) is { } clanId ? await Messages.ReadChat(database, call, kind, clanId) : "";

    /// <summary>
    /// Returns the other player's new messages from a private chat. A client that has no messages yet gets those since the last invitation,
    /// which began the conversation.
    /// </summary>
    private static async Task<ScriptReply> ReadPrivateChat(Transaction transaction, ScriptCall call)
    {
        if (await Accounts.FindByNick(transaction, call["fromuser"]) is not { } otherPlayer) return "";
        var lastMessageId = (long)call.GetInteger("lastmessage");
        if (lastMessageId == 0) lastMessageId = await Messages.FindLastInvitation(transaction, call.Sender, otherPlayer);
        var values = new { me = call.Sender.Id, from = otherPlayer.Id, last = lastMessageId };
        return await Messages.ListMessages(
            transaction, "WHERE kind = 'Private' AND to_id = @me AND from_id = @from AND message.id > @last", values);
    }

    /// <summary>
    /// Returns the oldest unread message from the platoon's chat and marks it as read. Each notification is for one message, so each
    /// message is returned once.
    /// </summary>
    private static async Task<ScriptReply> ReadNextPlatoonMessage(Transaction transaction, Account sender, ScriptCall call)
    {
        if (await Accounts.FindByNick(transaction, call["fromnick"]) is not { } otherPlayer) return "";
        var message = await transaction.QueryFirst<string>("""
            UPDATE message SET is_read = 1
            WHERE id = (SELECT MIN(id) FROM message WHERE kind = 'Platoon' AND to_id = @me AND from_id = @from AND is_read = 0)
            RETURNING text
            """, new { me = sender.Id, from = otherPlayer.Id });
        // The server adds a space, which the game removes. Without it, the game could mistake a message for one of the server's own
        // replies.
        return message == null ? "" : message + ' ';
    }
}
