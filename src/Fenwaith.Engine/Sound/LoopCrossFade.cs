namespace Fenwaith.Engine;

/// <summary>Turns a sound into a loop by fading its end into its beginning.</summary>
internal static class LoopCrossFade
{
    /// <param name="overlap">Number of samples at the end that are mixed with those at the beginning, and then left out.</param>
    public static float[] Apply(ReadOnlySpan<float> samples, int overlap)
    {
        var loopSamples = samples[..^overlap].ToArray();
        var end = samples[^overlap..];
        var correlation = GetCorrelation(samples[..overlap], end);
        for (var i = 0; i < overlap; i++)
        {
            var (sin, cos) = MathF.SinCos((float)i / overlap * MathF.PI / 2);
            // Keep the volume constant. The more similar both parts are, the louder is a plain cross-fade.
            var loudness = MathF.Sqrt(1 + 2 * sin * cos * correlation); // of the sum, relative to each part
            loopSamples[i] = (samples[i] * sin + end[i] * cos) / loudness;
        }
        return loopSamples;
    }

    /// <summary>Correlation of two waves: 1 if they are identical, 0 if unrelated, and at least -0.8, or they would cancel out.</summary>
    private static float GetCorrelation(ReadOnlySpan<float> a, ReadOnlySpan<float> b)
    {
        var (product, energyA, energyB) = (0f, 0f, 0f);
        for (var i = 0; i < a.Length; i++)
        {
            product += a[i] * b[i];
            energyA += a[i] * a[i];
            energyB += b[i] * b[i];
        }
        return MathF.Max(product / MathF.Sqrt(energyA * energyB + 1e-12f), -0.8f);
    }
}
