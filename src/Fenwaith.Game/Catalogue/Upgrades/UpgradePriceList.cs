namespace Fenwaith.Game;

/// <summary>
/// Prices in coins for all levels of one kind of upgrade. They derive from the price of a vehicle of the next tier, and each level costs
/// more than the one before. For example, the first level of an engine of tier 1 costs 12 % of 12,000 / 39 coins, rounded down to 30.
/// </summary>
/// <remarks>Calculated in single precision and truncated at each step. Players know the prices, so they must stay the same.</remarks>
/// <param name="tier">Tier of the vehicle or weapon.</param>
/// <param name="nextVehiclePrice">Price of a vehicle of the next tier, in coins.</param>
public readonly struct UpgradePriceList(TankUpgradeEnum upgrade, int tier, int nextVehiclePrice)
{
    // The price of a vehicle is divided by these to get the base price of its upgrades.
    internal const float LowTierDivisor = 39, ThirdTierDivisor = 35.7f, HighTierDivisor = 34.65f;

    // Share of each kind of upgrade in the cost of all upgrades of a vehicle
    internal const float CannonPercent = 35, RocketPercent = 25, ShieldPercent = 15, EnginePercent = 12, RangePercent = 13;

    /// <summary>Levels are grouped into stages, which have to be bought first. A stage costs as much as this many levels.</summary>
    private const float StagePriceInLevels = 5;

    // Factors for the price of an upgrade, for levels 1 to 20. Low tiers make the first levels dearer than others, but from level 7 on, the
    // factors are the same. They are written out, because calculated ones would be rounded differently.
    private static readonly float[] _lowTierFactors =
    [
        1.0f, 1.1f, 1.2f, 1.3f, 1.4f, 1.5f, 1.6f, 1.7f, 1.8f, 1.9f,
        2.0f, 2.1f, 2.2f, 2.3f, 2.4f, 2.5f, 2.6f, 2.7f, 2.8f, 2.9f,
    ];
    private static readonly float[] _thirdTierFactors = [0.4f, 0.5f, 0.6f, 0.7f, 0.8f, 1.2f, .. _lowTierFactors[6..]];
    private static readonly float[] _highTierFactors = [0.15f, 0.2f, 0.3f, 0.5f, 0.8f, 1.2f, .. _lowTierFactors[6..]];

    public static UpgradePriceList ForTier(TankUpgradeEnum upgrade, int tier) =>
        new(upgrade, tier, VehiclePrices.GetNextPrice(tier));

    public int GetNextPrice(int currentLevel)
    {
        var nextLevel = currentLevel + 1;
        if (DebugOptions.LogsPrices)
            LogOnce.Info(string.Create(CultureInfo.InvariantCulture, $"Real price: {GetRawPrice(nextLevel)}"));
        return GetPriceOf(nextLevel);
    }

    /// <summary>Price of a level, for players who have reached the one before. 0 for level 0.</summary>
    public int GetPriceOf(int level)
    {
        // Each price has to be higher than the previous one, so all of them are needed.
        var price = 0;
        for (var nextLevel = 1; nextLevel <= level; nextLevel++)
            price = RoundAbove(previousPrice: price, GetRawPrice(nextLevel));
        return price;
    }

    /// <summary>Price of the next stage, which the player has to buy before the levels in it.</summary>
    public int GetStagePrice(int currentLevel)
    {
        var levelPrice = Math.Max(GetPriceOf(currentLevel), PriceRounding.MinPrice);
        return PriceRounding.RoundPrice((int)(levelPrice * StagePriceInLevels));
    }

    /// <summary>Factor for the price of a level. 0 for a level that doesn't exist.</summary>
    public static float GetLevelFactor(int level, int tier)
    {
        if (level is < 1 or > UpgradePrices.MaxLevel) return 0;
        var factors = tier switch { <= 2 => _lowTierFactors, 3 => _thirdTierFactors, _ => _highTierFactors };
        return factors[level - 1];
    }

    private int GetRawPrice(int level)
    {
        var vehiclePriceDivisor = tier switch { <= 2 => LowTierDivisor, 3 => ThirdTierDivisor, _ => HighTierDivisor };
        var basePrice = nextVehiclePrice / vehiclePriceDivisor;
        var share = GetPercent(upgrade) / 100;
        return (int)(share * basePrice * GetLevelFactor(level, tier));
    }

    private static float GetPercent(TankUpgradeEnum upgrade) => upgrade switch
    {
        TankUpgradeEnum.Weapon => CannonPercent,
        TankUpgradeEnum.Missiles => RocketPercent,
        TankUpgradeEnum.Shield => ShieldPercent,
        TankUpgradeEnum.Engine => EnginePercent,
        TankUpgradeEnum.Range => RangePercent,
        _ => 100,
    };

    /// <summary>Rounds a price. If it isn't higher than the previous one, returns a slightly higher price than that one.</summary>
    private static int RoundAbove(int previousPrice, int rawPrice)
    {
        var price = PriceRounding.RoundPrice(rawPrice);
        if (previousPrice < price) return price;
        var minIncrease = previousPrice switch
        {
            < 1000 => 5,
            < 10000 => 50,
            < 100000 => 100,
            < 1000000 => 1000,
            < 10000000 => 10000,
            < 100000000 => 100000,
            _ => 0, // no upgrade is that expensive
        };
        return previousPrice + minIncrease;
    }
}
