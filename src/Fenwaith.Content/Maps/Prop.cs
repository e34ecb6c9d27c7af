namespace Fenwaith.Content;

/// <summary>A kind of static prop. Its mesh is built once for each map, and copied to all places.</summary>
public sealed record Prop(string Name, Action<MeshBuilder> Build)
{
    /// <summary>Metres up to which the prop's surfaces shade each other.</summary>
    public float ShadeRange { get; init; } = 1.6f;

    /// <summary>Metres up to which the prop is drawn. Only props without a limit have colliders.</summary>
    public float DrawDistance { get; init; } = Scenery.UnlimitedDistance;

    public bool IsLarge => DrawDistance == Scenery.UnlimitedDistance;

    /// <summary>Builds the part that stops vehicles, such as a trunk. By default, the hull of all thick parts.</summary>
    public Action<MeshBuilder>? BuildCollider { get; init; }

    public static Prop CreateSmall(string name, Action<MeshBuilder> build) =>
        new(name, build) { ShadeRange = 0.4f, DrawDistance = Scenery.NearDistance };

    /// <summary>Creates small five-sided stones, one for each colour. They lean in different directions.</summary>
    /// <param name="topRadius">Radius of the flat top. At the ground, the radius is 1.</param>
    public static ImmutableArray<Prop> CreatePebbles(string name, ImmutableArray<Color> colors, float height, float topRadius) =>
        CreateVariants(colors.Length, i => CreateSmall($"{name}{i}", mesh =>
        {
            var axis = new Vector3(0.2f * i - 0.2f, 1, 0.1f);
            Ring buriedEnd = new(Distance: -0.1f, Radius: 1), top = new(Distance: height, topRadius);
            mesh.UsePaint(colors[i]).AddLathe(Vector3.Zero, axis, sideCount: 5, buriedEnd, top);
        }));

    public static ImmutableArray<Prop> CreateVariants(int count, Func<int, Prop> createVariant) =>
        [.. Enumerable.Range(0, count).Select(createVariant)];
}
