using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>The chats. A line is stored here first. Then the sender's game notifies everybody who may read it, and they fetch it.</summary>
internal static class ChatScripts
{
    public static void Map(ScriptMap scripts, Database database)
    {
        scripts.Handle(Scripts.AddGlobalChat, call => Post(database, call, MessageKind.Public, static (_, _) => Task.FromResult<long?>(0)));
        scripts.Handle(Scripts.GetNewGlobalChatMessage, call => Messages.Read(database, call, MessageKind.Public, to: 0));

        scripts.Handle(Scripts.AddPrivateChat, call => SayToPlayer(call, MessageKind.Private));
        scripts.Handle(Scripts.GetPrivateChatMessage, call => database.Read<ScriptReply>(transaction => ReadPrivate(transaction, call)));
        scripts.Handle(Scripts.AddPlatoonChat, call => SayToPlayer(call, MessageKind.Platoon));
        scripts.Handle(Scripts.GetPlatoonChatMessage, call =>
            call.Write(database, (transaction, sender) => ReadNextPlatoonLine(transaction, sender, call)));

        scripts.Handle(Scripts.AddClanChat, call => SayToClan(call, MessageKind.Clan));
        scripts.Handle(Scripts.AddClanWarChat, call => SayToClan(call, MessageKind.ClanWar));
        scripts.Handle(Scripts.GetLastClanChat, call => ReadClan(database, call, MessageKind.Clan));
        scripts.Handle(Scripts.GetLastClanWarChat, call => ReadClan(database, call, MessageKind.ClanWar));

        Task<ScriptReply> SayToPlayer(ScriptCall call, MessageKind kind) =>
            Post(database, call, kind, (transaction, _) => FindReceiver(transaction, call));

        // Only the sender's own clan counts, even if the form names another one.
        Task<ScriptReply> SayToClan(ScriptCall call, MessageKind kind) =>
            Post(database, call, kind, static (_, sender) => Task.FromResult(GetClanId(sender)));
    }

    /// <param name="receiver">Finds the player or clan that may read the line; null if there is none.</param>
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
    /// Returns the other player's new lines. A client that has no lines yet gets those since the last invitation, which began the
    /// conversation.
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
    /// Returns the oldest unread line and marks it as read. Each notification is for one line, so each line is returned once.
    /// </summary>
    private static async Task<ScriptReply> ReadNextPlatoonLine(Transaction transaction, Account sender, ScriptCall call)
    {
        if (await Accounts.Find(transaction, call["fromnick"]) is not { } from) return "";
        var line = await transaction.QueryFirst<string>("""
            UPDATE message SET is_read = 1
            WHERE id = (SELECT MIN(id) FROM message WHERE kind = 'Platoon' AND to_id = @me AND from_id = @from AND is_read = 0)
            RETURNING text
            """, new { me = sender.Id, from = from.Id });
        return line == null ? "" : line + ' '; // without the space, a line could be mistaken for one of the server's replies; the game removes it
    }
}
