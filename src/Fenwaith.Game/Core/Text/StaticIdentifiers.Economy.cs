namespace Fenwaith.Game;

/// <summary>Battle rewards and upgrade costs.</summary>
public static partial class StaticIdentifiers
{
    private const int MaxTier = 10;

    // Factors for the price, the gold price and the duration of an upgrade, for vehicles of tiers 1 to 10
    private static readonly float[] _priceFactors =     [1, 1.3f, 1.6f, 1.9f, 2.2f, 2.5f, 2.8f, 3.1f, 3.5f, 3.9f];
    private static readonly float[] _goldPriceFactors = [1, 1.2f, 1.4f, 1.6f, 1.8f, 2.0f, 2.2f, 2.4f, 2.5f, 2.6f];
    private static readonly float[] _timeFactors =      [1, 1.2f, 1.4f, 1.6f, 1.8f, 2.0f, 2.2f, 2.4f, 2.8f, 3.2f];

    public const float WeaponPriceCoef = 0.5f;
    public const float AllUpgradesPriceCoef = 39, AllUpgradesPriceCoefFor3Tier = 35.7f, AllUpgradesPriceCoefFor2And3LigueTier = 34.65f;

    // Share of each kind of upgrade in the cost of all upgrades of a vehicle, in per cent
    public const float WeaponUpgradePricePercents = 35, MissilesUpgradePricePercents = 25;
    public const float ArmorUpgradePricePercents = 15, EngineUpgradePricePercents = 12, RangeUpgradePricePercents = 13;

    public const int PriceForBattle = 15000, BattleForDay = 10, SecondsToBattle = 300;
    public const int MinSecondsForUpgrade = 60, GoldsForMinTime = 1;
    public const int percents_from_drone_to_new_upg_level = 5, COEF_FOR_COINS = 200;
    public const int Max_Upgrades_in_level = 5, Max_Upgrade_level = 4;
    public const float NewUpgradeLevelMultiplier = 5;

    static StaticIdentifiers()
    {
        Reset();
        GameHost.GameStarting += Reset;
    }

    // Gold that a player earns for each medal in a battle, until the server sends other values
    public static int GoldForExecutioner { get; set; }
    public static int GoldForDefender { get; set; }
    public static int GoldForAceGunner { get; set; }
    public static int GoldForDroneKiller { get; set; }

    private static void Reset()
    {
        GoldForExecutioner = 8;
        GoldForDefender = 5;
        GoldForAceGunner = 2;
        GoldForDroneKiller = 1;
    }

    public static float koefUpgradesPrice(int tier) => _priceFactors[Math.Clamp(tier, 1, MaxTier) - 1];
    public static float koefNewUpgradesPrice(int tier) => koefUpgradesPrice(tier);
    public static float koefUpgradesGoldPrice(int tier) => _goldPriceFactors[Math.Clamp(tier, 1, MaxTier) - 1];
    public static float koefUpgradesTime(int tier) => _timeFactors[Math.Clamp(tier, 1, MaxTier) - 1];

    /// <summary>Rounds a price down to its first two digits: 1234 becomes 1200.</summary>
    public static int RoundPrice(int price)
    {
        // Calculated in single precision, because players have paid prices that were rounded this way.
        var step = price switch
        {
            < 1000 => 10f,
            < 10000 => 100f,
            < 100000 => 1000f,
            < 1000000 => 10000f,
            < 10000000 => 100000f,
            < 100000000 => 1000000f,
            _ => 10f,
        };
        var stepCount = (int)(Math.Abs((float)price) / step);
        return (int)Math.Clamp((long)stepCount * (long)step, 30, int.MaxValue);
    }

    /// <summary>Rounds a duration in seconds to a suitable step, then adds one second.</summary>
    public static int RoundTime(int seconds)
    {
        var step = seconds switch { <= 60 => 10, <= 900 => 30, <= 86400 => 600, _ => 3600 };
        var remainder = seconds % step;
        var roundedSeconds = (long)seconds - remainder + ((float)remainder / step >= 0.5f ? step : 0);
        return (int)Math.Min(Math.Clamp(roundedSeconds, step, int.MaxValue) + 1, int.MaxValue);
    }
}
