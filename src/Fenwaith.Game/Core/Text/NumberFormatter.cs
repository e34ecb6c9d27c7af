namespace Fenwaith.Game;

public static class NumberFormatter
{
    /// <summary>Amounts as all screens show them, with one decimal at most: thousands are parted by a space that does not break.</summary>
    public static string Grouped(double amount) => amount.ToString("#,0.#", CultureInfo.InvariantCulture).Replace(',', '\u00A0');

    public static string Coins(int coins) => string.Create(CultureInfo.InvariantCulture, $"{coins}.-");

    /// <summary>Two decimals, as every player's game writes them.</summary>
    public static string Sent(float value) => Fixed(value, 2, CultureInfo.InvariantCulture);

    /// <summary>A number with so many decimals, rounded as its shortest text reads: 2.675 gives 2.68.</summary>
    public static string Fixed(float value, int decimals, IFormatProvider culture) =>
        MathF.Abs(value) < 1e15f
            ? decimal.Round((decimal)value, decimals, MidpointRounding.AwayFromZero).ToString($"F{decimals}", culture)
            : value.ToString($"F{decimals}", culture);
}
