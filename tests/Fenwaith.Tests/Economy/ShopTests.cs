using System.Threading.Tasks;
using Fenwaith.Content;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class ShopTests
{
    private static UserSettings Settings => UserSettings.Instance;
    private static ShopPanelController Shop => ShopPanelController.Instance!;

    [Fact]
    [Trait("Category", "Server")]
    public async Task Shop_purchases_are_also_available_on_another_device()
    {
        await using var server = new TestServer();
        const string password = "secret77";
        string nick;
        (int Coins, int Golds, int PremiumBattles) balance;
        using (var game = OpenHangar(server.Port, static () => Secrets.Set(ProfileKeys.Password, password)))
        {
            await AdvanceUntil(game, IsSignedIn);
            nick = Preferences.GetText(ProfileKeys.AccountName);
            UserManager.Instance.Wallet.SetStartBalance(1000, 0);
            Sku[] boughtSkus = [Sku.gold7000, Sku.coins560t, Sku.platinumbattles90, Sku.bundlestarterpack, Sku.elitedrone05raven];
            foreach (var sku in boughtSkus)
            {
                Shop.Open(Products.All.First(item => item.Sku == sku).Page);
                game.Advance(0.5);
                Click(game, Scenes.Find(sku.ToString())!);
                if (Scenes.Find("TrialStore") != null) Press(game, Key.Enter);
                game.Advance(4); // until the player has read the message
            }

            balance = (Settings.Coins, Settings.Golds, Settings.PlatinumBattles);
            Assert.Equal((1000 + 280_000 + 55_000, 7000 - 1400 - 1600, 120), balance);
            Assert.Equal(NumberFormatter.FormatPrice(balance.Coins), Shop.Node.Find("Wallet")!.Get<WalletView>()!.CoinsLabel.Text);
            Assert.True(TankViewerControlleruUI.Instance!.IsOpen);
            Press(game, Key.Enter); // selects the vehicle
            Assert.Equal(Tanks.RavenELITE.GetTankID(), Settings.SelectedTankId);

            var player = new ServerPlayer(server.Port, nick, password);
            await WaitHelper.WaitUntil(IsPurchaseStored, () => game.Advance(0.1));

            async Task<bool> IsPurchaseStored() => (await server.GetProfile(player))[ProfileKeys.PremiumBattles] == "120";
        }

        using var secondDevice = OpenHangar(server.Port, () =>
        {
            Preferences.Set(ProfileKeys.AccountName, nick);
            Secrets.Set(ProfileKeys.Password, password);
        });
        await AdvanceUntil(secondDevice, () => IsSignedIn() && (Settings.Coins, Settings.Golds, Settings.PlatinumBattles) == balance);
        Assert.True(UserSettings.Instance.OwnedVehicles.Contains(Tanks.RavenELITE.GetTankID()));
    }

    [Fact]
    public void Missing_money_leads_to_the_right_shop_page_and_back()
    {
        using var game = OpenHangar();
        UserManager.Instance.Wallet.SetStartBalance(0, 0);
        UpgradeuUI.Instance!.Open(TankUpgradeEnum.Shield);
        AssertLeadsToShop(ShoppingEnum.Coins, UpgradeuUI.Instance);
        PanelSelectorInfouUI.Instance!.ShowInGarage(Tanks.RavenELITE.GetTankID());
        AssertLeadsToShop(ShoppingEnum.AceTank, PanelSelectorInfouUI.Instance);
        Assert.Equal(Tanks.RavenELITE.GetTankID(), CameraMovementPaths.Instance!.GetActualDroneID());

        MenuManager.Instance!.PlayAnimation(PanelState.AccountPanelName);
        WindowManager.ShowWindowSystemMessage()!.OfferShop(SystemMessages.NotEnoughCoins, ShoppingEnum.Coins);
        game.Advance(0.5);
        Press(game, Key.Enter);
        Assert.Equal((true, true, null), (Shop.IsOpen, Shop.TabContents[ShoppingEnum.Coins].IsOn, MenuManager.Instance.CurrentPanel));
        Press(game, Key.Escape);
        Assert.True(MenuManager.Instance.IsPanelShowNow(PanelState.AccountPanelName));

        Shop.Open(ShoppingEnum.PremiumAccount);
        game.Advance(0.5);
        Click(game, Scenes.Find(nameof(Sku.platinumbattles30))!);
        game.Advance(0.5);
        Press(game, Key.Enter); // the message offers to buy gold
        Assert.True(Shop.TabContents[ShoppingEnum.Golds].IsOn);

        void AssertLeadsToShop(ShoppingEnum page, HangarPage previousPage)
        {
            game.Advance(0.5);
            Press(game, Key.Enter);
            Assert.Equal((true, true, false), (Shop.IsOpen, Shop.TabContents[page].IsOn, previousPage.IsOpen));
            Press(game, Key.Escape);
            Assert.Equal((false, true), (Shop.IsOpen, previousPage.IsOpen));
        }
    }

    [Fact]
    public void All_gold_is_exchanged_only_after_confirmation()
    {
        using var game = OpenHangar();
        UserManager.Instance.Wallet.SetStartBalance(0, 12);
        Shop.Open(ShoppingEnum.Coins);
        game.Advance(0.5);
        Click(game, Shop.ExchangeTile.Node);
        Press(game, Key.Escape);
        Assert.Equal((0, 12), (Settings.Coins, Settings.Golds));
        Click(game, Shop.ExchangeTile.Node);
        UserManager.Instance.Wallet.AddGold(2800); // the store delivers an order while the game asks for confirmation
        Press(game, Key.Enter);
        Assert.Equal((2400, 2800), (Settings.Coins, Settings.Golds));
    }

    [Fact]
    public void Discounted_price_is_both_shown_and_charged()
    {
        using var game = OpenHangar();
        UserManager.Instance.Wallet.SetStartBalance(0, 1000);
        Shop.Open(ShoppingEnum.PremiumAccount);
        Shop.SetDiscountPlatinumAccount();
        game.Advance(0.5);
        var offerTile = Scenes.Find(nameof(Sku.platinumbattles30))!;
        var price = ((GoldPriceView)Shop.ProductTiles.First(static item => item.Product.Sku == Sku.platinumbattles30).Price).Labels[0].Text;
        Click(game, offerTile);
        Assert.Equal(("600.-", 400, 30), (price, Settings.Golds, Settings.PlatinumBattles));
    }

    [Fact]
    public void Cancelled_purchase_costs_and_grants_nothing()
    {
        using var game = OpenHangar();
        var golds = Settings.Golds;
        Shop.Open(ShoppingEnum.Golds);
        game.Advance(0.5);
        Click(game, Scenes.Find(nameof(Sku.gold2800))!);
        Press(game, Key.Escape);
        Assert.Equal((true, golds), (Shop.IsOpen, Settings.Golds));

        Click(game, Scenes.Find(nameof(Sku.gold2800))!);
        Scenes.Load(AppConstant.SceneMainMenu); // the menu reloads in the middle of the purchase
        game.Advance(0.5);
        Assert.Equal(golds, Settings.Golds);

        Shop.Open(ShoppingEnum.Golds);
        game.Advance(0.5);
        Click(game, Scenes.Find(nameof(Sku.gold2800))!);
        Press(game, Key.Enter);
        game.Advance(0.1);
        Assert.Equal(golds + 2800, Settings.Golds);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Gold_balance_is_highlighted_where_gold_can_be_exchanged(bool isAfterBattle)
    {
        using var game = OpenHangar();
        if (isAfterBattle) Scenes.Load(AppConstant.SceneGameResults);
        game.Advance(1);
        foreach (var (page, isHighlighted) in new[] { (ShoppingEnum.Coins, true), (ShoppingEnum.Golds, false) })
        {
            Shop.Open(page);
            game.Advance(0.5);
            Assert.Equal(isHighlighted, Shop.Node.Find("Glow")!.Get<Animator>()!.GetParameter(FramePanel.StateParameter) == 1);
        }
    }

    [Fact]
    public void Videos_after_a_battle_pay_once_and_medals_wait_for_the_shop_to_close()
    {
        using var game = OpenHangar();
        SimulateBattle();
        Preferences.Set("frcoins", 1);
        Scenes.Load(AppConstant.SceneGameResults);
        game.Advance(1.5);
        var medals = Scenes.Find("GameResults")!.Get<MedalResultController>()!.Medals;
        Shop.Open(ShoppingEnum.Coins);
        game.Advance(10);
        Assert.DoesNotContain(medals, static medal => medal.IsOn);
        Assert.Null(Scenes.Find(UiText.FreeCoins.Name));
        Press(game, Key.Escape);
        game.Advance(4);
        Assert.NotEmpty(medals);
        Assert.All(medals, static medal => Assert.True(medal.IsOn));
        Click(game, Scenes.Find(UiText.Gift.Name)!); // the game offers the videos after the gift
        game.Advance(4);

        var coins = Settings.Coins;
        var reward = RewardedAdsManager.GetCoins(GameStats.Instance.GetMyPlayerStats().Coins);
        var button = Scenes.Find(UiText.FreeCoins.Name)!;
        Click(game, button);
        Press(game, Key.Escape); // skips the video
        Assert.Equal(coins, Settings.Coins);
        Click(game, button);
        game.Advance(5.2);
        Assert.Equal(coins + reward, Settings.Coins);
        Press(game, Key.Escape);
        Click(game, button);
        Assert.False(button.IsOn);
        game.Advance(4.5);
        Scenes.Load(AppConstant.SceneMainMenu); // the menu opens just before the video ends
        game.Advance(1);
        Assert.Equal(coins + reward, Settings.Coins);
    }

    [Theory]
    [InlineData(3000, 1100)]
    [InlineData(0, 500)]
    [InlineData(2502, 1000)]
    public void Video_reward_grows_with_the_battle_reward(int battleReward, int videoReward) =>
        Assert.Equal(videoReward, RewardedAdsManager.GetCoins(battleReward));

    /// <summary>Simulates a battle that earned medals, and a bonus that isn't included in the reward for the video.</summary>
    private static void SimulateBattle()
    {
        var vehicle = Library.Find<Template>(Tanks.Mosquito.TemplatePath)!.Instantiate().Get<VehicleController>()!;
        vehicle.NickName = "Ann";
        vehicle.PlayerId = 1;
        vehicle.isMine = true;
        vehicle.isTeamA = true;
        vehicle.TankId = Tanks.Mosquito.GetTankID();
        GameConfig.Player = new() { ID = 1, IsTeamA = true };
        GameStats.Instance.RefreshPlayers([vehicle]);
        vehicle.Node.Destroy();
        var stats = GameStats.Instance.GetMyPlayerStats();
        stats.Damage = 2000;
        stats.Kills = 6;
        stats.HasReturnedYouFlag = true;
        GameStats.Instance.GameIsOver(GameResultEnum.Victory, 100, 60);
        new BattleMedals(GameStats.Instance).Award();
    }

    private static GameHost OpenHangar(int port = 0, Action? prepare = null)
    {
        var options = new GameOptions { Assemblies = GameAssemblies.Content, Seed = 1 };
        if (port > 0) options.Options["server"] = Ports.GetAddress(port);
        var game = GameHost.Start(options);
        ExternalServices.Store = new TrialStore();
        ExternalServices.Videos = new TrialVideos();
        Settings.IsSelectVoiceLanguage = true;
        prepare?.Invoke();
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(2);
        return game;
    }

    private static bool IsSignedIn() => UserAccount.Instance.IsLogin && BackEndManager.Instance is { IsBestBackupUploaded: true };

    private static async Task AdvanceUntil(GameHost game, Func<bool> condition) => Assert.True(await WaitHelper.WaitUntil(game, condition));

    private static void Click(GameHost game, Node button)
    {
        game.MovePointer(button.Area.Centre);
        game.Advance(1); // new windows ignore input for a moment
        game.PressPointer();
        game.Advance(0.1);
        game.ReleasePointer();
        game.Advance(0.3);
    }

    private static void Press(GameHost game, Key key)
    {
        game.Advance(1); // new windows ignore input for a moment
        game.Press(key);
        game.Advance(0.1);
        game.Release(key);
        game.Advance(0.3);
    }
}
