namespace Fenwaith.Game;

public static class NumberFormatter
{
    /// <summary>Formats an amount for the screen, with one decimal at most. Thousands are separated by a non-breaking space.</summary>
    public static string FormatGrouped(double amount) => amount.ToString("#,0.#", CultureInfo.InvariantCulture).Replace(',', '\u00A0');

    /// <summary>Formats an amount of coins or gold for the screen.</summary>
    public static string FormatPrice(int price) => $"{FormatGrouped(Math.Max(price, 0))}.-";

    public static string Coins(int coins) => string.Create(CultureInfo.InvariantCulture, $"{coins}.-");

    /// <summary>Formats a number for other clients, with two decimals and regardless of the player's language.</summary>
    public static string FormatForNetwork(float value) => FormatFixed(value, 2, CultureInfo.InvariantCulture);

    /// <summary>Formats a number with fixed decimals. 2.675 becomes 2.68, although its binary value is slightly smaller.</summary>
    public static string FormatFixed(float value, int decimals, IFormatProvider culture) =>
        MathF.Abs(value) < 1e15f
            ? decimal.Round((decimal)value, decimals, MidpointRounding.AwayFromZero).ToString($"F{decimals}", culture)
            : value.ToString($"F{decimals}", culture);
}
