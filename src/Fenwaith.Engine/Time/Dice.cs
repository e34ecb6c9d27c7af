namespace Fenwaith.Engine;

/// <summary>The game's only random number generator, so that one seed can repeat a run.</summary>
public static class Dice
{
    private static Random _random = new();
    private static bool _hasFixedSeed;

    /// <summary>Restarts the generator with a seed. Does nothing if the game itself was started with a seed.</summary>
    public static void Seed(int seed)
    {
        if (!_hasFixedSeed) _random = new Random(seed);
    }

    /// <summary>Returns a random integer between two limits, given in any order. The upper one isn't included.</summary>
    public static int NextInteger(int min, int max) => min <= max ? _random.Next(min, max) : _random.Next(max, min);

    /// <summary>Returns a random number between two limits, both included.</summary>
    public static float NextFloat(float min, float max) =>
        min + (max - min) * (float)(_random.Next() / (int.MaxValue - 1.0));

    public static Vector3 NextVector3(float min, float max)
    {
        var x = NextFloat(min, max);
        var y = NextFloat(min, max);
        return new(x, y, NextFloat(min, max));
    }

    /// <summary>Rounds up or down at random, so that the average stays the same: 2.3 becomes 3 in 30 % of cases.</summary>
    public static int RoundRandomly(float number)
    {
        var floor = MathF.Floor(number);
        return (int)floor + (NextFloat(0, 1) < number - floor ? 1 : 0);
    }

    internal static void Reset(int? seed)
    {
        _hasFixedSeed = seed != null;
        _random = seed is { } fixedSeed ? new Random(fixedSeed) : new Random();
    }
}
