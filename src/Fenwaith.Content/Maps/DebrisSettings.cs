namespace Fenwaith.Content;

/// <summary>Colours and amounts of the sand, fallen stones and grass that lie around large props.</summary>
public sealed class DebrisSettings
{
    /// <summary>Direction in which the wind blows. Drifts are larger behind props than in front of them.</summary>
    public required Vector2 WindDirection { get; init; }

    /// <summary>Colour of the sand, snow, ash or earth. It is mixed with about the same amount of the ground's own colour.</summary>
    public required Color DriftColor { get; init; }

    /// <summary>Height of the drifts, as a multiple of the height of sand drifts.</summary>
    public float DriftHeightFactor { get; init; } = 1;

    /// <summary>
    /// Large props that have drifts and stones at their foot. Each entry contains the prefix of the props' names, and the colours of the
    /// fallen stones.
    /// </summary>
    public required ImmutableArray<(string NamePrefix, Color? StoneColor, Color TopColor)> Props { get; init; }

    /// <summary>
    /// Props that stain the ground around them, for example with soot or oil. Each entry contains the prefix of the props' names, and the
    /// colour of the stain.
    /// </summary>
    public ImmutableArray<(string NamePrefix, Color Color)> Stains { get; init; } = [];

    /// <summary>Colours of the grass along walls.</summary>
    public ImmutableArray<Color> GrassColors { get; init; } = [];

    /// <summary>Amount of grass, from 0 to 1.</summary>
    public float GrassAmount { get; init; } = 0.5f;
}
