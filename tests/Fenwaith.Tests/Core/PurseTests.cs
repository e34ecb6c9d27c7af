using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class PurseTests
{
    private static UserManager Purse => UserManager.Instance;

    [Fact]
    public void Balance_is_never_negative_and_never_overflows()
    {
        using var game = GameHost.Start();
        UserSettings.Instance.daoManager.WriteString("unsi", "-240000"); // an older version sold the player a name on credit
        Assert.Equal((0, false), (Purse.Coins, Purse.SubCoins(1)));
        Purse.AddCoins(300);
        Assert.Equal((300, true, true), (Purse.Coins, Purse.SubCoins(300), Purse.SubCoins(0)));
        Purse.BeginWith(int.MaxValue - 5, int.MaxValue - 5);
        Purse.AddCoinsForTutorial(1000);
        Purse.AddGolds(1000);
        Assert.Equal((int.MaxValue, int.MaxValue), (Purse.Coins, Purse.Golds));
    }

    [Fact]
    public void Reserved_price_is_either_paid_or_returned_exactly_once()
    {
        using var game = GameHost.Start();
        Purse.BeginWith(1000, 0);
        var (name, clan) = (Purse.LayAside(600)!, Purse.LayAside(300)!);
        Assert.Equal((100, 1000), (Purse.Coins, UserSettings.Instance.Coins)); // still in the profile, as the game may be closed now
        Assert.True(Purse.LayAside(101) == null && !Purse.SubCoins(101) && Purse.SubCoins(100));
        name(true);
        name(false);
        clan(false);
        clan(true);
        Assert.Equal((300, 300, 0), (Purse.Coins, UserSettings.Instance.Coins, Purse.CoinsAside));
    }

    [Fact]
    public void Player_who_bought_anything_counts_as_having_something_to_lose()
    {
        foreach (var buy in (Action[])
        [
            static () => new Goods(Golds: 2800).Grant(),
            static () => new Goods(PremiumBattles: 30).Grant(),
            static () => new TankUpgrades(TankManager.AlwaysUnlockedTankId).MobilityLevel = 1,
            static () => Purse.RememberValidOrder("coins560t:1"),
        ])
        {
            using var game = TestGame.Start();
            new TankUpgrades(TankManager.AlwaysUnlockedTankId).PurchaseTank();
            Purse.AddCoins(TapPointerController.Price);
            Assert.True(Purse.HasNothing);
            buy();
            Assert.False(Purse.HasNothing);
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
            Assert.False(Purse.SubGolds(37, buy: static () => Purse.AddCoins(500)));
            Assert.True(Purse.SubGolds(36, buy: static () => Purse.AddCoins(500)));
            Files.Finish();
            var file = new DaoManagerEncrypted();
            file.LoadPreferenc();
            Assert.Equal((4500, 0), (file.ReadInt("unsi", -1), file.ReadInt("goldunsi", -1)));
        }
        System.IO.Directory.Delete(folder, recursive: true);
    }
}
