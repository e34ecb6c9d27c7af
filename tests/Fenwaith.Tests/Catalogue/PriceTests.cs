using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class PriceTests
{
    [Theory, ClassData(typeof(SystemLanguages))]
    public void Upgrade_prices_are_unchanged(string language)
    {
        using var game = SystemLanguages.StartGame(language);
        Assert.Equal([40, 50, 55, 60, 65], GetVehiclePrices(10101, TankUpgradeEnum.Shield, 0, 5));
        Assert.Equal([140], GetVehiclePrices(10101, TankUpgradeEnum.Shield, 19, 1));
        Assert.Equal([30], GetVehiclePrices(10101, TankUpgradeEnum.Engine, 0, 1));
        Assert.Equal([300, 370, 450, 520, 600, 900, 1200], GetVehiclePrices(10103, TankUpgradeEnum.Shield, 0, 7));
        Assert.Equal([7800], GetVehiclePrices(10110, TankUpgradeEnum.Shield, 0, 1));
        Assert.Equal(
            [100, 110, 120, 140, 150, 160, 170, 180, 190, 200, 210, 220, 230, 240, 250, 260, 280, 290, 300, 310, 315],
            GetWeaponPrices(1010101, TankUpgradeEnum.Weapon, 0, 21));
        Assert.Equal([810, 1000, 1600, 2700, 4300, 6500, 8700], GetWeaponPrices(1010401, TankUpgradeEnum.Weapon, 0, 7));
        Assert.Equal([10000, 10100], GetWeaponPrices(1010401, TankUpgradeEnum.Weapon, 9, 2));
        Assert.Equal([18000], GetWeaponPrices(1011001, TankUpgradeEnum.Weapon, 0, 1));
        Assert.Equal([70, 80, 90, 100, 105], GetWeaponPrices(1010102, TankUpgradeEnum.Missiles, 0, 5));
        Assert.Equal(3000, WeaponManager.Instance.GetWeaponPrice(1010101));
        Assert.Equal(30000, WeaponManager.Instance.GetWeaponPrice(1010301));
        Assert.Equal(6000, new TankUpgrades(10101).TankPriceCoins);

        var cannon = new WeaponUpgrades(1010101);
        Assert.Equal(150, cannon.GetItemPrice(TankUpgradeEnum.Weapon, 0, 0, 1010101));
        cannon.WeaponLevel = 1;
        Assert.Equal(500, cannon.GetItemPrice(TankUpgradeEnum.Weapon, 0, 0, 1010101));
        Assert.Equal(150, new TankUpgrades(10101).GetItemPrice(TankUpgradeEnum.Shield, 0, 0, 10101));
        Assert.Equal(200, new TankUpgrades(10101) { ProtectionLevel = 1 }.GetItemPrice(TankUpgradeEnum.Shield, 0, 0, 10101));

        static int[] GetVehiclePrices(int id, TankUpgradeEnum upgrade, int firstLevel, int count) =>
            [.. Enumerable.Range(firstLevel, count).Select(level => new TankUpgradeManager(id).GetPrice(upgrade, level))];

        static int[] GetWeaponPrices(int id, TankUpgradeEnum upgrade, int firstLevel, int count) =>
            [.. Enumerable.Range(firstLevel, count).Select(level => new WeaponUpgradeManager(id).GetPrice(upgrade, level))];
    }

    [Fact]
    public void Upgrade_prices_derive_from_the_price_of_the_next_vehicle()
    {
        Assert.Equal([40, 50, 55, 60, 65], GetPrices(new(TankUpgradeEnum.Shield, tier: 1, nextVehiclePrice: 12_000)));
        Assert.Equal([460, 500, 550, 600, 640], GetPrices(new(TankUpgradeEnum.Shield, tier: 1, nextVehiclePrice: 120_000)));

        static int[] GetPrices(UpgradePriceList prices) => [.. Enumerable.Range(0, 5).Select(prices.GetNextPrice)];
    }

    [Theory]
    [InlineData(40, 61)]
    [InlineData(100, 61)]
    [InlineData(7800, 4201)]
    [InlineData(18000, 10201)]
    [InlineData(150000, 86401)]
    public void Upgrade_time_depends_on_its_price(int coins, int seconds) =>
        Assert.Equal(seconds / 60f, UpgradePrices.GetRoundedMinutes(coins));

    [Theory]
    [InlineData(35 * 60, 4201, 35)]
    [InlineData(100 * 60, 10201, 100)]
    [InlineData(10, 4201, 1)]
    [InlineData(10, 0, 1)]
    public void Finishing_an_upgrade_costs_one_gold_per_minute_left(int secondsLeft, int seconds, int goldPrice) =>
        Assert.Equal(goldPrice, UpgradePrices.GetGoldPrice(TimeSpan.FromSeconds(secondsLeft), seconds));

    [Theory]
    [InlineData(1234, 1200)]
    [InlineData(999, 990)]
    [InlineData(25, 30)]
    [InlineData(-1234, 1230)]
    [InlineData(10000, 10000)]
    public void Prices_are_rounded_depending_on_their_size(int price, int roundedPrice) =>
        Assert.Equal(roundedPrice, PriceRounding.RoundPrice(price));

    [Theory]
    [InlineData(0, 11)]
    [InlineData(7, 11)]
    [InlineData(60, 61)]
    [InlineData(61, 61)]
    [InlineData(125, 121)]
    [InlineData(135, 151)]
    [InlineData(900, 901)]
    [InlineData(901, 1201)]
    [InlineData(-50, 11)]
    public void Upgrade_times_are_one_second_longer_than_a_round_number(int seconds, int roundedSeconds) =>
        Assert.Equal(roundedSeconds, PriceRounding.RoundSeconds(seconds));
}
