using Fenwaith.Content;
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
        using var game = GameHost.Start(new GameOptions { Content = [typeof(Land).Assembly, typeof(AppConstant).Assembly] });
        (GameNetwork.Net, GameServer.HostsItself, UserAccount.Instance.IsLogin) = (net, static () => port, true);
        UserSettings.Instance.IsSelectVoiceLanguage = true;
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

    private static bool IsSaid() => Scenes.Find("ServerNotice")!.Get<ServerNotice>()!.Line.IsOn;
}
