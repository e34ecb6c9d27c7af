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
        using var game = await SignedInGame.StartGame(server);
        ChatPanelController.Instance!.Open(Public);
        await SetBan(1);
        Assert.True(Social.Instance.PublicChat.Send("hello all"));
        await game.AdvanceUntil(static () => HasNotice(UiText.ChatBannedNow));
        Assert.False(Social.Instance.PublicChat.Send("hello again"));
        Social.Instance.PlatoonActions.Invitations.Invite("Bob");
        Assert.Equal("", Social.Instance.Platoon.TeammateNick);

        await SetBan(0);
        ChatPanelController.Instance.Close();
        game.Host.Advance(1);
        ChatPanelController.Instance.Open(Public);
        await game.AdvanceUntil(static () => Social.Instance.ChatBan.CanUseChat);
        Assert.True(Social.Instance.PublicChat.Send("good evening"));

        Task<int> SetBan(int banValue) => server.Execute("UPDATE account SET chat_banned = @isBanned", new { isBanned = banValue });
        static bool HasNotice(Phrase text) => Social.Instance.Notices.In(Public).Messages.Any(notice => notice.Content == text.ToString());
    }

    [Fact]
    public async Task Failed_chat_ban_is_reported_to_the_moderator()
    {
        await using var server = new TestServer();
        using var game = await SignedInGame.StartGame(server);
        BanWindow.BanFromChats("Bob");
        await game.AdvanceUntil(static () => SignedInGame.WindowText == "Ban from chat: Bob couldn't be banned");
    }

    [Fact]
    public void Clan_foundation_is_unlocked_after_enough_battles()
    {
        using var game = TestGame.StartGame(new() { Assemblies = GameAssemblies.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        ChatPanelController.Instance!.Open(Clan);
        Assert.False(Social.Instance.ClanActions.Founding.IsLocked);
        Preferences.Set("clanafterbattles", 10); // the server's response has arrived
        Assert.True(Social.Instance.ClanActions.Founding.IsLocked);
        new TankStats(TankManager.AlwaysUnlockedTankId) { Battles = 10 }.SaveTankStats(); // simulates loading the player's profile
        game.Advance(0.1);
        Assert.False(Social.Instance.ClanActions.Founding.IsLocked);
    }

    [Fact]
    public async Task Outdated_game_can_open_its_messages()
    {
        await using var server = new TestServer();
        using var game = await SignedInGame.StartGame(server);
        BackEndManager.Session.NewestVersion.Game = AppConstant.VersionCode + 1;
        Social.Instance.Notices.In(Clan).AddUnread();
        ChatPanelController.Instance!.OpenUnreadTab();
        Assert.Equal((true, Public), (ChatPanelController.Instance.IsOpen, ChatPanelController.Instance.CurrentTab));
        ChatPanelController.Instance.Open(Clan); // shows the reason and stays on the current tab
        Assert.Equal(Public, ChatPanelController.Instance.CurrentTab);
    }

    [Theory]
    [InlineData("comcenbut", Public, false)]
    [InlineData("publicchatbut", Private, true)]
    [InlineData("privatechatbut", Public, true)]
    [InlineData("publicchatbut privatechatbut", ActualChatPanel.Platoon, true)]
    public async Task Host_can_close_chats_for_all_players(string settingNames, ActualChatPanel expectedPage, bool hasButton)
    {
        await using var server = new TestServer();
        foreach (var name in settingNames.Split(' '))
            await server.Execute("INSERT INTO setting (scope, name, value) VALUES ('property', @name, '0')", new { name });
        using var game = await SignedInGame.StartGame(server);
        await game.AdvanceUntil(() => settingNames.Split(' ').All(static name => Preferences.GetInteger(name, 1) == 0));
        game.Host.Advance(1);
        Assert.Equal(hasButton, Scenes.Find("Messages")?.IsLive ?? false);
        ChatPanelController.Instance!.OpenUnreadTab();
        game.Host.Advance(1);
        Assert.Equal(expectedPage, ChatPanelController.Instance.CurrentTab);
    }
}
