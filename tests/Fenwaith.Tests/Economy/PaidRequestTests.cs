using System.Threading.Tasks;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// Players buy new names and clans from the server. Even if the request or the response is lost, the server and the game must end up with
/// the same balance.
/// </summary>
[Trait("Category", "Server")]
[ExpectsErrors(Ports.Refused, "error occurred while sending")]
[Trait("Category", "Slow")]
public sealed class PaidRequestTests
{
    private const int Spent = 240_000, Earned = 500;

    private static int Coins => UserSettings.Instance.Coins;

    [Theory]
    [InlineData(700_000, "Falcon", Loss.None, Earned)] // no coins are left to spend
    [InlineData(2_000_000, "Falcon", Loss.None, 1_300_000 - Spent + Earned)]
    [InlineData(1_000_000, "Falcon", Loss.Answer, 300_000 - Spent + Earned)]
    [InlineData(1_000_000, "Falcon", Loss.Request, 1_000_000 - Spent + Earned)]
    [InlineData(1_000_000, "Kestrel", Loss.None, 1_000_000 - Spent + Earned)] // the name is taken
    [InlineData(1_000_000, "Kestrel", Loss.Answer, 1_000_000 - Spent + Earned)]
    [InlineData(2_000_000, "Falcon", Loss.None, 1_300_000 - Spent + Earned, true)]
    [InlineData(2_000_000, "Kestrel", Loss.None, 2_000_000 - Spent + Earned, true)]
    public async Task New_name_is_paid_once_or_not_at_all(
        int before, string name, Loss loss, int after, bool isSceneLeft = false)
    {
        await using var server = new TestServer();
        await server.Join("Kestrel");
        var player = await server.Join("Hunter");
        using var line = new LossyProxy(server.Port, Scripts.ChangeNick, loss);
        using var game = await Enter(server, player, before, line.Port);
        AccountPanelController.Instance!.Nick.Entry.Text = name;
        AccountPanelController.Instance.OnClickNickOk();
        AccountPanelController.Instance.OnClickNickOk(); // the second click of a double click
        Assert.True(AccountPanelController.CanAffordNickChange); // until the response arrives, the player isn't asked to buy more coins
        await AssertSettled(game, server, player, after, isSceneLeft);
        Assert.Equal(before - after > Spent ? name : player.Nick, Preferences.GetText(ProfileKeys.AccountName));
    }

    [Fact]
    public async Task Player_who_used_the_free_name_on_another_device_sees_the_price_and_can_pay()
    {
        await using var server = new TestServer();
        var player = await server.Join("Hunter");
        Assert.Equal(Answers.Ok, await player.Ask(Scripts.ChangeNick, ("nnick", "Hawk"), ("free", "1")));
        using var game = await Enter(server, player with { Nick = "Hawk" }, 1_000_000, server.Port);
        UserSettings.Instance.IsFreeNickChange = false; // this device doesn't know yet that the free name has been used
        MenuManager.Instance!.PlayAnimation(PanelState.AccountPanelName);
        var page = AccountPanelController.Instance!;
        page.Nick.Entry.Text = "Falcon";
        page.OnClickNickOk();
        var price = NumberFormatter.FormatGrouped(Scripts.NickChangePrice);
        Assert.True(await LongWait.Until(game, () => page.NickPriceLabel.Text == Words.NickCosts.With(price)));
        page.OnClickNickOk();
        Assert.True(
            await LongWait.Until(game, static () => (Preferences.GetText(ProfileKeys.AccountName), Coins) == ("Falcon", 300_000)));
    }

    [Fact]
    public async Task Messages_about_a_name_are_not_shown_during_a_battle()
    {
        await using var server = new TestServer();
        await server.Join("Kestrel");
        using var game = await AccountGame.Enter(server);
        AccountPanelController.Instance!.Nick.Entry.Text = "Kestrel";
        AccountPanelController.Instance.OnClickNickOk();
        GameNetwork.IsOfflineGame = true;
        Scenes.Load(AppConstant.SceneTutorial);
        await game.Until(static () => GameManager.Instance != null && !BackEndManager.HasOpenOrder(Scripts.ChangeNick));
        Assert.Equal("nothing", AccountGame.WindowText);
    }

    /// <summary>The game usually waits a few seconds for further purchases before it sends them, but this player leaves at once.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task Booster_bought_right_before_leaving_is_saved_on_the_server(bool isWindowClosed)
    {
        await using var server = new TestServer();
        var player = await server.Join("Hunter");
        using var game = await AccountGame.Enter(server, static () => AccountGame.StoreCredentials("Hunter", "secret77"));
        Assert.True(new BoosterManagerUUI(10101).Purchase(BoosteruUI.CreateBooster(BoosterId.AmmoAP, 10101)));
        if (isWindowClosed) Close(game.Host);
        else
        {
            AppManager.LoadGameResultsScene();
            await game.Until(() => HasBooster().GetAwaiter().GetResult());
        }
        Assert.True(await HasBooster());

        async Task<bool> HasBooster() => (await server.ProfileOf(player))[VehicleKeys.Boosters(10101)] != "";
    }

