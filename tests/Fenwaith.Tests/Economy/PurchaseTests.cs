using System.IO;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class PurchaseTests
{
    private const string ProfileFile = "stringpref";
    private const int StartCoins = 4000, StartGolds = 36, GoldsPerBattle = 25;

    private static UserSettings Settings => UserSettings.Instance;

    [Fact]
    public void Store_purchases_are_delivered_exactly_once_even_if_the_game_is_killed()
    {
        var store = new RepeatingStore();
        var random = new Random(7);
        var folder = Directory.CreateTempSubdirectory("purchases-");
        for (var runIndex = 0; runIndex <= 200; runIndex++)
        {
            using var game = StartGame(store, GetFolder(runIndex));
            for (var i = random.Next(4); i > 0; i--)
            {
                Buy(random.Next(3) switch { 0 => Sku.gold2800, 1 => Sku.bundlestarterpack, _ => Sku.platinumbattles30 });
                game.Advance(random.Next(3) / 60.0);
            }
            if (random.Next(2) == 0) Files.Finish();
            game.Advance(random.Next(3) / 60.0);
            Directory.CreateDirectory(GetFolder(runIndex + 1));
            var remainingFile = Path.Combine(GetFolder(runIndex), ProfileFile); // a killed game leaves only its saved profile
            if (File.Exists(remainingFile)) File.Copy(remainingFile, Path.Combine(GetFolder(runIndex + 1), ProfileFile));
        }

        using (var lastGame = StartGame(store, GetFolder(201)))
        {
            lastGame.Advance(0.1);
            Files.Finish();
            lastGame.Advance(0.1);

            Assert.Empty(store.UnfinishedOrders);
            Assert.True(store.SoldGoods.Gold > 0 && store.SoldGoods.Coins > 0);
            Assert.Equal(StartCoins + store.SoldGoods.Coins, Settings.Coins);
            var expectedGolds = StartGolds + store.SoldGoods.Gold + GoldsPerBattle * store.SoldGoods.PremiumBattles;
            Assert.Equal(expectedGolds, Settings.Golds + GoldsPerBattle * Settings.PlatinumBattles);
        }
        folder.Delete(recursive: true);

        string GetFolder(int runIndex) => Path.Combine(folder.FullName, $"{runIndex}");
    }

    private static GameHost StartGame(IStore store, string? folder = null)
    {
        var game = TestGame.StartGame(new() { DataFolder = folder });
        ExternalServices.Store = store;
        IAPManager.InitializePurchasing();
        return game;
    }

    private static void Buy(Sku sku) => IAPManager.BuyProductByProductId(sku);

    /// <summary>Each case lists the gold before the purchase, the product, and the gold, coins and premium battles after it.</summary>
    [Theory]
    [InlineData(1400, Sku.coins560t, 0, 280_000, 0)]
    [InlineData(1399, Sku.coins560t, 1399, 0, 0)]
    [InlineData(40_000, Sku.platinumbattles11000, 0, 0, 11_000)]
    [InlineData(0, Sku.bundleoperatorpack, 0, 1_750_000, 300)]
    [InlineData(0, Sku.gold78000, 78_000, 0, 0)]
    [InlineData(9, Sku.platinum7d, 9, 0, 0)]
    public void Gold_purchases_are_immediate_and_money_purchases_use_the_store(int initialGolds, Sku sku, int golds, int coins, int battles)
    {
        using var game = StartGame(new RepeatingStore());
        UserManager.Instance.Wallet.SetStartBalance(0, initialGolds);
        Buy(sku);
        game.Advance(0.1);
        Assert.Equal((golds, coins, battles), (Settings.Golds, Settings.Coins, Settings.PlatinumBattles));
    }

    [Fact]
    public void Coin_pack_bought_with_money_contains_the_advertised_amount()
    {
        var store = new RepeatingStore { UnfinishedOrders = { new("1", nameof(Sku.coins1155t)), new("2", nameof(Sku.platinumbattles90)) } };
        using var game = StartGame(store);
        game.Advance(0.1);
        Assert.Equal((StartCoins + 1_155_000, StartGolds, 90), (Settings.Coins, Settings.Golds, Settings.PlatinumBattles));
    }

    [Fact]
    public void Purchases_are_restored_once_into_a_new_profile()
    {
        using var game = StartGame(new RepeatingStore());
        Buy(Sku.elitedrone05raven);
        game.Advance(0.1);
        Settings.daoManager.DeleteAll();
        Assert.False(UserSettings.Instance.OwnedVehicles.Contains(Tanks.RavenELITE.GetTankID()));
        for (var i = 0; i < 2; i++)
        {
            IAPManager.RestorePurchases();
            game.Advance(0.1);
            Assert.True(UserSettings.Instance.OwnedVehicles.Contains(Tanks.RavenELITE.GetTankID()));
        }
        Assert.Single(Settings.ValidOrders.Split(','));
    }

    [Fact]
    public void Exchanging_all_gold_does_not_overflow_the_coins()
    {
        using var game = StartGame(new RepeatingStore());
        UserManager.Instance.Wallet.SetStartBalance(100, 12);
        Checkout.Instance.ExchangeGold(Settings.Golds);
        Assert.Equal((2500, 0), (Settings.Coins, Settings.Golds));
        UserManager.Instance.Wallet.SetStartBalance(int.MaxValue - 5, int.MaxValue);
        Checkout.Instance.ExchangeGold(Settings.Golds);
        Assert.Equal((int.MaxValue, 0), (Settings.Coins, Settings.Golds));
    }

    [Fact]
    [ExpectsErrors("Order 1 is for \"gold9\"")]
    public void Order_for_an_unknown_product_stays_unfinished_in_the_store()
    {
        var store = new RepeatingStore { UnfinishedOrders = { new("1", "gold9"), new("2", nameof(Sku.gold2800)) } };
        using var game = StartGame(store);
        game.Advance(0.1);
        Files.Finish();
        game.Advance(0.1);
        Assert.Equal((StartGolds + 2800, "gold9"), (Settings.Golds, Assert.Single(store.UnfinishedOrders).Product));
    }

    [Fact]
    public void Later_purchases_are_added_to_an_older_profile()
    {
        using var game = StartGame(new RepeatingStore());
        Settings.PlayerName = "Ann";
        Buy(Sku.gold2800);
        game.Advance(0.1);
        var orders = Settings.ValidOrders;
        Buy(Sku.gold7000);
        Buy(Sku.elitedrone05raven);
        game.Advance(0.1);
        Assert.True(Settings.RestoreFromJson($$"""{"pnk":"Ann","goldunsi":"2000","rod":"{{orders}}"}"""));
        Assert.Equal((9000, true), (Settings.Golds, UserSettings.Instance.OwnedVehicles.Contains(Tanks.RavenELITE.GetTankID())));
        Assert.True(Settings.RestoreFromJson($$"""{"pnk":"Ann","goldunsi":"50","rod":"{{Settings.ValidOrders}}"}"""));
        Assert.Equal(50, Settings.Golds);
    }
}
