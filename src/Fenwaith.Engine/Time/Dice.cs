namespace Fenwaith.Engine;

/// <summary>The game's random number generator. There is only one, so that a run can be repeated with the same seed.</summary>
public static class Dice
{
    private static Random _random = new();
    private static bool _isFixed;

    /// <summary>Restarts the generator with a seed. Does nothing if the game itself was started with a seed.</summary>
    public static void Seed(int seed)
    {
        if (!_isFixed) _random = new Random(seed);
    }

    /// <summary>
    /// Returns a random integer from the lower limit up to but not including the upper one. The limits may be given in either order.
    /// </summary>
    public static int NextInteger(int from, int below) => from <= below ? _random.Next(from, below) : _random.Next(below, from);

    /// <summary>Returns a random number between two limits, both included.</summary>
    public static float NextFloat(float from, float to) => from + (to - from) * (float)(_random.Next() / (int.MaxValue - 1.0));

    /// <summary>
    /// Rounds up or down at random, so that the average of many results equals the number: 2.3 becomes 3 in 30 % of cases.
    /// </summary>
    public static int RoundRandomly(float number)
    {
        var below = MathF.Floor(number);
        return (int)below + (NextFloat(0, 1) < number - below ? 1 : 0);
    }

    internal static void Reset(int? seed)
    {
        _isFixed = seed != null;
        _random = seed is { } given ? new Random(given) : new Random();
    }
}
