using System.Threading.Tasks;
using Fenwaith.Game;

namespace Fenwaith.Tests;

[Trait("Category", "Server")]
public sealed class DeveloperMessageTests
{
    [Fact]
    public async Task Developers_message_is_shown_until_the_player_has_closed_it()
    {
        await using var server = new TestServer();
        await server.Do("INSERT INTO setting (scope, name, value) VALUES ('message English', '7', 'Hello')");
        using var game = await AccountGame.Enter(server, waits: false);
        await game.Until(static () => BackEndManager.IsReady);
        game.Host.Advance(1); // by now the game has requested the message
        await Leave();
        await game.Until(IsMessageShown);
        await Leave(); // as when the platoon's leader starts a battle
        await game.Until(IsMessageShown);

        Message()!.OnClickCloseButton();
        await Leave();
        for (var i = 0; i < 50; i++)
        {
            game.Host.Advance(0.1);
            await Task.Delay(20, TestContext.Current.CancellationToken);
        }
        Assert.Null(Message());

        async Task Leave()
        {
            var menu = MenuManager.Instance;
            AppManager.LoadMenuScene();
            await game.Until(() => MenuManager.Instance is { } next && next != menu);
        }
    }

    [Fact]
    public async Task Update_link_comes_from_the_server_and_opening_it_quits_the_game()
    {
        await using var server = new TestServer();
        await server.Do("INSERT INTO setting (scope, name, value) VALUES ('version', 'update', 'https://example.org/new')");
        using var game = await AccountGame.Enter(server);
        await game.Until(static () => Market.Instance.UpdateAppUrl == "https://example.org/new");
        Uri? opened = null;
        App.Browser = link => opened = link;
        WindowManager.ShowWindowSystemMessage()!.SetLabelOutDateVersion();
        game.FillInWindow();
        game.Host.Advance(1);
        Assert.Equal(("https://example.org/new", true), (opened?.AbsoluteUri, App.IsQuitting));
    }

    private static bool IsMessageShown()
    {
        AccountGame.Window?.HidePanel(); // other messages after a battle are shown first
        return Message() != null;
    }

    private static WindowBackendMessageuUI? Message()
    {
        var window = Scenes.Find("WindowBackendMessage");
        return window is { IsLive: true } && Fade.IsShown(window) ? window.Get<WindowBackendMessageuUI>() : null;
    }
}
