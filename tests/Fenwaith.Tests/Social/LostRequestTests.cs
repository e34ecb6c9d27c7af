using System.Threading.Tasks;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

[Trait("Category", "Server")]
public sealed class LostRequestTests
{
    [Fact]
    [ExpectsErrors("AddGlobalChat.php error")]
    public async Task Chat_message_that_did_not_reach_the_server_is_marked_as_unsent()
    {
        await using var server = new TestServer();
        using var proxy = new LossyProxy(server.Port, Endpoints.AddGlobalChat, ConnectionFault.LostRequest);
        using var game = await SignedInGame.StartGame(server, port: proxy.Port);
        Assert.True(Social.Instance.PublicChat.Send("hello all"));
        game.Host.Advance(3);
        Assert.True(Social.Instance.PublicChat.Send("good evening"));
        await game.AdvanceUntil(static () => Social.Instance.PublicChat.Messages.Last() is { IsUnconfirmed: false });
        game.Host.Advance(3);
        ChatPanelController.Instance!.Open(ActualChatPanel.Public); // the server's first response replaces all messages shown so far
        await game.AdvanceUntil(static () =>
            Social.Instance.PublicChat.Messages.All(static message => message.Content != "good evening" || !message.IsUnconfirmed));
        Assert.Equal([("hello all", true), ("good evening", false)], Social.Instance.PublicChat.Messages.Select(GetTextAndState));

        static (string, bool IsNotSent) GetTextAndState(ChatMessage message) =>
            (message.Content, message.GetMessage().Contains(UiText.MessageNotSent, StringComparison.Ordinal));
    }

    [Fact]
    public async Task Player_finds_their_clan_after_the_response_to_the_join_request_was_lost()
    {
        await using var server = new TestServer();
        using var game = await SignedInGame.StartGame(server);
        await game.AdvanceUntil(static () => GameNetwork.Client.Room != null);
        var isClanLoaded = false;
        Social.Instance.Clan.Load(() => isClanLoaded = true);
        await game.AdvanceUntil(() => isClanLoaded); // by now the game knows that the player has no clan
        await server.Execute("""
            INSERT INTO clan (id, name, name_key, tag, tag_key) VALUES (1, 'Iron Wolves', 'IRON WOLVES', 'IW', 'IW');
            UPDATE account SET clan_id = 1 WHERE nick = @Nick
            """, new { SignedInGame.Nick });
        Phrase? reply = null;
        Social.Instance.ClanActions.Recruiting.AskToJoin(ClanItem.Read("Iron Wolves*#%#*IW*#%#*0*%&%*Mira*#%#*2*%&%*")!, text => reply = text);
        await game.AdvanceUntil(static () => Social.Instance.Clan.Name == "Iron Wolves");
        Assert.Equal(UiText.YouHaveClan, reply);
    }

    [Fact]
    [ExpectsErrors("SaveUserList.php error")]
    public async Task Friend_list_that_did_not_reach_the_server_is_sent_again()
    {
        await using var server = new TestServer();
        using var proxy = new LossyProxy(server.Port, Endpoints.SaveUserList, ConnectionFault.LostRequest);
        using var game = await SignedInGame.StartGame(server, port: proxy.Port);
        Social.Instance.Contacts.AddFriend("Mira");
        var player = new ServerPlayer(server.Port, SignedInGame.Nick, "");
        Assert.True(await WaitHelper.WaitUntil(IsFriendListStored, () => game.Host.Advance(0.1)));

        async Task<bool> IsFriendListStored() => (await server.GetProfile(player))[ProfileKeys.Friends] != "";
    }

    [Fact]
    [ExpectsErrors("DeleteUserMessage.php error")]
    public async Task Lost_message_deletion_is_repeated()
    {
        await using var server = new TestServer();
        using var proxy = new LossyProxy(server.Port, Endpoints.DeleteNote, ConnectionFault.LostRequest);
        using var game = await SignedInGame.StartGame(server, port: proxy.Port);
        var mira = await server.AddPlayer("Mira");
        await mira.Ask(Endpoints.SendNote, ("nickto", SignedInGame.Nick), ("msgId", NoteCodes.Private), ("msg", "hello"));
        Social.Instance.Inbox.Load();
        await game.AdvanceUntil(static () => Social.Instance.Inbox.Notes.Count == 1);
        Social.Instance.Inbox.Delete(Social.Instance.Inbox.Notes[0]);
        game.Host.Advance(1);
        Social.Instance.Inbox.Load();
        Assert.True(await WaitHelper.WaitUntil(IsMessageDeleted, () => game.Host.Advance(0.1)));

        async Task<bool> IsMessageDeleted() => await server.GetRow<long>("SELECT COUNT(*) FROM message WHERE is_deleted = 1") == 1;
    }
}
