using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class BalanceTests
{
    private static UserManager Balance => UserManager.Instance;

    [Fact]
    public void Balance_is_never_negative_and_never_overflows()
    {
        using var game = GameHost.Start();
        UserSettings.Instance.daoManager.WriteString("unsi", "-240000"); // an older version let the player buy a name on credit
        Assert.Equal((0, false), (Balance.Coins, Balance.SubCoins(1)));
        Balance.AddCoins(300);
        Assert.Equal((300, true, true), (Balance.Coins, Balance.SubCoins(300), Balance.SubCoins(0)));
        Balance.SetStartBalance(int.MaxValue - 5, int.MaxValue - 5);
        Balance.AddCoinsForTutorial(1000);
        Balance.AddGolds(1000);
        Assert.Equal((int.MaxValue, int.MaxValue), (Balance.Coins, Balance.Golds));
    }

    [Fact]
    public void Reserved_price_is_either_paid_or_returned_exactly_once()
    {
        using var game = GameHost.Start();
        Balance.SetStartBalance(1000, 0);
        var (finishNamePayment, finishClanPayment) = (Balance.ReserveCoins(600)!, Balance.ReserveCoins(300)!);
        // The profile still has all coins, in case the game is closed now.
        Assert.Equal((100, 1000), (Balance.Coins, UserSettings.Instance.Coins));
        Assert.True(Balance.ReserveCoins(101) == null && !Balance.SubCoins(101) && Balance.SubCoins(100));
        finishNamePayment(true);
        finishNamePayment(false);
        finishClanPayment(false);
        finishClanPayment(true);
        Assert.Equal((300, 300, 0), (Balance.Coins, UserSettings.Instance.Coins, Balance.ReservedCoins));
    }

    [Fact]
    public void Player_who_bought_anything_counts_as_having_progress()
    {
        foreach (var purchase in (Action[])
        [
            static () => new Goods(Golds: 2800).Grant(),
            static () => new Goods(PremiumBattles: 30).Grant(),
            static () => new TankUpgrades(TankManager.AlwaysUnlockedTankId).MobilityLevel = 1,
            static () => Balance.RememberValidOrder("coins560t:1"),
        ])
        {
            using var game = TestGame.StartGame();
            new TankUpgrades(TankManager.AlwaysUnlockedTankId).PurchaseTank();
            Balance.AddCoins(TapPointerController.Price);
            Assert.True(Balance.HasNoProgress);
            purchase();
            Assert.False(Balance.HasNoProgress);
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
            Assert.False(Balance.SubGolds(37, addPurchase: static () => Balance.AddCoins(500)));
            Assert.True(Balance.SubGolds(36, addPurchase: static () => Balance.AddCoins(500)));
            Files.Finish();
            var savedProfile = new DaoManagerEncrypted();
            savedProfile.LoadPreferenc();
            Assert.Equal((4500, 0), (savedProfile.ReadInt("unsi", -1), savedProfile.ReadInt("goldunsi", -1)));
        }
        System.IO.Directory.Delete(folder, recursive: true);
    }
}
