namespace Fenwaith.Engine;

/// <summary>Repeatable noise for generated maps and models, which have to look the same on every client.</summary>
public static class Noise
{
    public static uint Hash(int x, int y, int seed = 0)
    {
        var hash = (uint)x * 374761393u + (uint)y * 668265263u + (uint)seed * 2246822519u;
        hash = (hash ^ hash >> 13) * 1274126177u;
        return hash ^ hash >> 16;
    }

    /// <summary>Returns a random value from 0 to 1 for a grid point.</summary>
    public static float At(int x, int y, int seed = 0) => Hash(x, y, seed) / (float)uint.MaxValue;

    /// <summary>Gradient noise from -1 to 1. Its hills are about one unit apart.</summary>
    public static float Smooth(float x, float y, int seed = 0)
    {
        var (left, low) = ((int)MathF.Floor(x), (int)MathF.Floor(y));
        var (u, v) = (x - left, y - low);
        var (softU, softV) = (Ease(u), Ease(v));
        return 1.5f * float.Lerp(
            float.Lerp(Gradient(left, low, u, v, seed), Gradient(left + 1, low, u - 1, v, seed), softU),
            float.Lerp(
                Gradient(left, low + 1, u, v - 1, seed),
                Gradient(left + 1, low + 1, u - 1, v - 1, seed), softU), softV);
    }

    private static float Ease(float t) => t * t * t * (t * (t * 6 - 15) + 10);

    private static float Gradient(int x, int y, float u, float v, int seed)
    {
        var (sine, cosine) = MathF.SinCos(At(x, y, seed) * MathF.Tau);
        return cosine * u + sine * v;
    }

    /// <summary>Fractal noise: the sum of several octaves, each with half the width and height of the previous one.</summary>
    public static float Layered(float x, float y, int seed, int layers = 3)
    {
        var (sum, size) = (0f, 1f);
        for (var i = 0; i < layers; i++, size /= 2) sum += Smooth(x / size, y / size, seed + i) * size;
        return sum / 1.6f;
    }

    /// <summary>
    /// Smoothstep: 0 up to the first value, 1 from the second one on, and smooth in between. The first value may be the larger one.
    /// </summary>
    public static float SmoothStep(float from, float to, float value)
    {
        value = Math.Clamp((value - from) / (to - from), 0, 1);
        return value * value * (3 - 2 * value);
    }
}
