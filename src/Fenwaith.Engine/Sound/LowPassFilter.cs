namespace Fenwaith.Engine;

/// <summary>Removes frequencies above a limit, which can change with each sample.</summary>
internal struct LowPassFilter
{
    private float _firstOutput, _secondOutput;

    public float Apply(float sample, float maxFrequency)
    {
        const float highestFrequency = SoundBuilder.SampleRate * 0.45f; // digital sound can't contain much higher ones
        var frequency = Math.Clamp(maxFrequency, 1, highestFrequency);
        // The fraction by which the output follows the input with each sample.
        var coefficient = 1 - MathF.Exp(-MathF.Tau * frequency / SoundBuilder.SampleRate);
        _firstOutput += (sample - _firstOutput) * coefficient;
        _secondOutput += (_firstOutput - _secondOutput) * coefficient; // filtering twice removes more
        return _secondOutput;
    }
}
