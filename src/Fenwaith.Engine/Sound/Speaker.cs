namespace Fenwaith.Engine;

/// <summary>Plays one main sound, and others on top of it. The ear is the main camera.</summary>
public sealed class Speaker : Component
{
    private static uint _chance; // of its own: what is only heard must not change the game's dice

    private readonly List<Voice> _extra = [];
    private Voice? _main;

    public static float MasterVolume { get; set; } = 1;

    public Sound? Sound { get; set; }
    public float Volume { get; set; } = 1;

    /// <summary>Speed of the sound; 2 is an octave higher.</summary>
    public float Pitch { get; set; } = 1;

    /// <summary>Each sound begins up to this share higher or lower, so that one heard often doesn't tire.</summary>
    public float Variety { get; set; }

    /// <summary>Metres from which it is heard; 0 is heard everywhere.</summary>
    public float Reach { get; set; }
    public bool Loops { get; set; }
    public bool IsMuted { get; set; }

    /// <summary>It plays words: while they are heard, all others are quieter.</summary>
    public bool Speaks { get; set; }

    /// <summary>Share of the volume that is left while another one speaks; 0.4 is 8 dB less.</summary>
    public float VolumeBesideSpeech { get; set; } = 0.4f;

    /// <summary>Begins when the node becomes live.</summary>
    public bool PlaysAtOnce { get; set; }

    /// <summary>Place in the main sound.</summary>
    public float Second
    {
        get => (float)(_main?.Second ?? 0);
        set => _main?.JumpTo(value);
    }

    /// <summary>Whether anything of it is still to be heard, muted or not.</summary>
    public bool IsPlaying => _main != null || _extra.Count > 0;

    /// <summary>Plays the main sound from its beginning.</summary>
    public void Play() => _main = IsLive && Sound != null ? Begin(Sound, 1) : null;

    /// <summary>Plays a sound on top; it overlaps freely and ends by itself.</summary>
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
        return new(sound, volume, 1 + Variety * (2 * (_chance >> 8) / (float)(1 << 24) - 1));
    }

    internal Voice? Main => _main;
    internal List<Voice> Extra => _extra;

    internal override void WentLive()
    {
        Sounds.Speakers.Add(this);
        if (PlaysAtOnce) Play();
    }

    internal override void WentOff()
    {
        Sounds.Speakers.Remove(this);
        Stop();
    }

    /// <summary>Where a sound stands follows from the clock, with or without a device.</summary>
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

    /// <summary>On top of the speaker's.</summary>
    public float Pitch { get; } = pitch;
    public double Second { get; private set; }

    /// <summary>Grows with each jump, for whoever plays it.</summary>
    public int Jumps { get; private set; }

    public void JumpTo(double second) => (Second, Jumps) = (second > 0 ? Math.Min(second, Sound.Seconds) : 0, Jumps + 1);

    /// <returns>Whether it goes on.</returns>
    public bool Advance(double seconds, bool loops)
    {
        if (double.IsFinite(seconds)) Second += seconds * Pitch;
        if (Second < Sound.Seconds && Second >= 0) return true;
        if (!loops || Sound.Seconds <= 0) return false;
        Second = (Second % Sound.Seconds + Sound.Seconds) % Sound.Seconds;
        return true;
    }
}
