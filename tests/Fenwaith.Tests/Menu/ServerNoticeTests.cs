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
        var network = new MemoryNet(seed: 1);
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        (GameNetwork.Net, GameServer.Local, UserAccount.Instance.loginState) = (network, new(static () => port), LoginState.Login);
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        game.Advance(20); // as if the player came back from a battle
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(2);
        ChatManager.Instance!.Setup();
        App.FrameStarting += () => network.Now = Clock.RealTime;
        Assert.False(IsNoticeShown());
        game.Advance(10);
        Assert.True(IsNoticeShown());

        using var server = new RoomServer(network.Listen(port), new() { Accounts = new UncheckedAccounts() });
        App.FrameStarting += () => server.Step(Clock.RealTime);
        game.Advance(20);
        Assert.False(IsNoticeShown());
    }

    [Fact]
    [ExpectsErrors("was not saved")]
    public void Menu_reports_that_progress_cannot_be_saved()
    {
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(2);
        var blockingFolder = Directory.CreateDirectory(Path.Combine(game.DataFolderPath, "stringpref.new"));
        SaveProgress();
        Assert.Equal((true, UiText.NothingIsSaved), (IsNoticeShown(), Scenes.Find("ServerNotice")!.Get<ServerNotice>()!.Text.Text));

        blockingFolder.Delete();
        SaveProgress();
        Assert.False(IsNoticeShown());

        void SaveProgress()
        {
            UserManager.Instance.Wallet.AddCoins(1);
            UserSettings.Instance.daoManager.SavePreferencNow();
            Files.Finish();
            game.Advance(0.1);
        }
    }

    private static bool IsNoticeShown() => Scenes.Find("ServerNotice")!.Get<ServerNotice>()!.MessageNode.IsOn;
}
