namespace Fenwaith.Content;

/// <summary>Colours and amounts of the sand, fallen stones and grass that lie around large props.</summary>
public sealed class DebrisSettings
{
    /// <summary>Direction in which the wind blows. Drifts are larger behind props than in front of them.</summary>
    public required Vector2 WindDirection { get; init; }

    /// <summary>Colour of the sand, snow, ash or earth. About half of it is the ground's own colour.</summary>
    public required Color DriftColor { get; init; }

    public float DriftHeightFactor { get; init; } = 1;

    /// <summary>Large props that have drifts and stones at their foot.</summary>
    public required ImmutableArray<PropDebris> Props { get; init; }

    /// <summary>Beginnings of the names of props that stain the ground with soot or oil, and the colours.</summary>
    public ImmutableArray<(string NamePrefix, Color Color)> Stains { get; init; } = [];

    public ImmutableArray<Color> GrassColors { get; init; } = [];
    public float GrassAmount { get; init; } = 0.5f;

    internal bool HasDebris(string propName) => FindProp(propName) != null;

    /// <summary>Returns the colours of broken stones, or null if the wall is whole at this point.</summary>
    internal (string NamePrefix, Color Stone, Color Top)? FindBrokenStoneColors(GroundContact contact)
    {
        const float minNoise = 0.45f, cornerBonus = 0.12f; // broken walls are rare, but more likely in corners
        var noise = MapNoise.GetPatches(contact.Position.X, contact.Position.Z, width: 12, seed: 132);
        var isBroken = noise + (contact.IsInCorner ? cornerBonus : 0) > minNoise;
        if (!isBroken || FindProp(contact.PropName) is not { } prop) return null;
        return prop.StoneColor is { } stoneColor ? (prop.NamePrefix, stoneColor, prop.TopColor) : null;
    }

    internal Color? FindStainColor(string propName)
    {
        foreach (var (namePrefix, color) in Stains)
            if (propName.StartsWith(namePrefix, StringComparison.Ordinal)) return color;
        return null;
    }

    private PropDebris? FindProp(string propName)
    {
        foreach (var entry in Props)
            if (propName.StartsWith(entry.NamePrefix, StringComparison.Ordinal)) return entry;
        return null;
    }
}

/// <summary>The stones that have broken off a kind of prop.</summary>
/// <param name="NamePrefix">Beginning of the names of these props.</param>
/// <param name="StoneColor">Null if no stones have broken off.</param>
public sealed record PropDebris(string NamePrefix, Color? StoneColor, Color TopColor);
