using System.IO;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class PurchaseTests
{
    private const string Profile = "stringpref";
    private const int Coins = 4000, Golds = 36, GoldsForBattle = 25;

    private static UserSettings Settings => UserSettings.Instance;

    [Fact]
    public void Whatever_is_bought_survives_kills_and_comes_once()
    {
        var till = new Till();
        var random = new Random(7);
        var folder = Directory.CreateTempSubdirectory("purchases-");
        for (var kill = 0; kill <= 200; kill++)
        {
            using var game = Open(till, Folder(kill));
            for (var i = random.Next(4); i > 0; i--)
            {
                Buy(random.Next(3) switch { 0 => Sku.gold2800, 1 => Sku.bundlestarterpack, _ => Sku.platinumbattles30 });
                game.Advance(random.Next(3) / 60.0);
            }
            if (random.Next(2) == 0) Files.Finish();
            game.Advance(random.Next(3) / 60.0);
            Directory.CreateDirectory(Folder(kill + 1));
            var left = Path.Combine(Folder(kill), Profile); // all that a kill leaves
            if (File.Exists(left)) File.Copy(left, Path.Combine(Folder(kill + 1), Profile));
        }

        using (var last = Open(till, Folder(201)))
        {
            last.Advance(0.1);
            Files.Finish();
            last.Advance(0.1);

            Assert.Empty(till.Unfinished);
            Assert.True(till.Sold.Golds > 0 && till.Sold.Coins > 0);
            Assert.Equal(Coins + till.Sold.Coins, Settings.Coins);
            var worth = Golds + till.Sold.Golds + GoldsForBattle * till.Sold.PremiumBattles;
            Assert.Equal(worth, Settings.Golds + GoldsForBattle * Settings.PlatinumBattles);
        }
        folder.Delete(recursive: true);

        string Folder(int game) => Path.Combine(folder.FullName, $"{game}");
    }

    private static GameHost Open(IStore store, string? folder = null)
    {
        var game = TestGame.Start(new() { DataFolder = folder });
        Outside.Store = store;
        IAPManager.InitializePurchasing();
        return game;
    }

    private static void Buy(Sku sku) => IAPManager.BuyProductByProductId(sku);

    /// <summary>Gold and coins before, what is clicked, and both afterwards with the premium battles.</summary>
    [Theory]
    [InlineData(1400, Sku.coins560t, 0, 280_000, 0)]
    [InlineData(1399, Sku.coins560t, 1399, 0, 0)]
    [InlineData(40_000, Sku.platinumbattles11000, 0, 0, 11_000)]
    [InlineData(0, Sku.bundleoperatorpack, 0, 1_750_000, 300)]
    [InlineData(0, Sku.gold78000, 78_000, 0, 0)]
    [InlineData(9, Sku.platinum7d, 9, 0, 0)]
    public void Gold_buys_at_once_and_money_through_the_store(int before, Sku sku, int golds, int coins, int battles)
    {
        using var game = Open(new Till());
        UserManager.Instance.BeginWith(0, before);
        Buy(sku);
        game.Advance(0.1);
        Assert.Equal((golds, coins, battles), (Settings.Golds, Settings.Coins, Settings.PlatinumBattles));
    }

    [Fact]
    public void Money_brings_other_amounts_of_coins_than_gold()
    {
        var till = new Till { Unfinished = { new("1", nameof(Sku.coins1155t)), new("2", nameof(Sku.platinumbattles90)) } };
        using var game = Open(till);
        game.Advance(0.1);
        Assert.Equal((Coins + 1_155_000, Golds, 90), (Settings.Coins, Settings.Golds, Settings.PlatinumBattles));
    }

    [Fact]
    public void What_was_bought_comes_back_into_another_profile_once()
    {
        using var game = Open(new Till());
        Buy(Sku.elitedrone05raven);
        game.Advance(0.1);
        Settings.daoManager.DeleteAll();
        Assert.False(TankUpgrades.IsTankPurchased(Tanks.RavenELITE.GetTankID()));
        for (var i = 0; i < 2; i++)
        {
            IAPManager.RestorePurchases();
            game.Advance(0.1);
            Assert.True(TankUpgrades.IsTankPurchased(Tanks.RavenELITE.GetTankID()));
        }
        Assert.Single(Settings.ValidOrders.Split(','));
    }

    [Fact]
    public void All_gold_is_changed_and_a_full_purse_stays_full()
    {
        using var game = Open(new Till());
        UserManager.Instance.BeginWith(100, 12);
        IAPManager.Exchange(Settings.Golds);
        Assert.Equal((2500, 0), (Settings.Coins, Settings.Golds));
        UserManager.Instance.BeginWith(int.MaxValue - 5, int.MaxValue);
        IAPManager.Exchange(Settings.Golds);
        Assert.Equal((int.MaxValue, 0), (Settings.Coins, Settings.Golds));
    }

    [Fact]
    [ExpectsErrors("Order 1 is for \"gold9\"")]
    public void An_order_that_this_version_does_not_know_stays_with_the_store()
    {
        var till = new Till { Unfinished = { new("1", "gold9"), new("2", nameof(Sku.gold2800)) } };
        using var game = Open(till);
        game.Advance(0.1);
        Files.Finish();
        game.Advance(0.1);
        Assert.Equal((Golds + 2800, "gold9"), (Settings.Golds, Assert.Single(till.Unfinished).Product));
    }

    [Fact]
    public void An_older_profile_gets_what_was_paid_for_since()
    {
        using var game = Open(new Till());
        Settings.PlayerName = "Ann";
        Buy(Sku.gold2800);
        game.Advance(0.1);
        var orders = Settings.ValidOrders;
        Buy(Sku.gold7000);
        Buy(Sku.elitedrone05raven);
        game.Advance(0.1);
        Assert.True(Settings.RestoreFromJson($$"""{"pnk":"Ann","goldunsi":"2000","rod":"{{orders}}"}"""));
        Assert.Equal((9000, true), (Settings.Golds, TankUpgrades.IsTankPurchased(Tanks.RavenELITE.GetTankID())));
        Assert.True(Settings.RestoreFromJson($$"""{"pnk":"Ann","goldunsi":"50","rod":"{{Settings.ValidOrders}}"}"""));
        Assert.Equal(50, Settings.Golds);
    }
}
