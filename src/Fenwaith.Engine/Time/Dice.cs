namespace Fenwaith.Engine;

/// <summary>The game's random number generator. There is only one, so that a seed repeats a whole run.</summary>
public static class Dice
{
    private static Random _random = new();
    private static bool _isFixed;

    /// <summary>Restarts the generator from a seed. Does nothing if the game itself was started with a seed.</summary>
    public static void Seed(int seed)
    {
        if (!_isFixed) _random = new Random(seed);
    }

    /// <summary>Returns a random integer; the upper end is excluded. The ends may be given in the wrong order.</summary>
    public static int NextInteger(int from, int below) => from <= below ? _random.Next(from, below) : _random.Next(below, from);

    /// <summary>Returns a random number; both ends are included.</summary>
    public static float NextFloat(float from, float to) => from + (to - from) * (float)(_random.Next() / (int.MaxValue - 1.0));

    /// <summary>Rounds up or down at random, more often to the nearer integer, so that the average stays exact.</summary>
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
