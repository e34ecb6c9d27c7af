using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Tests;

[Trait("Category", "Server")]
[Trait("Category", "Slow")]
public sealed class MessageTests
{
    [Fact]
    public async Task Chat_message_reaches_each_permitted_reader_once()
    {
        await using var server = new TestServer();
        var (ann, bob, eve) = (await server.AddPlayer("Ann"), await server.AddPlayer("Bob"), await server.AddPlayer("Eve"));
        Assert.Equal(Replies.Ok, await ann.Ask(Endpoints.AddGlobalChat, ("text", "hello *#%#*9*%&%* all")));
        Assert.Equal(Replies.Ok, await bob.Ask(Endpoints.AddGlobalChat, ("text", "hi")));
        Assert.Equal(
            [("Bob", "hi"), ("Ann", "hello 9 all")], ParseMessages(await eve.Ask(Endpoints.GetNewGlobalChatMessage, ("number", "50"))));
        Assert.Equal([("Ann", "hello 9 all")], ParseMessages(await bob.Ask(Endpoints.GetNewGlobalChatMessage, ("lastmessage", "0"))));

        Assert.Equal(Replies.Ok, await ann.Ask(Endpoints.AddPrivateChat, ("tonick", "bob"), ("text", "psst")));
        Assert.Equal(Replies.No, await ann.Ask(Endpoints.AddPrivateChat, ("tonick", "nobody"), ("text", "psst")));
        Assert.Equal([("Ann", "psst")], ParseMessages(await bob.Ask(Endpoints.GetPrivateChatMessage, ("fromuser", "Ann"))));
        Assert.Equal("", await eve.Ask(Endpoints.GetPrivateChatMessage, ("fromuser", "Ann")));

        // The trailing space distinguishes a player's message from the server's own replies.
        foreach (var text in (string[])["one", Replies.WrongSender])
            await ann.Ask(Endpoints.AddPlatoonChat, ("tonick", "Bob"), ("text", text));
        Assert.Equal(["one ", Replies.WrongSender + " ", ""],
            [await FetchPlatoonMessage(), await FetchPlatoonMessage(), await FetchPlatoonMessage()]);

        Assert.Equal(Replies.No, await ann.Ask(Endpoints.AddClanChat, ("text", "ours"), ("clanname", "Foxes")));
        await server.Execute("UPDATE account SET clan_id = 7, clan_role = 2 WHERE nick IN ('Ann', 'Bob')");
        Assert.Equal(Replies.Ok, await ann.Ask(Endpoints.AddClanChat, ("text", "ours"), ("clanname", "Foxes")));
        Assert.Equal([("Ann", "ours")], ParseMessages(await bob.Ask(Endpoints.GetLastClanChat, ("number", "50"), ("clanname", "Foxes"))));
        Assert.Equal("", await eve.Ask(Endpoints.GetLastClanChat, ("number", "50"), ("clanname", "Foxes")));
        var rosterId = await ann.Ask(Endpoints.ChangeWarTeam, ("msgid", "AddUserToWar"), ("msg", "Bob" + Separator.Clan));
        Assert.Equal([$"Bob{Separator.Clan}Bob*#%#*2*%&%*", Replies.NoMessage], [await GetRoster(bob), await GetRoster(eve)]);

        Task<string> FetchPlatoonMessage() => bob.Ask(Endpoints.GetPlatoonChatMessage, ("fromnick", "Ann"));

        Task<string> GetRoster(ServerPlayer reader) =>
            reader.Ask(Endpoints.GetWarTeam, ("msgid", "AddUserToWar"), ("random", rosterId), ("fromnick", "Ann"));
    }

    /// <summary>The game asks for messages after the last one that it has, but the restored server doesn't know that one.</summary>
    [Fact]
    public async Task Open_game_receives_new_chat_messages_after_the_server_was_restored_from_a_backup()
    {
        await using var server = new TestServer();
        var (ann, bob) = (await server.AddPlayer("Ann"), await server.AddPlayer("Bob"));
        await ann.Ask(Endpoints.AddGlobalChat, ("text", "hello again"));
        Assert.Equal([("Ann", "hello again")], ParseMessages(await bob.Ask(Endpoints.GetNewGlobalChatMessage, ("lastmessage", "20000"))));
    }

