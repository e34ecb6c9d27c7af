namespace Fenwaith.Game;

/// <summary>Prices of upgrades in coins, time and gold. They derive from the price of a vehicle of the next tier.</summary>
/// <remarks>
/// Calculated in single precision, with each step truncated to a whole number. Players know the resulting prices, so they must stay the
/// same.
/// </remarks>
public static class UpgradePrices
{
    public const int MaxLevel = 20;

    private const int MaxPricedTier = 11, MinPrice = 30;
    private const float CoinsPerDay = 150000, SecondsPerDay = 86400, ItemsPerGroup = 5;

    // Factors for the price of an upgrade, for levels 1 to 20
    private static readonly float[] _lowTierFactors =
    [
        1.0f, 1.1f, 1.2f, 1.3f, 1.4f, 1.5f, 1.6f, 1.7f, 1.8f, 1.9f,
        2.0f, 2.1f, 2.2f, 2.3f, 2.4f, 2.5f, 2.6f, 2.7f, 2.8f, 2.9f,
    ];
    private static readonly float[] _thirdTierFactors = [0.4f, 0.5f, 0.6f, 0.7f, 0.8f, 1.2f, .. _lowTierFactors[6..]];
    private static readonly float[] _highTierFactors = [0.15f, 0.2f, 0.3f, 0.5f, 0.8f, 1.2f, .. _lowTierFactors[6..]];

    /// <summary>Converts an upgrade's level to a fraction of the highest level, from 0 to 1.</summary>
    public static float GetProgress(int level) => Math.Clamp((float)level / MaxLevel, 0, 1);

    /// <summary>Price in coins for upgrading from a level to the next one. Always higher than the price of the level before.</summary>
    /// <param name="tier">Tier of the vehicle or weapon.</param>
    public static int Coins(TankUpgradeEnum upgrade, int level, int tier)
    {
        var rawPrice = GetRawPrice(upgrade, level + 1, tier);
        if (FWDebug.IsActiveRuntime) FWDebug.LogOnce(string.Create(CultureInfo.InvariantCulture, $"Real price: {rawPrice}"));
        return GetPriceAbove(GetPreviousPrice(upgrade, level + 1, tier), rawPrice);
    }

    /// <summary>Price of the previous level in coins, or 0 for the first level.</summary>
    public static int GetPreviousPrice(TankUpgradeEnum upgrade, int level, int tier)
    {
        var price = 0;
        for (var boughtLevel = 1; boughtLevel < level; boughtLevel++) price = GetPriceAbove(price, GetRawPrice(upgrade, boughtLevel, tier));
        return price;
    }

    /// <summary>Duration of an upgrade in seconds, calculated from its price.</summary>
    public static int GetDurationSeconds(int price) => (int)(price / CoinsPerDay * SecondsPerDay);

    /// <summary>Duration of an upgrade in minutes, calculated from its price and rounded to a suitable step.</summary>
    public static float GetDurationMinutes(int price)
    {
        var seconds = GetDurationSeconds(price);
        if (FWDebug.IsActiveRuntime) FWDebug.LogOnce(string.Create(CultureInfo.InvariantCulture, $"Real time: {seconds}"));
        return StaticIdentifiers.RoundTime(Math.Max(seconds, StaticIdentifiers.MinSecondsForUpgrade)) / 60f;
    }

    /// <summary>Price in gold for finishing an upgrade immediately: one piece of gold per remaining minute.</summary>
    public static int Golds(TimeSpan remainingTime, int totalSeconds)
    {
        if (totalSeconds < 60) return StaticIdentifiers.GoldsForMinTime;
        var golds = totalSeconds / 60 * (remainingTime.TotalMinutes / (totalSeconds / 60.0));
        return (int)Math.Round(Math.Max(golds, StaticIdentifiers.GoldsForMinTime));
    }

    /// <summary>Price in coins for a single part of an upgrade, as shown in the garage.</summary>
    /// <param name="level">Level of the upgrade that the part belongs to.</param>
    public static int Item(TankUpgradeEnum upgrade, int level, int tier) =>
        StaticIdentifiers.RoundPrice((int)(Coins(upgrade, level - 1, tier) * ItemsPerGroup));

    public static float GetLevelFactor(int level, int tier) =>
        level is < 1 or > MaxLevel
            ? 0
            : (tier switch { <= 2 => _lowTierFactors, 3 => _thirdTierFactors, _ => _highTierFactors })[level - 1];

    private static int GetRawPrice(TankUpgradeEnum upgrade, int boughtLevel, int tier)
    {
        var nextTier = Math.Clamp(tier + 1, 1, MaxPricedTier);
        var divisor = nextTier switch
        {
            <= 3 => StaticIdentifiers.AllUpgradesPriceCoef,
            4 => StaticIdentifiers.AllUpgradesPriceCoefFor3Tier,
            _ => StaticIdentifiers.AllUpgradesPriceCoefFor2And3LigueTier,
        };
        var basePrice = TankManager.Instance.GetTankPriceByTier(nextTier) / divisor;
        return (int)(GetPriceFraction(upgrade) * basePrice * GetLevelFactor(boughtLevel, nextTier - 1));
    }

    private static float GetPriceFraction(TankUpgradeEnum upgrade) => upgrade switch
    {
        TankUpgradeEnum.Weapon => StaticIdentifiers.WeaponUpgradePricePercents,
        TankUpgradeEnum.Missiles => StaticIdentifiers.MissilesUpgradePricePercents,
        TankUpgradeEnum.Shield => StaticIdentifiers.ArmorUpgradePricePercents,
        TankUpgradeEnum.Engine => StaticIdentifiers.EngineUpgradePricePercents,
        TankUpgradeEnum.Range => StaticIdentifiers.RangeUpgradePricePercents,
        _ => 100,
    } / 100;

    private static int GetPriceAbove(int previousPrice, int rawPrice)
    {
        var price = StaticIdentifiers.RoundPrice(Math.Max(rawPrice, MinPrice));
        if (previousPrice < price) return price;
        return previousPrice + previousPrice switch
        {
            < 1000 => 5,
            < 10000 => 50,
            < 100000 => 100,
            < 1000000 => 1000,
            < 10000000 => 10000,
            < 100000000 => 100000,
            _ => 0,
        };
    }
}
