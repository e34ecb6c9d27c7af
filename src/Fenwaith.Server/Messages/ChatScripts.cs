using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Handles chat messages. A message is stored here first. Then the sender's game notifies everybody who may read it, and their games
/// request it from the server.
/// </summary>
internal static class ChatScripts
{
    public static void Map(ScriptMap scripts, Database database)
    {
        scripts.Handle(Scripts.AddGlobalChat, call => Post(database, call, MessageKind.Public, static (_, _) => Task.FromResult<long?>(0)));
        scripts.Handle(Scripts.GetNewGlobalChatMessage, call => Messages.Read(database, call, MessageKind.Public, to: 0));

        scripts.Handle(Scripts.AddPrivateChat, call => SayToPlayer(call, MessageKind.Private));
        scripts.Handle(
            Scripts.GetPrivateChatMessage, call => database.Read<ScriptReply>(transaction => ReadPrivate(transaction, call)));
        scripts.Handle(Scripts.AddPlatoonChat, call => SayToPlayer(call, MessageKind.Platoon));
        scripts.Handle(Scripts.GetPlatoonChatMessage, call =>
            call.Write(database, (transaction, sender) => ReadNextPlatoonLine(transaction, sender, call)));

        scripts.Handle(Scripts.AddClanChat, call => SayToClan(call, MessageKind.Clan));
        scripts.Handle(Scripts.AddClanWarChat, call => SayToClan(call, MessageKind.ClanWar));
        scripts.Handle(Scripts.GetLastClanChat, call => ReadClan(database, call, MessageKind.Clan));
        scripts.Handle(Scripts.GetLastClanWarChat, call => ReadClan(database, call, MessageKind.ClanWar));

        Task<ScriptReply> SayToPlayer(ScriptCall call, MessageKind kind) =>
            Post(database, call, kind, (transaction, _) => FindReceiver(transaction, call));

        // Players can only write to their own clan, even if the request names another one.
        Task<ScriptReply> SayToClan(ScriptCall call, MessageKind kind) =>
            Post(database, call, kind, static (_, sender) => Task.FromResult(GetClanId(sender)));
    }

    /// <param name="receiver">Finds the id of the player or clan that may read the message. Returns null if there is none.</param>
    private static Task<ScriptReply> Post(
        Database database, ScriptCall call, MessageKind kind, Func<Transaction, Account, Task<long?>> receiver) =>
        call.Write(database, async (transaction, sender) =>
        {
            var text = call.GetSanitized("text");
            if (sender.ChatBanned) return Answers.Banned;
            if (!TextRules.IsChatLine(text) || await receiver(transaction, sender) is not { } to) return Answers.No;
            await Messages.Add(transaction, kind, sender, to, text);
            return Answers.Ok;
        });

    private static async Task<long?> FindReceiver(Transaction transaction, ScriptCall call) =>
        (await Accounts.Find(transaction, call["tonick"]))?.Id;

    private static long? GetClanId(Account player) => player.ClanId == 0 ? null : player.ClanId;

    private static async Task<ScriptReply> ReadClan(Database database, ScriptCall call, MessageKind kind) =>
        GetClanId(call.Sender) is { } clan ? await Messages.Read(database, call, kind, clan) : "";

    /// <summary>
    /// Returns the other player's new messages from a private chat. A client that has no messages yet gets those since the last invitation,
    /// which began the conversation.
    /// </summary>
    private static async Task<ScriptReply> ReadPrivate(Transaction transaction, ScriptCall call)
    {
        if (await Accounts.Find(transaction, call["fromuser"]) is not { } from) return "";
        var last = (long)call.GetInteger("lastmessage");
        if (last == 0) last = await Messages.FindLastInvitation(transaction, call.Sender, from);
        var wanted = new { me = call.Sender.Id, from = from.Id, last };
        return await Messages.List(
            transaction, "WHERE kind = 'Private' AND to_id = @me AND from_id = @from AND message.id > @last", wanted);
    }

    /// <summary>
    /// Returns the oldest unread message from the platoon's chat and marks it as read. Each notification is for one message, so each
    /// message is returned once.
    /// </summary>
    private static async Task<ScriptReply> ReadNextPlatoonLine(Transaction transaction, Account sender, ScriptCall call)
    {
        if (await Accounts.Find(transaction, call["fromnick"]) is not { } from) return "";
        var line = await transaction.QueryFirst<string>("""
            UPDATE message SET is_read = 1
            WHERE id = (SELECT MIN(id) FROM message WHERE kind = 'Platoon' AND to_id = @me AND from_id = @from AND is_read = 0)
            RETURNING text
            """, new { me = sender.Id, from = from.Id });
        // The server adds a space, which the game removes. Without it, the game could mistake a message for one of the server's own
        // replies.
        return line == null ? "" : line + ' ';
    }
}
