using System.IO;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class ServerNoticeTests
{
    [Fact]
    public void The_menu_says_when_the_server_is_away_and_no_longer_when_it_is_back()
    {
        const int port = 7;
        var net = new MemoryNet(seed: 1);
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        (GameNetwork.Net, GameServer.HostsItself, UserAccount.Instance.loginState) = (net, static () => port, LoginState.Login);
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        game.Advance(20); // a battle
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(2);
        ChatManager.Instance!.Setup();
        App.Deliveries += () => net.Now = Clock.SinceStart;
        Assert.False(IsSaid());
        game.Advance(10);
        Assert.True(IsSaid());

        using var server = new RoomServer(net.Listen(port), new() { Accounts = new AnyAccount() });
        App.Deliveries += () => server.Step(Clock.SinceStart);
        game.Advance(20);
        Assert.False(IsSaid());
    }

    [Fact]
    [ExpectsErrors("was not saved")]
    public void The_menu_says_when_nothing_is_saved()
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(2);
        var obstacle = Directory.CreateDirectory(Path.Combine(game.Folder, "stringpref.new"));
        Play();
        Assert.Equal((true, Words.NothingIsSaved), (IsSaid(), Scenes.Find("ServerNotice")!.Get<ServerNotice>()!.Text.Text));

        obstacle.Delete();
        Play();
        Assert.False(IsSaid());

        void Play()
        {
            UserManager.Instance.AddCoins(1);
            UserSettings.Instance.daoManager.SavePreferencNow();
            Files.Finish();
            game.Advance(0.1);
        }
    }

    private static bool IsSaid() => Scenes.Find("ServerNotice")!.Get<ServerNotice>()!.Line.IsOn;
}
