using System.Threading.Tasks;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// Players buy new names and clans from the server. Even if the request or the response is lost, the server and the game must end up with
/// the same balance.
/// </summary>
[Trait("Category", "Server")]
[ExpectsErrors(Ports.ConnectionRefusedText, "error occurred while sending")]
[Trait("Category", "Slow")]
public sealed class PaidRequestTests
{
    private const int SpentCoins = 240_000, EarnedCoins = 500;

    private static int Coins => UserSettings.Instance.Coins;

    [Theory]
    [InlineData(700_000, "Falcon", ConnectionFault.None, EarnedCoins)] // no coins are left to spend
    [InlineData(2_000_000, "Falcon", ConnectionFault.None, 1_300_000 - SpentCoins + EarnedCoins)]
    [InlineData(1_000_000, "Falcon", ConnectionFault.LostReply, 300_000 - SpentCoins + EarnedCoins)]
    [InlineData(1_000_000, "Falcon", ConnectionFault.LostRequest, 1_000_000 - SpentCoins + EarnedCoins)]
    [InlineData(1_000_000, "Kestrel", ConnectionFault.None, 1_000_000 - SpentCoins + EarnedCoins)] // the name is taken
    [InlineData(1_000_000, "Kestrel", ConnectionFault.LostReply, 1_000_000 - SpentCoins + EarnedCoins)]
    [InlineData(2_000_000, "Falcon", ConnectionFault.None, 1_300_000 - SpentCoins + EarnedCoins, true)]
    [InlineData(2_000_000, "Kestrel", ConnectionFault.None, 2_000_000 - SpentCoins + EarnedCoins, true)]
    public async Task New_name_is_paid_for_once_or_not_at_all(
        int initialCoins, string name, ConnectionFault connectionFault, int finalCoins, bool isMenuReloaded = false)
    {
        await using var server = new TestServer();
        await server.AddPlayer("Kestrel");
        var player = await server.AddPlayer("Hunter");
        using var proxy = new LossyProxy(server.Port, Endpoints.ChangeNick, connectionFault);
        using var game = await SignIn(server, player, initialCoins, proxy.Port);
        AccountPanelController.Instance!.Nick.Field.Entry.Text = name;
        AccountPanelController.Instance.SubmitNick();
        AccountPanelController.Instance.SubmitNick(); // the second click of a double click
        Assert.True(AccountPanelController.Instance.CanAffordNick); // until the response arrives, the player isn't asked to buy more coins
        await AssertSettled(game, server, player, finalCoins, isMenuReloaded);
        Assert.Equal(initialCoins - finalCoins > SpentCoins ? name : player.Nick, Preferences.GetText(ProfileKeys.AccountName));
    }

    [Fact]
    public async Task Player_who_used_the_free_name_on_another_device_sees_the_price_and_can_pay()
    {
        await using var server = new TestServer();
        var player = await server.AddPlayer("Hunter");
        Assert.Equal(Replies.Ok, await player.Ask(Endpoints.ChangeNick, ("nnick", "Hawk"), ("free", "1")));
        using var game = await SignIn(server, player with { Nick = "Hawk" }, 1_000_000, server.Port);
        UserSettings.Instance.IsFreeNickChange = false; // this device doesn't know yet that the free name has been used
        MenuManager.Instance!.PlayAnimation(PanelState.AccountPanelName);
        var accountPanel = AccountPanelController.Instance!;
        accountPanel.Nick.Field.Entry.Text = "Falcon";
        accountPanel.SubmitNick();
        var price = NumberFormatter.FormatGrouped(SharedPrices.NickChange);
        Assert.True(await WaitHelper.WaitUntil(game, () => accountPanel.Nick.PriceLabel.Text == UiText.NickChangePrice.Format(price)));
        accountPanel.SubmitNick();
        Assert.True(
            await WaitHelper.WaitUntil(game, static () => (Preferences.GetText(ProfileKeys.AccountName), Coins) == ("Falcon", 300_000)));
    }

    [Fact]
    public async Task Messages_about_a_name_are_not_shown_during_a_battle()
    {
        await using var server = new TestServer();
        await server.AddPlayer("Kestrel");
        using var game = await SignedInGame.StartGame(server);
        AccountPanelController.Instance!.Nick.Field.Entry.Text = "Kestrel";
        AccountPanelController.Instance.SubmitNick();
        GameNetwork.IsOfflineGame = true;
        Scenes.Load(AppConstant.SceneTutorial);
        await game.AdvanceUntil(static () =>
            GameManager.Instance != null && !BackEndManager.Session.UnsentData.HasPendingOrder(Endpoints.ChangeNick));
        Assert.Equal("nothing", SignedInGame.WindowText);
    }

