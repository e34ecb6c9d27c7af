using System.Threading.Tasks;
using Fenwaith.Game;

namespace Fenwaith.Tests;

[Trait("Category", "Server")]
public sealed class FriendStateTests
{
    /// <summary>The player was in a battle when the friend came back, so their game hasn't seen the friend in the menu.</summary>
    [Fact]
    public async Task Friend_who_quit_and_is_fighting_again_is_shown_as_fighting()
    {
        await using var server = new TestServer();
        var bob = await server.AddPlayer("Bob");
        using var game = await SignedInGame.StartGame(server);
        Social.Instance.Contacts.AddFriend("Bob");
        Social.Instance.PlayerActivity.QuitFriends.Add("Bob");
        using var visitor = new UdpRoomClient(server.Port, bob.Nick, bob.Secret);
        Assert.Equal("in", await visitor.WaitForEvent());
        visitor.Client.JoinOrCreateRoom(new() { Name = "battle" });
        await visitor.WaitUntil(static client => client.Room != null);

        ChatPanelController.Instance!.Open(ActualChatPanel.Public);
        await game.AdvanceUntil(static () => UserInfo.Create("Bob").ActualState == StaticIdentifiers.BUSY);
    }
}
