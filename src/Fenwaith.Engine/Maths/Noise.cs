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
    public static float GetValue(int x, int y, int seed = 0) => Hash(x, y, seed) / (float)uint.MaxValue;

    /// <summary>Gradient noise from -1 to 1. Its hills are about one unit apart.</summary>
    public static float GradientNoise(float x, float y, int seed = 0)
    {
        var (left, bottom) = ((int)MathF.Floor(x), (int)MathF.Floor(y));
        var (u, v) = (x - left, y - bottom);
        var (easedU, easedV) = (Ease(u), Ease(v));
        return 1.5f * float.Lerp(
            float.Lerp(GetGradient(left, bottom, u, v, seed), GetGradient(left + 1, bottom, u - 1, v, seed), easedU),
            float.Lerp(
                GetGradient(left, bottom + 1, u, v - 1, seed),
                GetGradient(left + 1, bottom + 1, u - 1, v - 1, seed), easedU), easedV);
    }

    private static float Ease(float t) => t * t * t * (t * (t * 6 - 15) + 10);

    private static float GetGradient(int x, int y, float u, float v, int seed)
    {
        var (sin, cos) = MathF.SinCos(GetValue(x, y, seed) * MathF.Tau);
        return cos * u + sin * v;
    }

    /// <summary>Fractal noise: the sum of several octaves, each with half the width and height of the previous one.</summary>
    public static float FractalNoise(float x, float y, int seed, int octaves = 3)
    {
        var (sum, scale) = (0f, 1f);
        for (var i = 0; i < octaves; i++, scale /= 2) sum += GradientNoise(x / scale, y / scale, seed + i) * scale;
        return sum / 1.6f;
    }

    /// <summary>Smoothstep: 0 up to the first value, 1 from the second one on, and smooth in between.</summary>
    public static float SmoothStep(float from, float to, float value)
    {
        value = Math.Clamp((value - from) / (to - from), 0, 1);
        return value * value * (3 - 2 * value);
    }

    /// <summary>The opposite: 1 up to the first value, 0 from the second one on, and smooth in between.</summary>
    public static float FadeOut(float value, float from, float to) => SmoothStep(to, from, value);
}
