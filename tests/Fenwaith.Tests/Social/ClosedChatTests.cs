using System.Threading.Tasks;
using Fenwaith.Game;
using static Fenwaith.Game.ActualChatPanel;

namespace Fenwaith.Tests;

/// <summary>Tests games on a server that has closed a chat for one player or for everybody.</summary>
[Trait("Category", "Server")]
[Trait("Category", "Slow")]
public sealed class ClosedChatTests
{
    [Fact]
    public async Task Chat_ban_is_reported_and_the_player_can_write_after_it_ends()
    {
        await using var server = new TestServer();
        using var game = await AccountGame.Enter(server);
        ChatPanelController.Instatce!.Open(Public);
        await Ban(1);
        Assert.True(ChatManager.SendAllChatMessage("hello all"));
        await game.Until(static () => Says(Words.ChatIsClosedNow));
        Assert.False(ChatManager.SendAllChatMessage("hello again"));
        PlatoonController.Invite("Bob");
        Assert.Equal("", PlatoonController.PlatoonFriendName);

        await Ban(0);
        ChatPanelController.Instatce.HidePanel();
        game.Host.Advance(1);
        ChatPanelController.Instatce.Open(Public);
        await game.Until(static () => ChatBanController.CanUseChat);
        Assert.True(ChatManager.SendAllChatMessage("good evening"));

        Task<int> Ban(int isBanned) => server.Do("UPDATE account SET chat_banned = @isBanned", new { isBanned });
        static bool Says(Phrase words) => RequestController.NoticesOf(Public).Any(line => line.Content == words.ToString());
    }

    [Fact]
    public async Task Failed_chat_ban_is_reported_to_the_moderator()
    {
        await using var server = new TestServer();
        using var game = await AccountGame.Enter(server);
        BackEndManager.Instance!.AddChatCheater("Bob");
        await game.Until(static () => AccountGame.WindowText == "Ban from chat: Bob couldn't be banned");
    }

    [Fact]
    public void Clan_foundation_is_unlocked_after_enough_battles()
    {
        using var game = TestGame.Start(new() { Content = WholeGame.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        ChatPanelController.Instatce!.Open(Clan);
        Assert.False(ClanManager.IsLocked);
        Preferences.Set("clanafterbattles", 10); // the server's response has arrived
        Assert.True(ClanManager.IsLocked);
        new TankStats(TankManager.AlwaysUnlockedTankId) { Battles = 10 }.SaveTankStats(); // by now, the player's profile has been loaded
        game.Advance(0.1);
        Assert.False(ClanManager.IsLocked);
    }

    [Fact]
    public async Task Outdated_game_can_open_its_messages()
    {
        await using var server = new TestServer();
        using var game = await AccountGame.Enter(server);
        UserAccount.Instance.lastVersion = AppConstant.VersionCode + 1;
        NotificationController.AddUnread(Clan);
        ChatPanelController.Instatce!.OpenUnreadTab();
        Assert.Equal((true, Public), (ChatPanelController.Instatce.ShowNow, ChatPanelController.Instatce.ActualChatType));
        ChatPanelController.Instatce.Open(Clan); // shows the reason and stays on the current tab
        Assert.Equal(Public, ChatPanelController.Instatce.ActualChatType);
    }

    [Theory]
    [InlineData("comcenbut", Public, false)]
    [InlineData("publicchatbut", Private, true)]
    [InlineData("privatechatbut", Public, true)]
    [InlineData("publicchatbut privatechatbut", Platoon, true)]
    public async Task Host_can_close_chats_for_all_players(string switches, ActualChatPanel first, bool hasButton)
    {
        await using var server = new TestServer();
        foreach (var name in switches.Split(' '))
            await server.Do("INSERT INTO setting (scope, name, value) VALUES ('property', @name, '0')", new { name });
        using var game = await AccountGame.Enter(server);
        await game.Until(() => switches.Split(' ').All(static name => Preferences.GetInteger(name, 1) == 0));
        game.Host.Advance(1);
        Assert.Equal(hasButton, Scenes.Find("Messages")?.IsLive ?? false);
        ChatPanelController.Instatce!.OpenUnreadTab();
        game.Host.Advance(1);
        Assert.Equal(first, ChatPanelController.Instatce.ActualChatType);
    }
}
