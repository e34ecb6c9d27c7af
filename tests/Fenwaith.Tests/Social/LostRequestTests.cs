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
        using var line = new LossyProxy(server.Port, Scripts.AddGlobalChat, Loss.Request);
        using var game = await AccountGame.Enter(server, port: line.Port);
        Assert.True(ChatManager.SendAllChatMessage("hello all"));
        game.Host.Advance(3);
        Assert.True(ChatManager.SendAllChatMessage("good evening"));
        await game.Until(static () => PublicMessages.Messages.Last() is { IsUnconfirmed: false });
        game.Host.Advance(3);
        ChatPanelController.Instatce!.Open(ActualChatPanel.Public); // the server's first response replaces all messages shown so far
        await game.Until(static () =>
            PublicMessages.Messages.All(static message => message.Content != "good evening" || !message.IsUnconfirmed));
        Assert.Equal([("hello all", true), ("good evening", false)], PublicMessages.Messages.Select(Shown));

        static (string, bool IsNotSent) Shown(ChatMessage message) =>
            (message.Content, message.GetMessage().Contains(Words.IsNotSent, StringComparison.Ordinal));
    }

    [Fact]
    public async Task Player_finds_their_clan_after_the_response_to_the_join_request_was_lost()
    {
        await using var server = new TestServer();
        using var game = await AccountGame.Enter(server);
        await game.Until(static () => GameNetwork.Client.Room != null);
        var isRead = false;
        ClanManager.Setup(() => isRead = true);
        await game.Until(() => isRead); // by now the game knows that the player has no clan
        await server.Do("""
            INSERT INTO clan (id, name, name_key, tag, tag_key) VALUES (1, 'Iron Wolves', 'IRON WOLVES', 'IW', 'IW');
            UPDATE account SET clan_id = 1 WHERE nick = @Nick
            """, new { AccountGame.Nick });
        Phrase? told = null;
        ClanManager.JoinToClan(ClanItem.Read("Iron Wolves*#%#*IW*#%#*0*%&%*Mira*#%#*2*%&%*")!, answer => told = answer);
        await game.Until(static () => ClanManager.ClanNameString == "Iron Wolves");
        Assert.Equal(Words.YouHaveClan, told);
    }

    [Fact]
    [ExpectsErrors("SaveUserList.php error")]
    public async Task Friend_list_that_did_not_reach_the_server_is_sent_again()
    {
        await using var server = new TestServer();
        using var line = new LossyProxy(server.Port, Scripts.SaveUserList, Loss.Request);
        using var game = await AccountGame.Enter(server, port: line.Port);
        UserRelations.AddFriend("Mira");
        var player = new ServerPlayer(server.Port, AccountGame.Nick, "");
        Assert.True(await LongWait.Until(IsThere, () => game.Host.Advance(0.1)));

        async Task<bool> IsThere() => (await server.ProfileOf(player))[ProfileKeys.FriendListForChat] != "";
    }

    [Fact]
    [ExpectsErrors("DeleteUserMessage.php error")]
    public async Task Lost_message_deletion_is_repeated()
    {
        await using var server = new TestServer();
        using var line = new LossyProxy(server.Port, Scripts.DeleteUserMessage, Loss.Request);
        using var game = await AccountGame.Enter(server, port: line.Port);
        var mira = await server.Join("Mira");
        await mira.Ask(Scripts.PostUserMessage, ("nickto", AccountGame.Nick), ("msgId", NoteCodes.Private), ("msg", "hello"));
        NotificationController.GetNotification();
        await game.Until(static () => NotificationController.Notes.Count == 1);
        NotificationController.DeleteMessage(NotificationController.Notes[0]);
        game.Host.Advance(1);
        NotificationController.GetNotification();
        Assert.True(await LongWait.Until(IsGone, () => game.Host.Advance(0.1)));

        async Task<bool> IsGone() => await server.Row<long>("SELECT COUNT(*) FROM message WHERE is_deleted = 1") == 1;
    }
}