    [Fact]
    public async Task Name_is_paid_on_the_server_if_the_game_closes_before_the_response_arrives()
    {
        await using var server = new TestServer();
        var player = await server.Join("Hunter");
        using var game = await Enter(server, player, 1_000_000, server.Port);
        UserSettings.Instance.HelpHand++; // another change that has to be sent
        BackEndManager.Instance!.ChangeNick("Falcon");
        Close(game);
        Assert.Equal("300000", (await server.ProfileOf(player))[ProfileKeys.Coins]);
    }

    [Theory]
    [InlineData("Hawk", 300_000, Loss.Answer)]
    [InlineData("Hawk", 1_000_000, Loss.Request)]
    [InlineData("Iron Wolves", 0, Loss.Answer)]
    [InlineData("Hawk", 300_000, Loss.Answer, "another1")] // the password is changed on another device in the meantime
    public async Task Order_without_a_response_is_settled_at_the_next_start(
        string name, int after, Loss loss, string newPassword = "")
    {
        await using var server = new TestServer();
        var player = await server.Join("Hunter");
        using var line = new LossyProxy(server.Port, name == "Hawk" ? Scripts.ChangeNick : Scripts.CreateClan, loss);
        var folder = await OrderAndClose(server, player, line, name);
        var hasNewPassword = newPassword != "";
        if (hasNewPassword) await (await (player with { Nick = name }).SignIn()).Ask(Scripts.ChangePassword, ("npsw", newPassword));
        using (var game = await AccountGame.Enter(server, folder: folder, waits: !hasNewPassword, port: line.Port))
        {
            if (hasNewPassword)
            {
                await game.Until(static () => AccountGame.IsMessageShown(SystemMessages.NewPassword));
                game.FillInWindow(newPassword);
            }
            await game.Until(() => AccountGame.IsSignedIn && UserManager.Instance.Coins == after);
            await game.Until(() => after < 1_000_000 == (AccountGame.Nick == name || ClanManager.HasClan));
        }
        System.IO.Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public async Task Player_is_told_why_a_second_order_fails_during_an_outage()
    {
        await using var server = new TestServer();
        var player = await server.Join("Hunter");
        using var line = new LossyProxy(server.Port, Scripts.ChangeNick, Loss.Answer);
        var folder = await OrderAndClose(server, player, line, "Hawk");
        line.LoseNext(Scripts.LogIn, Loss.Request, isForGood: true);
        using (var game = await AccountGame.Enter(server, folder: folder, waits: false, port: line.Port))
        {
            await game.Until(static () => UserManager.Instance.Coins == 300_000);
            BackEndManager.Instance!.ChangeNick("Falcon");
            Assert.True(AccountGame.IsMessageShown(SystemMessages.CheckConnection), AccountGame.WindowText);
            line.LoseNext(Scripts.LogIn, Loss.None);
            await game.Until(static () => AccountGame.IsSignedIn && (AccountGame.Nick, Coins) == ("Hawk", 300_000));
        }
        System.IO.Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public async Task Price_is_refunded_at_once_without_a_server()
    {
        await using var server = new TestServer();
        var player = await server.Join("Hunter");
        var line = new LossyProxy(server.Port, Scripts.ChangeNick, Loss.None);
        using var game = await Enter(server, player, 800_000, line.Port);
        line.Dispose();
        await Step(game);
        BackEndManager.Instance!.ChangeNick("Falcon");
        Assert.Equal(100_000, UserManager.Instance.Coins);
        await LongWait.Until(game, static () => UserManager.Instance.Coins >= 800_000);
        Assert.Equal(800_000, UserManager.Instance.Coins);
        var message = Scenes.Find("WindowSystemMessage")!.Get<WindowsSystemMessagesuUI>()!;
        Assert.Equal(SystemMessages.CheckConnection.Text, message.TextLabel.Text);
    }

    [Theory]
    [InlineData(1_000_000, "Iron Wolves", Loss.None, Earned)]
    [InlineData(3_000_000, "Iron Wolves", Loss.None, 2_000_000 - Spent + Earned)]
    [InlineData(3_000_000, "Iron Wolves", Loss.Answer, 2_000_000 - Spent + Earned)]
    [InlineData(3_000_000, "Iron Wolves", Loss.Request, 3_000_000 - Spent + Earned)]
    [InlineData(3_000_000, "Red Foxes", Loss.None, 3_000_000 - Spent + Earned)] // the name is taken
    [InlineData(3_000_000, "Iron Wolves", Loss.None, 2_000_000 - Spent + Earned, true)]
    public async Task Clan_is_paid_once_or_not_at_all(int before, string name, Loss loss, int after, bool isSceneLeft = false)
    {
        await using var server = new TestServer();
        var other = await server.Join("Kestrel");
        var player = await server.Join("Hunter");
        await server.ProfileOf(other, put: Profile(other, 1_000_000));
        Assert.Equal(Answers.Ok, await other.Ask(Scripts.CreateClan, ("name", "Red Foxes"), ("label", "RF")));
        using var line = new LossyProxy(server.Port, Scripts.CreateClan, loss);
        using var game = await Enter(server, player, before, line.Port);
        for (var click = 0; click < 2; click++) ClanManager.CreateClan(name, "IW", static _ => { });
        await AssertSettled(game, server, player, after, isSceneLeft);
        ClanManager.Setup(); // the game also calls this when the clan page opens
        for (var i = 0; i < 10; i++) await Step(game);
        var clan = before - after > Spent ? name : "";
        Assert.True(await LongWait.Until(game, () => ClanManager.ClanNameString == clan));
    }

    [Fact]
    public async Task Displayed_price_is_the_one_that_is_charged()
    {
        await using var server = new TestServer();
        var player = await server.Join("Hunter");
        using var game = await Enter(server, player, 50_000, server.Port);
        new TankUpgrades(TankManager.AlwaysUnlockedTankId).PurchaseTank();
        PanelSelectorInfouUI.Instance!.ShowInGarage(Tanks.Hawker.GetTankID());
        for (var i = 0; i < 20; i++) await Step(game); // waits until the page no longer changes
        await server.Do($"INSERT INTO setting (scope, name, value) VALUES ('tier', '{Tanks.Hawker.Tier}', '17000')");
        BackEndManager.Instance!.GetTierPrice();
        await LongWait.Until(game, static () => Price() == 17_000);
        Assert.Equal(17_000, Price());
        Assert.Equal(StringUtils.ToMoney(17_000), PanelSelectorInfouUI.Instance.Offer.Price.Text);

        static int Price() => new TankUpgrades(Tanks.Hawker.GetTankID()).TankPriceCoins;
    }

    /// <summary>
    /// Checks that the server and the game end up with the same balance if the player goes on before the response arrives.
    /// </summary>
    private static async Task AssertSettled(GameHost game, TestServer server, ServerPlayer player, int after, bool isSceneLeft)
    {
        UserManager.Instance.SubCoins(Spent);
        UserManager.Instance.AddCoins(Earned);
        if (isSceneLeft) Scenes.Load(AppConstant.SceneMainMenu);
        await LongWait.Until(IsSettled, () => game.Advance(0.1));
        for (var i = 0; i < 10; i++) await Step(game); // checks that no further change follows
        Assert.True(await IsSettled(), $"{Coins}, {UserManager.Instance.ReservedCoins} aside, {await AtServer()} on the server");

        async Task<bool> IsSettled() =>
            (Coins, UserManager.Instance.Coins, await AtServer())
                == (after, after, after.ToString(CultureInfo.InvariantCulture));

        async Task<string> AtServer() => (await server.ProfileOf(player))[ProfileKeys.Coins];
    }

    /// <summary>Starts a game and signs in a player whose profile is stored on the server.</summary>
    private static async Task<GameHost> Enter(TestServer server, ServerPlayer player, int coins, int port)
    {
        await server.ProfileOf(player, put: Profile(player, coins));
        var game = GameHost.Start(new GameOptions
        {
            Options = { ["server"] = Ports.Address(port) },
            Content = WholeGame.Content,
        });
        Preferences.Set(ProfileKeys.AccountName, player.Nick);
        Secrets.Set(ProfileKeys.Password, player.Password);
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        await LongWait.Until(game, () => UserAccount.Instance.IsLogin && Coins == coins);
        Assert.Equal(coins, Coins);
        return game;
    }

    /// <summary>Orders a name or a clan and closes the game at once.</summary>
    /// <returns>The path of the player's data folder.</returns>
    private static async Task<string> OrderAndClose(TestServer server, ServerPlayer player, LossyProxy line, string name)
    {
        await server.ProfileOf(player, put: Profile(player, 1_000_000));
        var folder = System.IO.Directory.CreateTempSubdirectory("ordered-").FullName;
        using var game = await AccountGame.Enter(server, KnowPassword, folder, port: line.Port);
        await game.Until(static () => Coins == 1_000_000);
        if (name == "Hawk") BackEndManager.Instance!.ChangeNick(name);
        else ClanManager.CreateClan(name, "IW", static _ => { });
        Close(game.Host);
        return folder;

        static void KnowPassword() => AccountGame.StoreCredentials("Hunter", "secret77");
    }

    private static Server.Profile Profile(ServerPlayer player, int coins) => new(new()
    {
        [ProfileKeys.PlayerName] = player.Nick,
        [ProfileKeys.XP] = "100",
        [ProfileKeys.Coins] = coins.ToString(CultureInfo.InvariantCulture),
        [ProfileKeys.IsFreeNickChange] = "1",
    });

    /// <summary>Closes the game, which waits for the server's responses as long as necessary.</summary>
    private static void Close(GameHost game)
    {
        Http.ShutdownTimeout = TimeSpan.FromSeconds(LongWait.Seconds);
        game.Dispose();
    }

    private static Task Step(GameHost game)
    {
        game.Advance(0.1);
        return Task.Delay(20, TestContext.Current.CancellationToken);
    }
}
