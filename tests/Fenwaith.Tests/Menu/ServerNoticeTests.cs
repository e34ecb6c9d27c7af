using System.IO;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class ServerNoticeTests
{
    [Fact]
    public void Menu_reports_an_unreachable_server_until_it_is_back()
    {
        const int port = 7;
        var net = new MemoryNet(seed: 1);
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        (GameNetwork.Net, GameServer.GetLocalServerPort, UserAccount.Instance.loginState) = (net, static () => port, LoginState.Login);
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        game.Advance(20); // as if the player came back from a battle
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(2);
        ChatManager.Instance!.Setup();
        App.Deliveries += () => net.Now = Clock.SinceStart;
        Assert.False(IsNoticeShown());
        game.Advance(10);
        Assert.True(IsNoticeShown());

        using var server = new RoomServer(net.Listen(port), new() { Accounts = new UncheckedAccounts() });
        App.Deliveries += () => server.Step(Clock.SinceStart);
        game.Advance(20);
        Assert.False(IsNoticeShown());
    }

    [Fact]
    [ExpectsErrors("was not saved")]
    public void Menu_reports_that_progress_cannot_be_saved()
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(2);
        var obstacle = Directory.CreateDirectory(Path.Combine(game.Folder, "stringpref.new"));
        Play();
        Assert.Equal((true, Words.NothingIsSaved), (IsNoticeShown(), Scenes.Find("ServerNotice")!.Get<ServerNotice>()!.Text.Text));

        obstacle.Delete();
        Play();
        Assert.False(IsNoticeShown());

        void Play()
        {
            UserManager.Instance.AddCoins(1);
            UserSettings.Instance.daoManager.SavePreferencNow();
            Files.Finish();
            game.Advance(0.1);
        }
    }

    private static bool IsNoticeShown() => Scenes.Find("ServerNotice")!.Get<ServerNotice>()!.Line.IsOn;
}
