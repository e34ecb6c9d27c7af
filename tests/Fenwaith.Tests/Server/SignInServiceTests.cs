using System.Net.Http;
using System.Threading.Tasks;
using Fenwaith.Game;
using Fenwaith.Net;
using static Fenwaith.Tests.AccountGame;

namespace Fenwaith.Tests;

/// <summary>
/// Tests signing in with other services. This uses a complete game, a real server, and sign-in services on this machine. An HTTP client
/// that follows redirects takes the place of the browser.
/// </summary>
[Trait("Category", "Server")]
[ExpectsErrors("was rejected")] // logged if the player changes accounts while connecting to a room
[Trait("Category", "Slow")]
public sealed class SignInServiceTests
{
    private static readonly HttpClient _browser = new();

    [Fact]
    public async Task Account_linked_to_a_service_opens_on_any_device()
    {
        await using var service = await SignInProvider.Start();
        await using var server = new TestServer(service: service);
        string first;
        using (var game = await Enter(server))
        {
            first = Nick;
            Fight(battles: 3);
            Tap(game, Words.GamesAccount.Name);
            await game.Until(static () => IsMessageShown(SystemMessages.SocialConnected));
            Assert.Equal(SignInProvider.Name, SocialLink.Current?.Name);
            Assert.Equal(Words.ConnectedAs.With(SignInProvider.Name), AccountPanelController.Instance!.SocialLabel.Text);
            Assert.Equal(Words.ReturnByLinkedAccount, AccountPanelController.Instance.OtherAccountLabel.Text); // the player has no password
            Assert.Equal(Words.NotNeeded, AccountPanelController.Instance.PasswordLabel.Text);
        }
        var linked = await server.Row<string?>("SELECT social_id FROM account WHERE nick = @first", new { first });
        Assert.Equal($"{service.Address} {SignInProvider.Subject}", linked);

        // On a second device, the player has a guest account and tries to link that too.
        string second;
        using (var game = await Enter(server))
        {
            second = Nick;
            Fight(battles: 5);
            Tap(game, Words.GamesAccount.Name);
            await game.Until(static () => IsMessageShown(SystemMessages.SocialOwnerFound));
            Assert.Contains(first, Window!.TextLabel.Text, StringComparison.Ordinal);
            game.FillInWindow();
            Assert.True(IsMessageShown(SystemMessages.NoPasswordYet));
            game.FillInWindow("second77");
            await game.Until(() => Nick == first && IsSignedIn);
            Assert.Equal((3, SignInProvider.Name), (TankManager.Instance.GetAllBattles(), SocialLink.Current?.Name));
        }
        Assert.Equal(5000, (await server.ProfileOf(new(server.Port, second, ""))).GetInteger(ProfileKeys.XP));

        // On a third device, the player signs in directly from the window with the sign-in methods.
        using (var game = await Enter(server))
        {
            Tap(game, Words.UseOtherAccount.Name);
            game.Host.Advance(0.5);
            Scenes.Find("PanelLogin")!.Get<PanelLoginDynauUI>()!.OnClickLoginInGoogle();
            await game.Until(() => Nick == first && IsSignedIn);
        }
    }

