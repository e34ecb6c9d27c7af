namespace Fenwaith.Content;

/// <summary>A kind of static prop. Its mesh is built once for each map, and copied to all places where the prop stands.</summary>
/// <param name="Name">Each kind of prop on a map has its own name.</param>
public sealed record Prop(string Name, Action<MeshBuilder> Build)
{
    /// <summary>Metres up to which the prop's surfaces shade each other.</summary>
    public float ShadeRange { get; init; } = 1.6f;

    /// <summary>Metres from the camera up to which the prop is drawn. Only props that are visible from anywhere have colliders.</summary>
    public float DrawDistance { get; init; } = Scenery.UnlimitedDistance;

    /// <summary>Whether the prop is visible from anywhere and stops vehicles.</summary>
    public bool IsLarge => DrawDistance == Scenery.UnlimitedDistance;

    /// <summary>Builds the part that stops vehicles, such as a trunk. By default, it is the hull of all parts that aren't thin.</summary>
    public Action<MeshBuilder>? BuildCollider { get; init; }

    /// <summary>Creates a prop that is only visible from nearby, such as a stone or a tuft of grass.</summary>
    public static Prop CreateSmall(string name, Action<MeshBuilder> build) =>
        new(name, build) { ShadeRange = 0.4f, DrawDistance = Scenery.NearDistance };

    /// <summary>Creates small five-sided stones, one for each colour. They lean in different directions.</summary>
    /// <param name="topRadius">Radius of the flat top. At the ground, the radius is 1.</param>
    public static ImmutableArray<Prop> CreatePebbles(string name, ImmutableArray<Color> colors, float height, float topRadius) =>
        CreateVariants(colors.Length, i => CreateSmall($"{name}{i}", mesh =>
        {
            var axis = new Vector3(0.2f * i - 0.2f, 1, 0.1f);
            Ring buriedEnd = new(-0.1f, Radius: 1), top = new(height, topRadius);
            mesh.UsePaint(colors[i]).AddLathe(Vector3.Zero, axis, sideCount: 5, buriedEnd, top);
        }));

    /// <summary>Creates several variants of a prop, so that neighbours don't look the same.</summary>
    public static ImmutableArray<Prop> CreateVariants(int count, Func<int, Prop> createVariant) =>
        [.. Enumerable.Range(0, count).Select(createVariant)];
}

/// <summary>A place for a prop on the map.</summary>
/// <param name="X">Metres from the western border.</param>
/// <param name="Z">Metres from the southern border.</param>
/// <param name="Heading">Heading in radians.</param>
public readonly record struct PropPlacement(Prop Prop, float X, float Z, float Heading = 0, float Scale = 1)
{
    /// <summary>Metres by which the prop is sunk into the ground, so that no edge hangs in the air on slopes.</summary>
    public float SinkDepth { get; init; }

    /// <summary>Angle in radians by which the prop leans forwards.</summary>
    public float Tilt { get; init; }

    /// <summary>Whether the prop follows the slope of the ground instead of standing upright.</summary>
    public bool FollowsSlope { get; init; }

    /// <summary>Places a prop whose heading doesn't matter. It follows from the position, so that neighbours differ.</summary>
    public static PropPlacement AtAnyHeading(Prop prop, Spot spot) => new(prop, spot.X, spot.Z, Heading: spot.X, Scale: spot.Size);

    /// <summary>Places one of several variants of a prop. The variant and the heading follow from the position.</summary>
    public static PropPlacement ChooseVariant(ImmutableArray<Prop> variants, Spot spot) =>
        AtAnyHeading(variants[(int)spot.X % variants.Length], spot);

    /// <summary>Returns a function that scatters variants of a prop in different sizes.</summary>
    public static PropFactory ChooseRandomly(ImmutableArray<Prop> variants, float minSize, float sizeRange) => (x, z, number) =>
        new(variants[number % variants.Length], x, z, Heading: number, Scale: minSize + sizeRange * Noise.GetValue(number, 9));
}

/// <summary>A position on the map, and the size that a prop has there.</summary>
public readonly record struct Spot(float X, float Z, float Size = 1);

/// <summary>Returns how likely a scattered prop is at a position, from 0 to 1.</summary>
public delegate float PropDensity(float x, float z);

/// <summary>Creates a scattered prop.</summary>
/// <param name="number">Number of the attempt to place a prop. The variant, the heading and the size follow from it.</param>
public delegate PropPlacement PropFactory(float x, float z, int number);
