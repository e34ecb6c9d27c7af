namespace Fenwaith.Content;

/// <summary>The sand, fallen stones and grass that wind and weather have left at the foot of large props.</summary>
public sealed class Deposits
{
    /// <summary>Direction in which the wind blows. Drifts are larger behind props than in front of them.</summary>
    public required Vector2 Wind { get; init; }

    /// <summary>Colour of the sand, snow, ash or earth. About half of the ground's own colour is mixed in.</summary>
    public required Color Dust { get; init; }

    /// <summary>Height of the drifts relative to drifts of sand.</summary>
    public float Depth { get; init; } = 1;

    /// <summary>
    /// Props with deposits at their foot: how their names begin, and the colours of the stones that have fallen off them.
    /// </summary>
    public required ImmutableArray<(string Thing, Color? Stone, Color Top)> Things { get; init; }

    /// <summary>
    /// Props that stain the ground around them, for example with soot or oil: how their names begin, and the stain's colour.
    /// </summary>
    public ImmutableArray<(string Thing, Color Color)> Stains { get; init; } = [];

    /// <summary>Colours of the grass along walls.</summary>
    public ImmutableArray<Color> Grass { get; init; } = [];

    /// <summary>Amount of grass, from 0 to 1.</summary>
    public float GrassAmount { get; init; } = 0.5f;
}
