using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>The chats. A line is stored here first; then its sender's game wakes those who may read it, and they fetch it.</summary>
internal static class ChatScripts
{
    public static void Map(ScriptMap scripts, Database database)
    {
        scripts.Answer(Scripts.AddGlobalChat, call => Say(database, call, MessageKind.Public, static _ => Task.FromResult<long?>(0)));
        scripts.Answer(Scripts.GetNewGlobalChatMessage, call => Messages.Read(database, call, MessageKind.Public, to: 0));

        scripts.Answer(Scripts.AddPrivateChat, call => Say(database, call, MessageKind.Private, transaction => Addressee(transaction, call)));
        scripts.Answer(Scripts.GetPrivateChatMessage, call => database.Read<ScriptReply>(transaction => ReadPrivate(transaction, call)));
        scripts.Answer(Scripts.AddPlatoonChat, call => Say(database, call, MessageKind.Platoon, transaction => Addressee(transaction, call)));
        scripts.Answer(Scripts.GetPlatoonChatMessage, call => database.Write<ScriptReply>(transaction => TakePlatoonLine(transaction, call)));

        // Only the sender's own clan counts, whatever clan a form names.
        scripts.Answer(Scripts.AddClanChat, call => Say(database, call, MessageKind.Clan, _ => OwnClan(call)));
        scripts.Answer(Scripts.AddClanWarChat, call => Say(database, call, MessageKind.ClanWar, _ => OwnClan(call)));
        scripts.Answer(Scripts.GetLastClanChat, call => ReadClan(database, call, MessageKind.Clan));
        scripts.Answer(Scripts.GetLastClanWarChat, call => ReadClan(database, call, MessageKind.ClanWar));
    }

    /// <param name="receiver">Finds out who may read it: nobody when it may not be said.</param>
    private static Task<ScriptReply> Say(Database database, ScriptCall call, MessageKind kind, Func<Transaction, Task<long?>> receiver) =>
        database.Write<ScriptReply>(async transaction =>
        {
            var text = call.Kept("text");
            if (call.Sender.ChatBanned || !TextRules.IsChatLine(text) || await receiver(transaction) is not { } to) return Answers.No;
            await Messages.Add(transaction, kind, call.Sender, to, text);
            return Answers.Ok;
        });

    private static async Task<long?> Addressee(Transaction transaction, ScriptCall call) => (await Accounts.Find(transaction, call["tonick"]))?.Id;

    private static Task<long?> OwnClan(ScriptCall call) => Task.FromResult<long?>(call.Sender.ClanId == 0 ? null : call.Sender.ClanId);

    private static async Task<ScriptReply> ReadClan(Database database, ScriptCall call, MessageKind kind) =>
        await OwnClan(call) is { } clan ? await Messages.Read(database, call, kind, clan) : "";

    private static async Task<ScriptReply> ReadPrivate(Transaction transaction, ScriptCall call)
    {
        if (await Accounts.Find(transaction, call["fromuser"]) is not { } from) return "";
        return await Messages.List(transaction, "WHERE kind = 'Private' AND to_id = @me AND from_id = @from AND message.id > @last",
            new { me = call.Sender.Id, from = from.Id, last = call.Whole("lastmessage") });
    }

    /// <summary>One call wakes the reader for one line, so he gets each line once, the oldest first.</summary>
    private static async Task<ScriptReply> TakePlatoonLine(Transaction transaction, ScriptCall call)
    {
        if (await Accounts.Find(transaction, call["fromnick"]) is not { } from) return "";
        return await transaction.Row<string>("""
            UPDATE message SET is_read = 1 WHERE id = (SELECT MIN(id) FROM message WHERE kind = 'Platoon' AND to_id = @me AND from_id = @from AND is_read = 0)
            RETURNING text
            """, new { me = call.Sender.Id, from = from.Id }) ?? "";
    }
}
