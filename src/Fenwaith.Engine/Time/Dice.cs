namespace Fenwaith.Engine;

/// <summary>The one source of chance for the game, so that a seed repeats a whole run.</summary>
public static class Dice
{
    private static Random _random = new();
    private static bool _isFixed;

    /// <summary>Starts anew from a seed. A seed given when the game was started stays in force.</summary>
    public static void Seed(int seed)
    {
        if (!_isFixed) _random = new Random(seed);
    }

    /// <summary>A whole number, the upper end excluded. Ends in the wrong order are accepted.</summary>
    public static int Whole(int from, int below) => from <= below ? _random.Next(from, below) : _random.Next(below, from);

    /// <summary>A real number, both ends included.</summary>
    public static float Real(float from, float to) => from + (to - from) * (float)(_random.Next() / (int.MaxValue - 1.0));

    /// <summary>The whole number below or above, the nearer one more often, so that many of them come to the right sum.</summary>
    public static int Round(float number)
    {
        var below = MathF.Floor(number);
        return (int)below + (Real(0, 1) < number - below ? 1 : 0);
    }

    internal static void Reset(int? seed)
    {
        _isFixed = seed != null;
        _random = seed is { } given ? new Random(given) : new Random();
    }
}
