namespace Fenwaith.Engine;

/// <summary>
/// Generates sounds from tones and noise. Each method adds to the sound or changes all of it. The same calls always produce the same sound.
/// </summary>
public sealed class SoundBuilder
{
    public const int Rate = 44100;

    private readonly float[] _samples;
    private uint _randomState;

    public SoundBuilder(float seconds, int seed = 1)
    {
        _samples = new float[Math.Max(1, (int)(seconds * Rate))];
        _randomState = (uint)seed * 2654435761u + 1;
    }

    private static float Time(int sample) => (float)sample / Rate;

    /// <summary>Returns the next sample of white noise, from -1 to 1.</summary>
    private float Noise()
    {
        _randomState = _randomState * 1664525 + 1013904223;
        return (int)_randomState / (float)int.MaxValue;
    }

    /// <summary>Adds a tone whose frequency and volume change over time.</summary>
    /// <param name="shape">Waveform, from 0 for a sine to 1 for a sawtooth.</param>
    public SoundBuilder Tone(Func<float, float> hertz, Func<float, float> strength, float shape = 0)
    {
        var phase = 0f;
        for (var i = 0; i < _samples.Length; i++)
        {
            var time = Time(i);
            phase = (phase + hertz(time) / Rate) % 1;
            var (pure, saw) = (MathF.Sin(phase * MathF.Tau), 1 - 2 * phase);
            _samples[i] += (pure + (saw - pure) * shape) * strength(time);
        }
        return this;
    }

    /// <summary>Adds noise in a band between two frequencies.</summary>
    public SoundBuilder Hiss(Func<float, float> low, Func<float, float> high, Func<float, float> strength)
    {
        var (slow, slower, fast, faster) = (0f, 0f, 0f, 0f);
        for (var i = 0; i < _samples.Length; i++)
        {
            var (time, noise) = (Time(i), Noise());
            // A band-pass filter: the difference between two low-pass filters, each applied twice.
            fast += (noise - fast) * FilterCoefficient(high(time));
            faster += (fast - faster) * FilterCoefficient(high(time));
            slow += (faster - slow) * FilterCoefficient(low(time));
            slower += (slow - slower) * FilterCoefficient(low(time));
            _samples[i] += (faster - slower) * strength(time) * 2;
        }
        return this;
    }

    private static float FilterCoefficient(float hertz) =>
        1 - MathF.Exp(-MathF.Tau * Math.Clamp(hertz, 1, Rate * 0.45f) / Rate);

    /// <summary>Adds the ring of struck metal: sine tones that decay, the higher ones faster.</summary>
    public SoundBuilder Ring(float seconds, float strength, params ReadOnlySpan<float> hertz)
    {
        foreach (var tone in hertz)
        {
            var (fade, height) = (seconds * hertz[0] / tone, tone);
            Tone(_ => height, time => strength * MathF.Exp(-time * 4 / fade));
        }
        return this;
    }

    /// <summary>Adds an echo, as if from walls or hills.</summary>
    public SoundBuilder Echo(float seconds, float strength)
    {
        var delay = (int)(seconds * Rate);
        for (var i = delay; i < _samples.Length; i++) _samples[i] += _samples[i - delay] * strength;
        return this;
    }

    /// <summary>Distorts the sound by compressing its loud parts, which makes it harsher.</summary>
    public SoundBuilder Drive(float strength)
    {
        for (var i = 0; i < _samples.Length; i++) _samples[i] = MathF.Tanh(_samples[i] * strength);
        return this;
    }

    /// <summary>Finishes the sound as a loop. Its end is cross-faded into its beginning, which shortens it by the overlap.</summary>
    public Sound ToLoop(string name, float overlapSeconds = 0.25f, float peak = 0.8f)
    {
        var overlap = Math.Min((int)(overlapSeconds * Rate), _samples.Length / 2);
        var looped = _samples.AsSpan(0, _samples.Length - overlap).ToArray();
        var likeness = Correlation(_samples.AsSpan(0, overlap), _samples.AsSpan(looped.Length));
        for (var i = 0; i < overlap; i++)
        {
            var (sine, cosine) = MathF.SinCos((float)i / overlap * MathF.PI / 2);
            // Keep the volume constant. A plain cross-fade gets louder if both parts are in phase, and quieter if they are out of phase.
            looped[i] = (_samples[i] * sine + _samples[looped.Length + i] * cosine) / MathF.Sqrt(1 + 2 * sine * cosine * likeness);
        }
        return Finish(name, looped, peak);
    }

    /// <summary>
    /// Correlation of two waves: 1 if they are identical, 0 if they are unrelated. Limited to at least -0.8, because opposite waves would
    /// cancel each other out.
    /// </summary>
    private static float Correlation(ReadOnlySpan<float> one, ReadOnlySpan<float> other)
    {
        var (both, first, second) = (0f, 0f, 0f);
        for (var i = 0; i < one.Length; i++)
        {
            both += one[i] * other[i];
            first += one[i] * one[i];
            second += other[i] * other[i];
        }
        return MathF.Max(both / MathF.Sqrt(first * second + 1e-12f), -0.8f);
    }

    /// <summary>Finishes the sound. Fades its first and last two milliseconds to avoid clicks.</summary>
    public Sound ToSound(string name, float peak = 0.9f)
    {
        const int soft = Rate / 500;
        for (var i = 0; i < Math.Min(soft, _samples.Length); i++)
        {
            _samples[i] *= (float)i / soft;
            _samples[^(i + 1)] *= (float)i / soft;
        }
        return Finish(name, _samples, peak);
    }

    private static Sound Finish(string name, float[] samples, float peak)
    {
        var loudest = samples.Max(MathF.Abs);
        if (loudest > 0)
            for (var i = 0; i < samples.Length; i++) samples[i] *= peak / loudest;
        return new Sound(name, Rate, samples);
    }
}
