namespace Fenwaith.Game;

/// <summary>
/// Prices in coins for all levels of one kind of upgrade. They derive from the price of a vehicle of the next tier, and each level costs
/// more than the one before.
/// </summary>
/// <remarks>
/// Calculated in single precision, with each step truncated to a whole number. Players know the resulting prices, so they must stay the
/// same.
/// </remarks>
/// <param name="tier">Tier of the vehicle or weapon.</param>
/// <param name="nextVehiclePrice">Price of a vehicle of the next tier, in coins.</param>
public readonly struct UpgradePriceList(TankUpgradeEnum upgrade, int tier, int nextVehiclePrice)
{
    // The price of a vehicle is divided by these to get the base price of its upgrades.
    internal const float LowTierDivisor = 39, ThirdTierDivisor = 35.7f, HighTierDivisor = 34.65f;

    // Share of each kind of upgrade in the cost of all upgrades of a vehicle
    internal const float CannonPercent = 35, RocketPercent = 25, ShieldPercent = 15, EnginePercent = 12, RangePercent = 13;

    /// <summary>A stage of an upgrade costs as much as this many of its levels.</summary>
    private const float StagePriceInLevels = 5;

    // The factors are written out, because calculated ones would be rounded differently.
    private static readonly TierGroup _lowTiers = new(LowTierDivisor,
    [
        1.0f, 1.1f, 1.2f, 1.3f, 1.4f, 1.5f, 1.6f, 1.7f, 1.8f, 1.9f,
        2.0f, 2.1f, 2.2f, 2.3f, 2.4f, 2.5f, 2.6f, 2.7f, 2.8f, 2.9f,
    ]);
    private static readonly TierGroup _thirdTier =
        new(ThirdTierDivisor, [0.4f, 0.5f, 0.6f, 0.7f, 0.8f, 1.2f, .. _lowTiers.LevelFactors[6..]]);
    private static readonly TierGroup _highTiers =
        new(HighTierDivisor, [0.15f, 0.2f, 0.3f, 0.5f, 0.8f, 1.2f, .. _lowTiers.LevelFactors[6..]]);

    /// <summary>What determines the prices for vehicles of some tiers.</summary>
    /// <param name="VehiclePriceDivisor">The price of a vehicle is divided by this to get the base price of its upgrades.</param>
    /// <param name="LevelFactors">Factors for the price of an upgrade, for levels 1 to 20.</param>
    private sealed record TierGroup(float VehiclePriceDivisor, float[] LevelFactors);

    private static TierGroup GetGroup(int tier) => tier switch { <= 2 => _lowTiers, 3 => _thirdTier, _ => _highTiers };

    public static UpgradePriceList ForTier(TankUpgradeEnum upgrade, int tier) => new(upgrade, tier, VehiclePrices.GetNextPrice(tier));

    /// <summary>Price for upgrading from this level to the next one.</summary>
    public int GetPrice(int level)
    {
        if (DebugOptions.LogsPrices) LogOnce.Info(string.Create(CultureInfo.InvariantCulture, $"Real price: {GetRawPrice(level + 1)}"));
        return GetPriceOfReaching(level + 1);
    }

    /// <summary>Price for reaching a level from the one before. 0 for level 0. Each price has to be higher than the previous one.</summary>
    public int GetPriceOfReaching(int level)
    {
        var price = 0;
        for (var nextLevel = 1; nextLevel <= level; nextLevel++) price = RoundAbove(previousPrice: price, GetRawPrice(nextLevel));
        return price;
    }

    /// <summary>Price of the next stage, which the player has to buy before the levels in it.</summary>
    /// <param name="level">Current level of the upgrade.</param>
    public int GetStagePrice(int level)
    {
        var lastPrice = Math.Max(GetPriceOfReaching(level), PriceRounding.MinPrice);
        return PriceRounding.RoundPrice((int)(lastPrice * StagePriceInLevels));
    }

    /// <summary>Factor for the price of a level. 0 for a level that doesn't exist.</summary>
    public static float GetLevelFactor(int level, int tier) =>
        level is < 1 or > UpgradePrices.MaxLevel ? 0 : GetGroup(tier).LevelFactors[level - 1];

    /// <summary>Price for reaching a level from the one before, before it's rounded.</summary>
    private int GetRawPrice(int level)
    {
        var basePrice = nextVehiclePrice / GetGroup(tier).VehiclePriceDivisor;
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
            _ => 0,
        };
        return previousPrice + minIncrease;
    }
}
