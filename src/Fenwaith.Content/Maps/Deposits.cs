namespace Fenwaith.Content;

/// <summary>What wind and weather have left at the feet of large things.</summary>
public sealed class Deposits
{
    /// <summary>Direction in which the wind blows. More gathers behind things than in front of them.</summary>
    public required Vector2 Wind { get; init; }

    /// <summary>Colour of the sand, snow, ash or earth. About half of the ground's own colour is mixed in.</summary>
    public required Color Dust { get; init; }

    /// <summary>How high it lies, compared with sand.</summary>
    public float Depth { get; init; } = 1;

    /// <summary>Things at whose feet something gathers: how their names begin, and the colours of the stones that fall off them.</summary>
    public required ImmutableArray<(string Thing, Color? Stone, Color Top)> Things { get; init; }

    /// <summary>Things that stain the ground around them, for example with soot or oil.</summary>
    public ImmutableArray<(string Thing, Color Color)> Stains { get; init; } = [];

    /// <summary>Colours of the grass along walls.</summary>
    public ImmutableArray<Color> Grass { get; init; } = [];

    /// <summary>Amount of grass, from 0 to 1.</summary>
    public float GrassAmount { get; init; } = 0.5f;
}