    /// <summary>The server's clock was a hundred days ahead at the start and was then corrected, so all messages seem to be old.</summary>
    [Fact]
    public async Task Recent_messages_survive_a_wrong_system_clock()
    {
        await using var server = new TestServer();
        var ann = await server.AddPlayer("Ann");
        foreach (var text in (string[])["long ago", "yesterday", "today"]) await ann.Ask(Endpoints.AddGlobalChat, ("text", text));
        await server.Execute("UPDATE message SET time = time - 100 * 86400");
        await server.Execute("UPDATE message SET time = time - 86400 WHERE text <> 'today'");
        await server.Execute("UPDATE message SET time = time - 60 * 86400 WHERE text = 'long ago'");
        server.Restart();
        Assert.True(
            await WaitHelper.WaitUntil(async () => await server.GetRow<long>("SELECT COUNT(*) FROM message WHERE text = 'long ago'") == 0));
        Assert.Equal(
            [("Ann", "today"), ("Ann", "yesterday")], ParseMessages(await ann.Ask(Endpoints.GetNewGlobalChatMessage, ("number", "50"))));
    }

    /// <summary>
    /// Games read message ids as 32-bit integers. In this test, an older server was started in 2099 and has used up all of them.
    /// </summary>
    [Fact]
    public async Task Messages_with_numbers_above_32_bits_are_readable_after_a_restart()
    {
        await using var server = new TestServer();
        var (ann, bob) = (await server.AddPlayer("Ann"), await server.AddPlayer("Bob"));
        await ann.Ask(Endpoints.AddGlobalChat, ("text", "in 2027"));
        await server.RaiseMessageIds(2_303_683_200);
        foreach (var text in (string[])["in 2099", "and then"]) await ann.Ask(Endpoints.AddGlobalChat, ("text", text));
        server.Restart();
        await ann.Ask(Endpoints.AddGlobalChat, ("text", "now"));
        var reply = await bob.Ask(Endpoints.GetNewGlobalChatMessage, ("number", "50"));
        Assert.Equal([("Ann", "now"), ("Ann", "and then"), ("Ann", "in 2099"), ("Ann", "in 2027")], ParseMessages(reply));
        Assert.All(
            Records.SplitRecords(reply), static message => Assert.True(int.TryParse(Records.Split(message, Separator.Field)[2], out _)));
    }

    [Fact]
    public async Task Player_who_floods_the_public_chat_fills_at_most_half_of_it()
    {
        await using var server = new TestServer();
        var (ann, bob) = (await server.AddPlayer("Ann"), await server.AddPlayer("Bob"));
        await bob.Ask(Endpoints.AddGlobalChat, ("text", "hi"));
        var messageRows = string.Join(
            ", ", Enumerable.Repeat("(0, 'Public', '', (SELECT id FROM account WHERE nick = 'Ann'), 0, 'me', '')", 100));
        await server.Execute("INSERT INTO message (time, kind, code, from_id, to_id, text, extra) VALUES " + messageRows);
        await ann.Ask(Endpoints.AddGlobalChat, ("text", "last"));
        var messages = ParseMessages(await bob.Ask(Endpoints.GetNewGlobalChatMessage, ("number", "50")));
        Assert.Equal((26, ("Ann", "last"), ("Bob", "hi")), (messages.Length, messages[0], messages[^1]));
    }

    [Fact]
    public async Task Private_chat_shows_the_current_conversation_and_not_the_previous_one()
    {
        await using var server = new TestServer();
        var (ann, bob) = (await server.AddPlayer("Ann"), await server.AddPlayer("Bob"));
        await InvitePlayer(ann, "Bob");
        await ann.Ask(Endpoints.AddPrivateChat, ("tonick", "Bob"), ("text", "good night"));
        await server.Execute("UPDATE message SET time = time - 60");
        await InvitePlayer(ann, "Bob");
        await ann.Ask(Endpoints.AddPrivateChat, ("tonick", "Bob"), ("text", "are you there?"));
        await InvitePlayer(bob, "Ann"); // Bob hasn't seen Ann's invitation when he sends his own
        Assert.Equal([("Ann", "are you there?")], ParseMessages(await bob.Ask(Endpoints.GetPrivateChatMessage, ("fromuser", "Ann"))));

        static Task InvitePlayer(ServerPlayer player, string nick) =>
            player.Ask(Endpoints.SendNote, ("nickto", nick), ("msgId", NoteCodes.PrivateInvitation), ("msg", "let us talk"));
    }

