namespace Fenwaith.Game;

/// <summary>
/// How long upgrades take, and how much gold it costs to finish them immediately. Both depend on the price in coins, which
/// <see cref="UpgradePriceList"/> calculates.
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
        if (totalSeconds < MinSeconds) return MinGold;
        var totalPrice = totalSeconds / 60; // in whole pieces, so the price is slightly lower than the number of remaining minutes
        var remainingFraction = remainingTime.TotalMinutes / (totalSeconds / 60.0);
        return (int)Math.Round(Math.Max(totalPrice * remainingFraction, MinGold));
    }
}

/// <summary>One value of a vehicle or weapon, such as its hit points: without upgrades, and with all upgrades.</summary>
public readonly record struct UpgradeRange(int Start, int FullyUpgraded)
{
    /// <summary>Returns the value at an upgrade level, rounded towards zero.</summary>
    public int At(int level) => MathUtils.Lerp(Start, FullyUpgraded, UpgradePrices.GetProgress(level));
}

/// <summary>Rounds prices and durations to values that are easy to read.</summary>
public static class PriceRounding
{
    internal const int MinPrice = 30;

    /// <summary>Rounds a price down to its first two digits: 1234 becomes 1200. Returns at least the minimum price.</summary>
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
        return (int)Math.Clamp((long)stepCount * (long)step, MinPrice, int.MaxValue);
    }

    /// <summary>Rounds a duration in seconds to the nearest step, which is longer for longer durations. Then adds one second.</summary>
    public static int RoundSeconds(int seconds)
    {
        var step = seconds switch { <= 60 => 10, <= 900 => 30, <= 86400 => 600, _ => 3600 };
        var remainder = seconds % step;
        var roundsUp = remainder * 2 >= step;
        var roundedSeconds = (long)seconds - remainder + (roundsUp ? step : 0);
        return (int)Math.Clamp(roundedSeconds + 1, step + 1, int.MaxValue);
    }
}
