namespace Fenwaith.Game;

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
            _ => 10f, // no price is that high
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
