namespace Fenwaith.Game;

/// <summary>Older names for the upgrade prices of one weapon. The game itself uses <see cref="UpgradePriceList"/>.</summary>
public sealed class WeaponUpgradeManager(int weaponId)
{
    public static int TotalPossibleUpgrades => UpgradePrices.MaxLevel;

    public int GetMaxLevel(TankUpgradeEnum upgrade) => UpgradePrices.MaxLevel;
    public int GetPrice(TankUpgradeEnum upgrade, int level) => GetPrices(upgrade).GetPrice(level);
    public int GetRecursivePrevPrice(TankUpgradeEnum upgrade, int actual_level) => GetPrices(upgrade).GetPriceOfReaching(actual_level - 1);
    public int GetPrevPrice(TankUpgradeEnum upgrade, int actual_level) => GetRecursivePrevPrice(upgrade, actual_level);
    public int GetItemPrice(TankUpgradeEnum upgrade, int level) => GetPrices(upgrade).GetStagePrice(level);
    public static float GetLevelStepPrice(int level, int tier) => UpgradePriceList.GetLevelFactor(level, tier);

    // Alternative prices from ExponentialPrices, which the game never charges.
    public int GetPricenew(TankUpgradeEnum upgrade, int level) =>
        ExponentialPrices.Coins(koefUpgradesPrice, VehiclePrices.GetPrice(WeaponTier), level);

    public int GetBaseLevel(TankUpgradeEnum upgrade) => ExponentialPrices.GetBaseLevel(upgrade);

    public int GetBasePrice(TankUpgradeEnum upgrade) => (int)(koefUpgradesPrice * upgrade switch
    {
        TankUpgradeEnum.Weapon => ExponentialPrices.BaseWeaponCost,
        TankUpgradeEnum.Missiles => ExponentialPrices.BaseMissilesCost,
        _ => 0,
    });

    private float koefUpgradesPrice => ExponentialPrices.GetPriceFactor(WeaponTier, defaultFactor: 0.5f);
    private int WeaponTier => Weapons.Get(weaponId).Tier;

    /// <summary>The price of rockets depends on the tier of the selected vehicle, because it carries them.</summary>
    private UpgradePriceList GetPrices(TankUpgradeEnum upgrade)
    {
        var tier = upgrade == TankUpgradeEnum.Missiles ? Tanks.Get(UserSettings.Instance.SelectedTankId).Tier : WeaponTier;
        return UpgradePriceList.ForTier(upgrade, tier);
    }
}
