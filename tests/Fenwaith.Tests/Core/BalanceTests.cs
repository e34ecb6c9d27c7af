using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class BalanceTests
{
    private static Wallet Wallet => UserManager.Instance.Wallet;

    [Fact]
    public void Balance_is_never_negative_and_never_overflows()
    {
        using var game = GameHost.Start();
        UserSettings.Instance.daoManager.WriteString("unsi", "-240000"); // an older version let the player buy a name on credit
        Assert.Equal((0, false), (Wallet.Coins, Wallet.TryPayCoins(1)));
        Wallet.AddCoins(300);
        Assert.Equal((300, true, true), (Wallet.Coins, Wallet.TryPayCoins(300), Wallet.TryPayCoins(0)));
        Wallet.SetStartBalance(int.MaxValue - 5, int.MaxValue - 5);
        Wallet.AddCoins(1000);
        Wallet.AddGold(1000);
        Assert.Equal((int.MaxValue, int.MaxValue), (Wallet.Coins, Wallet.Gold));
    }

    [Fact]
    public void Reserved_price_is_either_paid_or_returned_exactly_once()
    {
        using var game = GameHost.Start();
        Wallet.SetStartBalance(1000, 0);
        var (namePayment, clanPayment) = (Wallet.ReserveCoins(600)!, Wallet.ReserveCoins(300)!);
        // The saved coins don't change until the payments are finished, in case the game is closed before that.
        Assert.Equal((100, 1000), (Wallet.Coins, UserSettings.Instance.Coins));
        Assert.True(Wallet.ReserveCoins(101) == null && !Wallet.TryPayCoins(101) && Wallet.TryPayCoins(100));
        namePayment.Settle(true);
        namePayment.Settle(false);
        clanPayment.Settle(false);
        clanPayment.Settle(true);
        Assert.Equal((300, 300, 0), (Wallet.Coins, UserSettings.Instance.Coins, Wallet.ReservedCoins));
    }

    [Fact]
    public void Player_who_bought_anything_counts_as_having_progress()
    {
        foreach (var purchase in (Action[])
        [
            static () => UserManager.Instance.AddGoods(new(Gold: 2800)),
            static () => UserManager.Instance.AddGoods(new(PremiumBattles: 30)),
            static () => new TankUpgrades(TankManager.AlwaysUnlockedTankId).MobilityLevel = 1,
            static () => UserManager.Instance.RememberValidOrder("coins560t:1"),
        ])
        {
            using var game = TestGame.StartGame();
            new TankUpgrades(TankManager.AlwaysUnlockedTankId).PurchaseTank();
            Wallet.AddCoins(TourReward.Coins);
            Assert.True(UserManager.Instance.HasNoProgress);
            purchase();
            Assert.False(UserManager.Instance.HasNoProgress);
        }
    }

    [Fact]
    public void Gold_and_the_purchased_goods_are_saved_together()
    {
        var folder = System.IO.Directory.CreateTempSubdirectory("purse-").FullName;
        using (var game = GameHost.Start(new() { DataFolder = folder }))
        {
            Scenes.Root.Add(new Node("BackEndManager") { new BackEndManager() });
            game.Advance(0.1);
            UserSettings.Instance.SaveStartingValue();
            Assert.False(Wallet.TryPayGold(37, addPurchase: static () => Wallet.AddCoins(500)));
            Assert.True(Wallet.TryPayGold(36, addPurchase: static () => Wallet.AddCoins(500)));
            Files.Finish();
            var savedProfile = new ProfileStore();
            savedProfile.LoadPreferenc();
            Assert.Equal((4500, 0), (savedProfile.ReadInt("unsi", -1), savedProfile.ReadInt("goldunsi", -1)));
        }
        System.IO.Directory.Delete(folder, recursive: true);
    }
}
