namespace Fenwaith.Engine;

/// <summary>Plays one main sound, and others on top of it. It is heard from the position of the main camera.</summary>
public sealed class Speaker : Component
{
    private static uint _chance; // separate from Dice, because sounds must not influence the game

    private readonly List<Voice> _extra = [];
    private Voice? _main;

    public static float MasterVolume { get; set; } = 1;

    public Sound? Sound { get; set; }
    public float Volume { get; set; } = 1;

    /// <summary>Playback speed; 2 is an octave higher.</summary>
    public float Pitch { get; set; } = 1;

    /// <summary>Random change of pitch for each sound, as a share, so that a frequent sound doesn't get tiring.</summary>
    public float PitchVariation { get; set; }

    /// <summary>Metres up to which it is heard; 0 for a sound that is heard everywhere.</summary>
    public float Reach { get; set; }
    public bool Loops { get; set; }
    public bool IsMuted { get; set; }

    /// <summary>Whether it plays speech. All other speakers are quieter while it does.</summary>
    public bool PlaysSpeech { get; set; }

    /// <summary>Share of the volume that is left while another speaker plays speech; 0.4 is 8 dB less.</summary>
    public float VolumeDuringSpeech { get; set; } = 0.4f;

    /// <summary>Whether the main sound starts when the node becomes live.</summary>
    public bool AutoPlay { get; set; }

    /// <summary>Position in the main sound in seconds.</summary>
    public float PositionSeconds
    {
        get => (float)(_main?.PositionSeconds ?? 0);
        set => _main?.Seek(value);
    }

    /// <summary>Whether any of its sounds is still playing, even if it's muted.</summary>
    public bool IsPlaying => _main != null || _extra.Count > 0;

    /// <summary>Plays the main sound from its start.</summary>
    public void Play() => _main = IsLive && Sound != null ? Begin(Sound, 1) : null;

    /// <summary>Plays a sound once, on top of all others.</summary>
    public void PlayOnce(Sound? sound, float volume = 1)
    {
        if (IsLive && sound != null) _extra.Add(Begin(sound, volume));
    }

    public void Stop()
    {
        _main = null;
        _extra.Clear();
    }

    private Voice Begin(Sound sound, float volume)
    {
        _chance = _chance * 1664525 + 1013904223;
        return new(sound, volume, 1 + PitchVariation * (2 * (_chance >> 8) / (float)(1 << 24) - 1));
    }

    internal Voice? Main => _main;
    internal List<Voice> Extra => _extra;

    internal override void WentLive()
    {
        Sounds.Speakers.Add(this);
        if (AutoPlay) Play();
    }

    internal override void WentOff()
    {
        Sounds.Speakers.Remove(this);
        Stop();
    }

    /// <summary>Advances the positions of its sounds by the clock, so that they are right even without a sound device.</summary>
    internal void Advance(double seconds)
    {
        seconds *= Pitch;
        if (_main is { } main && !main.Advance(seconds, Loops)) _main = null;
        for (var i = _extra.Count - 1; i >= 0; i--)
            if (!_extra[i].Advance(seconds, loops: false)) _extra.RemoveAt(i);
    }
}

/// <summary>One sound that is being played.</summary>
internal sealed class Voice(Sound sound, float volume, float pitch)
{
    public Sound Sound { get; } = sound;
    public float Volume { get; } = volume;

    /// <summary>Multiplied with the speaker's pitch.</summary>
    public float Pitch { get; } = pitch;
    public double PositionSeconds { get; private set; }

    /// <summary>Number of jumps so far. The mixer uses it to notice them.</summary>
    public int SeekCount { get; private set; }

    public void Seek(double second) => (PositionSeconds, SeekCount) = (second > 0 ? Math.Min(second, Sound.Seconds) : 0, SeekCount + 1);

    /// <returns>Whether the sound goes on.</returns>
    public bool Advance(double seconds, bool loops)
    {
        if (double.IsFinite(seconds)) PositionSeconds += seconds * Pitch;
        if (PositionSeconds < Sound.Seconds && PositionSeconds >= 0) return true;
        if (!loops || Sound.Seconds <= 0) return false;
        PositionSeconds = (PositionSeconds % Sound.Seconds + Sound.Seconds) % Sound.Seconds;
        return true;
    }
}
