using System.Net.Http;
using System.Threading.Tasks;
using Fenwaith.Game;
using Fenwaith.Net;
using static Fenwaith.Tests.SignedInGame;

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
        await using var server = new TestServer(signInService: service);
        string firstNick;
        using (var game = await StartGame(server))
        {
            firstNick = Nick;
            SaveBattles(battleCount: 3);
            TapButton(game, UiText.GamingAccount.Name);
            await game.AdvanceUntil(static () => IsMessageShown(SystemMessages.SocialAccountConnected));
            Assert.Equal(SignInProvider.UserName, UserSettings.Instance.ServiceLink.Name);
            Assert.Equal(UiText.ConnectedAs.Format(SignInProvider.UserName), AccountPanelController.Instance!.Overview.SocialLabel.Text);
            Assert.Equal(
                UiText.ReturnByLinkedAccount, AccountPanelController.Instance.OtherAccount.HintLabel.Text); // the player has no password
            Assert.Equal(UiText.NotNeeded, AccountPanelController.Instance.Overview.PasswordLabel.Text);
        }
        var linkedId = await server.GetRow<string?>("SELECT social_id FROM account WHERE nick = @first", new { first = firstNick });
        Assert.Equal($"{service.Address} {SignInProvider.DefaultUserId}", linkedId);

        // On a second device, the player has a guest account and tries to link that too.
        string secondNick;
        using (var game = await StartGame(server))
        {
            secondNick = Nick;
            SaveBattles(battleCount: 5);
            TapButton(game, UiText.GamingAccount.Name);
            await game.AdvanceUntil(static () => IsMessageShown(SystemMessages.SocialOwnerFound));
            Assert.Contains(firstNick, Window!.TextLabel.Text, StringComparison.Ordinal);
            game.FillInWindow();
            Assert.True(IsMessageShown(SystemMessages.NoPasswordYet));
            game.FillInWindow("second77");
            await game.AdvanceUntil(() => Nick == firstNick && IsSignedIn);
            var profile = UserSettings.Instance;
            Assert.Equal((3, SignInProvider.UserName), (profile.LifetimeTotals.CountBattles(), profile.ServiceLink.Name));
        }
        Assert.Equal(5000, (await server.GetProfile(new(server.Port, secondNick, ""))).GetInteger(ProfileKeys.XP));

        // On a third device, the player signs in directly from the window with the sign-in methods.
        using (var game = await StartGame(server))
        {
            TapButton(game, UiText.UseOtherAccount.Name);
            game.Host.Advance(0.5);
            Scenes.Find("PanelLogin")!.Get<PanelLoginDynauUI>()!.OnClickLoginInGoogle();
            await game.AdvanceUntil(() => Nick == firstNick && IsSignedIn);
        }
    }

    [Fact]
    public async Task Service_confirmation_works_once_and_only_on_this_server()
    {
        await using var service = await SignInProvider.Start();
        await using var server = new TestServer(signInService: service);
        using var game = await StartGame(server);
        var nick = Nick;
        var stranger = new ServerPlayer(server.Port, "", "any key");
        var otherPlayer = await server.AddPlayer("Kestrel");
        var firstConfirmation = await ConfirmSignIn();
        Assert.Equal(Replies.NoSuchSocialId, await LogIn(firstConfirmation));
        Assert.Equal(Replies.Ok, await LinkAccount(otherPlayer, firstConfirmation));
        Assert.Equal(Replies.NoSuchSocialId, await LogIn(firstConfirmation));

        var secondConfirmation = await ConfirmSignIn();
        Assert.Equal($"{Replies.False} Kestrel", await LinkAccount(await server.AddPlayer("Falcon"), secondConfirmation));
        Assert.StartsWith($"{Replies.Info} Kestrel ", await LogIn(secondConfirmation), StringComparison.Ordinal);
        string[] uselessIds =
        [
            secondConfirmation,
            $"{service.Address} {SignInProvider.DefaultUserId}",
            LinkedAccount.EncodeAccountId(SocialId.GooglePlay, service.LastCodeVerifier),
        ];
        foreach (var id in uselessIds) Assert.Equal(Replies.NoSuchSocialId, await LogIn(id));
        Assert.Equal(nick, Nick);

        Task<string> LogIn(string id) => stranger.Ask(Endpoints.LogIn, ("ver", "94"), ("acty", "1"), ("sid", id));

        static Task<string> LinkAccount(ServerPlayer player, string id) =>
            player.Ask(Endpoints.LinkServiceAccount, ("ver", "94"), ("acty", "1"), ("goog", id));

        async Task<string> ConfirmSignIn()
        {
            var account = new ServiceAccount(SocialId.GooglePlay);
            var isConfirmed = false;
            account.SignIn(result => isConfirmed = result.IsSignedIn);
            await game.AdvanceUntil(() => isConfirmed);
            return account.LinkedAccount.Id;
        }
    }

    [Fact]
    [ExpectsErrors("didn't confirm a sign-in")]
    public async Task Dishonest_server_cannot_use_another_servers_sign_in_service()
    {
        await using var service = await SignInProvider.Start();
        await using var honestServer = new TestServer(signInService: service);
        using var browserVisit = new BrowserRedirectListener(
            SignInSecret.GetRedirectPath("dishonest.example", 1), "victim", "", TimeSpan.FromMinutes(1));

        // The browser has visited the dishonest server's page, so that server knows the "state" value that the player's game expects. It
        // generates everything else itself.
        var forgedSecret = SignInSecret.Generate();
        var page = forgedSecret.GetSignInPage(new(service.Address, "authorize"), SignInProvider.ClientId, browserVisit.Address,
            "127.0.0.1").AbsoluteUri;
        var forgedPage = page.Replace(forgedSecret.OAuthState, "victim", StringComparison.Ordinal);
        await _browser.GetAsync(forgedPage, TestContext.Current.CancellationToken);
        Assert.NotEqual("", browserVisit.Code);
        var stranger = new ServerPlayer(honestServer.Port, "", "any key");
        (string, string)[] form =
        [
            ("ver", "94"), ("acty", "1"), ("sid", "any"),
            ("code", browserVisit.Code), ("secret", forgedSecret.Text),
            ("port", $"{browserVisit.Port}"), ("server", "127.0.0.1"),
        ];
        Assert.Equal(Replies.False, await stranger.Ask(Endpoints.ConfirmService, form));

        // Each of these requests makes the server call the service, so their number is limited.
        await RateLimitTests.AssertRateLimit(
            honestServer, 100, requestsPerSecond: 5, _ => stranger.SendRequest(Endpoints.ConfirmService, form));
    }

    [Fact]
    [ExpectsErrors("GetService.php error:503", "Can't open", "can't be reached")]
    public async Task Failed_browser_sign_in_shows_the_reason_and_can_be_repeated()
    {
        var port = Ports.FindFreePort();
        var stoppedService = await SignInProvider.Start(port);
        await using var server = new TestServer(signInService: stoppedService);
        using var game = await StartGame(server);
        await stoppedService.DisposeAsync();
        await FailToSignIn(SystemMessages.ServiceUnavailable);
        await using var service = await SignInProvider.Start(port);

        var browser = App.LinkOpener;
        var defaultTimeout = BackEndManager.Instance!.Browser.Timeout;
        App.LinkOpener = static _ => throw new InvalidOperationException("There is none.");
        await FailToSignIn(SystemMessages.NoBrowser);
        App.LinkOpener = static _ => { };
        BackEndManager.Instance.Browser.Timeout = TimeSpan.FromSeconds(0.5);
        await FailToSignIn(SystemMessages.BrowserTimedOut);
        BackEndManager.Instance.Browser.Timeout = defaultTimeout;

        App.LinkOpener = browser;
        service.RefusesSignIn = true;
        await FailToSignIn(SystemMessages.SignInNotConfirmed);
        service.RefusesSignIn = false;

        // The player cancels, and the browser returns to the game anyway.
        var openedPages = new List<Uri>();
        App.LinkOpener = openedPages.Add;
        TapButton(game, UiText.GamingAccount.Name);
        await game.AdvanceUntil(() => openedPages.Count == 1 && IsMessageShown(SystemMessages.SocialConnecting));
        game.Press(Key.Escape);
        await Assert.ThrowsAsync<HttpRequestException>(() => _browser.GetAsync(openedPages[0], TestContext.Current.CancellationToken));
        game.Host.Advance(1);
        Assert.False(Scenes.Find("WindowSystemMessage") is { IsLive: true });
        Assert.False(UserSettings.Instance.ServiceLink.Exists);

        App.LinkOpener = browser;
        TapButton(game, UiText.GamingAccount.Name);
        await game.AdvanceUntil(static () => IsMessageShown(SystemMessages.SocialAccountConnected));

        async Task FailToSignIn(Phrase reason)
        {
            TapButton(game, UiText.GamingAccount.Name);
            await game.AdvanceUntil(() => Window is { IsOpen: true } window && window.TextLabel.Text == reason);
            Assert.False(UserSettings.Instance.ServiceLink.Exists);
            game.FillInWindow();
        }
    }

    [Fact]
    public async Task Sign_in_buttons_appear_only_for_services_the_server_supports()
    {
        await using var socialNetwork = await SignInProvider.Start();
        await using var server = new TestServer(socialNetwork: socialNetwork);
        using var game = await StartGame(server);
        Assert.Null(Scenes.Find(UiText.GamingAccount.Name));
        TapButton(game, UiText.SocialNetwork.Name);
        await game.AdvanceUntil(static () => IsMessageShown(SystemMessages.SocialAccountConnected));
        Assert.Equal(SocialId.Facebook, UserSettings.Instance.ServiceLink.Service);
        var serviceKind = await server.GetRow<long>("SELECT social_kind FROM account WHERE nick = @Nick", new { Nick });
        Assert.Equal(3, serviceKind);

        // The player can link another account instead, but has to confirm that.
        socialNetwork.UserId = "4712";
        await game.AdvanceUntil(static () => Scenes.Find("WindowSystemMessage") is not { IsLive: true });
        TapButton(game, UiText.SocialNetwork.Name);
        await game.AdvanceUntil(static () => IsMessageShown(SystemMessages.SocialReplacement));
        game.FillInWindow();
        await game.AdvanceUntil(static () => IsMessageShown(SystemMessages.SocialAccountConnected));
        var linkedId = await server.GetRow<string>("SELECT social_id FROM account WHERE nick = @Nick", new { Nick });
        Assert.EndsWith(" 4712", linkedId, StringComparison.Ordinal);
    }

    [Fact]
    public async Task Account_link_is_offered_after_some_battles_and_opens_no_browser_by_itself()
    {
        await using var service = await SignInProvider.Start();
        await using var server = new TestServer(signInService: service);
        using var game = await StartGame(server);
        var browser = App.LinkOpener;
        var openedPageCount = 0;
        App.LinkOpener = page =>
        {
            openedPageCount++;
            browser(page);
        };

        SaveBattles(battleCount: 8);
        StartManager.Instance!.ShowOfferOrAd();
        await game.AdvanceUntil(static () => IsMessageShown(SystemMessages.SocialOffer));
        game.Host.Advance(3);
        Assert.Equal(0, openedPageCount);
        game.FillInWindow();
        await game.AdvanceUntil(static () => IsMessageShown(SystemMessages.SocialAccountConnected));
        Assert.Equal(1, openedPageCount);

        await game.AdvanceUntil(static () => Scenes.Find("WindowSystemMessage") is not { IsLive: true });
        StartManager.Instance.ShowOfferOrAd();
        game.Host.Advance(2);
        Assert.False(Scenes.Find("WindowSystemMessage") is { IsLive: true } && IsMessageShown(SystemMessages.SocialOffer));
    }

    private static void SaveBattles(int battleCount)
    {
        new TankStats(TankManager.AlwaysUnlockedTankId) { Battles = battleCount }.SaveTankStats();
        UserSettings.Instance.XP = battleCount * 1000;
    }

    /// <summary>Starts a game on a new device and opens the account page.</summary>
    private static async Task<SignedInGame> StartGame(TestServer server)
    {
        var game = await SignedInGame.StartGame(server, static () => App.LinkOpener = static page => _ = _browser.GetAsync(page));
        MenuManager.Instance!.PlayAnimation(PanelState.AccountPanelName);
        game.Host.Advance(1);
        return game;
    }

    private static void TapButton(SignedInGame game, string button)
    {
        game.Host.Advance(0.3); // wait until a window has faded in
        game.Host.Tap(button);
        game.Host.Advance(0.3);
    }
}
