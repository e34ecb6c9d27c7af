namespace Fenwaith.Game;

/// <summary>What the announcer has to say to one event. Sounds stand as paths, so that only those are made that are played.</summary>
public sealed class AudioGroup
{
    /// <summary>Shown on the battle's board along with the sound.</summary>
    public Phrase? Words { get; init; }
    public IReadOnlyList<string> Samples { get; init; } = [];

    /// <summary>A second part, played together with the first.</summary>
    public IReadOnlyList<string> SecondSamples { get; init; } = [];

    /// <summary>Played also with the voice switched off.</summary>
    public IReadOnlyList<string> Without_VOICE_OPTIONS { get; init; } = [];

    /// <summary>Takes the place of the whole group so many times between two full plays.</summary>
    public string? Alternative { get; init; }
    public int PlayAlternativeXTimes { get; init; } = 9;

    public Urgency Urgency { get; init; }

    /// <summary>Least time from one play to the next; the signal is enough in between.</summary>
    public float SecondsBetween { get; init; }
    public string? Signal { get; init; }

    internal double LastPlay { get; set; } = double.NegativeInfinity;
    internal int PlayIterator { get; set; }
    internal bool FirstPlay { get; set; }
}

/// <summary>A warning cuts off all but what decides the battle, and that cuts off everything.</summary>
public enum Urgency { Usual, Warning, Decisive }
