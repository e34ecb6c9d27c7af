namespace Fenwaith.Engine;

/// <summary>Repeatable chance for what is built: the same place always looks the same, on every client.</summary>
public static class Noise
{
    public static uint Hash(int x, int y, int seed = 0)
    {
        var hash = (uint)x * 374761393u + (uint)y * 668265263u + (uint)seed * 2246822519u;
        hash = (hash ^ hash >> 13) * 1274126177u;
        return hash ^ hash >> 16;
    }

    /// <summary>0 to 1 for a whole-numbered place.</summary>
    public static float At(int x, int y, int seed = 0) => Hash(x, y, seed) / (float)uint.MaxValue;

    /// <summary>Smooth hills between -1 and 1, about one for every unit.</summary>
    public static float Smooth(float x, float y, int seed = 0)
    {
        var (left, low) = ((int)MathF.Floor(x), (int)MathF.Floor(y));
        var (u, v) = (x - left, y - low);
        var (softU, softV) = (Soft(u), Soft(v));
        return 1.5f * float.Lerp(
            float.Lerp(Slope(left, low, u, v, seed), Slope(left + 1, low, u - 1, v, seed), softU),
            float.Lerp(Slope(left, low + 1, u, v - 1, seed), Slope(left + 1, low + 1, u - 1, v - 1, seed), softU), softV);
    }

    private static float Soft(float t) => t * t * t * (t * (t * 6 - 15) + 10);

    private static float Slope(int x, int y, float u, float v, int seed)
    {
        var (sine, cosine) = MathF.SinCos(At(x, y, seed) * MathF.Tau);
        return cosine * u + sine * v;
    }

    /// <summary>Hills with smaller ones on top.</summary>
    public static float Layered(float x, float y, int seed, int layers = 3)
    {
        var (sum, size) = (0f, 1f);
        for (var i = 0; i < layers; i++, size /= 2) sum += Smooth(x / size, y / size, seed + i) * size;
        return sum / 1.6f;
    }

    /// <summary>0 below the first value, 1 beyond the second, soft between them. The order may be turned round.</summary>
    public static float Step(float from, float to, float value)
    {
        value = Math.Clamp((value - from) / (to - from), 0, 1);
        return value * value * (3 - 2 * value);
    }
}
