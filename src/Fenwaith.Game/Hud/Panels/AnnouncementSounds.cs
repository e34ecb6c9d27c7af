namespace Fenwaith.Game;

/// <summary>The sounds of one announcement. They are paths, so that they are only loaded when they are played.</summary>
public class AnnouncementSounds
{
    private bool _wasAnnounced;
    private int _shortSoundsPlayed; // since the last full announcement

    /// <summary>Text that appears on the battle's message board when the announcement is played.</summary>
    public Phrase? BoardText { get; init; }

    /// <summary>What the announcer says. One of the recordings is chosen at random.</summary>
    public IReadOnlyList<string> Recordings { get; init; } = [];

    /// <summary>Additional sounds. One of them is played together with the recording.</summary>
    public IReadOnlyList<string> AccompanyingSounds { get; init; } = [];

    /// <summary>Sounds that aren't spoken. One of them is played even when the announcer is switched off.</summary>
    public IReadOnlyList<string> Signals { get; init; } = [];

    /// <summary>A short sound that replaces <see cref="ShortSoundCount"/> announcements between two full ones.</summary>
    public string? ShortSound { get; init; }
    public int ShortSoundCount { get; init; } = 9;
    public Urgency Urgency { get; init; }

    /// <summary>Minimum seconds between two full announcements.</summary>
    public float MinIntervalSeconds { get; init; }

    /// <summary>Signal that replaces the recording until <see cref="MinIntervalSeconds"/> have passed.</summary>
    public string? RepeatSignal { get; init; }

    /// <summary>When the full announcement was last played. Negative infinity if it hasn't been.</summary>
    internal double LastPlayTime { get; private set; } = double.NegativeInfinity;
    internal bool WasPlayedRecently => Clock.RealTime - LastPlayTime < MinIntervalSeconds;

    internal void MarkAsPlayed() => LastPlayTime = Clock.RealTime;

    /// <summary>Counts an event, and returns the sound that replaces its announcement, if any.</summary>
    internal string? TakeShortSound()
    {
        var isFirstEvent = !_wasAnnounced;
        _wasAnnounced = true;
        if (isFirstEvent || ShortSound == null) return null;
        _shortSoundsPlayed = _shortSoundsPlayed < ShortSoundCount ? _shortSoundsPlayed + 1 : 0;
        return _shortSoundsPlayed > 0 ? ShortSound : null;
    }
}

/// <summary>Critical announcements interrupt all, warnings all but critical ones, and the rest none.</summary>
public enum Urgency { Usual, Warning, Critical }
