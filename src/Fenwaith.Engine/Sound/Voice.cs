namespace Fenwaith.Engine;

/// <summary>A sound that a <see cref="Speaker"/> is playing.</summary>
internal sealed class Voice(Sound sound, float volume, float pitch)
{
    public Sound Sound { get; } = sound;
    public float Volume { get; } = volume;
    public float Pitch { get; } = pitch; // pitch of this sound, which is multiplied by the speaker's pitch
    public double PositionSeconds { get; private set; }

    /// <summary>Number of times that the position has been set. The mixer uses it to detect jumps.</summary>
    public int SeekCount { get; private set; }

    public void Seek(double seconds)
    {
        PositionSeconds = seconds > 0 ? Math.Min(seconds, Sound.Seconds) : 0;
        SeekCount++;
    }

    /// <returns>Whether the sound is still playing.</returns>
    public bool Advance(double seconds, bool loops)
    {
        if (double.IsFinite(seconds)) PositionSeconds += seconds * Pitch;
        if (PositionSeconds < Sound.Seconds && PositionSeconds >= 0) return true;
        if (!loops || Sound.Seconds <= 0) return false;
        PositionSeconds = (PositionSeconds % Sound.Seconds + Sound.Seconds) % Sound.Seconds;
        return true;
    }
}
