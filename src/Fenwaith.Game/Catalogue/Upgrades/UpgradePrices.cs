namespace Fenwaith.Game;

/// <summary>
/// How long upgrades take, and how much gold it costs to finish them immediately. Both depend on the price in coins, see <see
/// cref="UpgradePriceList"/>.
/// </summary>
public static class UpgradePrices
{
    public const int MaxLevel = 20;

    internal const int MinSeconds = 60, MinGold = 1;

    private const float CoinsPerDay = 150000, SecondsPerDay = 86400;

    /// <summary>Converts an upgrade's level to a fraction of the highest level, from 0 to 1.</summary>
    public static float GetProgress(int level) => Math.Clamp((float)level / MaxLevel, 0, 1);

    /// <summary>Duration of an upgrade in seconds, before it's rounded.</summary>
    public static int GetDurationSeconds(int price) => (int)(price / CoinsPerDay * SecondsPerDay);

    /// <summary>Duration of an upgrade in minutes, rounded to a suitable step.</summary>
    public static float GetDurationMinutes(int price)
    {
        var seconds = GetDurationSeconds(price);
        if (DebugOptions.LogsPrices) LogOnce.Info(string.Create(CultureInfo.InvariantCulture, $"Real time: {seconds}"));
        return PriceRounding.RoundSeconds(Math.Max(seconds, MinSeconds)) / 60f;
    }

    /// <summary>Price in gold for finishing an upgrade immediately: one piece of gold per remaining minute.</summary>
    public static int GetGoldPrice(TimeSpan remainingTime, int totalSeconds)
    {
        if (totalSeconds < 60) return MinGold;
        var totalPrice = totalSeconds / 60;
        var remainingFraction = remainingTime.TotalMinutes / (totalSeconds / 60.0);
        return (int)Math.Round(Math.Max(totalPrice * remainingFraction, MinGold));
    }
}

/// <summary>One value of a vehicle or weapon, such as its hit points: without upgrades, and with all upgrades.</summary>
public readonly record struct UpgradeRange(int Start, int FullyUpgraded)
{
    /// <summary>Returns the value at an upgrade level, rounded towards zero.</summary>
    public int At(int level) => (int)Smoothing.Lerp((float)Start, FullyUpgraded, UpgradePrices.GetProgress(level));
}
