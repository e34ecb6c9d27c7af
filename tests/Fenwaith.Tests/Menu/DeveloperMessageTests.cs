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
        await server.Execute("INSERT INTO setting (scope, name, value) VALUES ('message English', '7', 'Hello')");
        using var game = await SignedInGame.StartGame(server, waitsForSignIn: false);
        await game.AdvanceUntil(static () => BackEndManager.IsReady);
        game.Host.Advance(1); // by now the game has requested the message
        await ReturnToMenu(game);
        await game.AdvanceUntil(IsMessageShown);
        await ReturnToMenu(game); // the menu also reloads when the platoon's leader starts a battle
        await game.AdvanceUntil(IsMessageShown);

        FindMessageWindow()!.OnClickCloseButton();
        await ReturnToMenu(game);
        for (var i = 0; i < 50; i++)
        {
            game.Host.Advance(0.1);
            await Task.Delay(20, TestContext.Current.CancellationToken);
        }
        Assert.Null(FindMessageWindow());
    }

    [Fact]
    public async Task Developers_message_does_not_appear_before_the_windows_of_the_menu_itself()
    {
        await using var server = new TestServer();
        await server.Execute("INSERT INTO setting (scope, name, value) VALUES ('message English', '7', 'Hello')");
        using var game = await SignedInGame.StartGame(server);
        UserSettings.Instance.HasChosenVoice = false;
        await ReturnToMenu(game);
        await game.AdvanceUntil(static () => GameWindow.IsAnyOpen);
        Assert.Null(FindMessageWindow()); // the choice of a voice would cover it
    }

    [Fact]
    public async Task Update_link_comes_from_the_server_and_opening_it_quits_the_game()
    {
        await using var server = new TestServer();
        await server.Execute("INSERT INTO setting (scope, name, value) VALUES ('version', 'update', 'https://example.org/new')");
        using var game = await SignedInGame.StartGame(server);
        await game.AdvanceUntil(static () => Market.Instance.UpdateAppUrl == "https://example.org/new");
        Uri? openedLink = null;
        App.LinkOpener = link => openedLink = link;
        WindowManager.ShowWindowSystemMessage()!.SetLabelOutDateVersion();
        game.FillInWindow();
        game.Host.Advance(1);
        Assert.Equal(("https://example.org/new", true), (openedLink?.AbsoluteUri, App.IsQuitting));
    }

    private static async Task ReturnToMenu(SignedInGame game)
    {
        var previousMenu = MenuManager.Instance;
        GameScenes.LoadMenu();
        await game.AdvanceUntil(() => MenuManager.Instance is { } newMenu && newMenu != previousMenu);
    }

    private static bool IsMessageShown()
    {
        SignedInGame.Window?.Close(); // closes other messages, which the game shows first after a battle
        return FindMessageWindow() != null;
    }

    private static WindowBackendMessageuUI? FindMessageWindow()
    {
        var window = Scenes.Find("WindowBackendMessage");
        return window is { IsLive: true } && Fade.IsShown(window) ? window.Get<WindowBackendMessageuUI>() : null;
    }
}
