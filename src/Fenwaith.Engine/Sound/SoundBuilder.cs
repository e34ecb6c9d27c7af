namespace Fenwaith.Engine;

/// <summary>Generates a sound from tones and noise. The same calls always produce the same sound.</summary>
/// <remarks>
/// Frequencies and volumes can be functions of the time in seconds. For example, this is a beep that fades out:
/// <code>new SoundBuilder(seconds: 0.5f).AddTone(440, time => 1 - 2 * time).ToSound("beep")</code>
/// </remarks>
public sealed class SoundBuilder
{
    public const int SampleRate = 44100;

    private readonly float[] _samples;
    private uint _randomState;

    /// <param name="seed">Determines the noise in the sound.</param>
    public SoundBuilder(float seconds, int seed = 1)
    {
        _samples = new float[Math.Max(1, (int)(seconds * SampleRate))];
        _randomState = (uint)seed * 2654435761u + 1; // a large factor, so that similar seeds give different noise
    }

    /// <summary>Adds a tone with a steady frequency, in hertz.</summary>
    public SoundBuilder AddTone(float frequency, Func<float, float> volume, float waveform = 0) =>
        AddTone(_ => frequency, volume, waveform);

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

    /// <summary>Adds noise in a band between two steady frequencies, in hertz.</summary>
    public SoundBuilder AddNoise(float minFrequency, float maxFrequency, Func<float, float> volume) =>
        AddNoise(_ => minFrequency, _ => maxFrequency, volume);

    /// <summary>Adds noise in a band between two frequencies that change over time.</summary>
    public SoundBuilder AddNoise(
        Func<float, float> minFrequency, Func<float, float> maxFrequency, Func<float, float> volume)
    {
        const float gain = 2; // filtered noise is quiet
        // A band-pass filter: everything below the maximum frequency, without everything below the minimum.
        LowPassFilter maxFilter = default, minFilter = default;
        for (var i = 0; i < _samples.Length; i++)
        {
            var time = GetTime(i);
            var belowMax = maxFilter.Apply(NextNoise(), maxFrequency(time));
            var belowMin = minFilter.Apply(belowMax, minFrequency(time));
            _samples[i] += (belowMax - belowMin) * volume(time) * gain;
        }
        return this;
    }

    /// <summary>Adds the ring of struck metal: sine tones that decay, the higher ones faster.</summary>
    public SoundBuilder AddRing(float seconds, float volume, params ReadOnlySpan<float> frequencies)
    {
        foreach (var frequency in frequencies)
        {
            var decaySeconds = seconds * frequencies[0] / frequency;
            // Almost silent at the end of this time.
            AddTone(_ => frequency, time => volume * MathF.Exp(-time * 4 / decaySeconds));
        }
        return this;
    }

    /// <summary>Adds an echo, as if from walls or hills. It repeats, because each echo causes another one.</summary>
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

    /// <summary>Finishes the sound as a loop. Its end is cross-faded into its beginning.</summary>
    public Sound ToLoop(string name, float overlapSeconds = 0.25f, float peak = 0.8f)
    {
        var overlap = Math.Min((int)(overlapSeconds * SampleRate), _samples.Length / 2);
        return Finish(name, LoopCrossFade.Apply(_samples, overlap), peak);
    }

    /// <summary>Finishes the sound, with a short fade at both ends to avoid clicks. Call this once.</summary>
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

    private static float GetTime(int index) => (float)index / SampleRate;

    /// <summary>Returns white noise from -1 to 1, made by a linear congruential generator.</summary>
    private float NextNoise()
    {
        _randomState = _randomState * 1664525 + 1013904223;
        return (int)_randomState / (float)int.MaxValue;
    }
}