    [Fact]
    public async Task Service_confirmation_works_once_and_only_on_this_server()
    {
        await using var service = await SignInProvider.Start();
        await using var server = new TestServer(service: service);
        using var game = await Enter(server);
        var nick = Nick;
        var stranger = new ServerPlayer(server.Port, "", "any key");
        var other = await server.Join("Kestrel");
        var linked = await Confirm();
        Assert.Equal(Answers.NoSuchSocialId, await LogIn(linked));
        Assert.Equal(Answers.Ok, await Link(other, linked));
        Assert.Equal(Answers.NoSuchSocialId, await LogIn(linked));

        var again = await Confirm();
        Assert.Equal($"{Answers.False} Kestrel", await Link(await server.Join("Falcon"), again));
        Assert.StartsWith($"{Answers.Info} Kestrel ", await LogIn(again), StringComparison.Ordinal);
        string[] known =
        [
            again,
            $"{service.Address} {SignInProvider.Subject}",
            SocialLink.EncodeId(SocialId.GooglePlay, service.Shown),
        ];
        foreach (var id in known) Assert.Equal(Answers.NoSuchSocialId, await LogIn(id));
        Assert.Equal(nick, Nick);

        Task<string> LogIn(string id) => stranger.Ask(Scripts.LogIn, ("ver", "94"), ("acty", "1"), ("sid", id));

        static Task<string> Link(ServerPlayer player, string id) =>
            player.Ask(Scripts.MigrateToGoogle, ("ver", "94"), ("acty", "1"), ("goog", id));

        async Task<string> Confirm()
        {
            var account = new ServiceAccount(SocialId.GooglePlay);
            var isKnown = false;
            account.SignIn((isSignedIn, _) => isKnown = isSignedIn);
            await game.Until(() => isKnown);
            return account.Link.Id;
        }
    }

    [Fact]
    [ExpectsErrors("didn't confirm a sign-in")]
    public async Task Dishonest_server_cannot_use_another_servers_sign_in_service()
    {
        await using var service = await SignInProvider.Start();
        await using var honest = new TestServer(service: service);
        using var visit = new BrowserVisit(
            SignInSecret.GetReturnPath("dishonest.example", 1), "victim", "", TimeSpan.FromMinutes(1));

        // The dishonest server knows the "state" value that the player's game is waiting for, because the browser has visited the server's
        // page. It generates everything else itself.
        var drawn = SignInSecret.Draw();
        var page = drawn.GetSignInPage(new(service.Address, "authorize"), SignInProvider.Client, visit.Address,
            "127.0.0.1").AbsoluteUri;
        var forged = page.Replace(drawn.Password, "victim", StringComparison.Ordinal);
        await _browser.GetAsync(forged, TestContext.Current.CancellationToken);
        Assert.NotEqual("", visit.Code);
        var stranger = new ServerPlayer(honest.Port, "", "any key");
        (string, string)[] form =
        [
            ("ver", "94"), ("acty", "1"), ("sid", "any"),
            ("code", visit.Code), ("secret", drawn.Text),
            ("port", $"{visit.Port}"), ("server", "127.0.0.1"),
        ];
        Assert.Equal(Answers.False, await stranger.Ask(Scripts.ConfirmService, form));

        // The server also limits how often clients can make it call the service.
        await RateLimitTests.AssertRateLimit(honest, 100, aSecond: 5, _ => stranger.Send(Scripts.ConfirmService, form));
    }

    [Fact]
    [ExpectsErrors("GetService.php error:503", "Can't open", "can't be reached")]
    public async Task Failed_browser_sign_in_shows_the_reason_and_can_be_repeated()
    {
        var port = Ports.Free();
        var away = await SignInProvider.Start(port);
        await using var server = new TestServer(service: away);
        using var game = await Enter(server);
        await away.DisposeAsync();
        await Try(SystemMessages.ServiceUnavailable);
        await using var service = await SignInProvider.Start(port);

        var browser = App.Browser;
        var patience = BackEndManager.Instance!.BrowserTimeout;
        App.Browser = static _ => throw new InvalidOperationException("There is none.");
        await Try(SystemMessages.NoBrowser);
        App.Browser = static _ => { };
        BackEndManager.Instance.BrowserTimeout = TimeSpan.FromSeconds(0.5);
        await Try(SystemMessages.BrowserTimedOut);
        BackEndManager.Instance.BrowserTimeout = patience;

        App.Browser = browser;
        service.RefusesSignIn = true;
        await Try(SystemMessages.NotConfirmed);
        service.RefusesSignIn = false;

        // The player cancels, and the browser returns to the game anyway.
        var opened = new List<Uri>();
        App.Browser = opened.Add;
        Tap(game, Words.GamesAccount.Name);
        await game.Until(() => opened.Count == 1 && IsMessageShown(SystemMessages.SocialConnecting));
        game.Press(Key.Escape);
        await Assert.ThrowsAsync<HttpRequestException>(() => _browser.GetAsync(opened[0], TestContext.Current.CancellationToken));
        game.Host.Advance(1);
        Assert.False(Scenes.Find("WindowSystemMessage") is { IsLive: true });
        Assert.Null(SocialLink.Current);

        App.Browser = browser;
        Tap(game, Words.GamesAccount.Name);
        await game.Until(static () => IsMessageShown(SystemMessages.SocialConnected));

        async Task Try(Phrase reason)
        {
            Tap(game, Words.GamesAccount.Name);
            await game.Until(() => Window is { ShowNow: true } window && window.TextLabel.Text == reason);
            Assert.Null(SocialLink.Current);
            game.FillInWindow();
        }
    }

