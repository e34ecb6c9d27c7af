namespace Fenwaith.Content;

/// <summary>What wind and weather leave where large things meet the ground.</summary>
public sealed class Weather
{
    /// <summary>The way that it blows. In the lee of things more settles than before them.</summary>
    public required Vector2 Wind { get; init; }

    /// <summary>Sand, snow, ash or earth; it takes half of its colour from the ground around.</summary>
    public required Color Dust { get; init; }

    /// <summary>How high it lies; 1 is as much as sand.</summary>
    public float Depth { get; init; } = 1;

    /// <summary>
    /// The things at whose feet something lies, by the beginnings of their names, and the stone that falls off them.
    /// </summary>
    public required ImmutableArray<(string Thing, Color? Stone, Color Top)> Things { get; init; }

    /// <summary>What the ground around some of them is full of: soot, oil.</summary>
    public ImmutableArray<(string Thing, Color Color)> Stains { get; init; } = [];

    /// <summary>What grows along walls.</summary>
    public ImmutableArray<Color> Grass { get; init; } = [];

    /// <summary>From 0, nothing, to 1.</summary>
    public float Growth { get; init; } = 0.5f;
}
