namespace Fenwaith.Game;

/// <summary>
/// An alternative way to calculate upgrade prices, kept only for comparison: each level costs a multiple of the previous one, and the
/// factor grows with the tier. The prices that players pay are in <see cref="UpgradePriceList"/>.
/// </summary>
public static class ExponentialPrices
{
    public const int hundred = 100, numberUpgrades = 5, priceAllUpgradePercentPriceWeapon = 100;
    public const int BaseShieldCost = 18, BaseEngineCost = 18, BaseRangeCost = 18, BaseWeaponCost = 18, BaseMissilesCost = 18;

    // Duration of an upgrade in minutes
    public const float BaseWeaponTime = 0.5f, BaseMissilesTime = 0.5f;

    // How much each level shortens the duration of an upgrade
    public const float BaseWeaponSpeedUp = 0.045f, BaseMissilesSpeedUp = 0.045f;

    // Factors for the price, the gold price and the duration of an upgrade, for vehicles of tiers 1 to 10
    private static readonly float[] _priceFactors =     [1, 1.3f, 1.6f, 1.9f, 2.2f, 2.5f, 2.8f, 3.1f, 3.5f, 3.9f];
    private static readonly float[] _goldPriceFactors = [1, 1.2f, 1.4f, 1.6f, 1.8f, 2.0f, 2.2f, 2.4f, 2.5f, 2.6f];
    private static readonly float[] _timeFactors =      [1, 1.2f, 1.4f, 1.6f, 1.8f, 2.0f, 2.2f, 2.4f, 2.8f, 3.2f];

    // Each of these tables has one value per level, starting with level 1.
    private static readonly float[] _stepTimes =
    [
        1, 1.2f, 1.5f, 2, 2.5f, 3, 5, 7, 8, 12, 14, 16, 18, 20, 25, 30, 40, 60, 80, 120,
        125, 130, 135, 140, 150, 160, 170, 180, 190, 200, 225, 250, 300, 350, 450, 600, 800, 1000, 1500, 2200,
    ];
    private static readonly int[] _stepSpeedUps =
    [
        1, 2, 3, 5, 6, 7, 8, 9, 13, 17, 21, 26, 32, 38, 45, 52, 62, 72, 82, 94,
        96, 98, 100, 102, 104, 106, 108, 110, 112, 114, 117, 120, 125, 130, 135, 140, 147, 155, 162, 170,
    ];

    public static float GetStepTime(int level) => _stepTimes.ElementAtOrDefault(level - 1);
    public static int GetStepSpeedUp(int level) => _stepSpeedUps.ElementAtOrDefault(level - 1);

    public static float GetTierFactor(int tier) => GetFactor(_priceFactors, tier);
    public static float GetGoldFactor(int tier) => GetFactor(_goldPriceFactors, tier);
    public static float GetTimeFactor(int tier) => GetFactor(_timeFactors, tier);

    private static float GetFactor(float[] factors, int tier) => factors[Math.Clamp(tier, 1, factors.Length) - 1];

    /// <param name="growth">Relative growth of the price from one level to the next. It depends on the tier.</param>
    /// <param name="vehiclePrice">Price of the vehicle in coins.</param>
    public static int Coins(float growth, int vehiclePrice, int level)
    {
        var firstPrice = vehiclePrice / (float)numberUpgrades / MathF.Pow(1 + growth, UpgradePrices.MaxLevel - 1);
        var price = firstPrice * MathF.Pow(1 + growth, Math.Max(level - 1, 0));
        var hundredCount = price < hundred ? 1 : (int)MathF.Round(price / hundred);
        return PriceRounding.RoundPrice(hundred * hundredCount);
    }

    /// <param name="defaultFactor">Result for a tier that doesn't exist.</param>
    public static float GetPriceFactor(int tier, float defaultFactor) =>
        tier is >= 1 and <= 10 ? GetTierFactor(tier) : defaultFactor;

    public static int GetBaseLevel(TankUpgradeEnum upgrade) => upgrade switch
    {
        TankUpgradeEnum.Weapon or TankUpgradeEnum.Shield => 5,
        TankUpgradeEnum.Missiles or TankUpgradeEnum.Engine => 6,
        TankUpgradeEnum.Range => 4,
        _ => 0,
    };
}
