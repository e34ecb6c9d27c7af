namespace Fenwaith.Engine;

/// <summary>Plays one main sound, and others on top of it.</summary>
public sealed class Speaker : Component
{
    public static float MasterVolume { get; set; } = 1;

    public Sound? Sound { get; set; }
    public float Volume { get; set; } = 1;
    public float Pitch { get; set; } = 1;

    /// <summary>Metres from which it is heard; 0 is heard everywhere.</summary>
    public float Reach { get; set; }

    /// <summary>Place in the main sound.</summary>
    public float Second { get; set; }
    public bool Loops { get; set; }
    public bool IsMuted { get; set; }
    public bool PlaysAtOnce { get; set; }
    public bool IsPlaying => false;

    public void Play() { }
    public void PlayOnce(Sound? sound, float volume = 1) { }
    public void Stop() { }
}
