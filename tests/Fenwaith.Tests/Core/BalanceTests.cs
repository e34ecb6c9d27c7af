using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class BalanceTests
{
    private static UserManager BalanceManager => UserManager.Instance;

    [Fact]
    public void Balance_is_never_negative_and_never_overflows()
    {
        using var game = GameHost.Start();
        UserSettings.Instance.daoManager.WriteString("unsi", "-240000"); // an older version let the player buy a name on credit
        Assert.Equal((0, false), (BalanceManager.Coins, BalanceManager.SubCoins(1)));
        BalanceManager.AddCoins(300);
        Assert.Equal((300, true, true), (BalanceManager.Coins, BalanceManager.SubCoins(300), BalanceManager.SubCoins(0)));
        BalanceManager.SetStartBalance(int.MaxValue - 5, int.MaxValue - 5);
        BalanceManager.AddCoinsForTutorial(1000);
        BalanceManager.AddGolds(1000);
        Assert.Equal((int.MaxValue, int.MaxValue), (BalanceManager.Coins, BalanceManager.Golds));
    }

    [Fact]
    public void Reserved_price_is_either_paid_or_returned_exactly_once()
    {
        using var game = GameHost.Start();
        BalanceManager.SetStartBalance(1000, 0);
        var (finishNamePayment, finishClanPayment) = (BalanceManager.ReserveCoins(600)!, BalanceManager.ReserveCoins(300)!);
        // The saved coins don't change until the payments are finished, in case the game is closed before that.
        Assert.Equal((100, 1000), (BalanceManager.Coins, UserSettings.Instance.Coins));
        Assert.True(BalanceManager.ReserveCoins(101) == null && !BalanceManager.SubCoins(101) && BalanceManager.SubCoins(100));
        finishNamePayment(true);
        finishNamePayment(false);
        finishClanPayment(false);
        finishClanPayment(true);
        Assert.Equal((300, 300, 0), (BalanceManager.Coins, UserSettings.Instance.Coins, BalanceManager.ReservedCoins));
    }

    [Fact]
    public void Player_who_bought_anything_counts_as_having_progress()
    {
        foreach (var purchase in (Action[])
        [
            static () => new Goods(Golds: 2800).AddToProfile(),
            static () => new Goods(PremiumBattles: 30).AddToProfile(),
            static () => new TankUpgrades(TankManager.AlwaysUnlockedTankId).MobilityLevel = 1,
            static () => BalanceManager.RememberValidOrder("coins560t:1"),
        ])
        {
            using var game = TestGame.StartGame();
            new TankUpgrades(TankManager.AlwaysUnlockedTankId).PurchaseTank();
            BalanceManager.AddCoins(TapPointerController.Price);
            Assert.True(BalanceManager.HasNoProgress);
            purchase();
            Assert.False(BalanceManager.HasNoProgress);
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
            Assert.False(BalanceManager.SubGolds(37, addPurchase: static () => BalanceManager.AddCoins(500)));
            Assert.True(BalanceManager.SubGolds(36, addPurchase: static () => BalanceManager.AddCoins(500)));
            Files.Finish();
            var savedProfile = new DaoManagerEncrypted();
            savedProfile.LoadPreferenc();
            Assert.Equal((4500, 0), (savedProfile.ReadInt("unsi", -1), savedProfile.ReadInt("goldunsi", -1)));
        }
        System.IO.Directory.Delete(folder, recursive: true);
    }
}
