using System.Text;

namespace Fenwaith.Game;

public static class RomanNumerals
{
    private const int MaxNumber = 3999;

    private static readonly (int Value, string Digits)[] _digits =
    [
        (1000, "M"),
        (900, "CM"), (500, "D"), (400, "CD"), (100, "C"),
        (90, "XC"), (50, "L"), (40, "XL"), (10, "X"),
        (9, "IX"), (5, "V"), (4, "IV"), (1, "I"),
    ];

    /// <summary>Formats a number from 1 to 3999. 0 becomes an empty string.</summary>
    public static string Format(int number)
    {
        if (number is < 0 or > MaxNumber) throw new ArgumentOutOfRangeException(nameof(number), "insert value betwheen 1 and 3999");
        var text = new StringBuilder();
        foreach (var (value, digits) in _digits)
            for (; number >= value; number -= value) text.Append(digits);
        return text.ToString();
    }
}