    /// <summary>
    /// The game usually collects purchases for a few seconds before it sends them to the server. This player leaves before that.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task Booster_bought_right_before_leaving_is_saved_on_the_server(bool isGameClosed)
    {
        await using var server = new TestServer();
        var player = await server.AddPlayer("Hunter");
        using var game = await SignedInGame.StartGame(server, static () => SignedInGame.StoreCredentials("Hunter", "secret77"));
        Assert.True(new BoosterShop(new(10101, UserSettings.Instance), UserManager.Instance.Wallet, BackEndManager.Instance).TryBuy(new Booster(BoosterId.AmmoAP, 10101)));
        if (isGameClosed) CloseGame(game.Host);
        else
        {
            GameScenes.LoadResults();
            await game.AdvanceUntil(() => IsBoosterStored().GetAwaiter().GetResult());
        }
        Assert.True(await IsBoosterStored());

        async Task<bool> IsBoosterStored() => (await server.GetProfile(player))[VehicleKeys.GetBoostersKey(10101)] != "";
    }

    [Fact]
    public async Task Name_is_paid_for_on_the_server_if_the_game_closes_before_the_response_arrives()
    {
        await using var server = new TestServer();
        var player = await server.AddPlayer("Hunter");
        using var game = await SignIn(server, player, 1_000_000, server.Port);
        UserSettings.Instance.HelpHand++; // another change that the game has to send to the server
        BackEndManager.Instance!.Accounts.BuyNick("Falcon");
        CloseGame(game);
        Assert.Equal("300000", (await server.GetProfile(player))[ProfileKeys.Coins]);
    }

