using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class OldUpgradeTests
{
    [Fact]
    public void Reading_old_upgrades_does_not_change_the_profile()
    {
        using var game = TestGame.StartGame();
        var store = UserSettings.Instance.daoManager;
        store.WriteString("10103u1", "0");
        store.WriteString("10103u2", "45");
        store.WriteString("10103u3", "7");
        var previousChangeCount = store.ChangeCount;
        var oldUpgrades = new OldTankUpgrades(10103);
        Assert.Equal(
            (1, 40, 7, 1), (oldUpgrades.ProtectionLevel, oldUpgrades.MobilityLevel, oldUpgrades.ViewRangeLevel, oldUpgrades.CrewLevel));
        Assert.Equal((3000, 3030, 0), (oldUpgrades.GetUpgradePrice(1), oldUpgrades.GetUpgradePrice(2), oldUpgrades.MobilityCost));
        Assert.False(oldUpgrades.IsTankPurchased());
        Assert.Equal((previousChangeCount, "45"), (store.ChangeCount, store.ReadString("10103u2", "")));

        new TankUpgrades(10208).PurchaseTestTank();
        Assert.False(new OldTankUpgrades(10208).IsTankPurchased(), "Vehicles of its tier came later.");
    }
}
