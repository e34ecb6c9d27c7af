namespace Fenwaith.Game;

/// <summary>What the announcer says about one event. Sounds are paths, so that they are only loaded when they are played.</summary>
public sealed partial class AudioGroup
{
    private bool _wasAnnounced;
    private int _alternativeCount; // how often Alternative has been played since the last full announcement

    /// <summary>Text that appears on the battle's message board when the announcement is played.</summary>
    public Phrase? BoardText { get; init; }
    public IReadOnlyList<string> Samples { get; init; } = [];

    /// <summary>Additional sounds. One of them is played together with one of <see cref="Samples"/>.</summary>
    public IReadOnlyList<string> SecondSamples { get; init; } = [];

    /// <summary>Sounds that are played even when the announcer is switched off.</summary>
    public IReadOnlyList<string> Signals { get; init; } = [];

    /// <summary>A short sound that replaces <see cref="PlayAlternativeXTimes"/> announcements between two full ones.</summary>
    public string? Alternative { get; init; }
    public int PlayAlternativeXTimes { get; init; } = 9;
    public Urgency Urgency { get; init; }

    /// <summary>Minimum seconds between two full announcements. In between, only <see cref="SignalSound"/> is played.</summary>
    public float MinIntervalSeconds { get; init; }
    public string? SignalSound { get; init; }

    /// <summary>When the full announcement was last played. Negative infinity if it hasn't been.</summary>
    internal double LastPlayTime { get; private set; } = double.NegativeInfinity;
    internal bool WasPlayedRecently => Clock.RealTime - LastPlayTime < MinIntervalSeconds;

    internal void MarkAsPlayed() => LastPlayTime = Clock.RealTime;

    /// <summary>Counts an event, and returns the sound that replaces its announcement. Null if the full announcement is due.</summary>
    internal string? TakeAlternative()
    {
        var isFirstEvent = !_wasAnnounced;
        _wasAnnounced = true;
        if (isFirstEvent || Alternative == null) return null;
        _alternativeCount = _alternativeCount < PlayAlternativeXTimes ? _alternativeCount + 1 : 0;
        return _alternativeCount > 0 ? Alternative : null;
    }
}

/// <summary>Critical announcements interrupt all others, warnings interrupt all but critical ones, and the rest never do.</summary>
public enum Urgency { Usual, Warning, Critical }