    [Theory]
    [InlineData("Hawk", 300_000, ConnectionFault.LostReply)]
    [InlineData("Hawk", 1_000_000, ConnectionFault.LostRequest)]
    [InlineData("Iron Wolves", 0, ConnectionFault.LostReply)]
    [InlineData("Hawk", 300_000, ConnectionFault.LostReply, "another1")] // the password is changed on another device in the meantime
    public async Task Order_without_a_response_is_settled_at_the_next_start(
        string name, int finalCoins, ConnectionFault connectionFault, string newPassword = "")
    {
        await using var server = new TestServer();
        var player = await server.AddPlayer("Hunter");
        using var proxy = new LossyProxy(server.Port, name == "Hawk" ? Endpoints.ChangeNick : Endpoints.CreateClan, connectionFault);
        var folder = await OrderAndClose(server, player, proxy, name);
        var hasNewPassword = newPassword != "";
        if (hasNewPassword) await (await (player with { Nick = name }).SignIn()).Ask(Endpoints.ChangePassword, ("npsw", newPassword));
        using (var game = await SignedInGame.StartGame(server, dataFolder: folder, waitsForSignIn: !hasNewPassword, port: proxy.Port))
        {
            if (hasNewPassword)
            {
                await game.AdvanceUntil(static () => SignedInGame.IsMessageShown(SystemMessages.PasswordChanged));
                game.FillInWindow(newPassword);
            }
            await game.AdvanceUntil(() => SignedInGame.IsSignedIn && UserManager.Instance.Wallet.Coins == finalCoins);
            await game.AdvanceUntil(() => finalCoins < 1_000_000 == (SignedInGame.Nick == name || Social.Instance.Clan.IsJoined));
        }
        System.IO.Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public async Task Player_is_told_why_a_second_order_fails_during_an_outage()
    {
        await using var server = new TestServer();
        var player = await server.AddPlayer("Hunter");
        using var proxy = new LossyProxy(server.Port, Endpoints.ChangeNick, ConnectionFault.LostReply);
        var folder = await OrderAndClose(server, player, proxy, "Hawk");
        proxy.FailNextRequest(Endpoints.LogIn, ConnectionFault.LostRequest, isPermanent: true);
        using (var game = await SignedInGame.StartGame(server, dataFolder: folder, waitsForSignIn: false, port: proxy.Port))
        {
            await game.AdvanceUntil(static () => UserManager.Instance.Wallet.Coins == 300_000);
            BackEndManager.Instance!.Accounts.BuyNick("Falcon");
            Assert.True(SignedInGame.IsMessageShown(SystemMessages.ConnectionProblem), SignedInGame.WindowText);
            proxy.FailNextRequest(Endpoints.LogIn, ConnectionFault.None);
            await game.AdvanceUntil(static () => SignedInGame.IsSignedIn && (SignedInGame.Nick, Coins) == ("Hawk", 300_000));
        }
        System.IO.Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public async Task Price_is_refunded_at_once_without_a_server()
    {
        await using var server = new TestServer();
        var player = await server.AddPlayer("Hunter");
        var proxy = new LossyProxy(server.Port, Endpoints.ChangeNick, ConnectionFault.None);
        using var game = await SignIn(server, player, 800_000, proxy.Port);
        proxy.Dispose();
        await AdvanceStep(game);
        BackEndManager.Instance!.Accounts.BuyNick("Falcon");
        Assert.Equal(100_000, UserManager.Instance.Wallet.Coins);
        await WaitHelper.WaitUntil(game, static () => UserManager.Instance.Wallet.Coins >= 800_000);
        Assert.Equal(800_000, UserManager.Instance.Wallet.Coins);
        var message = Scenes.Find("WindowSystemMessage")!.Get<WindowsSystemMessagesuUI>()!;
        Assert.Equal(SystemMessages.ConnectionProblem.Text, message.TextLabel.Text);
    }

    [Theory]
    [InlineData(1_000_000, "Iron Wolves", ConnectionFault.None, EarnedCoins)]
    [InlineData(3_000_000, "Iron Wolves", ConnectionFault.None, 2_000_000 - SpentCoins + EarnedCoins)]
    [InlineData(3_000_000, "Iron Wolves", ConnectionFault.LostReply, 2_000_000 - SpentCoins + EarnedCoins)]
    [InlineData(3_000_000, "Iron Wolves", ConnectionFault.LostRequest, 3_000_000 - SpentCoins + EarnedCoins)]
    [InlineData(3_000_000, "Red Foxes", ConnectionFault.None, 3_000_000 - SpentCoins + EarnedCoins)] // the name is taken
    [InlineData(3_000_000, "Iron Wolves", ConnectionFault.None, 2_000_000 - SpentCoins + EarnedCoins, true)]
    public async Task Clan_is_paid_for_once_or_not_at_all(
        int initialCoins, string name, ConnectionFault connectionFault, int finalCoins, bool isMenuReloaded = false)
    {
        await using var server = new TestServer();
        var clanFounder = await server.AddPlayer("Kestrel");
        var player = await server.AddPlayer("Hunter");
        await server.GetProfile(clanFounder, newProfile: CreateProfile(clanFounder, 1_000_000));
        Assert.Equal(Replies.Ok, await clanFounder.Ask(Endpoints.CreateClan, ("name", "Red Foxes"), ("label", "RF")));
        using var proxy = new LossyProxy(server.Port, Endpoints.CreateClan, connectionFault);
        using var game = await SignIn(server, player, initialCoins, proxy.Port);
        for (var clickIndex = 0; clickIndex < 2; clickIndex++) Social.Instance.ClanActions.Founding.Found(name, "IW", static _ => { });
        await AssertSettled(game, server, player, finalCoins, isMenuReloaded);
        Social.Instance.Clan.Load(); // the game also calls this when the clan page opens
        for (var i = 0; i < 10; i++) await AdvanceStep(game);
        var expectedClan = initialCoins - finalCoins > SpentCoins ? name : "";
        Assert.True(await WaitHelper.WaitUntil(game, () => Social.Instance.Clan.Name == expectedClan));
    }

    [Fact]
    public async Task Displayed_price_is_the_one_that_is_charged()
    {
        await using var server = new TestServer();
        var player = await server.AddPlayer("Hunter");
        using var game = await SignIn(server, player, 50_000, server.Port);
        new TankUpgrades(TankManager.AlwaysUnlockedTankId).PurchaseTank();
        PanelSelectorInfouUI.Instance!.ShowInGarage(Tanks.Hawker.GetTankID());
        for (var i = 0; i < 20; i++) await AdvanceStep(game); // waits until the page no longer changes
        await server.Execute($"INSERT INTO setting (scope, name, value) VALUES ('tier', '{Tanks.Hawker.Tier}', '17000')");
        BackEndManager.Instance!.Prices.FetchVehiclePrices();
        await WaitHelper.WaitUntil(game, static () => GetPrice() == 17_000);
        Assert.Equal(17_000, GetPrice());
        Assert.Equal(NumberFormatter.FormatPrice(17_000), PanelSelectorInfouUI.Instance.Offer.Price.Amount.Text);

        static int GetPrice() => new TankUpgrades(Tanks.Hawker.GetTankID()).TankPriceCoins;
    }

    /// <summary>
    /// Spends and earns coins before the server's response arrives, and may reload the menu. Then checks that the server and the game end
    /// up with the same balance.
    /// </summary>
    private static async Task AssertSettled(GameHost game, TestServer server, ServerPlayer player, int finalCoins, bool isMenuReloaded)
    {
        UserManager.Instance.Wallet.TryPayCoins(SpentCoins);
        UserManager.Instance.Wallet.AddCoins(EarnedCoins);
        if (isMenuReloaded) Scenes.Load(AppConstant.SceneMainMenu);
        await WaitHelper.WaitUntil(IsSettled, () => game.Advance(0.1));
        for (var i = 0; i < 10; i++) await AdvanceStep(game); // checks that no further change follows
        Assert.True(await IsSettled(), $"{Coins}, {UserManager.Instance.Wallet.ReservedCoins} aside, {await GetServerCoins()} on the server");

        async Task<bool> IsSettled() =>
            (Coins, UserManager.Instance.Wallet.Coins, await GetServerCoins())
                == (finalCoins, finalCoins, finalCoins.ToString(CultureInfo.InvariantCulture));

        async Task<string> GetServerCoins() => (await server.GetProfile(player))[ProfileKeys.Coins];
    }

    /// <summary>Starts a game and signs in a player whose profile is stored on the server.</summary>
    private static async Task<GameHost> SignIn(TestServer server, ServerPlayer player, int coins, int port)
    {
        await server.GetProfile(player, newProfile: CreateProfile(player, coins));
        var game = GameHost.Start(new GameOptions
        {
            Options = { ["server"] = Ports.GetAddress(port) },
            Assemblies = GameAssemblies.Content,
        });
        Preferences.Set(ProfileKeys.AccountName, player.Nick);
        Secrets.Set(ProfileKeys.Password, player.Password);
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        await WaitHelper.WaitUntil(game, () => UserAccount.Instance.IsLogin && Coins == coins);
        Assert.Equal(coins, Coins);
        return game;
    }

    /// <summary>Orders a name or a clan, and closes the game immediately.</summary>
    /// <returns>The path of the player's data folder.</returns>
    private static async Task<string> OrderAndClose(TestServer server, ServerPlayer player, LossyProxy proxy, string name)
    {
        await server.GetProfile(player, newProfile: CreateProfile(player, 1_000_000));
        var folder = System.IO.Directory.CreateTempSubdirectory("ordered-").FullName;
        using var game = await SignedInGame.StartGame(server, SetCredentials, folder, port: proxy.Port);
        await game.AdvanceUntil(static () => Coins == 1_000_000);
        if (name == "Hawk") BackEndManager.Instance!.Accounts.BuyNick(name);
        else Social.Instance.ClanActions.Founding.Found(name, "IW", static _ => { });
        CloseGame(game.Host);
        return folder;

        static void SetCredentials() => SignedInGame.StoreCredentials("Hunter", "secret77");
    }

    private static Server.Profile CreateProfile(ServerPlayer player, int coins) => new(new()
    {
        [ProfileKeys.PlayerName] = player.Nick,
        [ProfileKeys.XP] = "100",
        [ProfileKeys.Coins] = coins.ToString(CultureInfo.InvariantCulture),
        [ProfileKeys.HasUsedFreeNickChangeKey] = "1",
    });

    /// <summary>Closes the game, which waits for the server's responses as long as necessary.</summary>
    private static void CloseGame(GameHost game)
    {
        Http.ShutdownTimeout = TimeSpan.FromSeconds(WaitHelper.TimeoutSeconds);
        game.Dispose();
    }

    private static Task AdvanceStep(GameHost game)
    {
        game.Advance(0.1);
        return Task.Delay(20, TestContext.Current.CancellationToken);
    }
}
