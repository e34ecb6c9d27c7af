namespace Fenwaith.Engine;

/// <summary>Plays one main sound, and others on top of it, as heard from the main camera.</summary>
public sealed class Speaker : Component
{
    private static EffectRandom _random;

    public static float MasterVolume { get; set; } = 1;
    public Sound? Sound { get; set; }
    public float Volume { get; set; } = 1;

    /// <summary>Playback speed; 2 is an octave higher.</summary>
    public float Pitch { get; set; } = 1;

    /// <summary>Random change in pitch, as a fraction. Keeps frequent sounds from getting tiring.</summary>
    public float PitchVariation { get; set; }

    /// <summary>Distance in metres up to which the sound is audible; 0 if it's audible everywhere.</summary>
    public float Reach { get; set; }
    public bool Loops { get; set; }
    public bool IsMuted { get; set; }

    /// <summary>Whether this speaker plays speech. All others are quieter while it does.</summary>
    public bool PlaysSpeech { get; set; }

    /// <summary>Fraction of the volume that remains while another speaker plays speech; 0.4 is 8 dB quieter.</summary>
    public float VolumeDuringSpeech { get; set; } = 0.4f;

    /// <summary>Whether the main sound starts when the node becomes live.</summary>
    public bool AutoPlay { get; set; }

    /// <summary>Playback position of the main sound in seconds. Always 0 while it isn't playing.</summary>
    public float PositionSeconds { get => (float)(MainVoice?.PositionSeconds ?? 0); set => MainVoice?.Seek(value); }

    /// <summary>Whether any of the speaker's sounds is still playing, even if it's muted.</summary>
    public bool IsPlaying => MainVoice != null || ExtraVoices.Count > 0;

    internal Voice? MainVoice { get; private set; }
    internal List<Voice> ExtraVoices { get; } = []; // the sounds that play on top of the main one

    /// <summary>Plays the main sound from the beginning. If that's impossible, it only stops the old one.</summary>
    public void Play() => MainVoice = IsLive && Sound != null ? CreateVoice(Sound, volume: 1) : null;

    public void PlayOnce(Sound? sound, float volume = 1)
    {
        if (IsLive && sound != null) ExtraVoices.Add(CreateVoice(sound, volume));
    }

    public void Stop()
    {
        MainVoice = null;
        ExtraVoices.Clear();
    }

    private Voice CreateVoice(Sound sound, float volume) => new(sound, volume, _random.NextFactor(PitchVariation));

    internal override void OnActivated()
    {
        Sounds.Speakers.Add(this);
        if (AutoPlay) Play();
    }

    internal override void OnDeactivated()
    {
        Sounds.Speakers.Remove(this);
        Stop();
    }

    /// <summary>Advances the speaker's sounds by the clock, so that this also works without a sound device.</summary>
    internal void Advance(double seconds)
    {
        seconds *= Pitch;
        if (MainVoice is { } voice && !voice.Advance(seconds, Loops)) MainVoice = null;
        for (var i = ExtraVoices.Count - 1; i >= 0; i--)
            if (!ExtraVoices[i].Advance(seconds, loops: false)) ExtraVoices.RemoveAt(i);
    }
}
