namespace Fenwaith.Content;

/// <summary>A place for a prop on the map.</summary>
/// <param name="Heading">Heading in radians.</param>
public readonly record struct PropPlacement(Prop Prop, float X, float Z, float Heading = 0, float Scale = 1)
{
    /// <summary>Metres by which the prop is sunk into the ground, so that no edge hangs in the air on slopes.</summary>
    public float SinkDepth { get; init; }

    /// <summary>Metres by which the prop is raised, for example because it stands on ice.</summary>
    public float Elevation { get; init; }

    public float Tilt { get; init; }

    public bool FollowsSlope { get; init; }

    /// <summary>Places a prop whose heading doesn't matter.</summary>
    public static PropPlacement AtAnyHeading(Prop prop, Spot spot)
    {
        var anyHeading = spot.X; // follows from the position, so that neighbours differ
        return new(prop, spot.X, spot.Z, anyHeading, Scale: spot.Size);
    }

    /// <summary>Places one of several variants of a prop. The variant and the heading follow from the position.</summary>
    public static PropPlacement ChooseVariant(ImmutableArray<Prop> variants, Spot spot) =>
        AtAnyHeading(variants[(int)spot.X % variants.Length], spot);

    /// <summary>Returns a function that creates scattered props: the variants in turn, in different sizes.</summary>
    public static PropFactory CreateFactory(ImmutableArray<Prop> variants, float minSize, float sizeRange) => (x, z, number) =>
        new(variants[number % variants.Length], x, z, Heading: number, Scale: minSize + sizeRange * Noise.GetValue(number, 9));

    public static PropFactory MixIn(PropFactory createRare, PropFactory createCommon, int every) => (x, z, number) =>
        number % every == 0 ? createRare(x, z, number) : createCommon(x, z, number);
}

/// <summary>A position on the map, and the size that a prop has there.</summary>
public readonly record struct Spot(float X, float Z, float Size = 1);

/// <summary>Returns how likely a scattered prop is at a position, from 0 to 1.</summary>
public delegate float PropDensity(float x, float z);

/// <summary>Creates a scattered prop.</summary>
/// <param name="number">Number of the attempt to place a prop. The variant, the heading and the size follow from it.</param>
public delegate PropPlacement PropFactory(float x, float z, int number);
