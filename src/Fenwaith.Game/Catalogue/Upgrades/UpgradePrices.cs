namespace Fenwaith.Game;

/// <summary>How long upgrades take, and the gold to finish them immediately. Both depend on the price in coins.</summary>
public static class UpgradePrices
{
    public const int MaxLevel = 20;

    internal const int MinSeconds = 60, MinGold = 1;

    private const float CoinsPerDay = 150000, SecondsPerDay = 86400;

    /// <summary>Converts an upgrade's level to a fraction of the highest level, from 0 to 1.</summary>
    public static float GetProgress(int level) => Math.Clamp((float)level / MaxLevel, 0, 1);

    /// <summary>Duration of an upgrade in seconds, before it's rounded. An upgrade that costs 150,000 coins takes a day.</summary>
    public static int GetExactSeconds(int price) => (int)(price / CoinsPerDay * SecondsPerDay);

    /// <summary>Duration of an upgrade in minutes, rounded to a suitable step.</summary>
    public static float GetRoundedMinutes(int price)
    {
        var seconds = GetExactSeconds(price);
        if (DebugOptions.LogsPrices) LogOnce.Info(string.Create(CultureInfo.InvariantCulture, $"Real time: {seconds}"));
        return PriceRounding.RoundSeconds(Math.Max(seconds, MinSeconds)) / 60f;
    }

    /// <summary>Price in gold for finishing an upgrade immediately: one piece of gold per remaining minute.</summary>
    public static int GetGoldPrice(TimeSpan remainingTime, int totalSeconds)
    {
        if (totalSeconds < MinSeconds) return MinGold;
        var totalMinutes = totalSeconds / 60.0;
        var remainingFraction = remainingTime.TotalMinutes / totalMinutes;
        // In whole pieces, so the price is slightly lower than the number of remaining minutes.
        var totalPrice = totalSeconds / 60;
        return (int)Math.Round(Math.Max(totalPrice * remainingFraction, MinGold));
    }
}