    [Fact]
    public async Task Invitation_stays_in_the_inbox_and_can_be_verified()
    {
        await using var server = new TestServer();
        var (ann, bob) = (await server.AddPlayer("Ann"), await server.AddPlayer("Bob"));
        var pendingInvitation = bob.Ask(Endpoints.AwaitInvitation, ("fromnick", "Ann"), ("messagetype", NoteCodes.PlatoonInvitation));
        await PostNoteForStatus(ann, "Bob", NoteCodes.PlatoonInvitation, "User Ann invited you to platoon chat*%&%*2018091802");
        Assert.Equal("User Ann invited you to platoon chat*%&%*2018091802", Records.Split(await pendingInvitation, Separator.Field)[3]);
        var note = Records.Split(Assert.Single(Records.SplitRecords(await bob.Ask(Endpoints.GetNotes))), Separator.Field);
        Assert.Equal(["Ann", NoteCodes.PlatoonInvitation, "User Ann invited you to platoon chat"], [note[0], .. note[2..4]]);
        Assert.Equal(["0", "0"], note[5..]);

        Assert.Equal(Replies.Ok, await ann.Ask(Endpoints.ChangeNick, ("nnick", "Falcon"), ("free", "1"))); // the invitation still says Ann
        var invitation = await bob.Ask(Endpoints.AwaitInvitation, ("fromnick", "Ann"), ("messagetype", NoteCodes.PlatoonInvitation));
        Assert.Equal(["Falcon", note[1], note[2]], Records.Split(invitation, Separator.Field)[..3]);

        await server.Execute("UPDATE message SET text = 'what the *#%#'"); // older servers accepted messages like this
        await ann.Ask(Endpoints.DeleteNote, ("msgId", note[4])); // Ann can't delete it, because it is addressed to Bob
        await bob.Ask(Endpoints.MarkNoteRead, ("msgId", note[4]));
        Assert.EndsWith(
            $"*#%#*what the *#%*#%#*{note[4]}*#%#*1*#%#*0*%&%*", await bob.Ask(Endpoints.GetNotes), StringComparison.Ordinal);
        await bob.Ask(Endpoints.DeleteNote, ("msgId", note[4]));
        Assert.Equal("", await bob.Ask(Endpoints.GetNotes));

        // Players can't send messages on behalf of the server or another clan, and can't change the text of clan notices. A message to an
        // unknown player is refused.
        (string Receiver, string Code, string Text)[] forbiddenNotes =
        [
            ("Bob", NoteCodes.FromServer, "hi"),
            ("Bob", NoteCodes.ClanInvitation, "Clan X has sent you the invitation to join"),
            ("Bob", NoteCodes.ClanReply, "Clan X accepted your request to join"),
            ("Bob", NoteCodes.ClanReply, "\aClan X accepted your request to join"),
            ("Bob", "+" + NoteCodes.FromServer, "hi"),
            ("Bob", " " + NoteCodes.ClanInvitation, "Clan X has sent you the invitation to join"),
            ("Bob", NoteCodes.ClanLeft, "hi"),
            ("Nobody", NoteCodes.Private, "hi"),
        ];
        foreach (var (receiver, code, text) in forbiddenNotes) Assert.Equal(403, await PostNoteForStatus(ann, receiver, code, text));

        static async Task<int> PostNoteForStatus(ServerPlayer sender, string receiver, string code, string text) =>
            (await sender.SendRequest(Endpoints.SendNote, ("nickto", receiver), ("msgId", code), ("msg", text))).Status;
    }

    [Fact]
    public async Task Player_who_floods_an_inbox_displaces_no_messages_of_others()
    {
        await using var server = new TestServer();
        var (ann, bob, eve) = (await server.AddPlayer("Ann"), await server.AddPlayer("Bob"), await server.AddPlayer("Eve"));
        await PostNote(ann, "See you at eight");
        const string rowStart = "(0, 'Note', '2', (SELECT id FROM account WHERE nick = 'Eve'), (SELECT id FROM account WHERE nick = 'Bob')";
        var messageRows = string.Join(", ", Enumerable.Range(0, 250).Select(static number => $"{rowStart}, '{number}', '')"));
        await server.Execute("INSERT INTO message (time, kind, code, from_id, to_id, text, extra) VALUES " + messageRows);
        await PostNote(eve, "last");
        var texts = await GetNoteTexts(bob);
        Assert.Equal((200, "See you at eight", "52", "last"), (texts.Length, texts[0], texts[1], texts[^1]));
    }

