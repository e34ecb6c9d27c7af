namespace Fenwaith.Game;

/// <summary>What upgrading one weapon costs.</summary>
public sealed class WeaponUpgradeManager(int weaponId)
{
    public static int TotalPossibleUpgrades => UpgradePrices.MaxLevel;

    public int GetMaxLevel(TankUpgradeEnum upgrade) => UpgradePrices.MaxLevel;

    /// <summary>Coins for the next level.</summary>
    public int GetPrice(TankUpgradeEnum upgrade, int level) => UpgradePrices.Coins(upgrade, level, Tier(upgrade));
    public int GetRecursivePrevPrice(TankUpgradeEnum upgrade, int actual_level) => UpgradePrices.Before(upgrade, actual_level, Tier(upgrade));
    public int GetPrevPrice(TankUpgradeEnum upgrade, int actual_level) => GetRecursivePrevPrice(upgrade, actual_level);
    public int GetItemPrice(TankUpgradeEnum upgrade, int level) => UpgradePrices.Item(upgrade, level, Tier(upgrade));
    public static float GetLevelStepPrice(int level, int tier) => UpgradePrices.LevelStep(level, tier);

    /// <summary>Rockets are priced by the selected vehicle, which carries them.</summary>
    private int Tier(TankUpgradeEnum upgrade) => upgrade == TankUpgradeEnum.Missiles
        ? TankManager.Instance.GetTank(UserSettings.Instance.SelectedTankId).Tier
        : WeaponManager.Instance.GetWeapon(weaponId).Tier;
}
