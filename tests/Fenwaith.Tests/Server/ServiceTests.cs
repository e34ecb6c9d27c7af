using System.Net.Http;
using System.Threading.Tasks;
using Fenwaith.Content;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>A whole game, a real server and a service of its own. The browser is played by a client that follows where it is sent.</summary>
[Trait("Category", "Server")]
public sealed class ServiceTests
{
    private static readonly HttpClient _browser = new();

    [Fact]
    public async Task An_account_of_another_service_opens_the_players_own()
    {
        await using var service = await TestProvider.Start();
        await using var server = new TestServer(service: service);
        using var game = GameHost.Start(new() { Content = [typeof(Land).Assembly], Options = { ["server"] = string.Create(CultureInfo.InvariantCulture, $"127.0.0.1:{server.Port}") } });
        App.Browser = static page => _ = _browser.GetAsync(page);
        var client = new BackEndManager();
        Scenes.Root.Add(new Node("BackEndManager") { client });
        game.Advance(0.1);
        client.IsMigrated(isFirstStartEver: true);
        await Until(game, () => UserAccount.Instance.IsLogin && Outside.IsThere(Outside.Players));

        AccountPanelController.OnClickLoginInGoogle();
        await Until(game, static () => UserSettings.Instance.SocialAccountId != "");
        var (nick, id) = (Preferences.Text(ProfileKeys.AccountName), UserSettings.Instance.SocialAccountId);
        Assert.Equal(TestProvider.Name, Preferences.Text(ProfileKeys.SocialName));
        var linked = "";
        for (var i = 0; i < 100 && linked == ""; i++)
        {
            game.Advance(0.1);
            await Task.Delay(20, TestContext.Current.CancellationToken);
            linked = await server.Open(transaction => transaction.Row<string?>("SELECT social_id FROM account WHERE nick = @nick", new { nick })) ?? "";
        }
        Assert.Equal($"{service.Address} {TestProvider.Subject}", linked);

        // Another machine knows nothing but what the service has confirmed, and that counts once
        var stranger = new ServerPlayer(server.Port, "", "any key");
        Assert.Equal(Answers.NoSuchSocialId, await stranger.Ask(Scripts.LogIn, ("ver", "94"), ("acty", "1"), ("sid", id)));
        var (account, isKnown) = (new ServiceAccount(SocialId.GooglePlay), false);
        client.SignInByBrowser(account, (isSignedIn, _) => isKnown = isSignedIn);
        await Until(game, () => isKnown);
        id = account.IdOf(account.UserId);
        var other = await server.Join("Kestrel");
        Assert.Equal(Answers.False, await other.Ask(Scripts.MigrateToGoogle, ("ver", "94"), ("acty", "1"), ("goog", id)));
        Assert.StartsWith($"{Answers.Info} {nick} ", await stranger.Ask(Scripts.LogIn, ("ver", "94"), ("acty", "1"), ("sid", id)), StringComparison.Ordinal);
        Assert.Equal(Answers.NoSuchSocialId, await stranger.Ask(Scripts.LogIn, ("ver", "94"), ("acty", "1"), ("sid", id)));
        Assert.Equal(Answers.NoSuchSocialId, await stranger.Ask(Scripts.LogIn, ("ver", "94"), ("acty", "1"), ("sid", linked)));
        Assert.Equal(Answers.NoSuchSocialId, await stranger.Ask(Scripts.LogIn, ("ver", "94"), ("acty", "1"), ("sid", new ServiceAccount(SocialId.GooglePlay).IdOf(service.Shown))));
    }

    [Fact]
    [ExpectsErrors("confirms nobody")]
    public async Task A_dishonest_server_that_sends_the_browser_on_to_the_service_of_another_one_gets_in_nowhere()
    {
        await using var service = await TestProvider.Start();
        await using var honest = new TestServer(service: service);
        using var visit = new BrowserVisit(SignInSecret.Place("dishonest.example", 1), "victim", "", TimeSpan.FromMinutes(1));

        // It knows what the player's game waits for, since the browser has been at its page; all else it draws itself.
        var drawn = SignInSecret.Draw();
        var page = drawn.Page(new(service.Address, "authorize"), TestProvider.Client, visit.Address, "127.0.0.1").AbsoluteUri.Replace(drawn.Password, "victim", StringComparison.Ordinal);
        await _browser.GetAsync(page, TestContext.Current.CancellationToken);
        Assert.NotEqual("", visit.Code);
        Assert.Equal(Answers.False, await new ServerPlayer(honest.Port, "", "any key").Ask(Scripts.ConfirmService,
            ("ver", "94"), ("acty", "1"), ("sid", "any"), ("code", visit.Code), ("secret", drawn.Text), ("port", $"{visit.Port}"), ("server", "127.0.0.1")));
    }

    private static async Task Until(GameHost game, Func<bool> isSo)
    {
        for (var i = 0; i < 200 && !isSo(); i++)
        {
            game.Advance(0.1);
            await Task.Delay(20, TestContext.Current.CancellationToken);
        }
        Assert.True(isSo());
    }
}