    [Fact]
    public async Task Sign_in_buttons_appear_only_for_services_the_server_supports()
    {
        await using var network = await SignInProvider.Start();
        await using var server = new TestServer(network: network);
        using var game = await Enter(server);
        Assert.Null(Scenes.Find(Words.GamesAccount.Name));
        Tap(game, Words.SocialNetwork.Name);
        await game.Until(static () => IsMessageShown(SystemMessages.SocialConnected));
        Assert.Equal(SocialId.Facebook, SocialLink.Current?.Kind);
        var kind = await server.Row<long>("SELECT social_kind FROM account WHERE nick = @Nick", new { Nick });
        Assert.Equal(3, kind);

        // The player can link another account instead, but has to confirm that.
        network.User = "4712";
        await game.Until(static () => Scenes.Find("WindowSystemMessage") is not { IsLive: true });
        Tap(game, Words.SocialNetwork.Name);
        await game.Until(static () => IsMessageShown(SystemMessages.SocialReplace));
        game.FillInWindow();
        await game.Until(static () => IsMessageShown(SystemMessages.SocialConnected));
        var linked = await server.Row<string>("SELECT social_id FROM account WHERE nick = @Nick", new { Nick });
        Assert.EndsWith(" 4712", linked, StringComparison.Ordinal);
    }

    [Fact]
    public async Task Account_link_is_offered_after_some_battles_and_opens_no_browser_by_itself()
    {
        await using var service = await SignInProvider.Start();
        await using var server = new TestServer(service: service);
        using var game = await Enter(server);
        var browser = App.Browser;
        var opened = 0;
        App.Browser = page =>
        {
            opened++;
            browser(page);
        };

        Fight(battles: 8);
        StartManager.Instance!.ShowMessageAfterBattle();
        await game.Until(static () => IsMessageShown(SystemMessages.SocialOffer));
        game.Host.Advance(3);
        Assert.Equal(0, opened);
        game.FillInWindow();
        await game.Until(static () => IsMessageShown(SystemMessages.SocialConnected));
        Assert.Equal(1, opened);

        await game.Until(static () => Scenes.Find("WindowSystemMessage") is not { IsLive: true });
        StartManager.Instance.ShowMessageAfterBattle();
        game.Host.Advance(2);
        Assert.False(Scenes.Find("WindowSystemMessage") is { IsLive: true } && IsMessageShown(SystemMessages.SocialOffer));
    }

    private static void Fight(int battles)
    {
        new TankStats(TankManager.AlwaysUnlockedTankId) { Battles = battles }.SaveTankStats();
        UserSettings.Instance.XP = battles * 1000;
    }

    /// <summary>Starts a game on a new device and opens the account page.</summary>
    private static async Task<AccountGame> Enter(TestServer server)
    {
        var game = await AccountGame.Enter(server, static () => App.Browser = static page => _ = _browser.GetAsync(page));
        MenuManager.Instance!.PlayAnimation(PanelState.AccountPanelName);
        game.Host.Advance(1);
        return game;
    }

    private static void Tap(AccountGame game, string button)
    {
        game.Host.Advance(0.3); // wait until a window has faded in
        game.Host.Tap(button);
        game.Host.Advance(0.3);
    }
}
