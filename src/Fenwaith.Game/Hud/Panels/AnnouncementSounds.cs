namespace Fenwaith.Game;

/// <summary>The sounds of one announcement. They are paths, so that they are only loaded when they are played.</summary>
public class AnnouncementSounds
{
    /// <summary>Text that appears on the battle's message board when the announcement is played.</summary>
    public Phrase? BoardText { get; init; }

    /// <summary>What the announcer says. One of the recordings is chosen at random.</summary>
    public IReadOnlyList<string> Recordings { get; init; } = [];

    /// <summary>Sounds that aren't spoken. One of them is played even when the announcer is switched off.</summary>
    public IReadOnlyList<string> Signals { get; init; } = [];
    public Urgency Urgency { get; init; }

    /// <summary>Minimum seconds until the announcement is spoken again.</summary>
    public float MinIntervalSeconds { get; init; }

    /// <summary>Signal that replaces the recording until <see cref="MinIntervalSeconds"/> have passed.</summary>
    public string? RepeatSignal { get; init; }

    /// <summary>When the announcement was last spoken. Negative infinity if it hasn't been.</summary>
    internal double LastPlayTime { get; private set; } = double.NegativeInfinity;
    internal bool WasPlayedRecently => Clock.RealTime - LastPlayTime < MinIntervalSeconds;

    internal void MarkAsPlayed() => LastPlayTime = Clock.RealTime;
}

/// <summary>Critical announcements interrupt all others, warnings interrupt all but critical ones, and the rest never do.</summary>
public enum Urgency { Usual, Warning, Critical }