    [Fact]
    public async Task Messages_from_friends_and_the_clan_survive_a_flood_from_strangers()
    {
        await using var server = new TestServer();
        var (ann, bob) = (await server.AddPlayer("Ann"), await server.AddPlayer("Bob"));
        var (cat, eve) = (await server.AddPlayer("Cat"), await server.AddPlayer("Eve"));
        await server.GetProfile(bob, new(new()
        {
            [ProfileKeys.PlayerName] = "Bob",
            [ProfileKeys.Friends] = Records.JoinRecords(["Dan", "ann"]),
        }));
        await server.Execute("UPDATE account SET clan_id = 7 WHERE nick IN ('Bob', 'Cat')");

        await PostNote(ann, "See you at eight");
        await PostNote(ann, "or at nine");
        Assert.Equal(Replies.Ok, await ann.Ask(Endpoints.ChangeNick, ("nnick", "Falcon"), ("free", "1"))); // Bob's list has her old name
        await PostNote(cat, "We fight today");

        var accountRows = string.Join(", ", Enumerable.Range(0, 250).Select(static number => $"('E{number}', 'E{number}', '')"));
        await server.Execute("INSERT INTO account (nick, nick_key, password) VALUES " + accountRows);
        await server.Execute("""
            INSERT INTO message (time, kind, code, from_id, to_id, text, extra)
            SELECT 0, 'Note', '2', id, (SELECT id FROM account WHERE nick = 'Bob'), 'hi', ''
            FROM account WHERE nick LIKE 'E%' AND nick <> 'Eve'
            """);

        await PostNote(eve, "last");
        var texts = await GetNoteTexts(bob);
        Assert.Equal((200, "last"), (texts.Length, texts[^1]));
        Assert.Equal(["See you at eight", "or at nine", "We fight today", "hi"], texts[..4]);
    }

    [Fact]
    public async Task Players_are_found_by_part_of_their_name_and_only_moderators_can_mute_them()
    {
        await using var server = new TestServer();
        var (ann, bob) = (await server.AddPlayer("Anna77"), await server.AddPlayer("Bob"));
        await server.AddPlayer("Hanna");
        Assert.Equal(["Anna77", "Hanna"], Records.SplitRecords(await bob.Ask(Endpoints.FindUser, ("findNick", "ANNA"))));
        Assert.Equal("", await bob.Ask(Endpoints.FindUser, ("findNick", "a%7")));
        Assert.Equal(Separator.Record, await bob.Ask(Endpoints.GetBusyList, ("listtype", "1")));

        Assert.Equal(Replies.No, await bob.Ask(Endpoints.BanFromChats, ("chatuser", "Anna77")));
        await server.Execute("UPDATE account SET is_moderator = 1 WHERE nick = 'Bob'");

        // Anna's messages still show her former name.
        Assert.Equal(Replies.Ok, await ann.Ask(Endpoints.ChangeNick, ("nnick", "Falcon"), ("free", "1")));
        Assert.Equal(Replies.Ok, await bob.Ask(Endpoints.BanFromChats, ("chatuser", "Anna77")));
        Assert.Equal(Replies.Banned, await ann.Ask(Endpoints.AddGlobalChat, ("text", "hello")));
        (string Code, string Text, int Status)[] notes =
        [
            (NoteCodes.Private, "hello", 403),
            (NoteCodes.ClanRequest, "hello", 403),
            (NoteCodes.ClanLeft, "Player you fool left the Brigade.", 403),
            (NoteCodes.ClanRequest, "Player Falcon wants to join the Clan", 200),
        ];
        foreach (var (code, text, status) in notes)
            Assert.Equal(
                status, (await ann.SendRequest(Endpoints.SendNote, ("nickto", "Bob"), ("msgId", code), ("msg", text))).Status);

        // Only moderators can add a word to the list that all games censor. The new word isn't shown as a message in inboxes.
        Assert.Equal((403, 200), (await AddBadWord(ann), await AddBadWord(bob)));
        Assert.Equal("", await ann.Ask(Endpoints.GetNotes));
        var reply = await ann.Ask(Endpoints.AwaitInvitation, ("fromnick", "Bob"), ("messagetype", NoteCodes.FromServerToPlayer));
        Assert.Equal("gadzooks", Records.Split(reply, Separator.Field)[3]);

        static async Task<int> AddBadWord(ServerPlayer player)
        {
            (string, string)[] form = [("nickto", ""), ("msgId", NoteCodes.FromServerToPlayer), ("msg", "gadzooks")];
            return (await player.SendRequest(Endpoints.SendNote, form)).Status;
        }
    }

    private static (string, string)[] ParseMessages(string reply)
    {
        var records = Records.SplitRecords(reply).Select(static record => Records.Split(record, Separator.Field));
        return [.. records.Select(static fields => (fields[0], fields[1]))];
    }

    private static Task PostNote(ServerPlayer sender, string text) =>
        sender.Ask(Endpoints.SendNote, ("nickto", "Bob"), ("msgId", NoteCodes.Private), ("msg", text));

    private static async Task<string[]> GetNoteTexts(ServerPlayer reader) =>
    [
        .. Records.SplitRecords(await reader.Ask(Endpoints.GetNotes))
            .Select(static note => Records.Split(note, Separator.Field)[3]),
    ];
}
