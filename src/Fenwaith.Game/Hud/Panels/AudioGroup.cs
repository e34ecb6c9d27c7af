namespace Fenwaith.Game;

/// <summary>
/// What the announcer says about one event. Sounds are given as paths, so that they are only loaded when they are played.
/// </summary>
public sealed class AudioGroup
{
    /// <summary>Text that's shown on the battle's message board along with the sound.</summary>
    public Phrase? BoardText { get; init; }
    public IReadOnlyList<string> Samples { get; init; } = [];

    /// <summary>Sounds for a second part, which is played together with the first.</summary>
    public IReadOnlyList<string> SecondSamples { get; init; } = [];

    /// <summary>Sounds that are played even when the announcer is switched off.</summary>
    public IReadOnlyList<string> Without_VOICE_OPTIONS { get; init; } = [];

    /// <summary>
    /// A short sound that is played instead of the group, <see cref="PlayAlternativeXTimes"/> times between two full plays.
    /// </summary>
    public string? Alternative { get; init; }
    public int PlayAlternativeXTimes { get; init; } = 9;

    public Urgency Urgency { get; init; }

    /// <summary>Minimum seconds between two full plays. In between, only <see cref="Signal"/> is played.</summary>
    public float SecondsBetween { get; init; }
    public string? Signal { get; init; }

    internal double LastPlay { get; set; } = double.NegativeInfinity;
    internal int PlayIterator { get; set; }
    internal bool FirstPlay { get; set; }
}

/// <summary>
/// Decides which announcements interrupt others. Usual ones never do, warnings interrupt all but decisive ones, and decisive ones interrupt
/// all.
/// </summary>
public enum Urgency { Usual, Warning, Decisive }
