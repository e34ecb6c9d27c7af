namespace Fenwaith.Game;

/// <summary>Calculates the prices for the upgrades of one vehicle.</summary>
public sealed class TankUpgradeManager(int tankId)
{
    public static int TotalPossibleUpgrades => 3 * UpgradePrices.MaxLevel;

    public int GetMaxLevel(TankUpgradeEnum upgrade) => UpgradePrices.MaxLevel;

    /// <summary>Price of the next level in coins.</summary>
    public int GetPrice(TankUpgradeEnum upgrade, int level) => UpgradePrices.Coins(upgrade, level, Tier(upgrade));

    public int GetRecursivePrevPrice(TankUpgradeEnum upgrade, int actual_level) =>
        UpgradePrices.GetPreviousPrice(upgrade, actual_level, Tier(upgrade));

    public int GetPrevPrice(TankUpgradeEnum upgrade, int actual_level) => GetRecursivePrevPrice(upgrade, actual_level);
    public int GetItemPrice(TankUpgradeEnum upgrade, int level) => UpgradePrices.Item(upgrade, level, Tier(upgrade));

    // Alternative prices from ExponentialPrices, which the game never charges.
    public int GetPricenew(TankUpgradeEnum upgrade, int level) =>
        ExponentialPrices.Coins(koefUpgradesPrice, new TankUpgrades(tankId).TankPriceCoins, level);

    public int GetBaseLevel(TankUpgradeEnum upgrade) => ExponentialPrices.GetBaseLevel(upgrade);

    public int GetBasePrice(TankUpgradeEnum upgrade) => (int)(koefUpgradesPrice * upgrade switch
    {
        TankUpgradeEnum.Shield => ExponentialPrices.BaseShieldCost,
        TankUpgradeEnum.Engine => ExponentialPrices.BaseEngineCost,
        TankUpgradeEnum.Range => ExponentialPrices.BaseRangeCost,
        _ => 0,
    });

    private float koefUpgradesPrice
    {
        get
        {
            var tank = TankManager.Instance.GetTank(tankId);
            return ExponentialPrices.GetPriceFactor(tank.IsModernEra ? tank.Tier + 1 : tank.Tier, defaultFactor: 1);
        }
    }

    /// <summary>Tier that determines the price. For rockets, this is the tier of the selected vehicle, because it carries them.</summary>
    private int Tier(TankUpgradeEnum upgrade) =>
        TankManager.Instance.GetTank(upgrade == TankUpgradeEnum.Missiles ? UserSettings.Instance.SelectedTankId : tankId).Tier;
}
