namespace Fenwaith.Engine;

/// <summary>
/// Generates sounds from tones and noise. Each method adds to the sound or changes all of it. The same calls always produce the same sound.
/// </summary>
public sealed class SoundBuilder
{
    public const int SampleRate = 44100;

    private readonly float[] _samples;
    private uint _randomState;

    public SoundBuilder(float seconds, int seed = 1)
    {
        _samples = new float[Math.Max(1, (int)(seconds * SampleRate))];
        _randomState = (uint)seed * 2654435761u + 1;
    }

    private static float GetTime(int index) => (float)index / SampleRate;

    /// <summary>Returns the next sample of white noise, from -1 to 1.</summary>
    private float NextNoise()
    {
        _randomState = _randomState * 1664525 + 1013904223;
        return (int)_randomState / (float)int.MaxValue;
    }

    /// <summary>Adds a tone whose frequency and volume change over time.</summary>
    /// <param name="waveform">Waveform, from 0 for a sine to 1 for a sawtooth.</param>
    public SoundBuilder AddTone(Func<float, float> frequency, Func<float, float> volume, float waveform = 0)
    {
        var phase = 0f;
        for (var i = 0; i < _samples.Length; i++)
        {
            var time = GetTime(i);
            phase = (phase + frequency(time) / SampleRate) % 1;
            var (sine, sawtooth) = (MathF.Sin(phase * MathF.Tau), 1 - 2 * phase);
            _samples[i] += (sine + (sawtooth - sine) * waveform) * volume(time);
        }
        return this;
    }

    /// <summary>Adds noise in a band between two frequencies.</summary>
    public SoundBuilder AddNoise(Func<float, float> minFrequency, Func<float, float> maxFrequency, Func<float, float> volume)
    {
        var (lowFilter1, lowFilter2, highFilter1, highFilter2) = (0f, 0f, 0f, 0f);
        for (var i = 0; i < _samples.Length; i++)
        {
            var (time, noise) = (GetTime(i), NextNoise());
            // A band-pass filter: the difference between two low-pass filters, each applied twice.
            highFilter1 += (noise - highFilter1) * GetFilterCoefficient(maxFrequency(time));
            highFilter2 += (highFilter1 - highFilter2) * GetFilterCoefficient(maxFrequency(time));
            lowFilter1 += (highFilter2 - lowFilter1) * GetFilterCoefficient(minFrequency(time));
            lowFilter2 += (lowFilter1 - lowFilter2) * GetFilterCoefficient(minFrequency(time));
            _samples[i] += (highFilter2 - lowFilter2) * volume(time) * 2;
        }
        return this;
    }

    private static float GetFilterCoefficient(float frequency) =>
        1 - MathF.Exp(-MathF.Tau * Math.Clamp(frequency, 1, SampleRate * 0.45f) / SampleRate);

    /// <summary>Adds the ring of struck metal: sine tones that decay, the higher ones faster.</summary>
    public SoundBuilder AddRing(float seconds, float volume, params ReadOnlySpan<float> frequencies)
    {
        foreach (var overtone in frequencies)
        {
            var (decaySeconds, frequency) = (seconds * frequencies[0] / overtone, overtone);
            AddTone(_ => frequency, time => volume * MathF.Exp(-time * 4 / decaySeconds));
        }
        return this;
    }

    /// <summary>Adds an echo, as if from walls or hills.</summary>
    public SoundBuilder AddEcho(float seconds, float volume)
    {
        var delay = (int)(seconds * SampleRate);
        for (var i = delay; i < _samples.Length; i++) _samples[i] += _samples[i - delay] * volume;
        return this;
    }

    /// <summary>Distorts the sound by compressing its loud parts, which makes it harsher.</summary>
    public SoundBuilder Distort(float gain)
    {
        for (var i = 0; i < _samples.Length; i++) _samples[i] = MathF.Tanh(_samples[i] * gain);
        return this;
    }

    /// <summary>Finishes the sound as a loop. Its end is cross-faded into its beginning, which shortens it by the overlap.</summary>
    public Sound ToLoop(string name, float overlapSeconds = 0.25f, float peak = 0.8f)
    {
        var overlap = Math.Min((int)(overlapSeconds * SampleRate), _samples.Length / 2);
        var loopSamples = _samples.AsSpan(0, _samples.Length - overlap).ToArray();
        var correlation = GetCorrelation(_samples.AsSpan(0, overlap), _samples.AsSpan(loopSamples.Length));
        for (var i = 0; i < overlap; i++)
        {
            var (sin, cos) = MathF.SinCos((float)i / overlap * MathF.PI / 2);
            // Keep the volume constant. A plain cross-fade gets louder if both parts are in phase, and quieter if they are out of phase.
            loopSamples[i] = (_samples[i] * sin + _samples[loopSamples.Length + i] * cos) / MathF.Sqrt(1 + 2 * sin * cos * correlation);
        }
        return Finish(name, loopSamples, peak);
    }

    /// <summary>
    /// Correlation of two waves: 1 if they are identical, 0 if they are unrelated. Limited to at least -0.8, because opposite waves would
    /// cancel each other out.
    /// </summary>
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

    /// <summary>Finishes the sound. Fades its first and last two milliseconds to avoid clicks.</summary>
    public Sound ToSound(string name, float peak = 0.9f)
    {
        const int fadeSamples = SampleRate / 500;
        for (var i = 0; i < Math.Min(fadeSamples, _samples.Length); i++)
        {
            _samples[i] *= (float)i / fadeSamples;
            _samples[^(i + 1)] *= (float)i / fadeSamples;
        }
        return Finish(name, _samples, peak);
    }

    private static Sound Finish(string name, float[] samples, float peak)
    {
        var maxLevel = samples.Max(MathF.Abs);
        if (maxLevel > 0)
            for (var i = 0; i < samples.Length; i++) samples[i] *= peak / maxLevel;
        return new Sound(name, SampleRate, samples);
    }
}
