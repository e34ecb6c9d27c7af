namespace Fenwaith.Game;

/// <summary>Older names for the upgrade prices of one vehicle. The game itself uses <see cref="UpgradePriceList"/>.</summary>
public sealed class TankUpgradeManager(int tankId)
{
    public static int TotalPossibleUpgrades => 3 * UpgradePrices.MaxLevel;

    public int GetMaxLevel(TankUpgradeEnum upgrade) => UpgradePrices.MaxLevel;
    public int GetPrice(TankUpgradeEnum upgrade, int level) => GetPrices(upgrade).GetPrice(level);
    public int GetRecursivePrevPrice(TankUpgradeEnum upgrade, int actual_level) => GetPrices(upgrade).GetPriceOfReaching(actual_level - 1);
    public int GetPrevPrice(TankUpgradeEnum upgrade, int actual_level) => GetRecursivePrevPrice(upgrade, actual_level);
    public int GetItemPrice(TankUpgradeEnum upgrade, int level) => GetPrices(upgrade).GetStagePrice(level);

    // Alternative prices from ExponentialPrices, which the game never charges.
    public int GetPricenew(TankUpgradeEnum upgrade, int level) =>
        ExponentialPrices.Coins(koefUpgradesPrice, VehiclePrices.GetPrice(Tanks.GetTier(tankId)), level);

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
            var tank = Tanks.Get(tankId);
            return ExponentialPrices.GetPriceFactor(tank.IsModernEra ? tank.Tier + 1 : tank.Tier, defaultFactor: 1);
        }
    }

    /// <summary>The price of rockets depends on the tier of the selected vehicle, because it carries them.</summary>
    private UpgradePriceList GetPrices(TankUpgradeEnum upgrade)
    {
        var tier = Tanks.Get(upgrade == TankUpgradeEnum.Missiles ? UserSettings.Instance.SelectedTankId : tankId).Tier;
        return UpgradePriceList.ForTier(upgrade, tier);
    }
}
