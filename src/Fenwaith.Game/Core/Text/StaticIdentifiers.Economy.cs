namespace Fenwaith.Game;

/// <summary>Shortcuts to battle rewards and upgrade costs.</summary>
public static partial class StaticIdentifiers
{
    public const float WeaponPriceCoef = VehiclePrices.WeaponPriceFraction;
    public const float AllUpgradesPriceCoef = UpgradePriceList.LowTierDivisor;
    public const float AllUpgradesPriceCoefFor3Tier = UpgradePriceList.ThirdTierDivisor;
    public const float AllUpgradesPriceCoefFor2And3LigueTier = UpgradePriceList.HighTierDivisor;
    public const float WeaponUpgradePricePercents = UpgradePriceList.CannonPercent;
    public const float MissilesUpgradePricePercents = UpgradePriceList.RocketPercent;
    public const float ArmorUpgradePricePercents = UpgradePriceList.ShieldPercent;
    public const float EngineUpgradePricePercents = UpgradePriceList.EnginePercent;
    public const float RangeUpgradePricePercents = UpgradePriceList.RangePercent;
    public const int MinSecondsForUpgrade = UpgradePrices.MinSeconds, GoldsForMinTime = UpgradePrices.MinGold;
    public const int COEF_FOR_COINS = 200;

    // Values that no calculation uses
    public const int PriceForBattle = 15000, BattleForDay = 10, SecondsToBattle = 300;
    public const int percents_from_drone_to_new_upg_level = 5, Max_Upgrades_in_level = 5, Max_Upgrade_level = 4;
    public const float NewUpgradeLevelMultiplier = 5;

    public static int GoldForExecutioner => MedalRewards.Current.Executioner;
    public static int GoldForDefender => MedalRewards.Current.Defender;
    public static int GoldForAceGunner => MedalRewards.Current.AceGunner;
    public static int GoldForDroneKiller => MedalRewards.Current.DroneKiller;

    public static int RoundPrice(int price) => PriceRounding.RoundPrice(price);
    public static int RoundTime(int seconds) => PriceRounding.RoundSeconds(seconds);
    public static float koefUpgradesPrice(int tier) => ExponentialPrices.GetTierFactor(tier);
    public static float koefNewUpgradesPrice(int tier) => ExponentialPrices.GetTierFactor(tier);
    public static float koefUpgradesGoldPrice(int tier) => ExponentialPrices.GetGoldFactor(tier);
    public static float koefUpgradesTime(int tier) => ExponentialPrices.GetTimeFactor(tier);
}
